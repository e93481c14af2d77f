// A GL program with the attributes a_position (0), a_color (1) and a_texCoord (2).
#pragma once

#include "engine/Object.h"

#include <string>
#include <string_view>

class ShaderProgram : public Object {
public:
    inline static constexpr const char* PLAIN = "plain";
    inline static constexpr const char* GREY = "ShaderPositionGreyScale";

    static ShaderProgram* create(std::string_view vertexSource, std::string_view fragmentSource);
    void addAttribute(std::string_view name, unsigned index);
    bool link();
    void updateUniforms();
    void use();
    void reload();                               // after the GL context was lost
    int viewLocation() const { return view_; }
    ~ShaderProgram() override;

    // The shader cache
    static ShaderProgram* get(std::string_view key);   // PLAIN and GREY exist from the start; null when unknown
    static void add(ShaderProgram* program, std::string_view key);
    static void reloadAll();

private:
    friend ShaderProgram* createObject<ShaderProgram>();
    ShaderProgram();
    std::string vertex_, fragment_;
    unsigned name_ = 0;
    int view_ = -1;                            // of u_view: factors and offsets from world points to the surface
    bool linked_ = false;
};
