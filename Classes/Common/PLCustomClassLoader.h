// The game's classes that layout files may name. Each registers itself, by one line in its source file:
//   LAYOUT_CLASS(PLTimerWindow);
// It needs a static create(), found by the class's name.
#pragma once

#include "engine/LayoutReader.h"

#define LAYOUT_CLASS(type) LAYOUT_CLASS_AS(#type, type)
#define LAYOUT_CLASS_AS(name, type) \
    [[maybe_unused]] static const bool registeredAs##type = (LayoutClasses::shared()->add<type>(name), true)

class PLCustomClassLoader {
public:
    // Run at the start of the loading scene, before the first layout of the game is read: says in the log how many have
    // registered. A library that was linked without them opens empty popups.
    static void loadAllCCBCustomClasses();
};
