/*
 * Finds nodes of the running scene by name, text, class or picture, and prints the scene for
 * whoever writes a script. Everything rests on one walk, parents before children, that leaves out
 * hidden branches. A target string becomes a matcher, and the search adds the tests for the branch
 * and for visibility. Each call reads the scene as it stands. The plain pointers that a search
 * returns keep no node alive, so they should be used before the game runs on.
 */
#include "Screen.h"

#include "PLUIObject.h"
#include "engine/Director.h"
#include "engine/EditBox.h"
#include "engine/Label.h"
#include "engine/KindOf.h"
#include "engine/Node.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/TableView.h"
#include "engine/TextField.h"
#include "engine/Texture.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>

namespace {

// Empty for a node that is no sprite or has no texture.
std::filesystem::path pictureOf(const Node* node) {
    const auto* sprite = dynamic_cast<const Sprite*>(node);
    return sprite && sprite->getTexture() ? sprite->getTexture()->getFile() : "";
}

// The pictures of a catalogue object lie in a folder made of its key: those of 3_2_1 in "server_resources/3/2/1/".
std::string keyOf(const std::filesystem::path& picture) {
    auto folder = std::ranges::find(picture, "server_resources");
    std::string key;
    for (int i = 0; i < 3; ++i) {
        // Tested before and after the step: the folder may be missing, or the path may end early.
        // "server_resources/3/2/1/body.png" gives 3, 2 and 1, joined as "3_2_1"; with fewer than
        // three parts there is no key.
        if (folder == picture.end() || ++folder == picture.end()) return "";
        key += (i ? "_" : "") + folder->native();
    }
    return key;
}

// A null `within` means anywhere: the climb then ends at null, which equals it. A node also counts
// as being in itself.
bool isIn(const Node* node, const Node* within) {
    while (node && node != within) node = node->getParent();
    return node == within;
}

// The result tells whether to go on. A hidden node gives true, so its children are left out but
// its siblings still get their turn; a false from the visitor passes up through all levels and
// ends the walk.
bool visitNode(Node* node, int depth, const std::function<bool(Node*, int)>& visitor) {
    if (!node->isVisible()) return true;
    if (!visitor(node, depth)) return false;
    for (const Ref<Node>& child : node->getChildren())
        if (!visitNode(child, depth + 1, visitor)) return false;
    return true;
}

}

void Screen::visit(const std::function<bool(Node*, int)>& visitor) {
    if (Scene* scene = Director::shared()->getRunningScene()) visitNode(scene, 0, visitor);
}

// Null means that the node carries no text, which differs from an empty one. The pointer leads
// into the node and is good only as long as that lives.
const std::string* Screen::textOf(const Node* node) {
    if (const auto* field = dynamic_cast<const TextField*>(node)) return &field->getText();
    if (const auto* box = dynamic_cast<const EditBox*>(node)) return &box->getText();
    if (const auto* label = dynamic_cast<const Label*>(node)) return &label->getString();
    return nullptr;
}

// What stands on the farm stands on its position, and its node has no size.
Point Screen::middle(const Node* node) {
    // An object 80 high has its middle at 0, 40 from its position.
    if (const auto* object = dynamic_cast<const PLUIObject*>(node))
        return object->convertToWorldSpace({0, object->getObjContentSize().height / 2});
    const Size size = node->getContentSize();
    return node->convertToWorldSpace({size.width / 2, size.height / 2});
}

// The window's edges count as inside. Clipping is asked of the ancestors only, and a node that
// another one covers still counts as visible.
bool Screen::isVisibleAt(const Node* node, Point place) {
    const Size window = Director::shared()->getWindowSize();
    if (!node->isShown() || node->getDisplayedOpacity() <= 0) return false;
    if (place.x < 0 || place.y < 0 || place.x > window.width || place.y > window.height) return false;
    for (const Node* above = node->getParent(); above; above = above->getParent())
        if (above->clipsAt(place)) return false;
    return true;
}

Screen::Matcher Screen::matcher(const std::string& target) {
    // Each matcher keeps its own copy of what follows the prefix, as it may outlive `target`. An
    // unknown prefix gives an empty matcher, which the caller must test for, since find calls it
    // unchecked.
    const auto behind = [&](std::string_view kind) { return target.substr(kind.size()); };
    if (target.starts_with('@')) return [name = behind("@")](const Node* node) { return name == node->getMemberName(); };
    // Only the opening quote is cut off; a closing one would be searched for as part of the text.
    if (target.starts_with('"')) return [text = behind("\"")](const Node* node) {
        const std::string* shown = textOf(node);
        return shown && shown->find(text) != std::string::npos;
    };
    if (target.starts_with("class:")) return [name = behind("class:")](const Node* node) { return name == kindOf(*node); };
    if (target.starts_with("picture:")) return [name = behind("picture:")](const Node* node) { return pictureOf(node).stem() == name; };
    if (target.starts_with("key:")) return [key = behind("key:")](const Node* node) { return key == keyOf(pictureOf(node)); };
    return nullptr;
}

std::vector<Node*> Screen::find(const Matcher& matches, const Node* within) {
    std::vector<Node*> found;
    visit([&](Node* node, int) {
        // A node is judged by its middle: one that is scrolled so far that its middle is clipped
        // is not found, even if an edge still shows.
        if (matches(node) && isIn(node, within) && isVisibleAt(node, middle(node))) found.push_back(node);
        return true;
    });
    return found;
}

Node* Screen::findText(std::string_view text, const Node* within) {
    Node *whole = nullptr, *part = nullptr;
    // A whole match wins over a partial one, and among equals the last in the walk. With "Buy all"
    // and "Buy now" shown, "Buy" finds "Buy now"; a label reading just "Buy" would win over both.
    // The text is never null here, as the matcher lets only nodes with text through.
    for (Node* node : find(matcher('"' + std::string(text)), within)) (*textOf(node) == text ? whole : part) = node;
    return whole ? whole : part;
}

// Held by reference, so a list lives on while the caller works with it. Its middle need not be in
// view, unlike in find.
std::vector<Ref<TableView>> Screen::lists() {
    std::vector<Ref<TableView>> found;
    visit([&](Node* node, int) {
        if (auto* list = dynamic_cast<TableView*>(node)) found.emplace_back(list);
        return true;
    });
    return found;
}

void Screen::printTree() {
    visit([](Node* node, int depth) {
        const Point place = Director::shared()->windowToFrame(middle(node));
        std::string line(static_cast<std::size_t>(depth) * 2, ' ');
        line += kindOf(*node);
        if (*node->getMemberName()) line += std::string(" @") + node->getMemberName();
        if (const std::string* text = textOf(node)) line += " \"" + *text + "\"";
        const std::filesystem::path picture = pictureOf(node);
        // The key is preferred, since pictures of different objects may share a file name. Both
        // are printed with the prefix that matcher understands.
        if (const std::string key = keyOf(picture); !key.empty()) line += " key:" + key;
        else if (!picture.empty()) line += " picture:" + picture.stem().native();
        std::printf("%s %.0f,%.0f\n", line.c_str(), static_cast<double>(place.x), static_cast<double>(place.y));
        return true;
    });
    // Output into a pipe or file is buffered; flushing lets a reader see the tree at once.
    std::fflush(stdout);
}
