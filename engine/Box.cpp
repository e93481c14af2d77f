#include "engine/Box.h"

#include "engine/Director.h"
#include "engine/Frames.h"
#include "engine/TouchDispatcher.h"

void Box::answer(Answer answer) { if (answer_ == Answer::None) answer_ = answer; }

void Box::answerByKey(Answer given) { if (wasShownIn(Frames::answerable())) answer(given); }

// After its own buttons; whatever else a finger hits belongs to the box too, to the end of that finger.
void Box::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, 0, true); }

bool Box::ccTouchBegan(Touch*, Event*) { return true; }
