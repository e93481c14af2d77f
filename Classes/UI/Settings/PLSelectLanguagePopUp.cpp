/*
 * Lists the supported languages two to a row and changes the game's language when a finger goes
 * down and up on the same flag. creatView copies the languages from the configuration and then
 * makes the table, which asks back for its rows and cells. A finished touch leads to choose, which
 * renews this popup's own texts at once and sets changed_. removePopUp reads that flag and has the
 * HUD, the tutorial, the news, the store and an open settings page renew theirs, once for however
 * many languages were tried.
 */
#include "PLSelectLanguagePopUp.h"

#include "Game.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLCustomTableView.h"
#include "PLGameState.h"
#include "PLInAppOverlay.h"
#include "PLLanguageCell.h"
#include "PLLanguageCellInfo.h"
#include "PLNewsPanelManager.h"
#include "PLPopUpManager.h"
#include "PLSettingLayer.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUser.h"
#include "PLUtil.h"
#include "SoundManager.h"
#include "VGGameConfig.h"
#include "VGUtil.h"
#include "WTMap.h"
#include "engine/Label.h"
#include "engine/Menu.h"

#include <utility>

LAYOUT_CLASS(PLSelectLanguagePopUp);

namespace {

constexpr std::size_t A_ROW = 2;

}

PLSelectLanguagePopUp* PLSelectLanguagePopUp::create() { return createObject<PLSelectLanguagePopUp>(); }
PLSelectLanguagePopUp::PLSelectLanguagePopUp() = default;
PLSelectLanguagePopUp::~PLSelectLanguagePopUp() = default;

PLSelectLanguagePopUp* PLSelectLanguagePopUp::getInstance() {
    auto* popUp = LayoutReader().read<PLSelectLanguagePopUp>("PLSelectLanguagePopUp.ccbi");
    if (!popUp) return nullptr;
    popUp->title_->setString(text("SELECT_LANGUAGE_TEXT"));
    popUp->setUp(popUp->background_, {popUp->menu_});
    return popUp;
}

// The list

void PLSelectLanguagePopUp::creatView() {
    const WTMap* supported = VGGameConfig::sharedInstance()->getSupportedLanguages();
    if (!supported) return;
    for (const auto& [number, value] : *supported) {
        const auto* language = dynamic_cast<const WTMap*>(value.get());
        languages_.push_back(makeRef<PLLanguageCellInfo>(WTMap::getStringValueForKey(language, "flagImage", ""),
            WTMap::getStringValueForKey(language, "name", ""), WTMap::getStringValueForKey(language, "langCode", "")));
    }
    createTableView();
}

void PLSelectLanguagePopUp::createTableView() {
    // No languages means no table, and a table that exists is not made again.
    if (languages_.empty() || table_) return;
    // One or two languages fill a single row, so the container gives up the height of one row,
    // 150, and closeGap takes the same height from the background. This has to come before the
    // table is made, since the table is created from the container.
    if (languages_.size() <= A_ROW) {
        const Size place = tableNode_->getContentSize();
        const float row = cellSizeForTable(nullptr).height;
        tableNode_->setContentSize({place.width, place.height - row});
        closeGap(background_, tableNode_->getPositionY() + place.height - row, row);
    }
    table_ = PLCustomTableView::createInPopUp(this, tableNode_);
}

const PLLanguageCellInfo* PLSelectLanguagePopUp::languageAt(std::size_t index) const {
    return index < languages_.size() ? languages_[index].get() : nullptr;
}
// Rounds up, so an odd language gets a row too: three languages give (3 + 1) / 2 = 2 rows, four
// give 5 / 2 = 2.
int PLSelectLanguagePopUp::numberOfCellsInTableView(TableView*) { return static_cast<int>((languages_.size() + 1) / A_ROW); }

TableViewCell* PLSelectLanguagePopUp::tableCellAtIndex(TableView* table, int row) {
    auto* cell = dynamic_cast<PLLanguageCell*>(table->dequeueCell());
    if (!cell) cell = PLLanguageCell::getInstance();
    const std::size_t first = static_cast<std::size_t>(row) * A_ROW;
    // In the last row of an odd list the second index lies past the end, such as 3 with three
    // languages, and languageAt answers null for it.
    if (cell) cell->updateCell(languageAt(first), languageAt(first + 1));
    return cell;
}

// A tap on a flag

bool PLSelectLanguagePopUp::ccTouchBegan(Touch* touch, Event* event) {
    if (!PLBasePopUp::ccTouchBegan(touch, event)) return false;
    if (PLIconCell* cell = press_.began(touch, table_)) {
        pressed_ = cell;
        SoundManager::sharedSoundManager()->playGrabEffect();
    }
    return true;
}

void PLSelectLanguagePopUp::ccTouchEnded(Touch* touch, Event*) {
    if (!press_.ended(touch)) return;
    // This Ref holds the cell while choose reloads the table that it came from.
    const Ref<PLIconCell> cell = std::exchange(pressed_, nullptr);
    const auto* row = static_cast<const PLLanguageCell*>(cell.get());
    // The code is copied before cellIconTouched and compared with the cell's code after it, so a
    // finger that slid to the row's other flag chooses nothing.
    const std::string code = row->getLanguageCode();
    if (cell->cellIconTouched(cell->convertTouchToNodeSpace(touch)) && row->getLanguageCode() == code)
        choose(code); // lifted on the same flag
}

void PLSelectLanguagePopUp::ccTouchCancelled(Touch* touch, Event*) {
    if (press_.ended(touch)) pressed_ = nullptr;
}

void PLSelectLanguagePopUp::choose(const std::string& code) {
    PLUser* user = game()->getUser();
    // The language already in use ends here, and so does one that changeCurrentLanguageWith turns
    // down. In both cases changed_ and the user's stored code stay as they were.
    if (code == user->getLanguageCode() || !PLUtil::changeCurrentLanguageWith(VGUtil::getLanguageCodeFromString(code))) return;
    changed_ = true;
    user->setLanguageCode(code);
    title_->setString(text("SELECT_LANGUAGE_TEXT"));
    table_->reloadData();
}

// Leaving

void PLSelectLanguagePopUp::closeButtonPressed() { game()->getPopUpManager()->closePopUp(this); }

void PLSelectLanguagePopUp::removePopUp() {
    // Holds the popup until the end of the method, because removeFromParent may let go of the last
    // other reference.
    const Ref<PLSelectLanguagePopUp> alive(this);
    // The flag is cleared as it is read, so a second call does not repeat the work below.
    if (std::exchange(changed_, false)) {
        hud()->performLanguageChangeTasks();
        game()->getTutorialManager()->performLanguageChangedTasks();
        game()->getNewsPanelmanager()->performLanguageChangedTasks();
        PLInAppOverlay* store = PLInAppOverlay::sharedInstance(true);
        store->populateInAppItems();
        store->configureProducts("");
        // The settings page is looked up by its tag among the HUD's children. Without one the cast
        // gives null and the step is left out.
        if (auto* settings = dynamic_cast<PLSettingLayer*>(hud()->getChildByTag(kPopUpSettings))) {
            settings->performLanuageChanges();
            settings->updateLanguageFlag(PLUtil::getLanguageFlagPath());
        }
    }
    removeFromParent();
}

bool PLSelectLanguagePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"tableNode", tableNode_}, {"languageMenu", menu_}, {"titleLabel", title_}, {"backgroundImage", background_}});
}

MenuHandler PLSelectLanguagePopUp::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}});
}
