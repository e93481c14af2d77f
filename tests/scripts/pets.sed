# The stable is still to be bought.
s/,{"cid":"1001_206"[^}]*}//
