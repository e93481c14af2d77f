/*
 * One scene and one loading view are kept from show to hide, and each show makes that scene the
 * running one. Dialogs join the view in the same scene, so they find a place only between those
 * two calls.
 */
#include "PLLoadingScene.h"

#include "WTLoadingView.h"
#include "engine/Director.h"
#include "engine/Scene.h"

static constexpr int OVERLAY_Z = 10000;

PLLoadingScene::PLLoadingScene() = default;
PLLoadingScene::~PLLoadingScene() = default;

void PLLoadingScene::show(float progress) {
    if (!scene_) scene_ = Scene::create();
    Director::shared()->replaceScene(scene_);
    if (!view_) view_ = WTLoadingView::getInstance();
    if (!view_) return;
    // On a repeated show the view is attached already and only its progress changes.
    if (!view_->getParent()) scene_->addChild(view_, OVERLAY_Z);
    view_->show();
    view_->setProgressValue(progress);
}

void PLLoadingScene::hide() {
    if (view_) {
        view_->hide();
        view_->removeFromParent();
    }
    view_ = nullptr;
    scene_ = nullptr;
}

void PLLoadingScene::setProgress(float progress) { if (view_) view_->setProgressValue(progress); }

bool PLLoadingScene::addDialog(Node* dialog) {
    if (!dialog || !scene_) return false;
    if (view_) view_->unscheduleAllSelectors();
    if (!dialog->getParent()) scene_->addChild(dialog, OVERLAY_Z);
    return true;
}
