/*
 * Drives the help bubble over a tree, which shows either the call for help or the helper with name
 * and picture. getInstance gives it its first look; updateHelpNotifiaction changes that look or
 * takes the bubble away. For a picture, setHelperFacebookImage registers the bubble with the
 * picture manager under a tag, and updateImageTextureForId puts up the texture or the default
 * picture.
 */
#include "PLTreeRevivalNotifier.h"

#include "Game.h"
#include "PLCustomClassLoader.h"
#include "PLGameState.h"
#include "PLProfileImageManager.h"
#include "PLTreeRevivalManager.h"
#include "PLUtil.h"
#include "Settings.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

LAYOUT_CLASS(PLTreeRevivalNotifier);

static constexpr const char* NO_PICTURE = "userDefaultDP.png";

PLTreeRevivalNotifier* PLTreeRevivalNotifier::create() { return createObject<PLTreeRevivalNotifier>(); }
PLTreeRevivalNotifier::PLTreeRevivalNotifier() = default;
PLTreeRevivalNotifier::~PLTreeRevivalNotifier() {
    // Gives the tag back, so that the manager is not left with a delegate that is gone.
    if (pictureTag_ != -1) PLProfileImageManager::getSharedInstance(true)->resetDelegateForTag(pictureTag_);
}

PLTreeRevivalNotifier* PLTreeRevivalNotifier::getInstance(
    const std::string& helperName, const std::string&, const std::string&, int helpType) {
    auto* bubble = LayoutReader().read<PLTreeRevivalNotifier>("PLTreeRevivalNotifier.ccbi");
    if (!bubble || !bubble->helperNode_ || !bubble->helperName_) return nullptr;
    const bool asked = helpType == kHelpAsked;
    bubble->helperNode_->setVisible(!asked);
    bubble->needHelp_->setVisible(asked);
    // While help is asked for there is no helper yet, so name and picture wait for
    // updateHelpNotifiaction.
    if (asked) return bubble;
    bubble->messageIcon_->setVisible(helpType == kHelpUsed);
    bubble->helped_->setVisible(helpType != kHelpUsed);
    bubble->helperName_->setString(helperName);
    // The helper's id plays no part here; the bubble begins with the default picture, and a real
    // one comes through updateHelpNotifiaction.
    bubble->helperImage_->setPicture(NO_PICTURE);
    return bubble;
}

void PLTreeRevivalNotifier::updateHelpNotifiaction(
    const std::string& helperName, const std::string& helperFbId, const std::string& treeCid, int helpType, int gameMode) {
    // Returns straight after the removal, since the parent may have held the last reference and
    // the members could be gone.
    if (helpType == kHelpClosed || (helpType == kHelpGiven && gameMode == kModeVisiting)) return removeFromParent();
    // Other kinds, kHelpAsked among them, leave the bubble as it is.
    if (helpType != kHelpGiven && helpType != kHelpUsed) return;
    needHelp_->setVisible(false);
    helperNode_->setVisible(true);
    messageIcon_->setVisible(helpType == kHelpUsed);
    if (helpType == kHelpUsed) helped_->setVisible(false);
    helperName_->setString(helperName);
    if (helperFbId.empty()) helperImage_->setPicture(NO_PICTURE);
    else setHelperFacebookImage(helperFbId, treeCid);
}

void PLTreeRevivalNotifier::setHelperFacebookImage(const std::string& facebookId, const std::string& treeCid) {
    PLProfileImageManager* pictures = PLProfileImageManager::getSharedInstance(true);
    // pictureTag_ has room for one registration, so the old one is given back before it is
    // overwritten.
    if (pictureTag_ != -1) pictures->resetDelegateForTag(pictureTag_);
    pictureTag_ = pictures->setDelegateAndGetTag(this, treeCid);
    // A null texture is allowed here and shows the default picture.
    updateImageTextureForId(facebookId, treeCid, pictures->getTextureForId(facebookId, pictureTag_));
}

void PLTreeRevivalNotifier::updateImageTextureForId(const std::string&, const std::string& treeCid, Texture* texture) {
    PLTreeRevivalManager* revivals = game()->getTreeRevivalManager();
    // The tree may be gone from the manager when a picture comes; the bubble then keeps what it
    // shows.
    if (!helperImage_ || !revivals || !revivals->getTreeByCID(treeCid)) return;
    if (texture) PLUtil::setPictureWithin(helperImage_, texture, {52, 52});
    else helperImage_->setPicture(NO_PICTURE);
}

void PLTreeRevivalNotifier::setPositionByGridPoint(GridPoint cell) { setPosition(Settings::getPositionAt(cell)); }

bool PLTreeRevivalNotifier::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"helped_", helped_}, {"needHelp_", needHelp_}, {"helperNode_", helperNode_}, {"helpNeeded_", helpNeeded_},
            {"helperName_", helperName_}, {"helperImage_", helperImage_}, {"messageIcon_", messageIcon_}});
}
