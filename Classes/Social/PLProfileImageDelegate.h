// Whoever shows a friend's picture.
#pragma once

#include <string>

class Texture;

class PLProfileImageDelegate {
public:
    virtual ~PLProfileImageDelegate() = default;
    virtual void updateImageTextureForId(const std::string&, const std::string&, Texture*) {}
};
