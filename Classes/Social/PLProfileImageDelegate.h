// Whoever shows a friend's picture. PLProfileImageManager forgets it when it goes.
#pragma once

#include <string>

class Texture;

class PLProfileImageDelegate {
public:
    virtual ~PLProfileImageDelegate();
    virtual void updateImageTextureForId(const std::string&, const std::string&, Texture*) {}
};
