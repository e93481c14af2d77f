/*
 * Builds the moving picture of one animal and switches it between movements. The factory chooses
 * between a sprite fed from sheets and a layout file, and that choice, kept as body_ being set or
 * null, decides how later state changes are carried out. With sheets, a state name becomes a sheet
 * number, the frames are gathered for the animal's coat and starting frame, and the resulting
 * action runs on the sprite. An individual number given later changes coat and start and restarts
 * the current movement.
 */
#include "PLAnimalAnimationUI.h"

#include "PLCustomClassLoader.h"
#include "engine/Action.h"
#include "engine/Files.h"
#include "engine/Sprite.h"
#include "engine/SpriteFrame.h"
#include "engine/SpriteFrameCache.h"

#include <vector>

LAYOUT_CLASS(PLAnimalAnimationUI);

namespace {

enum Type { CHICKEN = 1, COW = 2, PIG = 3, SHEEP = 4, FIFTH = 5 };

constexpr int FRAMES = 30;                            // of one movement

std::string sheetName(int type, int sheet) { return "1_4_" + std::to_string(type) + "_" + std::to_string(sheet); }

}

PLAnimalAnimationUI* PLAnimalAnimationUI::getInstance(
    int animalType, const std::string& layoutFile, const std::string& folder, const std::string& storeKey) {
    PLAnimalAnimationUI* animal = nullptr;
    // Only sheet 1 is loaded here; play() asks for the others when a movement needs them.
    if (const std::string sheet = folder + storeKey + "_1.plist"; Files::exists(sheet) && SpriteFrameCache::addSheet(sheet)) {
        animal = create();
        animal->folder_ = folder;
        animal->body_ = Sprite::create();
        animal->body_->setAnchorPoint({0.5f, 0});
        animal->addChild(animal->body_);
    } else {
        animal = readAs<PLAnimalAnimationUI>(layoutFile, folder);
    }
    if (!animal) return nullptr;
    animal->type_ = animalType;
    animal->setContentSize({});                       // turns and grows about its feet
    animal->setScale(SCALE);
    if (animal->body_ || animal->hasState(IDLE)) animal->changeState(IDLE);      // pets have other states
    return animal;
}

void PLAnimalAnimationUI::changeState(const std::string& name) {
    state_ = name;
    if (name.empty()) return;
    if (!body_) return PLAnimationLayer::changeState(name);
    // Most movements repeat for ever, so the old one must stop first or both would set frames on
    // the same sprite.
    body_->stopAllActions();
    if (Action* action = getAnimAction(name)) body_->runAction(action);
}

void PLAnimalAnimationUI::setIndividual(int number) {
    if (!body_) return;
    // Counts the coats by probing sheet 1 for the first frame of each further coat: with frame 31
    // present and 61 missing, there are two.
    int coats = 1;
    while (SpriteFrameCache::get(sheetName(type_, 1) + "_" + std::to_string(coats * FRAMES + 1) + ".png")) ++coats;
    coat_ = number % coats;
    // Number 7 gives 77 % 30 = 17, so its movements start at the eighteenth frame.
    begin_ = number * 11 % FRAMES;
    faceRight(number / 2 % 2 == 1);
    changeState(state_);
}

Action* PLAnimalAnimationUI::play(int sheet, float secondsEach) const {
    const std::string name = sheetName(type_, sheet);
    SpriteFrameCache::addSheet(folder_ + name + ".plist");
    std::vector<Ref<SpriteFrame>> frames;
    // The fifth type wraps one frame earlier, so a begin_ of 29 starts at its first frame again.
    const int count = type_ == FIFTH ? FRAMES - 1 : FRAMES;
    for (int i = 0; i < count; ++i)
        if (SpriteFrame* frame = SpriteFrameCache::get(name + "_" + std::to_string(coat_ * FRAMES + (begin_ + i) % count + 1) + ".png"))
            frames.emplace_back(frame);
    // Missing frames are skipped; with none at all a pause stands in, so that a sequence still
    // gets an action.
    return frames.empty() ? Act::delay(secondsEach) : Act::animate(frames, secondsEach);
}

// Every animal has its own rhythm; some do two things in turn.
Action* PLAnimalAnimationUI::getAnimAction(const std::string& name) {
    const int state = name == IDLE ? 1 : name == WALKING ? 2 : name == READY ? 3 : name == HUNGRY ? 4 : 0;
    if (state == 0) return nullptr;
    const auto always = [](Action* action) { return Act::repeatForever(action); };
    const auto inTurn = [](Action* first, Action* second) { return Act::repeatForever(Act::sequence({first, second})); };
    switch (type_) {
    case CHICKEN:
        // Not a loop: both sheets play once, then the call hands over to henScratches().
        if (state == 4) return Act::sequence({play(4, 0.0267f), play(6, 0.0466f), Act::call(BIND(this, henScratches))});
        return always(play(state, state == 1 ? 0.0333f : state == 2 ? 0.0196f : 0.097f));
    case COW:
        if (state == 4) return inTurn(play(4, 0.0333f), play(5, 0.1f));
        return always(play(state, state == 1 ? 0.05f : state == 2 ? 0.0224f : 0.0333f));
    case PIG:
        if (state == 1) return inTurn(play(1, 0.06f), play(6, 0.0467f));
        if (state == 4) return inTurn(play(4, 0.04f), play(5, 0.08f));
        return always(play(state, state == 2 ? 0.0267f : 0.055f));
    case SHEEP:
        if (state == 1) return inTurn(play(1, 0.0267f), play(5, 0.0367f));
        if (state == 3) return inTurn(play(3, 0.0467f), play(6, 0.0467f));
        if (state == 4) return inTurn(play(4, 0.06f), play(7, 0.0267f));
        return always(play(state, 0.0267f));
    case FIFTH: return always(play(state, state == 1 ? 0.06f : state == 2 ? 0.0324f : state == 3 ? 0.07f : 0.0524f));
    default: return nullptr;
    }
}

void PLAnimalAnimationUI::henScratches() {
    body_->stopAllActions();
    body_->runAction(Act::repeatForever(Act::sequence({play(5, 0.05f), Act::delay(1.5f)})));
}
