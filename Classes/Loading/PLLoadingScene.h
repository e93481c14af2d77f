// What the player sees while one game or farm is replaced by another: the loading view in a scene of its own, and over
// it the dialogs that tell what went wrong. The scene before it is gone once the next one is shown.
#pragma once

#include "engine/Object.h"

class Node;
class Scene;
class WTLoadingView;

class PLLoadingScene {
public:
    PLLoadingScene();
    ~PLLoadingScene();

    void show(float progress);
    void hide();                                      // the caller shows another scene
    Scene* getScene() const { return scene_; }        // null unless it is shown
    void setProgress(float progress);
    bool addDialog(Node* dialog);                     // false when there is nowhere to show it

private:
    Ref<Scene> scene_;
    Ref<WTLoadingView> view_;
};
