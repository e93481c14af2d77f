/*
 * Turns a count and a capacity into a bar, by stretching its middle piece between two ends, and
 * into a coloured text.
 */
#include "PLCapacityBar.h"

#include <algorithm>
#include <string>

static constexpr float LENGTH = 198;                  // widths of the middle piece in a full bar
static constexpr int HARDLY_ANY = 2;

void PLCapacityBar::update(int used, int capacity) {
    // 48 of 50 gives 0.96 and a middle piece scaled to about 190. An overfull store stays at 1,
    // and a capacity of 0 shows an empty bar instead of dividing by it.
    const float part = capacity > 0 ? std::clamp(static_cast<float>(used) / static_cast<float>(capacity), 0.0f, 1.0f) : 0;
    start_->setVisible(part > 0);
    middle_->setScaleX(part * LENGTH);
    end_->setVisible(part >= 1);
    used_->setString(std::to_string(used));
    // With a capacity of 50, 47 still has the normal colour and 48 is red.
    used_->setColor(used + HARDLY_ANY < capacity ? capacity_->getColor() : Color3{255, 0, 0});
    capacity_->setString("/" + std::to_string(capacity));
}

bool PLCapacityBar::assignMember(const Object* owner, const Object* target, const char* name, Node* node) {
    return bindMembers(owner, target, name, node,
        {{"statusBar", frame_}, {"statusBarStart", start_}, {"statusBarMid", middle_}, {"statusBarEnd", end_}, {"statusLeftLabel", used_},
            {"statusLabel", capacity_}});
}
