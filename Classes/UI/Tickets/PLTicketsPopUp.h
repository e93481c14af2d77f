// The tickets that the player holds, of each colour, which are sold here for gems.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <cstddef>
#include <string>

class Label;
class PLVGTicketItem;
class Sprite;

class PLTicketsPopUp : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLTicketsPopUp* create();
    static PLTicketsPopUp* getInstance();
    PLTicketsPopUp();
    ~PLTicketsPopUp() override;
    void removePopUp() override { removeFromParent(); }

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    struct Slot {
        std::string key;                              // of the ticket; empty when the catalogue has fewer
        int price = 0;                                // in gems
        Ref<Sprite> picture;
        Ref<Label> priceLabel, count;
    };
    void adjustLabels();
    void assignPrice(const PLVGTicketItem* ticket, Slot& slot);
    void updateAvailableTicketsCount();
    void buyTicket(std::size_t slot);
    void buyTicket1Pressed() { buyTicket(0); }
    void buyTicket2Pressed() { buyTicket(1); }
    void buyTicket3Pressed() { buyTicket(2); }
    void buyTicket4Pressed() { buyTicket(3); }
    std::array<Slot, 4> slots_;
    Ref<Menu> menu_;
    Ref<Label> title_, description_;
    Ref<Sprite> background_;
};
