# An offer of the day: five breads for 30 % less, on each store's device.
s/"data": *{/&"special_item_list":[{"cid":"2","item_meta_id":"3_1_1","quantity":5,"discount":30,"last_seen_at":-99,"offer_duration":3600,"master_expire_time":1900000000},{"cid":"3","item_meta_id":"3_1_1","quantity":5,"discount":30,"last_seen_at":-99,"offer_duration":3600,"master_expire_time":1900000000}],/
