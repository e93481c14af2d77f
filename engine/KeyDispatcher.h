// The back key: an open box takes it; else an open text input closes first, then Java is asked, then the layer that
// enabled keys last.
#pragma once

#include <vector>

class KeyDelegate {
public:
    virtual ~KeyDelegate() = default;
    virtual void keyBackClicked() {}
};

class KeyDispatcher {
public:
    void add(KeyDelegate* handler);
    void remove(KeyDelegate* handler);
    void back();

private:
    std::vector<KeyDelegate*> handlers_;
};
