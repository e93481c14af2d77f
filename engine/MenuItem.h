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
    bool isDeliberate() const { return handler_.deliberate; }
    virtual void activate();
    virtual void selected();
    virtual void unselected();
    bool isSelected() const { return selected_; }        // held down
    virtual void setEnabled(bool enabled);
    bool isEnabled() const { return enabled_; }

    void setNormalImage(Node* image);
    void setSelectedImage(Node* image);
    void setDisabledImage(Node* image);
    void visit() override;

private:
    void replace(Ref<Node>& place, Node* image);
    void fit();
    void showState();
    MenuHandler handler_;
    Ref<Node> normal_, selectedImage_, disabled_;
    Size normalSize_;        // as last seen
    bool selected_ = false, enabled_ = true;
};
