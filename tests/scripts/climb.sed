# Enough points for many levels, and a starter pack that ended long ago, so that the next offer is the level's own.
s/"level": *14, *"xp": *2000/"level":15,"xp":87400/
s/"data": *{/&"starter_pack_model":{"cid":"starter_pack_offer_1","starter_pack_gems":60,"starter_pack_coins":1000,"starter_pack_deco_item_key":"1_1_4","starter_pack_bundle_id":"starter_pack","starter_pack_price":9.99,"starter_pack_discount_rate":50,"starter_pack_discounted_price":4.99,"starter_pack_start_at":1,"starter_pack_expire_after":86400},/
