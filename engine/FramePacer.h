// Says when the next frame begins, so that each picture stays for the same number of the screen's refreshes. The screen keeps the
// time: it lets a swap wait while the picture before is still to come. The clock holds back what nothing else does, and lets no
// pictures queue. All times are seconds of a clock that the caller reads, so a test lets hours go by.
#pragma once

class FramePacer {
public:
    // Asked after each swap: how long a picture stays at most, unless a refresh takes longer; how many refreshes a second the
    // screen tells of, 0 when it does not; when the swap began and ended. The answer may be over already.
    double next(double interval, int rate, double began, double ended);

private:
    void letQueue(double until);
    double interval_ = 0, renewal_ = 0;           // until when holds what was learnt
    int rate_ = 0, row_ = 0;                      // waits one after the other
    double period_ = 0, next_ = 0;                // from frame to frame; the next one
    double first_ = 0, last_ = 0;                 // the first refresh that is known; the end of the last swap
    double queues_ = 0, pause_ = 1;               // until when pictures may queue, 0: they must not; for how long the next time
    double emptied_ = 0, work_ = 0;               // since when they must not, and how long a swap takes that does not wait
};
