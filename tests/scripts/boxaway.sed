# A locked mystery box with gems appears twenty seconds after the start.
s/"data": *{/&"mystery_box":{"type":0,"meta_id":"2_1_1","item_count":5,"open_count":1,"time_to_spawn":1800000016},/
