// What a player could see right now, as a script asks for it.
#pragma once

#include "engine/Geometry.h"
#include "engine/Object.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Node;
class TableView;

namespace Screen {
// Visits every shown node of the running scene, parents first, with its depth. Stops when the visitor answers false.
void visit(const std::function<bool(Node*, int)>& visitor);
// The text a label, text field or edit box shows, or null.
const std::string* textOf(const Node* node);
// The node's middle in window points, and whether a player could see it there.
Point middle(const Node* node);
bool isVisibleAt(const Node* node, Point place);

// What a target calls a node by: @member, class:NAME, key:3_2_1, picture:NAME or "text; null when it names none.
using Matcher = std::function<bool(const Node*)>;
Matcher matcher(const std::string& target);
// Those that a player could see, as they are drawn: the topmost comes last.
std::vector<Node*> find(const Matcher& matches, const Node* within = nullptr);
// The whole text counts first, then a part of one; null when there is none.
Node* findText(std::string_view text, const Node* within = nullptr);
std::vector<Ref<TableView>> lists();
// Class, member, text and position of every shown node, a line each.
void printTree();
}
