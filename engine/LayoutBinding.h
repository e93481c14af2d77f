// How the nodes and buttons of a layout file reach the members and methods of the class that reads it.
// A class lists its members and handlers once:
//   bool assignMember(Object* target, const char* name, Node* node) override {
//       return bindMembers(this, target, name, node, {{"titleLabel", titleLabel_}, {"closeMenu", closeMenu_}}); }
//   MenuHandler resolveMenu(Object* target, const char* name) override {
//       return bindHandlers(this, target, name, {{"closeButtonPressed:", BIND(this, closeButtonPressed)}}); }
#pragma once

#include "engine/Handler.h"
#include "engine/Object.h"

#include <initializer_list>
#include <string>
#include <vector>

class Node;

class MemberAssigner {
public:
    virtual ~MemberAssigner() = default;
    virtual bool assignMember(Object* target, const char* name, Node* node) = 0;
};

class SelectorResolver {
public:
    virtual ~SelectorResolver() = default;
    virtual MenuHandler resolveMenu(Object* target, const char* name) = 0;   // {}: none
};

// One member of a class: its name in the file and where it lives. T must be complete where the table stands.
class MemberSlot {
public:
    template <class T>
    MemberSlot(const char* name, Ref<T>& member) : name_(name), member_(&member), assign_([](void* m, Node* node) {
        auto* typed = dynamic_cast<T*>(node);
        if (typed) *static_cast<Ref<T>*>(m) = typed;
        return typed != nullptr;
    }) {}
    const char* name() const { return name_; }
    bool assign(Node* node) const { return assign_(member_, node); }

private:
    const char* name_;
    void* member_;
    bool (*assign_)(void*, Node*);
};

struct HandlerSlot {
    const char* name;
    MenuHandler handler;
};

// True when the name is a member of the class and the node is of its kind; another kind is logged.
bool bindMembers(const Object* self, const Object* target, const char* name, Node* node, std::initializer_list<MemberSlot> members);
MenuHandler bindHandlers(const Object* self, const Object* target, const char* name, std::initializer_list<HandlerSlot> handlers);

// What a class expects of its layout file; for the test that holds both sides together.
struct LayoutContract {
    std::vector<std::string> members, handlers;
    static LayoutContract of(Object* root);
};
