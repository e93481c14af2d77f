// For classes whose layout file has sequences: keeps the file's timeline player and hears when one ends. It hears that
// for as long as it lives: the player stands still while its view is out of the scene, and goes on when the view is back.
#pragma once

#include "engine/Timeline.h"

#include <string_view>

class AnimationNode : public TimelineDelegate {
public:
    ~AnimationNode() override { invalidateAnimationManager(); }
    // Once the layout is read, which leaves the player with the view that this is.
    void takeAnimationManager();
    TimelinePlayer* getAnimationManager() const { return manager_; }
    void invalidateAnimationManager() {
        if (manager_ && manager_->getDelegate() == this) manager_->setDelegate(nullptr);
    }
    void playAnimation(std::string_view name, float tween = 0) {
        if (manager_) manager_->run(name, tween);
    }

private:
    Ref<TimelinePlayer> manager_;
};
