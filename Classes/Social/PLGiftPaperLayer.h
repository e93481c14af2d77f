// The gift catalogue, a book with two gifts on each double page. A tap on one asks whether the player wants it, for gift
// cards; PLGiftManager has it brought. What may be in a gift shows from time to time.
#pragma once

#include "PLLayer.h"
#include "WTArray.h"
#include "engine/LayoutBinding.h"

#include <array>

class Label;
class Menu;
class PLVGGiftCatalogItem;
class Sprite;

class PLGiftPaperLayer : public PLLayer, public MemberAssigner, public SelectorResolver {
public:
    static PLGiftPaperLayer* create();
    static PLGiftPaperLayer* getInstance();
    static void openFromFarm();                       // with the farm's HUD out of the way
    PLGiftPaperLayer();
    ~PLGiftPaperLayer() override;

    pl_kObjectType getObjectType() const override { return kObjectGiftShop; }
    void handleGiftPurchase(int index);
    void setShouldSwallowTouch(bool swallow) { asking_ = swallow; }
    // The player has bought the gift cards that were missing, or has not.
    void resourceNeededCallback(bool done, int value) override;

    void forWardAction();
    void backWardAction();
    void ccTouchEnded(Touch* touch, Event* event) override;
    void removePopUp() override;
    void abandonPopUp() override { removeFromParent(); }
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    struct Side {
        Ref<Node> node, gems, content, secret;
        Ref<Sprite> icon, contentIcon;
        Ref<Label> number, title, gemsCount, contains, price, required, held;
    };
    PLVGGiftCatalogItem* giftAt(int index) const;
    int indexOf(std::size_t side) const { return 2 * (page_ - 1) + static_cast<int>(side); }
    int pages() const { return static_cast<int>((gifts_->count() + 1) / 2); }
    void refreshView();
    void refreshItemImage();
    void showCards();                                 // more may come while the book is open
    void showContents(bool shown);
    void turnTo(int page);
    void showGiftPurchasedThanksPopUp();

    Ref<WTArray> gifts_;
    int page_ = 1, bought_ = -1;
    bool asking_ = false, contentsShown_ = false;
    std::array<Side, 2> sides_;
    // Bound from the layout
    Ref<Menu> closeMenu_, pageMenu_;
    Ref<Node> background_;
    Ref<Label> title_, nothing_;
};
