// A GL program with the attributes a_position (0), a_color (1) and a_texCoord (2).
#pragma once

#include "engine/Object.h"

#include <string>
#include <string_view>

class ShaderProgram : public Object {
public:
    inline static constexpr const char* GREY = "ShaderPositionGreyScale";

    static ShaderProgram* create(std::string_view vertexSource, std::string_view fragmentSource);
    void addAttribute(std::string_view name, unsigned index);
    bool link();
    void updateUniforms();
    void use();
    void reload();                               // after the GL context was lost
    unsigned getName() const { return name_; }
    int matrixLocation() const { return matrix_; }
    ~ShaderProgram() override;

    // The shader cache
    static ShaderProgram* get(std::string_view key);   // GREY exists from the start; null when unknown
    static void add(ShaderProgram* program, std::string_view key);
    static void reloadAll();

private:
    friend ShaderProgram* createObject<ShaderProgram>();
    ShaderProgram() = default;
    std::string vertex_, fragment_;
    unsigned name_ = 0;
    int matrix_ = -1;
};
