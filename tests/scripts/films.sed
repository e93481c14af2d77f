# Mrs Miller waits for four carrots.
s/"data":{/"data":{"npc_visitors":[{"cid":"1","meta_id":"2_8_1","pos_x":18,"pos_y":15,"item_meta_id":"3_2_3","coins":40,"quantity":4,"status":1,"arrival_time":1}],/
