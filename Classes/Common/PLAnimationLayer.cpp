#include "PLAnimationLayer.h"

#include "engine/LayoutReader.h"

PLAnimationLayer* PLAnimationLayer::read(const std::string& file, const std::string& folder) {
    auto* layer = LayoutReader().read<PLAnimationLayer>(file, folder);
    if (layer) layer->takeManager();
    return layer;
}

bool PLAnimationLayer::takeManager() {
    if (!getAnimationManager()) setAnimationManager(dynamic_cast<TimelinePlayer*>(getUserObject()));
    return getAnimationManager() != nullptr;
}

void PLAnimationLayer::changeState(const std::string& name) {
    if (takeManager()) getAnimationManager()->run(name);
}

std::string PLAnimationLayer::getState() const { return getAnimationManager() ? getAnimationManager()->getRunningName() : std::string(); }
bool PLAnimationLayer::hasState(const std::string& name) const { return getAnimationManager() && getAnimationManager()->hasSequence(name); }

void PLAnimationLayer::completedAnimationSequenceNamed(const char* name) {
    if (delegate_) delegate_->completedAnimation(name);
}
