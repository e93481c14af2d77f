// Says when the next frame begins, so that each picture stays for the same number of the screen's refreshes, and is seen soon.
// A screen keeps the time by itself while pictures queue for it, for then each swap waits until it refreshes. But what a finger
// does is seen a refresh later. So two states take turns: pictures queue for a moment, from which the clock learns the screen's
// period; then one refresh passes without a frame, and the clock goes on alone. In time they queue again, for it is a little
// faster than the screen: a slower one would miss refreshes.
// All times are seconds of a clock that the caller reads, so a test lets hours go by.
#pragma once

class FramePacer {
public:
    // Asked after each swap: how long a picture stays at most, unless a refresh takes longer; how many refreshes a second the
    // screen tells of, 0 when it does not; when the swap began and ended. The answer may be over already.
    double next(double interval, int rate, double began, double ended);

private:
    void beginAnew(double interval, int rate, double now);
    void letQueue(double until);
    void learn(double now, double sinceLast);
    void goOnAlone(double now, double swap);

    double interval_ = 0, renewal_ = 0;           // until when holds what was learnt
    int rate_ = 0;
    double period_ = 0, next_ = 0;                // from frame to frame; the next one
    double last_ = 0;                             // the end of the last swap
    int waits_ = 0;                               // of swaps one after the other
    double queueUntil_ = 0, first_ = 0;           // 0 while the clock goes on alone; the first refresh that is known
    double alone_ = 0, swap_ = 0;                 // since when it does; how long a swap takes then that does not wait
    double pause_ = 1;                            // for how long pictures queue if they soon do so again
};
