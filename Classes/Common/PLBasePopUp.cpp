#include "PLBasePopUp.h"

#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Menu.h"
#include "engine/TouchDispatcher.h"

#include <utility>

void PLBasePopUp::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, priority_, true); }
bool PLBasePopUp::ccTouchBegan(Touch*, Event*) { return isShown(); }
bool PLBasePopUp::takeAnswer() { return !std::exchange(answered_, true); }

void PLBasePopUp::setUp(Node* body, std::initializer_list<Menu*> menus, int priority) {
    priority_ = priority;
    setTouchEnabled(true);
    for (Menu* menu : menus) if (menu) menu->setTouchPriority(priority - 1);
    if (!body) return;
    PLUtil::exactFitResolution(body);
    const float scale = body->getScale();
    body->setScale(scale * 0.85f);
    body->runAction(Act::sequence({Act::easeOut(Act::scaleTo(0.13f, scale * 1.03f), 2), Act::scaleTo(0.08f, scale)}));
}
