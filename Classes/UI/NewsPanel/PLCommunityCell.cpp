/*
 * Shows a community row and, for the Facebook kind, what the like has come to. updateCell keeps
 * the row and refreshView fills the nodes from it; setIconScaleEffect then replaces icon and texts
 * by the status that PLNewsPanelManager reports. The cell pays nothing itself: it tells whether
 * its button was hit and which type its row has.
 */
#include "PLCommunityCell.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLNewsPanelManager.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLCommunityCell);

PLCommunityCell* PLCommunityCell::create() { return createObject<PLCommunityCell>(); }
PLCommunityCell::PLCommunityCell() = default;
PLCommunityCell::~PLCommunityCell() = default;
PLCommunityCell* PLCommunityCell::getInstance() { return LayoutReader().read<PLCommunityCell>("PLCommunityCell.ccbi"); }

void PLCommunityCell::updateCell(PLNewsPanelModel* row) {
    row_ = row;
    refreshView();
}

void PLCommunityCell::refreshView() {
    help_->setVisible(false);
    help_->setString(row_->getHelpingText());
    if (!row_->getIconImgName().empty()) icon_->setPicture(row_->getIconImgName());
    icon_->setVisible(!row_->getIconImgName().empty());
    description_->setString(row_->getTitle());
    background_->setPicture(row_->getMainImgName());
    // Comes last, for on a Facebook row it overwrites the icon and the description set above.
    setIconScaleEffect();
}

void PLCommunityCell::setIconScaleEffect() {
    constexpr int LIKED = 1;
    // onEnter can come before updateCell, when there is no row yet.
    if (!row_ || row_->getCellType() != kNewsCellFacebook) return;
    const PLNewsPanelManager* panel = game()->getNewsPanelmanager();
    // Ends the pulse of an earlier call before the size is reset; otherwise endless actions would
    // pile up on the icon.
    icon_->stopAllActions();
    icon_->setScale(1);
    const bool waits = panel->isLikeProcessStarted();
    icon_->setVisible(true);
    icon_->setPicture(waits ? "gem_icon_medium.png" : row_->getIconImgName());
    likeText_->setString(waits ? text("ACHEIVEMENT_CLAIM") : row_->getHelpingText());
    // A waiting reward goes before the stored status; TITLE2 is for a like already paid, TITLE1
    // for the rest.
    description_->setString(text(waits                             ? "NEWS_PANEL_CELL_FACEBOOK_CLAIM"
                                 : panel->getLikeStatus() == LIKED ? "NEWS_PANEL_CELL_FACEBOOK_TITLE2"
                                                                   : "NEWS_PANEL_CELL_FACEBOOK_TITLE1"));
    if (waits) icon_->runAction(Act::repeatForever(Act::sequence({Act::scaleTo(0.5f, 1), Act::scaleTo(0.5f, 1.2f)})));
}

// Without a row the type is 0, which cellClickCallBack merely logs.
int PLCommunityCell::getCellType() const { return row_ ? row_->getCellType() : 0; }

bool PLCommunityCell::cellButtonTapped(Point point) const {
    const Rect box = like_->getBoundingBox();
    // The button's box counts from the background's corner. With the background at (10, 20) and
    // the button at (100, 30), the tested area starts at (110, 50).
    return Rect{box.origin + background_->getBoundingBox().origin, box.size}.contains(point);
}

void PLCommunityCell::onEnter() {
    TableViewCell::onEnter();
    setIconScaleEffect();
}

bool PLCommunityCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"spLike", like_}, {"iconImg", icon_}, {"likeLbl", likeText_}, {"bgSprite", background_}, {"descLbl", description_},
            {"helpingLbl", help_}});
}
