/*
 * Simulates particles from a JSON effect and draws them. The file's values become ranges in the
 * shared state, from which each particle gets its own speed, life and sizes at birth. Once the
 * node has entered, the scheduled update ages and moves what is alive, drops what has outlived its
 * time and then makes new particles. Drawing changes nothing: it blends size and colour by age and
 * hands the renderer one quad for each particle.
 */
#include "engine/Particles.h"

#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/Renderer.h"
#include "engine/Texture.h"
#include "engine/TextureCache.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <random>
#include <string>
#include <vector>

namespace {

constexpr int MOST = 2000, GROUPED = 2;

using Colour = std::array<float, 4>;

// A pick lies evenly within variance to either side of value: {90, 10} gives 80 to 100.
struct Spread {
    float value = 0, variance = 0;
};

// A missing entry counts as an array of size 0, so it gets the fallback just as one of the wrong
// kind does, without a warning.
Spread spread(const cJSON* effect, const char* name, float fallback) {
    const cJSON* entry = cJSON_GetObjectItem(effect, name);
    if (cJSON_IsNumber(entry)) return {static_cast<float>(entry->valuedouble), 0};
    if (cJSON_GetArraySize(entry) != 2 || !cJSON_IsNumber(entry->child) || !cJSON_IsNumber(entry->child->next)) return {fallback, 0};
    return {static_cast<float>(entry->child->valuedouble), static_cast<float>(entry->child->next->valuedouble)};
}

// A short array is filled up with 255, not from the fallback: [0, 128] gives {0, 128, 255, 255}.
Colour colour(const cJSON* effect, const char* name, Colour fallback) {
    const cJSON* entry = cJSON_GetObjectItem(effect, name);
    if (!cJSON_IsArray(entry)) return fallback;
    Colour result{255, 255, 255, 255};
    std::size_t i = 0;
    for (const cJSON* part = entry->child; part && i < result.size(); part = part->next, ++i)
        if (cJSON_IsNumber(part)) result[i] = std::clamp(static_cast<float>(part->valuedouble), 0.0f, 255.0f);
    return result;
}

struct Particle {
    Point place, speed;          // in the parent's space, or the node's when grouped
    float age, life, startSize, endSize;
};

}

struct Particles::State {
    Ref<Texture> texture;
    std::vector<Particle> alive;
    std::size_t most = 0;
    Spread life, angle, speed, startSize, endSize;
    Point gravity, area;
    Colour startColour{}, endColour{};
    // owed is what the rate has earned but update has not yet made. A negative duration emits
    // without end, a duration of 0 not at all.
    float rate = 0, duration = 0, elapsed = 0, owed = 0;
    bool removes = false, grouped = false;
    // Not the game's own chance, whose rolls must not depend on what is shown.
    static float pick(Spread from) {
        // Shared by the effects and left at the standard's default seed, so the sequence is the
        // same in each run.
        static std::mt19937 chance;
        return from.value + from.variance * std::uniform_real_distribution<float>(-1, 1)(chance);
    }
    bool emits() const { return duration < 0 || elapsed < duration; }
};

Particles::Particles() : state_(std::make_unique<State>()) {}

Particles::~Particles() = default;

Particles* Particles::create(std::string_view file) {
    const auto refuse = [file](const char* reason) {
        Log::warn("reading the particles " + std::string(file) + ": " + reason);
        return nullptr;
    };
    const auto text = Files::read(file);
    if (!text) return refuse("no such file");
    const Json::Value effect = Json::parse(*text);
    const char* picture = cJSON_GetStringValue(cJSON_GetObjectItem(effect.get(), "texture"));
    if (!picture) return refuse("it needs a \"texture\"");

    Particles* particles = createObject<Particles>();
    State& state = *particles->state_;
    state.texture = TextureCache::add(Files::beside(file, picture));
    if (!state.texture) return refuse("its picture is unreadable");
    state.most = static_cast<std::size_t>(std::clamp(spread(effect.get(), "max", 50).value, 1.0f, static_cast<float>(MOST)));
    state.alive.reserve(state.most);
    state.life = spread(effect.get(), "life", 1);
    state.rate = std::clamp(spread(effect.get(), "rate", 50).value, 0.0f, 100.0f * MOST);
    state.angle = spread(effect.get(), "angle", 90);
    state.speed = spread(effect.get(), "speed", 0);
    // The pair is read as x and y here: a lone number sets x and leaves y at 0.
    const Spread gravity = spread(effect.get(), "gravity", 0);
    state.gravity = {gravity.value, gravity.variance};
    const Spread area = spread(effect.get(), "area", 0);
    state.area = {area.value, area.variance};
    state.startSize = spread(effect.get(), "startSize", state.texture->getSize().width);
    // Without an endSize the range is copied, not the pick: with a startSize of [20, 5] a particle
    // may go from 17 to 23.
    state.endSize = cJSON_HasObjectItem(effect.get(), "endSize") ? spread(effect.get(), "endSize", 0) : state.startSize;
    state.startColour = colour(effect.get(), "startColor", {255, 255, 255, 255});
    state.endColour = colour(effect.get(), "endColor", state.startColour);
    state.duration = spread(effect.get(), "duration", -1).value;
    return particles;
}

void Particles::setAutoRemoveOnFinish(bool remove) { state_->removes = remove; }
void Particles::setGravity(Point gravity) { state_->gravity = gravity; }
// Reaches only particles made from now on, since each carries its own end size. Gravity is read at
// each update and so bends those already alive.
void Particles::setEndSize(float size) { state_->endSize = {size, 0}; }
void Particles::setSpeed(float speed) { state_->speed = {speed, 0}; }
void Particles::setPositionType(int type) { state_->grouped = type == GROUPED; }

void Particles::onEnter() {
    Node::onEnter();
    schedule(BIND(this, update));
}

void Particles::update(float dt) {
    State& state = *state_;
    for (Particle& particle : state.alive) {
        particle.age += dt;
        particle.speed = particle.speed + state.gravity * dt;
        particle.place = particle.place + particle.speed * dt;
    }
    // Comes before the births, so that what is left has an age below its life and the ratio in
    // draw stays below 1.
    std::erase_if(state.alive, [](const Particle& particle) { return particle.age >= particle.life; });

    // A rate of 50 and a dt of 0.03 earn 1.5: one particle is made and 0.5 waits for the next
    // update.
    if (state.emits()) state.owed += state.rate * dt;
    // Ungrouped particles are born in the parent's space and so stay behind when the node moves
    // on.
    const Point source = state.grouped ? getAnchorPointInPoints() : nodeToParent().apply(getAnchorPointInPoints());
    for (; state.owed >= 1 && state.alive.size() < state.most; --state.owed) {
        // Degrees from the x axis towards the y axis: 90 with a speed of 100 gives (0, 100).
        const float angle = state.pick(state.angle) * std::numbers::pi_v<float> / 180, speed = state.pick(state.speed);
        const Point place = source + Point{state.pick({0, state.area.x}), state.pick({0, state.area.y})};
        // The lower bound on life keeps draw from dividing by 0.
        state.alive.push_back({place, {std::cos(angle) * speed, std::sin(angle) * speed}, 0, std::max(0.01f, state.pick(state.life)),
                               std::max(0.0f, state.pick(state.startSize)), std::max(0.0f, state.pick(state.endSize))});
    }
    // While the effect is full the debt would pile up and come out as one burst; at most one
    // particle is carried over.
    state.owed = std::min(state.owed, 1.0f);
    state.elapsed += dt;
    // Stands last, as leaving the parent may destroy this node and its state.
    if (state.removes && !state.emits() && state.alive.empty()) removeFromParent();
}

void Particles::draw() {
    const State& state = *state_;
    const float opacity = getDisplayedOpacity();
    if (opacity <= 0) return;
    // Must be the same space that update chose for the places.
    const Transform t = state.grouped || !getParent() ? nodeToWorld() : getParent()->nodeToWorld();
    const Size picture = state.texture ? state.texture->getSize() : Size{1, 1};
    Renderer* renderer = Director::shared()->renderer();
    for (const Particle& particle : state.alive) {
        const float part = particle.age / particle.life;
        const auto mix = [part](float from, float to) { return from + (to - from) * part; };
        // Adding 0.5 rounds to the nearest: halfway from 255 to 0 is 127.5 and becomes 128.
        // Opacity goes into alpha alone, because the renderer multiplies the colours by alpha.
        const auto channel = [&](std::size_t i, float factor) {
            return static_cast<std::uint8_t>(mix(state.startColour[i], state.endColour[i]) * factor + 0.5f);
        };
        const Color4 color{channel(0, 1), channel(1, 1), channel(2, 1), channel(3, opacity)};
        // Half the sides, as the quad reaches out both ways from its place: size 20 with a picture
        // of 64 by 32 gives 10 and 5.
        const float width = mix(particle.startSize, particle.endSize) / 2, height = width * picture.height / picture.width;
        const Point p = particle.place;
        const Point a = t.apply(p + Point{-width, -height}), b = t.apply(p + Point{width, -height}), c = t.apply(p + Point{-width, height}),
                    d = t.apply(p + Point{width, height});
        renderer->quad({{a.x, a.y, 0, 1, color}, {b.x, b.y, 1, 1, color}, {c.x, c.y, 0, 0, color}, {d.x, d.y, 1, 0, color}}, state.texture);
    }
}
