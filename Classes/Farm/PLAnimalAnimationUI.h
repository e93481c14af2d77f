// How an animal looks: idle, walking, with its product ready, hungry. Most animals play frames of sprite sheets; one
// without sheets has a layout file whose sequences carry the same names.
#pragma once

#include "PLAnimationLayer.h"

class Action;
class Sprite;

class PLAnimalAnimationUI : public PLAnimationLayer {
public:
    inline static constexpr const char* IDLE = "1";
    inline static constexpr const char* WALKING = "2";
    inline static constexpr const char* READY = "3";
    inline static constexpr const char* HUNGRY = "4";
    inline static constexpr float SCALE = 1.25f;

    static PLAnimalAnimationUI* create() { return createObject<PLAnimalAnimationUI>(); }
    // The folder holds the sheets KEY_1.plist and so on, or the layout file; null without either.
    static PLAnimalAnimationUI* getInstance(
        int animalType, const std::string& layoutFile, const std::string& folder, const std::string& storeKey);
    void changeState(const std::string& name);
    const std::string& getCurrentState() const { return state_; }
    // Animals of a kind differ in coat and rhythm, and don't all look the same way. The number is the animal's for ever.
    void setIndividual(int number);
    void faceRight(bool right) { setScaleX(right ? -SCALE : SCALE); }
    bool isFacingRight() const { return getScaleX() < 0; }

private:
    // The frames 1_4_TYPE_SHEET_1.png and on, once; the next thirty show the next coat.
    Action* play(int sheet, float secondsEach) const;
    Action* getAnimAction(const std::string& state);
    void henScratches();
    Ref<Sprite> body_;                                // null: the layout file draws it
    std::string folder_, state_;
    int type_ = 0, coat_ = 0, begin_ = 0;             // begin_: the frame that a movement starts with
};
