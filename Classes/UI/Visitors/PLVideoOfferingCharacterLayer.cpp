/*
 * Fills a popup that offers gems for a film and settles them once the film is over. getInstance
 * reads the layout and createView dresses it; from_ decides who makes the offer, how many gems it
 * brings and which events are logged. yesButtonPressed books the gems and requests the film with
 * the popup itself as the one to be answered. From then on booked_ tells that a film is open: the
 * answer, removePopUp and abandonPopUp look at it first, and endFilm empties it, so that the same
 * gems are not settled twice.
 */
#include "PLVideoOfferingCharacterLayer.h"

#include "Game.h"
#include "PLAnalyticsManager.h"
#include "PLCustomClassLoader.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLPopUpManager.h"
#include "PLText.h"
#include "PLWalkAnimationUI.h"
#include "SoundManager.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "marketingSdksX.h"

#include <utility>

LAYOUT_CLASS(PLVideoOfferingCharacterLayer);

namespace {

// The shifts count from where the layout puts visitor_, so a change of that place in the layout
// moves both figures along.
constexpr float VISITOR_SCALE = 3, VISITOR_LOWERED = 50, RACCOON_SCALE = 1.5f, RACCOON_RAISED = 120;

PLSponsorPayOffersManager* offers() { return game()->getSponsorPayManager(); }

}

PLVideoOfferingCharacterLayer* PLVideoOfferingCharacterLayer::create() { return createObject<PLVideoOfferingCharacterLayer>(); }
PLVideoOfferingCharacterLayer::PLVideoOfferingCharacterLayer() = default;
PLVideoOfferingCharacterLayer::~PLVideoOfferingCharacterLayer() = default;

PLVideoOfferingCharacterLayer* PLVideoOfferingCharacterLayer::getInstance(
    kSponsorPayCallFrom from, const std::string& folder, const std::string& animationFile) {
    auto* popUp = LayoutReader().read<PLVideoOfferingCharacterLayer>("PLVideoOfferingCharacterLayer.ccbi");
    if (!popUp) return nullptr;
    // Has to be set before createView, which chooses the figure and the number of gems by it.
    popUp->from_ = from;
    popUp->createView(folder, animationFile);
    // Counts offers made by a visitor, not those of the daily bonus. A layout that could not be
    // read has returned above and is not counted.
    if (from == kSponsorPayVisitor) offers()->incrementVideoDisplayCountSessionAndDay(now());
    return popUp;
}

void PLVideoOfferingCharacterLayer::createView(const std::string& folder, const std::string& animationFile) {
    if (from_ == kSponsorPayVisitor) {
        PLWalkAnimationUI::portray(visitor_, VISITOR_SCALE, animationFile, folder, "Idle");
        visitor_->setPosition(visitor_->getPosition() - Point{0, VISITOR_LOWERED});
    } else if (Node* raccoon = LayoutReader().read("PLRacoon.ccbi")) {
        // If the raccoon's layout cannot be read, the popup still opens with its texts and
        // buttons, just without a figure.
        raccoon->setPosition({0, 0});
        visitor_->addChild(raccoon);
        visitor_->setScale(RACCOON_SCALE);
        visitor_->setPosition(visitor_->getPosition() + Point{0, RACCOON_RAISED});
    }
    question_->setString(text("WATCH_VIDEO_TEXT"));
    yesText_->setString(text("YES_WATCH_VIDEO_TEXT"));
    noText_->setString(text("NO_WATCH_VIDEO_TEXT"));
    gems_->setString(
        WTLocaleManager::sharedInstance()->getValueForKey("YOU_WILL_GET_TEXT", {std::to_string(offers()->getVideoRewardedGems(from_))}));
    setUp(background_, {menu_});
}

void PLVideoOfferingCharacterLayer::yesButtonPressed() {
    // A second press while the film is open would add the gems again.
    if (booked_) return;
    // Just the yes button goes. The player can still refuse while no answer has come, and
    // removePopUp then takes the gems back.
    yes_->setVisible(false);
    yesText_->setVisible(false);
    tapSound();
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume();
    SoundManager::sharedSoundManager()->stopBackgroundMusicAndEffects();
    // The number is kept, not asked for again later, so that what is taken back or logged equals
    // what was added here. It must be set before the request below: an answer that came within
    // that call would otherwise be ignored.
    booked_ = offers()->getVideoRewardedGems(from_);
    offers()->setRewardedGems(*booked_);
    analytics()->logCommonInfoForEventId(from_ == kSponsorPayVisitor ? "SPVIDEOTAPNPC" : "SPVIDEOTAPDAILY");
    marketingSdksX::sharedInstance()->requestSponsorPayForActivity(this, kPLSponsorPayRewardedVideo);
}

void PLVideoOfferingCharacterLayer::onSponsorPayActivityResponse(kPLSponsorPayRequest request, int result) {
    // An answer that comes after the film was settled changes nothing.
    if (!booked_) return;
    if (request == kPLSponsorPayRewardedVideo && result == PLSponsorPayOffersManager::WATCHED) {
        // Empties booked_ before the popup closes, or removePopUp would take back gems that were
        // earned. With any other answer booked_ stays set, and closing returns them.
        const int gems = endFilm();
        offers()->awardPendingGems();
        analytics()->logGemsCreditedEvent(from_ == kSponsorPayVisitor ? "SPVIDEOGEMSNPC" : "SPVIDEOGEMSDAILY", gems);
    }
    game()->getPopUpManager()->closePopUp(this);
}

// Needs a booked film, since it reads booked_ unchecked; its callers test that first. Undoes the
// silence of yesButtonPressed and asks anew whether a film is to be had.
int PLVideoOfferingCharacterLayer::endFilm() {
    offers()->checkAvailabilityOfSponsorPayActivity(kPLSponsorPayRewardedVideo);
    SoundManager::sharedSoundManager()->playBackgroundMusicAndEffects();
    return *std::exchange(booked_, std::nullopt);
}

// A film that was not watched, or that gave no answer until the player refused after all.
void PLVideoOfferingCharacterLayer::removePopUp() {
    // With 3 gems booked this passes -3, which cancels the 3 that yesButtonPressed added.
    if (booked_) offers()->setRewardedGems(-endFilm());
    removeFromParent();
}

// Ends the film as removePopUp does but does not subtract its gems.
void PLVideoOfferingCharacterLayer::abandonPopUp() {
    if (booked_) endFilm();
    removeFromParent();
}

bool PLVideoOfferingCharacterLayer::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {
        {"bgNode_", background_}, {"buttonMenu", menu_}, {"yesButton_", yes_}, {"gemLbl_", gems_}, {"visitorNode_", visitor_},
        {"watchVideoLbl_", question_}, {"yesButtonlbl_", yesText_}, {"noButtonlbl_", noText_}});
}

// Refusing has no method of its own here: it closes the popup, and removePopUp settles a film that
// is still open.
MenuHandler PLVideoOfferingCharacterLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(
        this, target, name, {{"yesButtonPressed:", BIND(this, yesButtonPressed)}, {"noButtonPressed:", BIND(this, closeByButton)}});
}
