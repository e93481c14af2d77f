#include "Screen.h"

#include "PLUIObject.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Label.h"
#include "engine/Node.h"
#include "engine/Scene.h"
#include "engine/TextField.h"

#include <cxxabi.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <typeinfo>

namespace {

bool visitNode(Node* node, int depth, const std::function<bool(Node*, int)>& visitor) {
    if (!node->isVisible()) return true;
    if (!visitor(node, depth)) return false;
    for (const Ref<Node>& child : node->getChildren())
        if (!visitNode(child, depth + 1, visitor)) return false;
    return true;
}

}

std::string Screen::className(const Node* node) {
    const char* mangled = typeid(*node).name();
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(mangled, nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : mangled;
}

void Screen::visit(const std::function<bool(Node*, int)>& visitor) {
    if (Scene* scene = Director::shared()->getRunningScene()) visitNode(scene, 0, visitor);
}

const std::string* Screen::textOf(const Node* node) {
    if (const auto* field = dynamic_cast<const TextField*>(node)) return &field->getText();
    if (const auto* box = dynamic_cast<const EditBox*>(node)) return &box->getText();
    if (const auto* label = dynamic_cast<const Label*>(node)) return &label->getString();
    return nullptr;
}

// What stands on the farm stands on its position, and its node has no size.
Point Screen::middle(const Node* node) {
    if (const auto* object = dynamic_cast<const PLUIObject*>(node)) return object->convertToWorldSpace({0, object->getObjContentSize().height / 2});
    const Size size = node->getContentSize();
    return node->convertToWorldSpace({size.width / 2, size.height / 2});
}

bool Screen::isVisibleAt(const Node* node, Point place) {
    const Size window = Director::shared()->getWindowSize();
    if (!node->isShown() || node->getDisplayedOpacity() <= 0) return false;
    if (place.x < 0 || place.y < 0 || place.x > window.width || place.y > window.height) return false;
    for (const Node* above = node->getParent(); above; above = above->getParent())
        if (above->clipsAt(place)) return false;
    return true;
}

Node* Screen::findMember(std::string_view name) {
    Node* found = nullptr;
    visit([&](Node* node, int) {
        if (name == node->getMemberName()) found = node;
        return true;
    });
    return found;
}

Node* Screen::findClass(std::string_view name) {
    Node* found = nullptr;
    visit([&](Node* node, int) {
        if (name == className(node) && isVisibleAt(node, middle(node))) found = node;
        return true;
    });
    return found;
}

Node* Screen::findText(std::string_view text) {
    Node *whole = nullptr, *part = nullptr;
    visit([&](Node* node, int) {
        const std::string* shown = textOf(node);
        if (!shown || shown->find(text) == std::string::npos || !isVisibleAt(node, middle(node))) return true;
        (*shown == text ? whole : part) = node;
        return true;
    });
    return whole ? whole : part;
}

void Screen::printTree() {
    visit([](Node* node, int depth) {
        const Point place = Director::shared()->windowToFrame(middle(node));
        std::string line(static_cast<std::size_t>(depth) * 2, ' ');
        line += className(node);
        if (*node->getMemberName()) line += std::string(" @") + node->getMemberName();
        if (const std::string* text = textOf(node)) line += " \"" + *text + "\"";
        std::printf("%s %.0f,%.0f\n", line.c_str(), static_cast<double>(place.x), static_cast<double>(place.y));
        return true;
    });
    std::fflush(stdout);
}
