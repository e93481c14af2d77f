// What a player could see right now, as a script asks for it.
#pragma once

#include "engine/Geometry.h"

#include <functional>
#include <string>
#include <string_view>

class Node;

namespace Screen {
// Visits every shown node of the running scene, parents first, with its depth. Stops when the visitor answers false.
void visit(const std::function<bool(Node*, int)>& visitor);
std::string className(const Node* node);
// The text a label, text field or edit box shows, or null.
const std::string* textOf(const Node* node);
// The node's middle in window points, and whether a player could see it there.
Point middle(const Node* node);
bool isVisibleAt(const Node* node, Point place);

// Topmost first: what is drawn later lies above. Null when there is none.
Node* findMember(std::string_view name);
Node* findClass(std::string_view name);
// The whole text counts first, then a part of one.
Node* findText(std::string_view text);
// Class, member, text and position of every shown node, a line each.
void printTree();
}
