#include "engine/Hold.h"

#include "engine/Node.h"

namespace {

// One stack for all holds, so that calling out allocates nothing.
std::vector<const Object*>& held() {
    static std::vector<const Object*> stack;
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
