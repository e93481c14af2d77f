// Shows a message to the player, over the farm or on the loading scene, and does what its button says.
#pragma once

#include "PLBasePopUp.h"
#include "PLTypes.h"
#include "PLUserMessageMeta.h"
#include "engine/LayoutBinding.h"

class Label;
class Menu;
class MenuItem;
class Sprite;

class PLUserMessagePopUp : public PLBasePopUp, public SelectorResolver, public MemberAssigner {
public:
    static PLUserMessagePopUp* create();
    static PLUserMessagePopUp* getInstance(PLUserMessageMeta* message, bool startUp);
    // A message of the game itself, by the keys of its texts: over the farm, or on the loading scene while there is none.
    // goOn() leads back to the farm, or to the report dialog of the loading scene.
    static kUserMessageActionEvent goOn();
    static void tellPlayer(const char* message, kUserMessageActionEvent action, const char* button = "NETWORK_ACTION_OK");
    PLUserMessagePopUp();
    ~PLUserMessagePopUp() override;

    // A message that ends the game cannot be left by the back key: nothing would be saved any more.
    bool canBeRemoved() override;
    void removePopUp() override;
    void onEnter() override;
    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void populateView();
    void showPicture();
    bool isGift() const;
    void countAppearance();
    void confirmButtonPressed();
    void openStore(kGPremiumItemType currency);
    void claimGems();
    void claimDecoration();
    Point confirmOnMap() const;
    void closeButtonPressed();
    void dismiss();
    void close();
    Ref<PLUserMessageMeta> message_;
    Ref<Menu> menu_;
    Ref<Label> title_, smallText_, largeText_, confirmText_, laterText_;
    Ref<Sprite> picture_, background_;
    Ref<MenuItem> cross_, confirm_, later_;
    bool startUp_ = false;                            // one of the greetings, which are counted
    bool counted_ = false, closed_ = false;
};
