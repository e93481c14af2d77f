// Says when the next frame begins, so that each picture stays for the same number of the screen's refreshes, and is seen soon.
// A swap waits when the picture before it is still to come: its frame began too early, and what a finger does is seen a refresh
// later. So the clock gets faster and faster, until swaps begin to wait. Their ends show how long a refresh takes, whatever rate
// was told. Then the clock goes back by half a refresh, so gently that nobody sees it, and all begins anew.
// All times are seconds of a clock that the caller reads, so a test lets hours go by.
#pragma once

#include <array>

class FramePacer {
public:
    // Asked after each swap: how long a picture stays at most, unless a refresh takes longer; how many refreshes a second the
    // screen tells of, 0 when it does not; when the swap began and ended. The answer may be over already.
    double next(double interval, int rate, double began, double ended);

private:
    void measure(double swap, double step);
    bool waits() const;
    void goBack(double now);

    double period_ = 0, next_ = 0;                // from frame to frame; the next one
    double faster_ = 0;                           // by which part of a period the clock gets faster with each frame
    double back_ = 0;                             // by how much it still has to go back
    double again_ = 0, pause_ = 1;                // when it may do so again; how long it may not after a refresh that this lost
    double last_ = 0;                             // the end of the last swap
    double recent_ = 0, usual_ = 0;               // how long swaps take: the last ones; those that don't wait
    double known_ = 0;                            // how many of these there were, up to those that count
    std::array<double, 10> steps_{};              // from end to end, 0 while the clock goes back
};
