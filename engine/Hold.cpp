#include "engine/Hold.h"

#include "engine/Node.h"

namespace {

// One stack for all holds, so that calling out allocates nothing. The loop may still call while statics are torn down.
std::vector<const Object*>& held() {
    static auto& stack = *new std::vector<const Object*>;
    return stack;
}

void keep(const Object* object) {
    object->retain();
    held().push_back(object);
}

}

Hold::Hold(const Object* object) : first_(held().size()) {
    if (!object) return;
    keep(object);
    if (const auto* node = dynamic_cast<const Node*>(object))
        while ((node = node->getParent())) keep(node);
}

Hold::~Hold() {
    while (held().size() > first_) {
        const Object* last = held().back();
        held().pop_back();
        last->release();
    }
}
