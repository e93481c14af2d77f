// Frames of sprite sheets by name. Sheets keep their ".plist" names and hold
// {"texture":"a.png","frames":{"n.png":[x,y,w,h]}}.
#pragma once

#include <string_view>

class SpriteFrame;

namespace SpriteFrameCache {
bool addSheet(std::string_view file);            // a second time is harmless; false when unreadable
void add(SpriteFrame* frame, std::string_view name);
SpriteFrame* get(std::string_view name);         // null when no sheet that was ever added has it
void removeUnused();                             // their sheets are read again when somebody asks for them
void clear();
}
