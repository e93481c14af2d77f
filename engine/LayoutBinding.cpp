/*
 * Looks a layout file's names up in the tables that a class passes in. While listing is set the
 * same functions write down the names instead, which lets LayoutContract::of() read the tables
 * through the ordinary overrides. That switch is a plain global, so listing and binding must not
 * run at the same time.
 */
#include "engine/LayoutBinding.h"

#include "engine/KindOf.h"
#include "engine/Log.h"
#include "engine/Node.h"

#include <cstring>

namespace {

// While it is set, the tables below tell their names and bind nothing.
LayoutContract* listing = nullptr;

}

bool bindMembers(const Object* self, const Object* target, const char* name, Node* node, std::initializer_list<MemberSlot> members) {
    if (listing) {
        for (const MemberSlot& member : members) listing->members.emplace_back(member.name());
        return false;   // so that a derived class goes on to the members of its base
    }
    if (target != self || !name || !node) return false;
    for (const MemberSlot& member : members) {
        if (std::strcmp(member.name(), name) != 0) continue;
        if (member.assign(node)) return true;
        Log::warn(std::string("the member ") + name + " of " + kindOf(*self) + " is of another kind than " + kindOf(*node));
        return false;
    }
    return false;
}

MenuHandler bindHandlers(const Object* self, const Object* target, const char* name, std::initializer_list<HandlerSlot> handlers) {
    if (listing) {
        for (const HandlerSlot& handler : handlers) listing->handlers.emplace_back(handler.name);
        // Empty as for an unknown name, so an override that then asks its base lists those
        // handlers too.
        return {};
    }
    if (target != self || !name) return {};
    for (const HandlerSlot& handler : handlers) if (std::strcmp(handler.name, name) == 0) return handler.handler;
    return {};
}

LayoutContract LayoutContract::of(Object* root) {
    LayoutContract contract;
    listing = &contract;
    if (auto* assigner = dynamic_cast<MemberAssigner*>(root)) assigner->assignMember(root, "", nullptr);
    if (auto* resolver = dynamic_cast<SelectorResolver*>(root)) resolver->resolveMenu(root, "");
    // Must be cleared before the contract goes out of scope, or later bindings would write to it
    // and bind nothing.
    listing = nullptr;
    return contract;
}
