// What a finger can mean: only what its owner has seen. Who taps does not look up between two taps, so the second one must not press
// what the first one put or uncovered under it. The last tap that did something is remembered, and a finger that comes down in its
// place is one of three:
// - hasty, within 0.3 s of what came of that tap, for nobody answers faster (Frames). It presses nothing but the same button again.
// - tapping on, within 0.6 s of the last one. It presses what is free, but of what costs only what was there before these taps began,
//   or for 0.9 s: by then one has noticed it. Paying ends them, for who pays for one field after another means each; but what comes
//   back when a question has closed was not meant, though the answer paid, nor what looks the same as what was just paid for.
// - a new one, which means what it hits, as it does everywhere else.
// What opens without a tap was asked for by nobody: for 0.3 s all fingers are hasty.
// Whoever is pressed tells it here; that a tap opened or closed something the dispatcher finds out by itself.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

class Node;
class Touch;

class TapMemory {
public:
    TapMemory();

    // For what can be pressed; null, where there is no button, is never the same again. What costs asks Touch::hasSeen too.
    bool mayPress(const Touch* touch, const Node* button) const;
    bool wasPressedLast(const Node* button) const { return button && button == press_.button; }
    void pressed(Touch* touch, const Node* button, bool paid = false);
    // What was paid for leaves, and the next one of its kind comes in its place, which may be meant too.
    void endRow() { press_.latest = 0; }
    // Here it looks the same in the same place: who taps on has not noticed that it is another one. Called once the press is told.
    // When none is left, something else may cost there, and who paid for one after another looks up later still.
    void resumeRow(bool anotherCame);
    // The buttons of a menu that leaves come back as others.
    void forgetButtonsOf(const Node* menu);

    // For whatever covers the farm: it opens. Where no tap asked for it, nobody has seen it yet.
    void opens();
    // The same for what no tap can have asked for, though one may just have closed what lay before it.
    void opensByItself();

    // For the dispatcher, which knows those who swallow fingers by their numbers.
    Ref<Touch> comesDown(int id, Point location);
    void tapped(unsigned owner, const Touch* touch);        // it is about to hear of the tap
    void left(unsigned owner);
    void scrolled() { swallowed_ = {}; }                    // what then goes was not closed by a tap
    void changedScreen(const Touch* tap);                   // something opened or closed, and nobody said what was pressed
    // Who hears of a tap now: what he opens is the tap's own doing, and told as it ends.
    void beginAnswer() { ++answering_; }
    void endAnswer() { --answering_; }

private:
    friend class LateAnswer;

    // The last tap that did something. Frames are compared, and 0 is before all of them.
    struct Press {
        const Node *button = nullptr, *menu = nullptr;      // compared and never used: they may be gone
        Point location;
        unsigned answer = 0;     // shows what came of it
        unsigned latest = 0;     // the last finger of its row came down, pressing or not; 0 once the row has ended
        unsigned first = 0;      // the first one did
        bool repeats = false;    // it pressed the same button as the one before, and was no double tap
        bool mayRepeat = false;  // the next finger has come down there, soon enough for one that presses the same again
    };
    // The last one that somebody swallowed, whether or not it did something.
    struct Swallowed {
        unsigned owner = 0, answer = 0;
        Point location;
        unsigned came = 0, first = 0;                       // as those of a press
    };
    // A hand that does not stop to look, in seconds: from tap to tap at most, and until it notices what has come meanwhile.
    struct Pace { double gap, notices; };
    // One that presses the same again and again, as who empties a maker, has time, and its owner looks elsewhere.
    static constexpr Pace QUICK{0.6, 0.9}, REPEATING{1, 1.2};

    bool isAtPress(Point location) const;
    bool goesOn(Point location, const Pace& pace) const;
    bool isHasty(Point location);
    unsigned getKnown(Point location);
    unsigned getFirst(const Touch* touch) const;            // of the row that it belongs to
    void remember(const Touch* touch, const Node* button);

    Press press_;
    Swallowed swallowed_;
    unsigned unasked_ = 0;       // the frame that shows what opened without a tap
    int answering_ = 0, lateAnswers_ = 0;
};

// What opens while this lives answers a tap of a moment ago, as that of a building that bounces first.
class LateAnswer {
public:
    LateAnswer();
    ~LateAnswer();
    LateAnswer(const LateAnswer&) = delete;
    LateAnswer& operator=(const LateAnswer&) = delete;
};
