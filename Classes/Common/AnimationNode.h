// For classes whose layout file has sequences: keeps the file's timeline player and hears when one ends.
#pragma once

#include "engine/Timeline.h"

class AnimationNode : public TimelineDelegate {
public:
    ~AnimationNode() override { invalidateAnimationManager(); }
    void setAnimationManager(TimelinePlayer* manager) { manager_ = manager; }
    TimelinePlayer* getAnimationManager() const { return manager_; }
    void invalidateAnimationManager() {
        if (manager_ && manager_->getDelegate() == this) manager_->setDelegate(nullptr);
    }

private:
    Ref<TimelinePlayer> manager_;
};
