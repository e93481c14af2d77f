// Counts the frames, and knows which of them somebody has seen who acts now: from seeing to touching a person needs 0.3 s. So
// each node knows the frame in which it came as it is now (Node::wasShownIn), and each finger the last one that its owner can
// have answered (Touch::hasSeen).
#pragma once

class Frames {
public:
    // The frame that will show what changes now.
    static unsigned next();
    // It is on the screen: called as the one after it begins.
    static void count();
    // The last one that was on the screen already so many seconds ago.
    static unsigned before(double seconds);
    // The last one that can be meant by a finger or a key of now.
    static unsigned answerable();
    // The clock may begin anew; what was shown has been seen.
    static void forgetTimes();
};
