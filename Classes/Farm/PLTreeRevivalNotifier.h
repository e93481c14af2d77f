// The bubble over a withered tree: help is wanted, who helped, or that he waits for thanks.
#pragma once

#include "PLHelpModel.h"
#include "PLProfileImageDelegate.h"
#include "PLTypes.h"
#include "engine/LayoutBinding.h"
#include "engine/Node.h"

#include <string>

class Label;
class Sprite;

class PLTreeRevivalNotifier : public Node, public MemberAssigner, public PLProfileImageDelegate {
public:
    static PLTreeRevivalNotifier* create();
    // Null when the layout cannot be read or lacks the helper's node or name. The caller adds the
    // bubble to a parent and places it.
    static PLTreeRevivalNotifier* getInstance(
        const std::string& helperName, const std::string& helperFbId, const std::string& treeCid, int helpType);
    PLTreeRevivalNotifier();
    ~PLTreeRevivalNotifier() override;
    // Can remove the bubble from its parent, so a caller without a reference of its own must not
    // use it afterwards.
    void updateHelpNotifiaction(
        const std::string& helperName, const std::string& helperFbId, const std::string& treeCid, int helpType, int gameMode);
    void setHelperFacebookImage(const std::string& facebookId, const std::string& treeCid);
    void updateImageTextureForId(const std::string& facebookId, const std::string& treeCid, Texture* texture) override;
    void setPositionByGridPoint(GridPoint cell);
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    // The registration with the picture manager; -1 while there is none.
    int pictureTag_ = -1;
    // Bound from the layout
    Ref<Sprite> helped_, needHelp_, helpNeeded_, helperImage_, messageIcon_;
    // Hidden while help is asked for, and shown once there is a helper.
    Ref<Node> helperNode_;
    Ref<Label> helperName_;
};
