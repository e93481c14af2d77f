// Something a menu can press: a picture for each state, or a label, or a bare area.
#pragma once

#include "engine/Node.h"

class MenuItem : public Node {
public:
    MenuItem();
    static MenuItem* create(Size area, const MenuHandler& handler);
    static MenuItem* create(Node* normal, Node* selected, Node* disabled, const MenuHandler& handler);

    // The menu retains sender and target during the call only.
    void setHandler(const MenuHandler& handler) { handler_ = handler; }
    Care getCare() const { return handler_.care; }
    virtual void activate();
    // The owner's mark, as on the tab that is open: no finger and no leaving of the screen takes it away.
    void selected();
    void unselected();
    void press(bool down);                               // by the menu, while a finger holds it down
    bool isPressed() const { return pressed_; }
    bool isSelected() const { return marked_ || pressed_; }           // looks so
    // While it is held down the item shrinks to this part of its size, with all that lies on it. It stands at scale 1 otherwise.
    void setPressedScale(float part, float seconds = 0);
    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return enabled_; }

    void setNormalImage(Node* image);
    void setSelectedImage(Node* image);
    void setDisabledImage(Node* image);
    void visit() override;
    void onExit() override;

private:
    void replace(Ref<Node>& place, Node* image);
    void fit();
    void showState();
    void showPress();
    MenuHandler handler_;
    Ref<Node> normal_, selectedImage_, disabled_;
    Size normalSize_;        // as last seen
    float pressedScale_ = 0, pressSeconds_ = 0;          // 0: it keeps its size
    bool marked_ = false, pressed_ = false, enabled_ = true;
};
