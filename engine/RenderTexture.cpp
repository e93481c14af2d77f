/*
 * Keeps a texture with a framebuffer around it and lends it to the renderer as a target. begin
 * puts it on the renderer's stack and clears it, visit queues a node's quads, read draws what is
 * queued and copies pixels out, and end brings back the target below. Each begin therefore needs
 * its end.
 */
#include "engine/RenderTexture.h"

#include "engine/Director.h"
#include "engine/Limits.h"
#include "engine/Log.h"
#include "engine/Node.h"
#include "engine/Renderer.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>

RenderTexture* RenderTexture::create(int width, int height) {
    if (!Window::shared()) return nullptr;
    if (!Log::check(width > 0 && height > 0 && width <= Limits::PICTURE && height <= Limits::PICTURE, "a render texture's size"))
        return nullptr;
    RenderTexture* result = createObject<RenderTexture>(width, height);
    // Draws what is queued while its own framebuffer is still bound.
    Renderer::finishPending();
    GLint framebuffer = 0;
    // Remembered and bound again below, so that a texture made in the middle of a frame does not
    // redirect what follows.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &framebuffer);
    glGenTextures(1, &result->texture_);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, result->texture_);
    // The default filter wants mipmaps, without which the texture would be incomplete.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glGenFramebuffers(1, &result->framebuffer_);
    glBindFramebuffer(GL_FRAMEBUFFER, result->framebuffer_);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, result->texture_, 0);
    const bool complete = glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE;
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(framebuffer));
    return Log::check(complete, "the graphics card refuses a render texture") ? result : nullptr;
}

RenderTexture::~RenderTexture() {
    if (!Window::shared()) return;
    glDeleteFramebuffers(1, &framebuffer_);
    glDeleteTextures(1, &texture_);
}

void RenderTexture::begin(Color4 clear) {
    // Comes before the clearing, as it draws what is queued for the target below and then binds
    // this one.
    Director::shared()->renderer()->pushTarget(framebuffer_, {static_cast<float>(width_), static_cast<float>(height_)});
    const auto part = [](std::uint8_t value) { return static_cast<float>(value) / 255; };
    // The colour is used as it stands, not multiplied by its alpha as those of quads are.
    glClearColor(part(clear.r), part(clear.g), part(clear.b), part(clear.a));
    glClear(GL_COLOR_BUFFER_BIT);
}

void RenderTexture::visit(Node* node) {
    if (node) node->visitAlone();
}

std::vector<std::uint8_t> RenderTexture::read(int x, int y, int width, int height) {
    // Subtracting from the texture's size, once x and y are known not to be negative, avoids the
    // overflow that x + width could bring.
    if (!Log::check(
            x >= 0 && y >= 0 && width > 0 && height > 0 && width <= width_ - x && height <= height_ - y, "reading beyond a render texture"))
        return {};
    std::vector<std::uint8_t> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4);
    // Quads still queued would be missing from the pixels.
    Director::shared()->renderer()->flush();
    // With an alignment of 8 a row of one pixel would take 8 bytes instead of 4, and the vector
    // has no room for that.
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    return pixels;
}

void RenderTexture::end() { Director::shared()->renderer()->popTarget(); }
