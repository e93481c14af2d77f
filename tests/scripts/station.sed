# The railway station is in ruins.
s/"data": *{/&"train":{"cid":"1","arrived_at":0,"departed_at":0,"session_num":1,"help_used_count":0,"reward_xps":2,"reward_vouchers":2,"reward_train_points":10,"train_repair_status":1},/
