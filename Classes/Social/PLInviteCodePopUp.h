// The base of the popups that take a friend's invite code. The game server checks it and links both players.
#pragma once

#include "PLAlertLayer.h"
#include "PLBasePopUp.h"
#include "VGRequestHandlerDelegate.h"
#include "engine/EditBox.h"

#include <string>

class Menu;
class MenuItem;
class VGRequestHandler;
class WTMap;

class PLInviteCodePopUp : public PLBasePopUp, public EditBoxDelegate, public PLAlertLayerDelegate, public VGRequestHandlerDelegate {
public:
    ~PLInviteCodePopUp() override;
    void abandonPopUp() override { removeFromParent(); }
    void editBoxTextChanged(EditBox* box, const std::string& typed) override;
    void editBoxReturn(EditBox* box) override { editBoxTextChanged(box, box->getText()); }
    void onAlertOkButtonPressed() override { clearCode(); }
    void onAlertTickButtonPressed() override { onAlertOkButtonPressed(); }
    void vgRequestSucess(VGRequestHandler* request) override;
    void vgRequestFailed(VGRequestHandler* request, int code) override;

protected:
    explicit PLInviteCodePopUp(int requestTag);
    void addCodeField(Node* panel, Point left, Size size);
    void acceptButtonPressed();
    void enableButtons();
    // The server took the code; the answer may be null. What comes back follows the new friend's name in the message.
    virtual std::string codeAccepted(const WTMap* /*answer*/) { return {}; }

    bool busy_ = false;
    Ref<EditBox> field_;
    // Bound from the layout
    Ref<Menu> menu_;
    Ref<MenuItem> accept_;

private:
    void sendCallToServer(const std::string& code);
    void showBusyMark();
    void endRequest();
    void clearCode();
    void showServerResponseMessage(const std::string& message);
    const int requestTag_;
    std::string friendName_;
    Ref<VGRequestHandler> request_;                   // while it runs
    bool showsBusyMark_ = false;
    Ref<PLAlertLayer> alert_;
};
