// A picture, or a part of one.
#pragma once

#include "engine/Node.h"
#include "engine/ShaderProgram.h"

#include <string_view>

class SpriteFrame;
class Texture;

class Sprite : public Node {
public:
    Sprite();
    ~Sprite() override;
    static Sprite* create();                                    // a holder without a picture
    static Sprite* create(std::string_view file);               // null when the file is missing
    static Sprite* create(Texture* texture);
    static Sprite* create(Texture* texture, Rect rect);
    static Sprite* createWithFrame(SpriteFrame* frame);
    static Sprite* createWithFrameName(std::string_view name);  // null when there is no such frame

    // Texture, its full rectangle and its size at once; the scale stays.
    void setPicture(Texture* texture);
    // The same from a file; a missing file changes nothing and answers false.
    bool setPicture(std::string_view file);
    void setSpriteFrame(SpriteFrame* frame);
    void setTextureRect(Rect rect);
    Texture* getTexture() const { return texture_; }
    Rect getTextureRect() const { return rect_; }
    void setFlipX(bool flip) { flipX_ = flip; }
    void setShader(ShaderProgram* shader) { shader_ = shader; } // null: the default
    void draw() override;
    bool drawsAt(Point local) const override;

protected:
    Ref<Texture> texture_;
    Ref<ShaderProgram> shader_;
    Rect rect_;
    bool flipX_ = false;
};
