// For classes whose layout file has sequences: keeps the file's timeline player and hears when one ends. It hears that
// for as long as it lives: the player stands still while its view is out of the scene, and goes on when the view is back.
#pragma once

#include "engine/Timeline.h"

class AnimationNode : public TimelineDelegate {
public:
    ~AnimationNode() override { invalidateAnimationManager(); }
    void setAnimationManager(TimelinePlayer* manager) {
        invalidateAnimationManager();
        manager_ = manager;
        if (manager_) manager_->setDelegate(this);
    }
    TimelinePlayer* getAnimationManager() const { return manager_; }
    void invalidateAnimationManager() {
        if (manager_ && manager_->getDelegate() == this) manager_->setDelegate(nullptr);
    }

private:
    Ref<TimelinePlayer> manager_;
};
