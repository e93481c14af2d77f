/*
 * Fills a table row with one or two items, each with a picture and an amount. getInstance reads
 * the row's layout once, and updateCell may then run many times on the same cell as the table
 * reuses it. It therefore sets visibility and position anew on each call and relies on nothing
 * left by the row before.
 */
#include "PLInAppCustomCell.h"

#include "PLCustomClassLoader.h"
#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLInAppCustomCell);

static constexpr Size PICTURE{96, 96};

PLInAppCustomCell* PLInAppCustomCell::create() { return createObject<PLInAppCustomCell>(); }
PLInAppCustomCell::PLInAppCustomCell() = default;
PLInAppCustomCell::~PLInAppCustomCell() = default;

PLInAppCustomCell* PLInAppCustomCell::getInstance() {
    auto* cell = LayoutReader().read<PLInAppCustomCell>("PLInAppCustomCell.ccbi");
    if (!cell) return nullptr;
    cell->takeAnimationManager();
    // updateCell writes no names, so the labels would otherwise show the layout's own text.
    for (const Half& half : cell->halves_) half.name->setVisible(false);
    return cell;
}

void PLInAppCustomCell::updateCell(const std::string& firstKey, const std::string& secondKey, int itemCount, int gems, int coins) {
    playAnimation("cell1Glow");
    const std::array<std::string, 2> keys{firstKey, secondKey};
    for (std::size_t i = 0; i < keys.size(); ++i) {
        const std::string& key = keys[i];
        // Set both ways, since a reused cell may have hidden this half for its last row.
        halves_[i].background->setVisible(!key.empty());
        if (key.empty()) continue;
        // One item count serves all the other keys of the offer.
        const bool isGems = key == GEMS_KEY, isCoins = key == COINS_KEY;
        PLUtil::setPictureWithin(halves_[i].picture, PLUtil::getLargePicture(key), PICTURE);
        halves_[i].count->setString("+" + PLUtil::getAmountText(isGems ? gems : isCoins ? coins : itemCount));
    }
    // One alone stands in the middle of its row.
    const float width = getContentSize().width;
    // Mirrors the second half, which never moves, instead of trusting the first half's old place,
    // which a single item may have changed. In a row 300 wide with the second at 225 the first
    // goes to 75, and alone it goes to 150.
    halves_[0].background->setPositionX(secondKey.empty() ? width / 2 : width - halves_[1].background->getPositionX());
}

bool PLInAppCustomCell::assignMember(Object* target, const char* name, Node* node) {
    // The names refer to the array's own elements, so binding fills halves_ itself.
    auto& [one, two] = halves_;
    return bindMembers(this, target, name, node, {
        {"cellOneBg", one.background}, {"spItemOne", one.picture}, {"itemOneName", one.name}, {"itemOneCount", one.count},
        {"cellTwoBg", two.background}, {"spItemTwo", two.picture}, {"itemTwoName", two.name}, {"itemTwoCount", two.count}});
}
