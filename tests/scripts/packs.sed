# One point before the next level.
s/"xp":120/"xp":179/
