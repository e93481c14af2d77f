// A small offer: something for watching a film, or the double bonus of the daily wheel. Whoever shows it sells.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <string>

class Label;
class Menu;
class MenuItem;
class PLCustomOfferDelegate;
class Sprite;

enum kCustomItemPopUpType : int { kCustomItemForVideo = 1, kCustomItemDoubleBonus = 2 };

class PLCustomItemPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLCustomItemPopUp* create();
    // The delegate is borrowed: it outlives the popup or clears itself.
    static PLCustomItemPopUp* getInstance(kCustomItemPopUpType kind, PLCustomOfferDelegate* delegate, const std::string& itemKey);
    PLCustomItemPopUp();
    ~PLCustomItemPopUp() override;
    void setDelegate(PLCustomOfferDelegate* delegate) { delegate_ = delegate; }
    void removePopUp() override { removeFromParent(); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void setTexts();
    void closeButtonPressed();
    void showRewardedVideo();
    kCustomItemPopUpType kind_ = kCustomItemForVideo;
    PLCustomOfferDelegate* delegate_ = nullptr;
    std::string item_;
    Ref<Menu> menu_;
    Ref<MenuItem> cross_, okay_, skip_;
    Ref<Label> title_, freeTitle_, okayText_, skipText_, freeText_, doubleText_;
    Ref<Sprite> picture_;
    Ref<Node> free_, double_, background_;
};
