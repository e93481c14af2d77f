// The whole catalogue on one farm that grows up: at the level that unlocks a good, the player can buy what makes it,
// can make what goes into it, and gets it.
#include "FieldsWorld.h"

#include "PLLevelController.h"
#include "PLMaker.h"
#include "PLMakerOperation.h"
#include "PLShopCell.h"
#include "PLUIAnimal.h"
#include "PLUIHabitant.h"
#include "PLUIMaker.h"
#include "PLUITree.h"
#include "PLVGAnimalProduct.h"
#include "PLVGBarnProduct.h"
#include "PLVGFeedInfo.h"
#include "PLVGHabitantProduct.h"
#include "PLVGInputInfo.h"
#include "PLVGOutputInfo.h"
#include "PLVGTreeProduct.h"
#include "VGCategory.h"
#include "WTMapI.h"

#include <algorithm>
#include <map>
#include <set>

namespace {

// Catalogue lookups tell what makes a good and what goes into it; the farm helpers then buy, open
// windows and work much as a player would. make() joins the two for one good, and the test calls
// it level by level. An ASSERT leaves only the helper it stands in, so make() still goes on to
// compare the stock and to take back what it lent.
struct GoodsTest : FieldsWorld {
    enum Store : unsigned { FARM = 1, GOODS = 3 };
    // These values are both the categories of the goods' store and the middle number of a good's
    // key.
    enum Goods : unsigned { MADE = 1, CROPS = 2, FRUIT = 3, OF_ANIMALS = 4 };
    enum Objects : unsigned { HABITATS = 2, ANIMALS = 4, TREES = 5 };
    static constexpr const char* FIELD = "1_2_1";

    // The catalogue

    template <class T> static std::vector<T*> all(unsigned store, unsigned category) {
        // Items of another type are dropped without a word, so a wrong T gives an empty list and
        // not an error.
        std::vector<T*> found;
        for (const auto& [id, item] : *dynamic_cast<const VGCategory*>(VGObject::getCategory(store, category))->getItems())
            if (auto* product = dynamic_cast<T*>(item.get())) found.push_back(product);
        return found;
    }
    // "3_4_2" gives 4. This holds as long as the store and the kind have one digit each.
    static int kindOf(const std::string& good) { return good[2] - '0'; }        // a key is 3_kind_number
    // Compares only the first output of each habitat, and returns null when none of them gives the
    // good.
    static PLVGHabitantProduct* habitatFor(const std::string& good) {
        for (auto* habitat : all<PLVGHabitantProduct>(FARM, HABITATS))
            if (habitat->getOutput() && habitat->getOutput()->count() > 0 &&
                habitat->getOutput()->getValueAtIndex<PLVGOutputInfo>(0)->getKey() == good)
                return habitat;
        return nullptr;
    }
    // Goods made in a building list their inputs with quantities; those of animals need one
    // portion of the first feed their habitat takes. An empty result means that nothing has to be
    // made before.
    static std::map<std::string, int> ingredientsOf(const std::string& good) {
        std::map<std::string, int> needs;
        if (const auto* made = VGObject::get<PLVGBarnProduct>(good))
            for (std::size_t i = 0; made->getInput() && i < made->getInput()->count(); ++i) {
                const auto* input = made->getInput()->getValueAtIndex<PLVGInputInfo>(i);
                needs[input->getId()] = input->getQuantity();
            }
        if (const auto* habitat = kindOf(good) == OF_ANIMALS ? habitatFor(good) : nullptr)
            needs[habitat->getFeedInfo()->getValueAtIndex<PLVGFeedInfo>(0)->getKey()] = 1;
        return needs;
    }

    // The farm

    static PLUIObject* find(const std::string& key) {
        for (const Ref<Node>& child : map()->getChildren())
            if (auto* view = dynamic_cast<PLUIObject*>(child.get());
                view && view->getobjectModel() && view->getobjectModel()->getStoreKey() == key)
                return view;
        return nullptr;
    }
    // A negative x asks for a search, row by row, for the first cell where the product fits. The
    // product must be proposed before that, because the search asks about the object being moved.
    // The last two calls then act as the finger that drags it there and lets go.
    static void buy(PLVGProduct* product, GridPoint cell = {-1, -1}) {
        PLShopCell* card = PLShopCell::getInstance();
        card->updateCell(product, false);
        ASSERT_TRUE(card->isPurchasable()) << "the shop does not sell " << product->getName();
        controller()->createAndProposeUIObject(
            product, static_cast<pl_kObjectType>(product->getType()), makeRef<Touch>(0, pointOf({16, 22})));
        for (int i = 0; cell.x < 0 && i < kFarmWidth * kFarmHeight; ++i)
            if (const GridPoint free{i % kFarmWidth, i / kFarmWidth}; controller()->getExtendedGridController()->isValidLocationToMove(
                    free, controller()->getMovingObject(), controller()->getBackgroundTMXLayer()))
                cell = free;
        ASSERT_GE(cell.x, 0) << "there is no room for " << product->getName();
        controller()->applyCurrentActionOnTouchesMovedAtModelPoint(cell);
        ASSERT_TRUE(controller()->applyCurrentActionOnTouchesEndAfterMoveAtModelPoint(cell, false)) << product->getName();
    }
    // What stands on the farm already, or is bought now. The first ones of a new player's farm do not last for ever.
    template <class T> static T* own(const std::string& key) {
        auto* product = VGObject::get<PLVGProduct>(key);
        EXPECT_LE(product->getVisibleFromLevel(), player()->getLevel()) << "the shop does not show " << product->getName();
        // A purchase that fails leaves only buy(), so the second search may return null; callers
        // check for that.
        if (!find(key)) buy(product);
        return dynamic_cast<T*>(find(key));
    }
    // What the action window of the object lets the player drag, on whichever page
    static PLOperation* offered(PLUIObject* view, const std::string& key) {
        // Opening the window is part of the effect, even if the key is not found. The operation
        // returned is a child of that window, so use it before the window is changed or closed.
        controller()->setSelectedObject(view);
        controller()->createAttributeWindow(controller()->getMainScene(), {});
        for (int page = 0; window() && page < 3; ++page, window()->moreButtonPressed())
            for (PLOperation* each : operations())
                if (each->getKey() == key && each->isEnabled()) return each;
        return nullptr;
    }

    // The work

    static void grow(const std::string& crop) {
        auto* field = own<PLUIPllowPatch>(FIELD);
        ASSERT_TRUE(field && offered(field, crop));
        ASSERT_EQ(field->handleCollisionOnObject(kPllowPlant, nullptr, crop), kResultDone) << "without seeds of his own";
        // Ripens the crop at once, where waiting would take its whole growing time.
        field->speedUpCurrentProcess();
        ASSERT_TRUE(offered(field, SICKLE));
        ASSERT_EQ(field->handleCollisionOnObject(kPllowHarvest, nullptr, ""), kResultDone);
        // The yield comes when the cutting has ended, so make() would count too early without this
        // second.
        pass(1);
    }
    static void pick(const std::string& fruit) {
        // The list needs a name: the iterator found below points into it and would dangle with a
        // temporary.
        const auto trees = all<PLVGTreeProduct>(FARM, TREES);
        const auto bearing = std::ranges::find(trees, fruit, &PLVGTreeProduct::getOutputString);
        ASSERT_NE(bearing, trees.end());
        auto* tree = own<PLUITree>((*bearing)->getKey());
        ASSERT_TRUE(tree);
        tree->speedUpCurrentProcess();
        ASSERT_TRUE(offered(tree, PLOperation::NO_ITEM));
        ASSERT_EQ(tree->handleCollisionOnObject(PLOperation::NO_ITEM), kResultDone);
    }
    static void feed(const std::string& good) {
        const auto* product = habitatFor(good);
        ASSERT_TRUE(product);
        auto* habitat = own<PLUIHabitant>(product->getKey());
        ASSERT_TRUE(habitat);
        const auto animals = all<PLVGAnimalProduct>(FARM, ANIMALS);
        const auto animal = std::ranges::find(animals, product->getAnimalType(), &PLVGAnimalProduct::getAnimalType);
        ASSERT_NE(animal, animals.end());
        // One cell inwards from the habitat's own, so the animal is dropped into its pen; the
        // count below proves that it was taken in.
        buy(*animal, {habitat->getObjectLocation().x - 1, habitat->getObjectLocation().y - 1});
        ASSERT_EQ(habitat->getAnimalCount(), 1);
        PLUIAnimal* eater = habitat->getAnimalsArray().front();
        // The map from ingredientsOf is gone after this line, so the key is copied.
        const std::string food = ingredientsOf(good).begin()->first;
        ASSERT_TRUE(offered(habitat, food));
        ASSERT_EQ(eater->handleCollisionOnObject(1, nullptr, food), kResultDone);
        eater->speedUpCurrentProcess();
        ASSERT_TRUE(offered(habitat, PLOperation::NO_ITEM));
        // The same call that fed the animal now collects, as NO_ITEM takes the place of the food.
        ASSERT_EQ(eater->handleCollisionOnObject(1, nullptr, PLOperation::NO_ITEM), kResultDone);
    }
    static void produce(const std::string& good) {
        auto* maker = own<PLUIMaker>(VGObject::get<PLVGBarnProduct>(good)->getParentKey());
        ASSERT_TRUE(maker);
        if (maker->getState() == PLMaker::UNDER_CONSTRUCTION) maker->speedUpCurrentProcess();
        if (!maker->isConstructionComplete()) offered(maker, "");      // the tap takes the cloth off
        // Looked up only after the building is finished and uncovered, as its window is to offer
        // recipes by then.
        PLOperation* recipe = offered(maker, good);
        ASSERT_TRUE(recipe);
        maker->handleInputOperation(recipe);
        ASSERT_TRUE(maker->isProcessing());
        maker->speedUpCurrentProcess();
        // Read before collecting, since the check below is that collecting changes this count.
        const int drops = player()->getToolGenerationCount();
        ASSERT_TRUE(maker->collectOutput());
        EXPECT_NE(player()->getToolGenerationCount(), drops) << "it may bring a tool";
    }

    // Whether there is more of it afterwards. The ingredients are lent: that they can be had is tested by themselves.
    static bool make(const std::string& good) {
        std::map<std::string, int> lent;
        PLCentralStorageWrapper* storage = PLCentralStorageWrapper::sharedStorageWrapper(true);
        for (const auto& [key, count] : ingredientsOf(good)) {
            // Remembers the stock from before the loan. With 2 in store and 3 needed, 4 are added
            // and 3 used; of the 3 left, one is taken back at the end. A count below zero is
            // treated as none.
            lent[key] = std::max(0, held(key.c_str()));
            storage->addItem(key, count + 1);         // the last of a crop would be asked about
        }
        // Taken after the loan and before the work, so that only the work can raise it.
        const int before = std::max(0, held(good.c_str()));
        switch (kindOf(good)) {
        case MADE: produce(good); break;
        case CROPS: grow(good); break;
        case FRUIT: pick(good); break;
        default: feed(good);
        }
        controller()->removeAttributeWindow(true);
        const bool made = held(good.c_str()) > before;
        lent[good] = 0;                               // used up or sold: barn and silo stay as small as they are at first
        for (const auto& [key, count] : lent)
            if (held(key.c_str()) > count) storage->consumeItemForKey(key, held(key.c_str()) - count, {});
        return made;
    }
};

TEST_F(GoodsTest, EachCanBeMadeAtTheLevelThatUnlocksIt) {
    for (PLUIPllowPatch* field : fields()) field->harvestCrop();
    pass(1);
    std::map<int, std::vector<std::string>> unlocked;
    // The map sorts by level, and within a level the made goods come last, after the crops, fruit
    // and animal goods that may go into them.
    for (const unsigned kind : {CROPS, FRUIT, OF_ANIMALS, MADE})
        for (const VGProduct* good : all<VGProduct>(GOODS, kind)) unlocked[good->getVisibleFromLevel()].push_back(good->getKey());
    std::set<std::string> made;
    for (auto& [level, goods] : unlocked) {
        // One level at a time, so that the tasks of each level in between are done too.
        while (player()->getLevel() < level)
            PLLevelController::sharedPLLevelController(true)->performLevelUpTasks(0, player()->getLevel() + 1);
        // Filled up again at each level, so that earlier purchases do not use up the money for
        // later ones.
        player()->setCoins(30000);
        for (const char* gift : {"3_5_1", "3_5_2"})   // used as they come, or they would fill the barn
            if (held(gift) > 0) PLCentralStorageWrapper::sharedStorageWrapper(true)->consumeItemForKey(gift, held(gift), {});
        // True means that the good is dealt with, not that it was made: a failure is reported here
        // and not tried again. False keeps it in the list, because something it needs has not been
        // made yet. As a failed good does not enter made, those that depend on it stay behind and
        // are reported below.
        const auto attempt = [&](const std::string& good) {
            for (const auto& [key, count] : ingredientsOf(good))
                if (!made.contains(key)) return false;
            SCOPED_TRACE(VGObject::getObjectForKey(good)->getName() + " at level " + std::to_string(player()->getLevel()));
            const bool done = make(good);
            EXPECT_TRUE(done);
            if (done) made.insert(good);
            return true;
        };
        // If C needs B and B needs A, and they are listed in that order, each round settles one of
        // them, and a fourth that removes nothing ends the loop.
        while (std::erase_if(goods, attempt) > 0) {}  // what is made of others of the same level comes after them
        for (const std::string& good : goods)
            ADD_FAILURE() << VGObject::getObjectForKey(good)->getName() << " needs what cannot be made at level " << level;
    }
    // With an empty catalogue the loops above would pass without testing anything.
    EXPECT_FALSE(made.empty());
    EXPECT_FALSE(state()->isPostingDisabled());
}

}
