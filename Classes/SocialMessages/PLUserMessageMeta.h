// A message to the player: its texts, picture and what its button does.
#pragma once

#include "WTObject.h"

#include <string>

class PLUserMessageMeta : public WTObject {
public:
    PLUserMessageMeta(std::string title, std::string text, std::string image, std::string confirm, int action, std::string cancel, bool cross)
        : title_(std::move(title)), text_(std::move(text)), image_(std::move(image)), confirm_(std::move(confirm)),
          cancel_(std::move(cancel)), action_(action), cross_(cross) {}

private:
    std::string title_, text_, image_, confirm_, cancel_;
    [[maybe_unused]] int action_;
    [[maybe_unused]] bool cross_;
};
