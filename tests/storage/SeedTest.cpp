// A player who wants to sow and has nothing left is offered more, and the field is sown with what was bought.
#include "farm/FieldsWorld.h"

#include "PLPllowPatch.h"
#include "PLPopUpManager.h"
#include "PLResourceNeedPopUpLayer.h"

namespace {

TEST_F(FieldsWorld, SeedsThatRanOutAreBoughtAndSown) {
    const auto all = fields();
    open(all[0]);
    swipe(operation(SICKLE), all);
    pass(3);
    PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(WHEAT, held(WHEAT), {0, 0});
    player()->setBucks(5);
    open(all[0]);
    swipe(operation(WHEAT), {all[0]});
    auto* offer = PLControlLayer::sharedControlLayer(true)->getChildByTag<PLResourceNeedPopUpLayer>(kPopUpResourceNeeded);
    ASSERT_TRUE(offer);
    const auto* patch = dynamic_cast<const PLPllowPatch*>(all[0]->getobjectModel());
    EXPECT_EQ(patch->getCurrentstate(), kPatchEmpty) << "nothing is sown before it is bought";
    const int price = offer->getTotalBucksPrice();
    ASSERT_GT(price, 0);
    offer->purchaseButtonPressed();
    EXPECT_EQ(patch->getCurrentstate(), kPatchPlanted);
    EXPECT_EQ(patch->getCropKey(), WHEAT);
    EXPECT_EQ(held(WHEAT), 0);
    EXPECT_EQ(player()->getBucks(), 5 - price);
}

}
