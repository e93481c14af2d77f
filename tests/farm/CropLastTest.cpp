/*
 * Asks for wheat down to the last grain and checks that leaving the warning by cancelling, closing
 * or confirming gives the asker one answer. The request fails at once and is settled later through
 * resourceNeededCallback. Asker strings the answers together, so a missing or doubled one shows in
 * the text. That text is not cleared between steps, so each step builds on those before it.
 */
#include "FieldsWorld.h"

#include "PLPopUpManager.h"
#include "PLResourceChecker.h"
#include "PLUseLastCrop.h"

namespace {

// Whoever wants to sell or use the crops.
struct Asker : PLLayer {
    pl_kObjectType getObjectType() const override { return kObjectNone; }
    void resourceNeededCallback(bool done, int) override { answers += done ? "yes " : "no "; }
    std::string answers;
};

struct CropLastTest : FieldsWorld {
    static PLPopUpManager* popUps() { return state()->getPopUpManager(); }
    PLUseLastCrop* open(int count) {
        const Ref<WTMap> needed = makeRef<WTMap>();
        needed->setInt(WHEAT, count);
        EXPECT_FALSE(PLResourceChecker(asker).checkResourcesAvailablity(needed, PLResourceChecker::DEFAULT_MESSAGE, false));
        pass(0.4f);
        return dynamic_cast<PLUseLastCrop*>(PLControlLayer::sharedControlLayer(true)->getChildByTag(kPopUpUseLastCrop));
    }
    Ref<Asker> asker = makeRef<Asker>();
};

TEST_F(CropLastTest, EveryWayOutAnswersOnce) {
    for (PLUIPllowPatch* field : fields()) field->harvestCrop();
    pass(4);
    // Counted after the harvests have ended: asking for exactly this many would use up the last
    // wheat.
    const int all = held(WHEAT);

    PLUseLastCrop* warning = open(all);
    ASSERT_TRUE(warning);
    shot("last-crop");
    warning->cancelButtonPressed();
    pass(0.4f);
    EXPECT_EQ(asker->answers, "no ");

    open(all);
    popUps()->removeCurrentPopUp();                   // the back key
    pass(0.4f);
    EXPECT_EQ(asker->answers, "no no ");

    warning = open(all);
    ASSERT_TRUE(warning);
    warning->confirmButtonPressed();
    pass(0.4f);
    EXPECT_EQ(asker->answers, "no no yes ");
    EXPECT_EQ(held(WHEAT), all) << "the asker takes them";

    // Fewer than needed: what is missing is offered next, and only that answers.
    warning = open(all + 3);
    // Three are lacking, so confirming must not answer yet; closing the popup that follows gives
    // the "no".
    ASSERT_TRUE(warning);
    warning->confirmButtonPressed();
    pass(0.4f);
    EXPECT_EQ(asker->answers, "no no yes ");
    EXPECT_TRUE(popUps()->shouldRemovePopUp());
    popUps()->removeCurrentPopUp();
    EXPECT_EQ(asker->answers, "no no yes no ");
}

}
