/*
 * Builds GL programs from source text, keeps some under keys and rebuilds the living ones after a
 * lost context. create() stores both sources and leaves the work to reload(), which compiles,
 * binds the attribute slots, links and looks up u_view, in that order, for a slot counts only in a
 * link that follows it. One table lists the living programs for reloadAll(), another holds
 * references by key. A program made without a window keeps name 0 and makes no GL calls.
 */
#include "engine/ShaderProgram.h"

#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>

#include <map>
#include <unordered_set>

namespace {

// What the vertices hand on to the pixels; stands before both kinds of shader. Most phones compute mediump with 16 bits, which
// miss a place in a page of 2048 pixels by up to a whole one: edges look cut out with scissors. A few have nothing better.
constexpr std::string_view HANDED_ON = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
varying highp vec2 v_texCoord;
#else
varying mediump vec2 v_texCoord;
#endif
varying lowp vec4 v_color;
)";

// With a factor of 0.0025 and an offset of -1, x = 400 lands at 0, the middle of the surface.
constexpr std::string_view VERTEX = R"(
attribute vec2 a_position;
attribute vec4 a_color;
attribute vec2 a_texCoord;
uniform vec4 u_view;
void main() {
    gl_Position = vec4(a_position * u_view.xy + u_view.zw, 0.0, 1.0);
    v_color = a_color;
    v_texCoord = a_texCoord;
})";

constexpr std::string_view PLAIN_FRAGMENT = R"(
precision mediump float;
uniform sampler2D u_texture;
void main() { gl_FragColor = texture2D(u_texture, v_texCoord) * v_color; })";

// The weights add up to 1, so white stays white; pure red becomes a grey of 0.299. Alpha passes
// unchanged.
constexpr std::string_view GREY_FRAGMENT = R"(
precision mediump float;
uniform sampler2D u_texture;
void main() {
    vec4 color = texture2D(u_texture, v_texCoord) * v_color;
    gl_FragColor = vec4(vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114))), color.a);
})";

struct Programs {
    std::unordered_set<ShaderProgram*> living;
    std::map<std::string, Ref<ShaderProgram>, std::less<>> byKey;
};

// Never destroyed: the graphics card may be gone by then.
Programs& programs() {
    static auto& all = *new Programs;
    return all;
}

unsigned compile(GLenum kind, const std::string& source) {
    const unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint compiled = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &compiled);
    // A failure is only logged: the link then fails as well, and use() leaves such a program
    // alone.
    if (!compiled) {
        char reason[512] = "";
        glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
        Log::warn(std::string("compiling a shader: ") + reason);
    }
    return shader;
}

}

ShaderProgram::ShaderProgram() { programs().living.insert(this); }

ShaderProgram::~ShaderProgram() {
    programs().living.erase(this);
    if (!name_ || !Window::shared()) return;
    // Quads that still wait may need this program, so they are drawn before it goes.
    Renderer::finishPending();
    glDeleteProgram(name_);
}

ShaderProgram* ShaderProgram::create(std::string_view vertexSource, std::string_view fragmentSource) {
    ShaderProgram* program = createObject<ShaderProgram>();
    program->vertex_ = vertexSource;
    program->fragment_ = fragmentSource;
    program->reload();
    return program;
}

void ShaderProgram::addAttribute(std::string_view name, unsigned index) {
    if (name_) glBindAttribLocation(name_, index, std::string(name).c_str());
}

bool ShaderProgram::link() {
    // Having no window counts as success, since there is nothing to link; a missing name with a
    // window is a failure.
    if (!name_) return !Window::shared();
    // Linking again is asked for on every use of the cached grey shader; once is enough.
    if (linked_) return true;
    glLinkProgram(name_);
    GLint linked = 0;
    glGetProgramiv(name_, GL_LINK_STATUS, &linked);
    if (!linked) {
        char reason[512] = "";
        glGetProgramInfoLog(name_, sizeof reason, nullptr, reason);
        Log::warn(std::string("linking a shader: ") + reason);
    }
    linked_ = linked;
    return linked_;
}

void ShaderProgram::updateUniforms() {
    if (linked_) view_ = glGetUniformLocation(name_, "u_view");
}

void ShaderProgram::use() {
    if (linked_) glUseProgram(name_);
}

void ShaderProgram::reload() {
    // Forgotten, not deleted: the name belonged to the context that was lost.
    name_ = 0;
    linked_ = false;
    if (!Window::shared()) return;
    name_ = glCreateProgram();
    for (const unsigned shader : {compile(GL_VERTEX_SHADER, vertex_), compile(GL_FRAGMENT_SHADER, fragment_)}) {
        glAttachShader(name_, shader);
        // Only marks the shader, which GL keeps as long as it is attached to the program.
        glDeleteShader(shader);
    }
    addAttribute("a_position", 0);
    addAttribute("a_color", 1);
    addAttribute("a_texCoord", 2);
    link();
    updateUniforms();
}

// The two built-in programs are compiled when first asked for; other keys must have come through
// add().
ShaderProgram* ShaderProgram::get(std::string_view key) {
    auto& known = programs().byKey;
    if (const auto found = known.find(key); found != known.end()) return found->second;
    if (key != PLAIN && key != GREY) return nullptr;
    const auto whole = [](std::string_view shader) { return std::string(HANDED_ON).append(shader); };
    add(create(whole(VERTEX), whole(key == GREY ? GREY_FRAGMENT : PLAIN_FRAGMENT)), key);
    return known.find(key)->second;
}

void ShaderProgram::add(ShaderProgram* program, std::string_view key) {
    if (program) programs().byKey.insert_or_assign(std::string(key), Ref<ShaderProgram>(program));
}

void ShaderProgram::reloadAll() {
    // reload() makes and destroys no program objects, so the set holds still during the loop.
    for (ShaderProgram* program : programs().living) program->reload();
}
