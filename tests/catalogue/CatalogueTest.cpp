/*
 * Loads the catalogue and checks the number of stores, one product's name and that an unknown
 * product is null.
 */
#include "GameWorld.h"

#include "WTMapI.h"

namespace {

class CatalogueTest : public GameWorld {};

TEST_F(CatalogueTest, LoadsTheShippedStores) {
    ASSERT_TRUE(loadCatalogue());
    EXPECT_EQ(VGObject::storesMap()->count(), 3u);
    EXPECT_EQ(VGObject::getProduct(1, 4, 1)->getName(), "Hen");
    EXPECT_FALSE(VGObject::getProduct(1, 4, 99));
}

}
