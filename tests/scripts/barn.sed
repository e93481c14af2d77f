# The barn is full to the last place: 20 more breads than the farm begins with.
s/\("meta_id":"3_1_1","storage_id":"3","count":\)8/\128/
