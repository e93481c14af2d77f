# The first farm after its last wheat: empty fields and one seed.
s/"started_at":1,"orientation":0,"crop_id":"3_2_1"/"started_at":0,"orientation":0,"crop_id":""/g
s/\("meta_id":"3_2_1","storage_id":"2","count":\)4/\11/
