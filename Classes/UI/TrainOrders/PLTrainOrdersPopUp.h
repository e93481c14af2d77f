// The orders of the train while it stands at the station: a place for each at the left; at the right what the chosen one
// takes and pays, and what the whole train brings. A neighbour's train shows only what friends were asked to fill.
// PLTrainOrdersManager does the work, and knows the popup while it is open.
#pragma once

#include "AnimationNode.h"
#include "PLLayer.h"
#include "PLProfileImageDelegate.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <cstdint>
#include <map>
#include <string>

class Label;
class Menu;
class MenuItem;
class PLTrainCastConfirmPopUp;
class PLTrainOrderItemMenuCell;
class PLTrainOrderModel;
class Sprite;

class PLTrainOrdersPopUp : public PLLayer,
                           public AnimationNode,
                           public MemberAssigner,
                           public SelectorResolver,
                           public PLProfileImageDelegate {
public:
    static PLTrainOrdersPopUp* create();
    static PLTrainOrdersPopUp* getInstance();
    PLTrainOrdersPopUp();
    ~PLTrainOrdersPopUp() override;

    // What it shows
    void populateOrdersView();
    void refreshViewForOrderId(const std::string& id);         // and chooses it
    void showHelpForOrderId(const std::string& id);            // came from a friend while the player looks
    void updateCellBgImageForState(PLTrainOrderModel* order);
    bool isDiplayRequired(const PLTrainOrderModel* order) const;       // it can be chosen
    void showOrderItemInfo(bool shown);
    void displayNoSelectedOrder();
    void displayLoading(bool loaded);
    void applyEffectOnShipButton();
    void applyNeighbourSideSettings(bool visiting);
    void updateTrainTimer(float dt);
    void updateImageTextureForId(const std::string& userId, const std::string& orderId, Texture* picture) override;
    void resetProfileDelegates();

    // Where rewards start, on the map
    Point getXpPos() const { return xpPos_; }
    Point getItemPos() const { return itemPos_; }
    Point getCoinPos() const { return coinPos_; }
    Point getVoucherPos() const { return voucherPos_; }
    Point getTrainXpPos() const { return trainXpPos_; }
    Point getTrainPointPos() const { return trainPointPos_; }
    Point getTrainVoucherPos() const { return trainVoucherPos_; }

    // Its buttons
    void orderFillButtonPressed();
    void askForHelpButtonPressed();
    void shipButtonPressed();
    void closeWithAllAbove();
    void resourceNeededCallback(bool done, int gemsUsed) override;
    bool keepsItsWord() const override;               // the order that was asked about is still open
    pl_kObjectType getObjectType() const override { return kObjectTrainOrder; }
    void removePopUp() override;

    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void ccTouchCancelled(Touch* touch, Event* event) override { ccTouchEnded(touch, event); }
    void completedAnimationSequenceNamed(const char*) override {}
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    bool initOrdersMenuArray();
    void updateLabelsText();
    void calcPositions();
    void centreOrder();
    void showTrainRewards();
    void showOrder(const PLTrainOrderModel* order);
    void showFriend(const PLTrainOrderModel* order, PLTrainOrderItemMenuCell* cell);
    void updateTimeBonus();
    void trainHasLeft();
    void unregister();
    PLTrainOrderItemMenuCell* cellOf(const std::string& id) const;
    std::array<Ref<PLTrainOrderItemMenuCell>, 9> cells_;       // by order id
    std::string selected_;
    std::map<std::string, int> pictureTags_;          // by order id
    Ref<PLTrainCastConfirmPopUp> confirm_;
    std::string askedOrder_;                          // waits for missing goods
    int askedSession_ = 0;                            // the train that it belongs to
    bool filled_ = false, atStation_ = true;
    float itemScale_ = 1;
    Point xpPos_, itemPos_, coinPos_, voucherPos_, trainXpPos_, trainPointPos_, trainVoucherPos_;

    // Bound from the layout
    Ref<Node> background_, itemArea_, itemsBackground_, xpIcon_, coinIcon_, voucherIcon_, tick_, trainXpIcon_, trainPointsIcon_,
        trainVoucherIcon_;
    Ref<Sprite> item_;
    Ref<Label> need_, have_, message_, xps_, coins_, vouchers_, askHelpText_, shipmentTitle_, trainXps_, trainPoints_, timeBonus_,
        timeBonusText_, trainVouchers_, timerTitle_, timer_, loading_, title_, noOrder_;
    Ref<MenuItem> fill_, askHelp_, ship_, close_;
    Ref<Menu> menu_;
};
