// What a player would see go wrong in a tree of nodes: texts that are cut or faint, lie over each other, or leave the screen.
#pragma once

#include "Contrast.h"
#include "engine/Director.h"
#include "engine/Label.h"

#include <sstream>
#include <string>
#include <vector>

namespace LayoutChecks {

// Every text that shows, in drawing order. The scene need not run.
inline void collectTexts(Node* node, std::vector<Label*>& into) {
    if (!node->isVisible() || node->getOpacity() == 0) return;
    if (auto* label = dynamic_cast<Label*>(node); label && !label->getString().empty()) into.push_back(label);
    for (const Ref<Node>& child : node->getChildren()) collectTexts(child, into);
}

// The letters themselves, a little less than their lines.
inline Rect placeOf(const Label* label) {
    Rect box = label->nodeToWorld().apply(label->getTextBounds());
    const float slack = box.size.height * 0.12f;
    return {box.origin + Point{1, slack}, {box.size.width - 2, box.size.height - 2 * slack}};
}

// Letters without an outline stand on light plates, and a card is the darkest of these. What an empty field asks for is pale.
inline bool isFaint(const Label* label) {
    constexpr Color3 CARD{253, 226, 173}, ASKED{166, 166, 166};
    return !label->hasStroke() && label->getColor() != ASKED && contrastOf(label->getColor(), CARD) < 3;
}

inline std::vector<std::string> ofTexts(Node* root) {
    std::vector<Label*> labels;
    collectTexts(root, labels);
    std::vector<std::string> problems;
    const auto name = [](const Label* label) { return std::string(label->getMemberName()) + " \"" + label->getString() + "\""; };
    const Rect screen({}, Director::shared()->getWindowSize());
    for (std::size_t i = 0; i < labels.size(); ++i) {
        const Rect place = placeOf(labels[i]);
        if (labels[i]->isCut()) problems.push_back(name(labels[i]) + " is cut");
        if (isFaint(labels[i])) problems.push_back(name(labels[i]) + " needs an outline or a darker colour");
        const bool whole = screen.contains(place.origin) && screen.contains({place.maxX(), place.maxY()});
        if (place.intersects(screen) && !whole)              // those far outside wait there for their turn
            problems.push_back(name(labels[i]) + " leaves the screen");
        for (std::size_t j = 0; j < i; ++j)
            if (place.intersects(placeOf(labels[j]))) problems.push_back(name(labels[i]) + " lies over " + name(labels[j]));
    }
    return problems;
}

}
