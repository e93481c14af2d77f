# The train's story and the station's lessons are still to come, and today's wheel has been spun: the raccoon has time.
s/"tutorial_completion_flag2": *-1/"tutorial_completion_flag2":-1867777/
s/"data": *{/&"user_info":{"last_login_bonus_time":1800000000},/
