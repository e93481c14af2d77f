/*
 * Reads a layout, takes its timeline player and passes the end of each sequence on to the
 * delegate. Without a player the state is empty and no sequence is known.
 */
#include "PLAnimationLayer.h"

#include "engine/LayoutReader.h"

PLAnimationLayer* PLAnimationLayer::read(const std::string& file, const std::string& folder) {
    auto* layer = LayoutReader().read<PLAnimationLayer>(file, folder);
    if (layer) layer->takeAnimationManager();
    return layer;
}

void PLAnimationLayer::changeState(const std::string& name) {
    // A layer that did not come from read() has no player yet, so it is looked for here; if there
    // is none, nothing plays.
    if (!getAnimationManager()) takeAnimationManager();
    playAnimation(name);
}

std::string PLAnimationLayer::getState() const { return getAnimationManager() ? getAnimationManager()->getRunningName() : std::string(); }
bool PLAnimationLayer::hasState(const std::string& name) const { return getAnimationManager() && getAnimationManager()->hasSequence(name); }

void PLAnimationLayer::completedAnimationSequenceNamed(const char* name) {
    if (delegate_) delegate_->completedAnimation(name);
}
