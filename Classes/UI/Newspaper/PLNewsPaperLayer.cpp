/*
 * Shows the news in pages of a few cells and keeps them up to date while the paper is open.
 * Opening runs load, which either asks the mailbox manager for news or uses its recent list; both
 * ways end in initView one frame later. That counts the rows, with the sale offer as row 0 if
 * there is one, builds the cells and turns to a page. Turning only refills these cells. Pictures
 * and kit advertisements arrive at any time and are matched to the cells then shown. The indicator
 * marks the time of waiting, and closed_ stops late calls.
 */
#include "PLNewsPaperLayer.h"

#include "Game.h"
#include "InMobiManager.h"
#include "PLControlLayer.h"
#include "PLCustomClassLoader.h"
#include "PLGameConstants.h"
#include "PLGameRestartManager.h"
#include "PLGameState.h"
#include "PLItemSaleModel.h"
#include "PLMailBoxManager.h"
#include "PLNativeAdCell.h"
#include "PLNewsCell.h"
#include "PLNewsModel.h"
#include "PLPopUpTag.h"
#include "PLSpecialItemsSaleManager.h"
#include "PLText.h"
#include "PLTutorialManager.h"
#include "PLUtil.h"
#include "VXNSocialWrapper.h"
#include "WTArray.h"
#include "WTIndicatorView.h"
#include "engine/Label.h"
#include "engine/Menu.h"
#include "engine/MenuItem.h"
#include "engine/Sprite.h"
#include "engine/Utf8.h"
#include "marketingSdksX.h"

#include <algorithm>
#include <utility>

LAYOUT_CLASS(PLNewsPaperLayer);

namespace {

constexpr int OVER_POPUPS = 10000;
// One place for each cell of a page, taken in the order of the rows.
constexpr Point PLACES[PLNewsPaperLayer::CELLS]{{75, 317}, {495, 317}, {75, 55}, {495, 55}};

PLMailBoxManager* news() { return game()->getNewsPaperManager(); }

}

// Opening

PLNewsPaperLayer* PLNewsPaperLayer::create() { return createObject<PLNewsPaperLayer>(); }
PLNewsPaperLayer::PLNewsPaperLayer() = default;
PLNewsPaperLayer::~PLNewsPaperLayer() {
    // The indicator hangs on the hud and not on the paper, so it would outlive the paper if it
    // were not dismissed here.
    hideIndicatorDialog();
    if (marketingSdksX::showsAmazonAds()) marketingSdksX::sharedInstance()->removeAmazonAds();
}

PLNewsPaperLayer* PLNewsPaperLayer::getInstance() {
    auto* popUp = LayoutReader().read<PLNewsPaperLayer>("PLNewspaperPageLayer.ccbi");
    if (!popUp) return nullptr;
    popUp->loading_->setString(text("LOADING_NEWSPAPER"));
    popUp->setCurrentDate();
    // These stay hidden until the news is there; initView shows what fits the result.
    for (Node* later : std::initializer_list<Node*>{popUp->pageNumber_, popUp->loading_, popUp->noRecord_, popUp->back_, popUp->next_})
        later->setVisible(false);
    popUp->setUp(popUp->paper_, {popUp->menu_});
    // Comes after the labels are prepared, because it shows the loading label that was just
    // hidden.
    popUp->load();
    PLTutorialManager* tutorial = game()->getTutorialManager();
    if (!tutorial->isDone(kStepNewspaper)) tutorial->playTutorial(kStepNewspaper);
    popUp->scheduleOnce(BIND(popUp, loadAmazonAd), 0);
    popUp->schedule(BIND(popUp, followDate), 1);
    return popUp;
}

void PLNewsPaperLayer::setCurrentDate() { date_->setString(Utf8::capitalized(PLUtil::getFormatedDate(now()))); }

// Who left the game with the paper open and comes back the next day reads that day's: yesterday's sales are gone.
void PLNewsPaperLayer::followDate() {
    // The date on the label serves as the memory of the day shown. A set indicator means that a
    // load is still running.
    if (closed_ || indicator_ || date_->getString() == Utf8::capitalized(PLUtil::getFormatedDate(now()))) return;
    // Set before loading, so that the next tick finds the dates equal and does not load again.
    setCurrentDate();
    load();
}

// News of a few minutes ago is not fetched anew, unless it is yesterday's: the paper bears today's date.
void PLNewsPaperLayer::load() {
    const std::int64_t fetched = news()->getlastGetNewspaperTime();
    // News fetched at 23:58 is refused at 00:01 by the last condition, though it is only three
    // minutes old.
    const bool fresh = isPast(fetched) && now() - fetched < PLGameConstants::sharedGameConstants(true)->getNewsPaperRefreshTime() &&
                       PLUtil::getFormatedDate(fetched) == PLUtil::getFormatedDate(now());
    if (news()->getIsServerSuccess() != PLMailBoxManager::FETCHED || !fresh)
        return news()->getNewsPaperFromServer(this, false);
    showIndicatorDialog();
    // The fresh list takes the same way as a fetched one, with a frame between, so getInstance
    // returns before the pages are built.
    scheduleOnce(BIND(this, initView), 0);
}

void PLNewsPaperLayer::loadAmazonAd() {
    if (marketingSdksX::showsAmazonAds()) marketingSdksX::sharedInstance()->loadAmazonAds(this);
}

void PLNewsPaperLayer::onMarketingSDKsProcessStarted() {
    PLGameRestartManager::getSharedInstance(true)->gameShouldNotRestartOnResume(false);
}

void PLNewsPaperLayer::showIndicatorDialog() {
    if (closed_) return;
    // An indicator that is already there is used again, and the next line hangs it on the hud only
    // once.
    if (!indicator_) indicator_ = WTIndicatorView::getInstance();
    if (indicator_ && !indicator_->getParent()) hud()->addChild(indicator_, OVER_POPUPS, kPopUpBusy);
    if (indicator_) indicator_->show(false);
    loading_->setVisible(true);
    noRecord_->setVisible(false);
}

void PLNewsPaperLayer::hideIndicatorDialog() {
    // The destructor comes here too, also for a paper whose labels were never bound.
    if (loading_) loading_->setVisible(false);
    // indicator_ is emptied first: followDate and isLocationVisible read it as the sign that a
    // load is running.
    if (const Ref<WTIndicatorView> indicator = std::exchange(indicator_, nullptr)) indicator->dismiss();
}

// Pages

// The time of the offer runs from here, for now the player sees it.
bool PLNewsPaperLayer::checkForSaleItem() const {
    // The offer is shown only on the player's own farm, not on a visit.
    const PLItemSaleModel* sale = isAtHome() ? game()->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(false) : nullptr;
    // An offer that cannot be shown returns here, before its time is started.
    if (!sale || !sale->isActive() || !sale->getPrice().product) return false;
    game()->getSpecialItemsSaleManager()->checkAndStartCurrentOffer();
    return true;
}

void PLNewsPaperLayer::initView(float) {
    // The call was scheduled a frame ago, and the paper may have been closed since.
    if (closed_) return;
    hideIndicatorDialog();
    // The list counts, not the outcome of the last fetch: after a failure, older news is still
    // shown.
    const int count = news()->getNewsArray() ? news()->getTotalNewsCount() : 0;
    ready_ = count > 0;
    // Without news from players the offer is left out too, and the paper shows its notice instead.
    saleShown_ = ready_ && checkForSaleItem();
    rowCount_ = count + (saleShown_ ? 1 : 0);
    // Rounded up: with four cells a page, nine entries and the offer make ten rows, and (10 + 3) /
    // 4 gives three pages. An empty paper still has one.
    pageCount_ = std::max(1, (rowCount_ + CELLS - 1) / CELLS);
    if (ready_) InMobiManager::sharedInstance()->reloadNativeAds(count);
    noRecord_->setVisible(!ready_);
    noRecord_->setString(
        text(news()->getIsServerSuccess() == PLMailBoxManager::FETCHED ? "NO_ADVERTISEMENT_AVAILABLE" : "NETWORK_CONNECTION_LOST"));
    for (Node* part : std::initializer_list<Node*>{back_, next_}) part->setVisible(ready_);
    pageNumber_->setVisible(true);
    createView();
    // The reader stays on his page if it still exists. From page 3 he goes to page 2 when only two
    // are left.
    turnTo(std::min(page_, pageCount_));
}

void PLNewsPaperLayer::createView() {
    for (const Ref<PLNewsCell>& cell : cells_) cell->removeFromParent();
    cells_.clear();
    // No more cells than rows are built, so a short paper can have fewer than CELLS, and an index
    // has to be checked against cells_.
    for (int i = 0; i < std::min(rowCount_, CELLS); ++i) {
        const Ref<PLNewsCell> cell = PLNewsCell::getInstance();
        if (!cell) return;
        cell->setPosition(PLACES[i]);
        pageNode_->addChild(cell);
        cells_.push_back(cell);
    }
}

void PLNewsPaperLayer::turnTo(int page) {
    page_ = page;
    pageNumber_->setString("-" + std::to_string(page_) + "/" + std::to_string(pageCount_) + "-");
    refreshView(page_ - 1);
}

void PLNewsPaperLayer::refreshView(int pageIndex) {
    const int first = pageIndex * CELLS;
    for (int i = 0; i < static_cast<int>(cells_.size()); ++i) {
        // On the third page of ten rows, with four cells, the first row is 8: two cells are filled
        // and the other two hidden.
        const bool used = first + i < rowCount_;
        cells_[static_cast<std::size_t>(i)]->setVisible(used);
        cells_[static_cast<std::size_t>(i)]->setNew();
        if (used) fillCell(first + i);
    }
}

// An advertisement of a marketing kit stands in place of a player's.
void PLNewsPaperLayer::fillCell(int row) {
    PLNewsCell* cell = cells_[static_cast<std::size_t>(row % CELLS)];
    cell->removeNativeAd();
    if (saleShown_ && row == 0) return cell->updateCell(game()->getSpecialItemsSaleManager()->checkAndGetActiveSaleItemData(true));
    // The offer moves the entries down by one: with it, row 5 shows entry 4.
    const PLNewsModel* entry = news()->getNewsAtIndex(row - (saleShown_ ? 1 : 0));
    if (!entry) return cell->setVisible(false);
    cell->updateCell(entry);
    // Stands until the seller's own picture arrives, and for good if he has no id at the network.
    cell->setDefaultUserImage(entry->getUserId());
    InMobiManager* ads = InMobiManager::sharedInstance();
    // The manager counts locations in rows, the offer included, and has an index of its own for
    // its advertisements. The entry was filled in before, so it is there again when the overlay is
    // removed.
    if (ads->isNativeAdLocation(row) && ads->isNativeAdLoaded(row)) {
        const int index = ads->covertAdLocationToIndex(row);
        return loadAdInNewsCell(cell, ads->getNativeAdforIndex(index), index);
    }
    if (!entry->getfbUserId().empty()) checkForDownloadAndUpdateIcon(entry->getfbUserId(), row % CELLS);
}

void PLNewsPaperLayer::nextButtonPressed() {
    tapSound();
    // Wraps around: of three pages, 2 leads to 3, and 3 % 3 + 1 leads back to 1.
    if (ready_) turnTo(page_ % pageCount_ + 1);
}

void PLNewsPaperLayer::backButtonPressed() {
    tapSound();
    // From the first page back to the last.
    if (ready_) turnTo(page_ > 1 ? page_ - 1 : pageCount_);
}

// Pictures of sellers

void PLNewsPaperLayer::checkForDownloadAndUpdateIcon(const std::string& socialId, int cell) {
    // A picture that arrived once is kept for as long as the paper lives, so turning back to its
    // page asks for no download.
    if (const auto known = pictures_.find(socialId); known != pictures_.end())
        cells_[static_cast<std::size_t>(cell)]->setRawDataTexture(known->second);
    else download(socialId, cell);
}

void PLNewsPaperLayer::download(const std::string& socialId, int cell) {
    VXNSocialWrapper::sharedInstance()->getProfilePictureForUser(this, socialId, cell);
}

// The page may have been turned meanwhile, so the picture looks for its seller.
void PLNewsPaperLayer::onSocialProffileImageDownload(const std::string& path, int, const std::string& socialId) {
    // If a second download for the same seller ends later, emplace keeps the first path.
    const std::string& file = pictures_.emplace(socialId, path).first->second;
    // Runs through all cells, since one seller may have several advertisements on the page.
    for (const Ref<PLNewsCell>& cell : cells_)
        if (!cell->isShowingSell() && cell->getSellerSocialId() == socialId) cell->setRawDataTexture(file);
}

// Advertisements of a marketing kit

bool PLNewsPaperLayer::isLocationVisible(int location) const { return location / CELLS + 1 == page_ && !indicator_; }

void PLNewsPaperLayer::nativeAdLoaded(int location, WTMap* ad) {
    // The sign has to be tested separately: -1 / CELLS is 0 in C++, which would pass for the first
    // page.
    if (location < 0 || !isLocationVisible(location)) return;
    const auto cell = static_cast<std::size_t>(location % CELLS);
    // The page may have fewer cells than places, and the offer is not covered by an advertisement.
    if (cell < cells_.size() && !cells_[cell]->isShowingSell())
        loadAdInNewsCell(cells_[cell], ad, InMobiManager::sharedInstance()->covertAdLocationToIndex(location));
}

void PLNewsPaperLayer::loadAdInNewsCell(PLNewsCell* cell, WTMap* ad, int index) {
    PLNativeAdCell* view = cell && ad && index >= 0 ? PLNativeAdCell::getInstance() : nullptr;
    if (!view) return;
    // Filled before it is hung into the cell, and reported to the manager only once it hangs
    // there.
    view->updateCell(index, ad);
    cell->showNativeAdd(view);
    cell->setNew();                                   // a tap would leave for its page instead of the seller's farm
    InMobiManager::sharedInstance()->nativeAdAtached(index);
}

// Leaving

void PLNewsPaperLayer::removePopUp() {
    // Marks the paper as closed and tells whether it already was, so a second call does nothing.
    if (std::exchange(closed_, true)) return;
    // Removal from the parent may drop the last reference.
    const Ref<PLNewsPaperLayer> alive(this);
    hideIndicatorDialog();
    InMobiManager::sharedInstance()->removeAllAds();
    hud()->showTopHud();
    removeFromParent();
}

bool PLNewsPaperLayer::assignMember(Object* target, const char* name, Node* node) {
    // The names are those of the layout and have to be kept exactly, newPaperBgSprite among them.
    return bindMembers(this, target, name, node, {
        {"pageSp", pageNode_}, {"buttonMenu_", menu_}, {"dateLabel_", date_}, {"pageNoLabel_", pageNumber_}, {"loadingLabel_", loading_},
        {"backButton_", back_}, {"nextButton_", next_}, {"noRecordLabel_", noRecord_}, {"newPaperBgSprite", paper_}});
}

MenuHandler PLNewsPaperLayer::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {
        {"nextButtonPressed:", BIND(this, nextButtonPressed)}, {"backButtonPressed:", BIND(this, backButtonPressed)},
        {"closeButtonPressed:", BIND(this, closeByCross)}});
}
