// The game's message box: a title, a text and one button. The same layout also thanks for a purchase, with what was
// credited, and shows a new account's data under a tick button.
#pragma once

#include "PLBasePopUp.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class MenuItem;
class Sprite;

// Hears one of the two, once, on every way out of the alert. It outlives the alert or clears itself (setDelegate).
class PLAlertLayerDelegate {
public:
    virtual ~PLAlertLayerDelegate() = default;
    virtual void onAlertOkButtonPressed() = 0;
    virtual void onAlertTickButtonPressed() = 0;
};

class PLAlertLayer : public PLBasePopUp, public MemberAssigner, public SelectorResolver {
public:
    static PLAlertLayer* create();
    // Show it with PLPopUpManager::addAndShowPopUp.
    static PLAlertLayer* getInstance(const std::string& title, const std::string& message, PLAlertLayerDelegate* delegate);
    // With credited gems, coins and a catalogue item; an empty text leaves one out.
    static PLAlertLayer* getInstance(const std::string& title, const std::string& message, const std::string& gems,
                                     const std::string& coins, const std::string& itemKey, PLAlertLayerDelegate* delegate);
    PLAlertLayer();
    ~PLAlertLayer() override;

    void setDelegate(PLAlertLayerDelegate* delegate) { delegate_ = delegate; }
    void setLabelTexts(const std::string& title, const std::string& message);
    void setLabelTexts(const std::string& title, const std::string& message, const std::string& gems, const std::string& coins,
        const std::string& itemKey);
    void checkAndVisibleValidViewFields();
    void showForm(const std::string& userName, const std::string& email);
    void tickButtonPressed();
    void closeButtonPressed();
    // Beside the popup stack, over everything.
    void show();

    void removePopUp() override;
    void abandonPopUp() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    static PLAlertLayer* open(PLAlertLayerDelegate* delegate, bool credit);
    void answer(bool tick);
    PLAlertLayerDelegate* delegate_ = nullptr;
    bool credit_ = false;
    std::array<bool, 3> hasItem_{};
    Ref<Node> formNode_, reward_;
    Ref<Menu> menu_;
    Ref<MenuItem> tickButton_, closeButton_;
    Ref<Sprite> background_;
    Ref<Label> title_, message_, okLabel_, emailCaption_, email_, userNameCaption_, userName_, rewardMessage_;
    std::array<Ref<Sprite>, 3> itemImages_;
    std::array<Ref<Label>, 3> itemLabels_;
};
