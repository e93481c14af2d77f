// The popups of gifts and invitations with real contents: no text may be cut or lie over another, in any language or window.
#include "Sight.h"
#include "farm/FarmWorld.h"
#include "popups/LayoutChecks.h"

#include "PLGiftConfirmationPopUp.h"
#include "PLGiftManager.h"
#include "PLGiftPaperLayer.h"
#include "PLGiftPurchasedThanksPopUp.h"
#include "PLGiftReceivedPopUp.h"
#include "PLInvitationAcceptPopUp.h"
#include "PLInviteFriendsPopUp.h"
#include "PLInviteLayer.h"
#include "PLPopUpManager.h"
#include "PLVGGiftCatalogItem.h"
#include "engine/MenuItem.h"

namespace {

// Shows the popups of gifts and invitations one after another on a farm in a real window, takes a
// picture of each and reports every problem that the layout check finds in its texts. The window's
// size and the language come from the test's parameter and are set before the first popup is made.
// Through look() each popup is opened, given time and checked; close() takes away the topmost, so
// the order of calls decides what lies beneath.
struct LooksTest : FarmWorld, ::testing::WithParamInterface<Sight> {
    LooksTest() : FarmWorld({.window = true, .width = GetParam().width, .height = GetParam().height}) {
        state()->getGiftManager()->reloadGiftMeta();
        WTLocaleManager::sharedInstance()->configure(
            Files::fullPath(std::string("server_resources/2/4/9/2/wt_local_") + GetParam().language));
    }
    void look(const std::string& name, PLBasePopUp* popUp) {
        ASSERT_TRUE(popUp) << name;
        const Ref<PLBasePopUp> alive(popUp);
        // A popup that is open already is only looked at again. So the book and the old layer can
        // be checked in several states without being opened twice.
        if (!popUp->getParent()) state()->getPopUpManager()->open(popUp, kPopUpNoTag);
        for (int i = 0; i < 3; ++i) Director::shared()->step(0.15f);
        shot("gifts_" + name + "_" + std::to_string(GetParam().height) + "_" + GetParam().language);
        // Each problem is reported without ending the test, so one run lists them all.
        for (const std::string& problem : LayoutChecks::ofTexts(popUp)) ADD_FAILURE() << name << ": " << problem;
    }
    void close() { state()->getPopUpManager()->removeCurrentPopUp(); }
};

TEST_P(LooksTest, GiftsAndInvitations) {
    const Ref<PLGiftPaperLayer> book = PLGiftPaperLayer::getInstance();
    const Ref<WTArray> gifts = Ref<WTArray>::adopt(state()->getGiftManager()->getAvailableGiftsR());
    for (std::size_t i = 0; i < gifts->count(); ++i) {
        const auto* gift = gifts->getValueAtIndex<PLVGGiftCatalogItem>(i);
        const std::string number = std::to_string(i + 1);
        // The book is seen at every second gift and then turned, which gives book1, book3, book5.
        // It stays open beneath the questions and thanks, and is closed after the loop.
        if (i % 2 == 0) {
            look("book" + number, book);
            book->forWardAction();
        }
        look("question" + number, PLGiftConfirmationPopUp::getInstance(gift, 0, book));
        close();
        look("thanks" + number, PLGiftPurchasedThanksPopUp::getInstance(gift));
        close();
    }
    close();
    look("cards", PLGiftReceivedPopUp::getInstance(12));
    state()->getPopUpManager()->abandonPopUps();
    look("code", PLInviteFriendsPopUp::getInstance(false));
    close();
    // Clears the whole second flag word before the popup is made, so that it meets a player
    // without any of those lessons.
    player()->updateTutorialFlag2(0);
    look("learner", PLInvitationAcceptPopUp::getInstance());
    close();
    const Ref<PLInviteLayer> old = PLInviteLayer::getInstance();
    look("old", old);
    // The button is found by the name of its member and pressed without a touch; the same layer is
    // then checked in its new state.
    static_cast<MenuItem*>(memberOf(old, "inviteNewButton_"))->activate();
    look("old_ways", old);
}

// Height and language make up the names of tests and pictures, such as 640_fr. Two sights that
// differ only in width would collide.
INSTANTIATE_TEST_SUITE_P(Screens, LooksTest,
    ::testing::Values(Sight{960, 640, "en"}, Sight{960, 640, "fr"}, Sight{1920, 1080, "fr"}, Sight{2560, 1600, "fr"}),
    [](const auto& sight) { return std::to_string(sight.param.height) + "_" + sight.param.language; });
}
