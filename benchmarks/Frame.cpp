// A frame of 2,000 sprites from 60 pictures, a third of them moving, against what a bare GL ES program needs
// for the same quads. Both take turns, so that a busy machine slows them alike; medians count.
#include "Allocations.h"
#include "engine/Director.h"
#include "engine/Image.h"
#include "engine/Label.h"
#include "engine/Renderer.h"
#include "engine/Scene.h"
#include "engine/Sprite.h"
#include "engine/Texture.h"
#include "engine/Window.h"

#include <GLES2/gl2.h>
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdlib>
#include <random>
#include <vector>

namespace {

constexpr int WIDTH = 960, HEIGHT = 640, SPRITES = 2000, PICTURES = 60;

double now() { return std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// Works on its own copy, which nth_element reorders. The values must not be empty, or the last
// line would read past the end.
double median(std::vector<double> values) {
    std::nth_element(values.begin(), values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2), values.end());
    return values[values.size() / 2];
}

struct Place {
    int picture;
    float x, y;
};

// Five sizes, from 32 to 64 in steps of 8: picture 7 has 7 % 5 = 2 and so a side of 48.
int sideOf(int picture) { return 32 + picture % 5 * 8; }

// A disc on a transparent ground. The factors of 4 fit a byte: the last picture has shade 59 * 4 =
// 236, and the widest row ends at 63 * 4 = 252. Pixels outside the disc keep their colour and only
// have alpha 0.
Image makePicture(int number) {
    const int side = sideOf(number);
    Image image{side, side, {}};
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const bool inside = std::hypot(x - side / 2, y - side / 2) < side / 2;
            const auto shade = static_cast<std::uint8_t>(number * 4);
            image.pixels.insert(image.pixels.end(), {shade, static_cast<std::uint8_t>(x * 4), static_cast<std::uint8_t>(255 - shade),
                                                        static_cast<std::uint8_t>(inside ? 255 : 0)});
        }
    return image;
}

// The fixed seed gives the same layout in each run, so results can be compared. The margin of 40
// is more than half the largest side, 32, so at rest every sprite lies wholly in the window.
std::vector<Place> places() {
    std::mt19937 chance(7);
    std::vector<Place> result;
    for (int i = 0; i < SPRITES; ++i)
        result.push_back({static_cast<int>(chance() % PICTURES), 40 + static_cast<float>(chance() % (WIDTH - 80)),
            40 + static_cast<float>(chance() % (HEIGHT - 80))});
    return result;
}

// The least that shows the same: one buffer, and one call for each run of quads with one texture.
class Bare {
public:
    explicit Bare(const std::vector<Place>& places) : places_(places) {
        program_ = glCreateProgram();
        // Turns pixels into clip space: x = 480 becomes 0 and x = 960 becomes 1. The window's size
        // is written out in the shader, so it must be changed together with WIDTH and HEIGHT.
        attach(GL_VERTEX_SHADER,
            "attribute vec4 a; attribute vec4 c; varying vec2 t; varying lowp vec4 k;"
            "void main() { gl_Position = vec4(a.xy * vec2(2.0 / 960.0, 2.0 / 640.0) - 1.0, 0.0, 1.0); t = a.zw; k = c; }");
        attach(GL_FRAGMENT_SHADER,
            "precision mediump float; varying vec2 t; varying lowp vec4 k; uniform sampler2D s; void main() { gl_FragColor = texture2D(s, t) * k; }");
        // Locations take effect only at the next link, so they are bound before it. draw() relies
        // on 0 and 1.
        glBindAttribLocation(program_, 0, "a");
        glBindAttribLocation(program_, 1, "c");
        glLinkProgram(program_);
        glGenTextures(PICTURES, textures_);
        for (int i = 0; i < PICTURES; ++i) {
            Image image = makePicture(i);
            // The blending in draw() expects colours already multiplied by alpha. As alpha is
            // either 0 or 255 here, clearing the transparent pixels is all that takes; left as
            // they are, they would add their colour to the background.
            for (std::size_t p = 0; p < image.pixels.size(); p += 4)
                if (image.pixels[p + 3] == 0) std::fill_n(&image.pixels[p], 3, std::uint8_t{0});
            glBindTexture(GL_TEXTURE_2D, textures_[i]);
            // There are no mipmaps, which the default filter would need. Sides such as 40 or 56
            // are no powers of two, and GL ES 2 samples those only with clamped edges.
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
            glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
            glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, image.width, image.height, 0, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
        }
        std::vector<std::uint16_t> indices;
        // Two triangles for each quad, sharing the edge between corners 1 and 2. The highest index
        // is 2000 * 4 - 1 = 7999, which fits 16 bits; more than 16384 sprites would not.
        for (int i = 0; i < SPRITES * 4; i += 4)
            for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<std::uint16_t>(i + corner));
        glGenBuffers(2, buffers_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[0]);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 2), indices.data(), GL_STATIC_DRAW);
        // Sized once, so draw() fills it in place without asking for memory.
        corners_.resize(SPRITES * 4);
    }

    // Textures change with every run of equal pictures, or never: then all quads show the first.
    void draw(float shift, bool changing) {
        for (std::size_t i = 0; i < places_.size(); ++i) {
            const Place& place = places_[i];
            // Moves sprites 0, 3, 6 and so on, the same ones that frameOfSprites moves in the
            // engine.
            const float half = static_cast<float>(sideOf(place.picture)) / 2, x = place.x + (i % 3 ? 0 : shift), y = place.y;
            Corner* corner = &corners_[i * 4];
            // y grows upwards while the picture's first row is its top, so the lower corners get v
            // = 1 and the upper ones 0.
            corner[0] = {x - half, y - half, 0, 1};
            corner[1] = {x + half, y - half, 1, 1};
            corner[2] = {x - half, y + half, 0, 0};
            corner[3] = {x + half, y + half, 1, 0};
        }
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        // The engine draws in the same context between two calls, so the program, blending,
        // buffers and attributes are all set anew each time.
        glUseProgram(program_);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers_[0]);
        glBindBuffer(GL_ARRAY_BUFFER, buffers_[1]);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof(Corner)), corners_.data(), GL_STREAM_DRAW);
        glEnableVertexAttribArray(0);
        glEnableVertexAttribArray(1);
        glDisableVertexAttribArray(2);
        glVertexAttribPointer(0, 4, GL_FLOAT, GL_FALSE, sizeof(Corner), nullptr);
        // The colour starts at byte 16, after four floats. It is normalised, so that 255 reaches
        // the shader as 1.
        glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), reinterpret_cast<const void*>(16));
        // Each round takes the longest run that one texture can serve. Pictures 5, 5, 9 give a
        // call with 12 indices from byte 0 and one with 6 from byte 24, as a quad has six indices
        // of two bytes. Without changing, a single call takes all 12,000.
        for (std::size_t first = 0, next = 0; first < places_.size(); first = next) {
            while (next < places_.size() && (!changing || places_[next].picture == places_[first].picture)) ++next;
            glBindTexture(GL_TEXTURE_2D, textures_[places_[first].picture]);
            glDrawElements(
                GL_TRIANGLES, static_cast<GLsizei>((next - first) * 6), GL_UNSIGNED_SHORT, reinterpret_cast<const void*>(first * 12));
        }
    }

private:
    // Goes to the buffer as it lies in memory, so the order and types of its fields must match the
    // attribute pointers in draw().
    struct Corner {
        float x, y, u, v;
        std::uint8_t colour[4] = {255, 255, 255, 255};
        Corner() = default;
        Corner(float px, float py, float pu, float pv) : x(px), y(py), u(pu), v(pv) {}
    };
    void attach(GLenum kind, const char* source) const {
        const GLuint shader = glCreateShader(kind);
        glShaderSource(shader, 1, &source, nullptr);
        glCompileShader(shader);
        glAttachShader(program_, shader);
    }
    // Only a reference: the caller's vector must outlive this object.
    const std::vector<Place>& places_;
    std::vector<Corner> corners_;
    GLuint program_ = 0, textures_[PICTURES] = {}, buffers_[2] = {};
};

void openWindow() {
    if (!Window::open(WIDTH, HEIGHT, true)) std::exit(1);
    Director::shared()->setFrameSize(WIDTH, HEIGHT);
}

void frameOfSprites(benchmark::State& state) {
    openWindow();
    const std::vector<Place> all = places();
    Director* director = Director::shared();
    const Ref<Scene> scene = Scene::create();
    std::vector<Ref<Texture>> textures;
    for (int i = 0; i < PICTURES; ++i) textures.emplace_back(Texture::create(makePicture(i)));
    std::vector<Sprite*> sprites;
    for (const Place& place : all) {
        sprites.push_back(Sprite::create(textures[static_cast<std::size_t>(place.picture)]));
        sprites.back()->setPosition({place.x, place.y});
        scene->addChild(sprites.back());
    }
    director->runWithScene(scene);
    director->step(0);
    Bare bare(all);

    std::vector<double> engine, outside, changing, single;
    std::size_t allocated = 0;
    int frame = 0;
    for (auto _ : state) {
        // Swings between -20 and 20, coming round about every 63 frames.
        const float shift = 20 * std::sin(static_cast<float>(++frame) * 0.1f);
        const std::size_t before = allocationCount();
        const double start = now();
        for (std::size_t i = 0; i < sprites.size(); i += 3) sprites[i]->setPosition({all[i].x + shift, all[i].y});
        // What the nodes draw is only collected; the driver hears of it at the end.
        director->renderer()->begin({WIDTH, HEIGHT}, {WIDTH, HEIGHT});
        // The time outside the driver starts here, so it covers the visit alone. engine_ms starts
        // earlier and also holds the moving of the sprites.
        const double begun = now();
        scene->visit();
        const double visited = now();
        director->renderer()->end();
        const std::size_t after = allocationCount();
        // Waits for the engine's drawing to finish, which would otherwise be charged to the bare
        // program that follows.
        glFinish();
        const double end = now();
        bare.draw(shift, true);
        glFinish();
        const double drawn = now();
        bare.draw(shift, false);
        glFinish();
        single.push_back(now() - drawn);
        if (frame <= 3) continue;
        // Keeps the worst round and not a median, so 0 means that no counted round allocated.
        allocated = std::max(allocated, after - before);
        engine.push_back(end - start);
        outside.push_back(visited - begun);
        changing.push_back(drawn - end);
    }
    // With three rounds or fewer nothing has been counted, and median() needs at least one value.
    if (engine.empty()) return;
    state.counters["engine_ms"] = median(engine);
    state.counters["outside_driver_ms"] = median(outside);
    state.counters["bare_ms"] = median(changing);
    // At 1 the engine is as quick as the bare program; 3 ms against 2 ms gives 1.5.
    state.counters["ratio"] = median(engine) / median(changing);
    state.counters["ratio_one_texture"] = median(engine) / median(single);
    state.counters["draw_calls"] = director->renderer()->drawCalls();
    state.counters["allocations"] = static_cast<double>(allocated);
}
BENCHMARK(frameOfSprites)->Unit(benchmark::kMillisecond)->Iterations(200);

void changingLabels(benchmark::State& state) {
    openWindow();
    Director* director = Director::shared();
    const Ref<Scene> scene = Scene::create();
    std::vector<Label*> labels;
    // Ten columns and five rows: label 37 stands at x = 60 + 7 * 90 = 690 and y = 60 + 3 * 100 =
    // 360.
    for (int i = 0; i < 50; ++i) {
        labels.push_back(Label::create("0", "Quicksand", 22));
        labels.back()->enableStroke({90, 52, 20}, 2.5f);
        labels.back()->setPosition({static_cast<float>(60 + i % 10 * 90), static_cast<float>(60 + i / 10 * 100)});
        scene->addChild(labels.back());
    }
    director->runWithScene(scene);
    int number = 1000;
    for (auto _ : state) {
        // The number goes on rising from label to label and round to round, so no text comes twice
        // in a run and none can be left as it was.
        for (Label* label : labels) label->setString(std::to_string(++number));
        director->step(0);
    }
}
BENCHMARK(changingLabels)->Unit(benchmark::kMillisecond);

}
