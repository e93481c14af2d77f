/*
 * Holds popups in a list where smaller priority numbers stand nearer the front; push goes ahead of
 * all.
 */
#include "PLPopUpContainer.h"

#include <algorithm>

void PLPopUpContainer::push(PLBasePopUp* popup) { nodes_.insert(nodes_.begin(), {popup, 0}); }

void PLPopUpContainer::enQueueObject(PLBasePopUp* popup, float priority) {
    // Equals keep their order of arrival: a new 1 among 0, 1, 2 goes just before the 2.
    const auto behind = std::ranges::find_if(nodes_, [priority](const QueueNode& node) { return node.priority > priority; });
    nodes_.insert(behind, {popup, priority});
}

bool PLPopUpContainer::remove(const PLBasePopUp* popup) {
    return std::erase_if(nodes_, [popup](const QueueNode& node) { return node.popup.get() == popup; }) > 0;
}

bool PLPopUpContainer::contains(const PLBasePopUp* popup) const {
    return std::ranges::any_of(nodes_, [popup](const QueueNode& node) { return node.popup.get() == popup; });
}

Ref<PLBasePopUp> PLPopUpContainer::take(std::size_t index) {
    if (index >= nodes_.size()) return nullptr;
    // This reference keeps the popup alive when the erase drops the list's own.
    Ref<PLBasePopUp> popup = nodes_[index].popup;
    nodes_.erase(nodes_.begin() + static_cast<std::ptrdiff_t>(index));
    return popup;
}
