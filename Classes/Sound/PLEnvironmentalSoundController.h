// Birds, and now and then the animals of one habitat. Lives on the map layer.
#pragma once

#include "engine/Node.h"

class PLEnvironmentalSoundController : public Node {
public:
    static PLEnvironmentalSoundController* sharedControler();
    ~PLEnvironmentalSoundController() override;
    void playEnvironmentSound();
    void stopEnvironmentSound();

private:
    void playHabitatSound();
    void playBirdSound();
};
