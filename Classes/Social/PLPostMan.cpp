/*
 * Loads the postman's figure from its layout and, when the animation PutPackageDown ends, tells
 * the parent, provided that is a PLPostManUI.
 */
#include "PLPostMan.h"

#include "PLCustomClassLoader.h"
#include "PLPostManUI.h"
#include "engine/Timeline.h"

#include <string_view>

LAYOUT_CLASS(PLPostMan);

PLPostMan* PLPostMan::create() { return createObject<PLPostMan>(); }

PLPostMan* PLPostMan::getInstance() {
    auto* figure = LayoutReader().read<PLPostMan>("PLPostManUI.ccbi");
    if (figure) figure->takeAnimationManager();
    return figure;
}

void PLPostMan::completedAnimationSequenceNamed(const char* name) {
    if (auto* walker = dynamic_cast<PLPostManUI*>(getParent()); walker && std::string_view(name) == "PutPackageDown")
        walker->packageIsDown();
}
