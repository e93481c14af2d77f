# Trains have brought the player 300 points.
s/"data": *{/&"user_info":{"train_points":300},/
