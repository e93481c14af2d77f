// The card of one pack of the currency store: picture, name, amount and price, and what a sale or bonus makes of them.
// The popup or row that shows it binds its parts from the layout.
#pragma once

#include "PLVGInAppItem.h"
#include "engine/Label.h"
#include "engine/LayoutBinding.h"
#include "engine/Sprite.h"

#include <optional>
#include <string>

class PLInAppOfferModel;

class PLInAppCard {
public:
    PLInAppCard();
    ~PLInAppCard();
    void updateCell(PLVGInAppItem* item);             // null hides it
    void renderInAppOffersView();
    PLVGInAppItem* getItem() const { return item_; }
    std::string getProductId() const;                 // of the store; a sale has a product of its own
    // What a sale or bonus promises holds still. When it changed, the card shows that now, and nothing is bought yet.
    bool keepsItsWord();
    Sprite* getCard() const { return card_; }
    // Moves the amount from the middle to beside the picture. Once, when the layout has been read.
    void putAmountAside();
    // True when the name is one of the card's. A layout may hold several, which are numbered.
    bool assignMember(const Object* owner, const Object* target, const char* name, Node* node, int number);

private:
    Ref<PLVGInAppItem> item_;
    Ref<PLInAppOfferModel> offer_;                    // as it is shown
    Ref<Sprite> card_, picture_, ribbon_, badge_;
    Ref<Node> cutPrice_, cutValue_;
    Ref<Label> name_, value_, price_, rateText_, rateValue_;
    struct Places { Point price, ribbon; };
    std::optional<Places> places_;                    // as the layout has them
};
