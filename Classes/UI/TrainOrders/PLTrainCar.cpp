/*
 * Draws one car of the train and tells whether a touch hits it. A type and a colour pick the
 * picture, the shadow and the outline for touches. The type also decides whether the picture is a
 * frame of the sprite sheet or is set by its name.
 */
#include "PLTrainCar.h"

#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "Settings.h"
#include "engine/SpriteFrame.h"
#include "engine/SpriteFrameCache.h"

#include <array>

LAYOUT_CLASS(PLTrainCar);

namespace {

struct Look { const char *picture, *shadow; };
// Ordered by car type, which counts from 1: type 1 is the first entry, LAST the fifth.
constexpr std::array LOOKS{Look{"maker_carA", "shadow_02.png"}, Look{"maker_carB", "shadow_02.png"},
    Look{"crops_fruit_car", "shadow_02.png"}, Look{"animal_car", "shadow.png"}, Look{"back_car", "shadow_03.png"}};

// A bare ".png" is what an empty name turns into once the ending is added.
bool isPicture(const std::string& name) { return !name.empty() && name != ".png"; }

}

PLTrainCar* PLTrainCar::create() { return createObject<PLTrainCar>(); }

PLTrainCar* PLTrainCar::getInstance() {
    SpriteFrameCache::addSheet("train_sheet.plist");  // the shadows and the last car
    auto* car = LayoutReader().read<PLTrainCar>("PLTrainCar.ccbi");
    if (car) car->takeAnimationManager();
    return car;
}

void PLTrainCar::updateCarImage(int type, int color) {
    type_ = type;
    color_ = color;
    // An unknown type is recorded, but the car keeps its former look and outline. Type 3 in colour
    // 2 gives crops_fruit_car_02.png with the outline crops_fruit_car_ref.png, which all colours
    // share.
    if (type < 1 || type > static_cast<int>(LOOKS.size())) return;
    const Look& look = LOOKS[static_cast<std::size_t>(type - 1)];
    const std::string name = look.picture;
    outline_ = name + "_ref.png";
    updateCarShadowImage(look.shadow);
    updateCarImage(name + (color == 2 ? "_02" : color == 3 ? "_03" : "") + ".png");
}

void PLTrainCar::updateCarImage(const std::string& picture) {
    if (!isPicture(picture)) return;
    if (type_ == LAST) car_->setSpriteFrame(SpriteFrameCache::get(picture));
    else car_->setPicture(picture);
}

void PLTrainCar::updateCarShadowImage(const std::string& picture) {
    if (isPicture(picture)) shadow_->setSpriteFrame(SpriteFrameCache::get(picture));
}

bool PLTrainCar::isMyTouch(Point point) const { return Settings::isSpriteTouched(car_, point, outline_); }

void PLTrainCar::visit() {
    if (PLUtil::isOnScreen(car_)) Node::visit();
}

bool PLTrainCar::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"carSp_", car_}, {"carShadowSp_", shadow_}});
}
