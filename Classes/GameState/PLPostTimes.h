// When the own game is posted while it is played: its answer brings what happened meanwhile (sales, help, likes, gift cards),
// and lets the makers' reminders reach the phone. Who loads a farm or leaves it posts by himself.
#pragma once

class PLPostTimes {
public:
    // Seconds from the beginning of one post to that of the next
    static constexpr double WHILE_PLAYING = 600, AFTER_A_RETURN = 60;

    // Posts when the last one is that old; one that was not answered in a minute is waited for no longer. Only the own farm
    // while it is shown; and a clock that was moved is left for a load or a visit to complain of.
    static void post(double pause);
    // The game leaves the screen: the platform shall know of the reminders that wait for a post.
    static void postReminders();
};
