// The common form of the small animated nodes on the farm (crops, trees, makers, decorations, obstacles): a layout
// file whose sequences are run by name. The map object above hears the end of each.
#pragma once

#include "AnimationNode.h"
#include "engine/Layer.h"

#include <string>

class PLAnimationLayerDelegate {
public:
    virtual ~PLAnimationLayerDelegate() = default;
    virtual void completedAnimation(const std::string& name) = 0;
};

class PLAnimationLayer : public Layer, public AnimationNode {
public:
    // The delegate is borrowed; whoever is it clears it before it goes.
    void setDelegate(PLAnimationLayerDelegate* delegate) { delegate_ = delegate; }
    void changeState(const std::string& name);
    std::string getState() const;
    bool hasState(const std::string& name) const;

    void completedAnimationSequenceNamed(const char* name) override;

protected:
    // Reads the file, of which this class is the root; null when it is missing.
    static PLAnimationLayer* read(const std::string& file, const std::string& folder);
    template <class T> static T* readAs(const std::string& file, const std::string& folder) { return dynamic_cast<T*>(read(file, folder)); }

private:
    PLAnimationLayerDelegate* delegate_ = nullptr;
};
