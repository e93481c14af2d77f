# A locked mystery box with gems is due.
s/"data": *{/&"mystery_box":{"type":0,"meta_id":"2_1_1","item_count":5,"open_count":1,"time_to_spawn":1},/
