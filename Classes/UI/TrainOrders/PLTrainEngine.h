// The engine of the train. It goes on playing by itself: it rolls while the train moves, brakes before the station, and
// stands steaming there.
#pragma once

#include "AnimationNode.h"
#include "engine/Layer.h"
#include "engine/LayoutBinding.h"
#include "engine/Particles.h"
#include "engine/Sprite.h"

class PLTrainEngine : public Layer, public AnimationNode, public MemberAssigner {
public:
    static PLTrainEngine* create();
    static PLTrainEngine* getInstance();

    void playEngineStopAnim(float dt);                // it brakes when its wheels have turned once more
    void applyStopEngineSmokeSettings();
    void applyMoveEngineSmokeSettings();
    Sprite* getEngineImage() const { return engine_; }
    bool isMyTouch(Point point) const;

    void completedAnimationSequenceNamed(const char* name) override;
    void visit() override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void blow(Point wind, float size, float speed);
    bool braking_ = false;
    Ref<Sprite> engine_;
    Ref<Particles> smoke_;
};
