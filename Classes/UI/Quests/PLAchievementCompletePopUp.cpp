/*
 * Shows a banner with the name it is given and takes the touches while it stands. getInstance
 * fills the layout and starts a one-shot timer; the timer shrinks the background, and the end of
 * that action removes the banner from its parent. The caller has to add the banner to a layer
 * itself.
 */
#include "PLAchievementCompletePopUp.h"

#include "PLCustomClassLoader.h"
#include "PLText.h"
#include "PLUtil.h"
#include "engine/Action.h"
#include "engine/Director.h"
#include "engine/Label.h"
#include "engine/TouchDispatcher.h"

LAYOUT_CLASS(PLAchievementCompletePopUp);

static constexpr int BEFORE_POPUPS = -135;
static constexpr float SHOWN = 1, SHRINKS = 0.2f;

PLAchievementCompletePopUp* PLAchievementCompletePopUp::create() { return createObject<PLAchievementCompletePopUp>(); }
PLAchievementCompletePopUp::PLAchievementCompletePopUp() = default;
PLAchievementCompletePopUp::~PLAchievementCompletePopUp() = default;

PLAchievementCompletePopUp* PLAchievementCompletePopUp::getInstance(const std::string& name) {
    auto* banner = LayoutReader().read<PLAchievementCompletePopUp>("PLAchievementCompletePopUp.ccbi");
    // The labels are bound while the layout is read, so without it the caller gets null before one
    // is touched.
    if (!banner) return nullptr;
    banner->name_->setString(name);
    banner->status_->setString(text("ACHIEVEMENT_COMPLETE"));
    PLUtil::exactFitResolution(banner->background_);
    banner->setTouchEnabled(true);
    banner->runScheduleForRemoval();
    return banner;
}

void PLAchievementCompletePopUp::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, BEFORE_POPUPS, true); }

void PLAchievementCompletePopUp::runScheduleForRemoval() { scheduleOnce(BIND(this, removeAchievementPopUp), SHOWN); }

void PLAchievementCompletePopUp::removeAchievementPopUp(float) {
    // Only the background shrinks. The layer goes on taking touches until the sequence ends, about
    // 1 + 0.2 = 1.2 seconds after the timer was set.
    background_->runAction(Act::sequence({Act::scaleTo(SHRINKS, 0.4f), Act::call(BIND(this, scaleEffectCallback))}));
}

void PLAchievementCompletePopUp::scaleEffectCallback() { removeFromParent(); }

bool PLAchievementCompletePopUp::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(
        this, target, name, node, {{"backgroundImage", background_}, {"achievementNameLabel", name_}, {"achievementStatusLabel", status_}});
}
