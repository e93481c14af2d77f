// A visitor, or the raccoon of the daily bonus, offers gems for watching a film. They are added before the film begins
// and taken back when it was not watched to its end; if the game ends meanwhile, the player keeps them.
#pragma once

#include "PLBasePopUp.h"
#include "PLSponsorPayOffersManager.h"
#include "engine/LayoutBinding.h"

#include <optional>
#include <string>

class Label;
class Menu;
class MenuItem;

class PLVideoOfferingCharacterLayer : public PLBasePopUp, public marketingSdksXDelegate, public MemberAssigner, public SelectorResolver {
public:
    static PLVideoOfferingCharacterLayer* create();
    // A visitor's folder and animation; the raccoon needs neither.
    static PLVideoOfferingCharacterLayer* getInstance(
        kSponsorPayCallFrom from, const std::string& folder, const std::string& animationFile);
    PLVideoOfferingCharacterLayer();
    ~PLVideoOfferingCharacterLayer() override;

    void yesButtonPressed();
    void onSponsorPayActivityResponse(kPLSponsorPayRequest request, int result) override;
    void removePopUp() override;
    void abandonPopUp() override;                     // the next farm gives the gems of the film that runs

    bool assignMember(Object* target, const char* name, Node* node) override;
    MenuHandler resolveMenu(Object* target, const char* name) override;

private:
    void createView(const std::string& folder, const std::string& animationFile);
    int endFilm();                                    // its gems

    kSponsorPayCallFrom from_ = kSponsorPayVisitor;
    std::optional<int> booked_;                       // the gems of the film that runs

    // Bound from the layout
    Ref<Node> background_, visitor_;
    Ref<Menu> menu_;
    Ref<MenuItem> yes_;
    Ref<Label> gems_, question_, yesText_, noText_;
};
