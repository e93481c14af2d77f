// What lies over everything: a message to read, or a question with a safe answer and one that goes on. The game draws it
// (Application), the director shows it, and while it does, nothing else gets time, fingers or keys.
#pragma once

#include "engine/Layer.h"

class Box : public Layer {
public:
    enum class Answer { None, Safe, GoOn };
    Answer getAnswer() const { return answer_; }
    // Of two answers the first one counts.
    void answer(Answer answer);

    // The keyboard's way: the back key is the safe answer, Return the other. A key that was on its way when the box
    // opened was meant for something else.
    void keyBackClicked() override { answerByKey(Answer::Safe); }
    void returnPressed() { answerByKey(Answer::GoOn); }

    void registerWithTouchDispatcher() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;

protected:
    Box() { setTouchEnabled(true); }

private:
    void answerByKey(Answer answer);
    Answer answer_ = Answer::None;
};
