# The first farm at level 4, with wheat and a bakery that was just built.
s/"level":1,/"level":4,/
s/"tutorial_completion_flag":0,"tutorial_completion_flag2":0/"tutorial_completion_flag":-1,"tutorial_completion_flag2":-1/
s/\("meta_id":"3_2_1","storage_id":"2","count":\)4/\130/
s/"grid_objs":{/&"makers":[{"cid":"1001_900","meta_id":"1_6_1","pos_x":17,"pos_y":24}],/
