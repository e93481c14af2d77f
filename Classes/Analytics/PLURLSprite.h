// A picture from the web, held within a size. Blank until it is there, and for good when it cannot be had.
#pragma once

#include "engine/Sprite.h"

#include <string>

struct WebReply;

class PLURLSprite : public Sprite {
public:
    static PLURLSprite* create(const std::string& link, Size size);

private:
    void received(const WebReply& reply);
    void show(Texture* texture);
    std::string link_;
    Size room_;
};
