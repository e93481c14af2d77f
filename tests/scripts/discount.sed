# A discount that began a minute ago.
s/"data": *{/&"kv_discount_model":{"cid":"kv_discount_offer_1799999940","starter_pack_gems":80,"starter_pack_coins":800,"starter_pack_deco_item_key":"1_1_4","starter_pack_bundle_id":"discount_a","starter_pack_price":5.99,"starter_pack_discount_rate":50,"starter_pack_discounted_price":2.99,"starter_pack_start_at":1799999940,"starter_pack_expire_after":43200},/
