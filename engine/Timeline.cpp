/*
 * Moves the nodes of a layout along the keys of one sequence at a time. load() pairs each target
 * of the file with a node and remembers its value; run() chooses the sequence and sets the clock,
 * and update() drives it frame by frame. The clock starts at minus the blend time: below 0 begin()
 * leads over to the first keys, from 0 on advanceTo() follows them. Then the due calls go out, and
 * at the end the delegate hears of it and the chained sequence starts. Track i belongs to target i
 * and to keys[i] of the sequence.
 */
#include "engine/Timeline.h"

#include "engine/ActionManager.h"
#include "engine/Curves.h"
#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/LayoutBinding.h"
#include "engine/LayoutFile.h"
#include "engine/Log.h"
#include "engine/Sprite.h"
#include "engine/SpriteFrame.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

using Numbers = std::array<float, 3>;

// Seconds after which a sequence that does not exist is reported as completed, so that a delegate
// waiting for its end still hears of it.
constexpr float UNKNOWN_LENGTH = 0.5f;
// NONE also stands for "no key reached": key + 1 is then the first key, and an empty key list has
// NONE as its last index. UNKNOWN lets the clock run with no sequence behind it.
constexpr int NONE = -1, UNKNOWN = -2;

// From 10 to 20 at t = 0.25 gives 12.5, part by part.
Numbers blend(const Numbers& from, const Numbers& to, float t) {
    Numbers result;
    for (std::size_t i = 0; i < result.size(); ++i) result[i] = from[i] + (to[i] - from[i]) * t;
    return result;
}

// Parts that a property does not use are 0. An image has no numbers; its stored value is
// Track::picture.
Numbers numbersOf(const Node* node, LayoutProperty property) {
    switch (property) {
    case LayoutProperty::Position: return {node->getPositionX(), node->getPositionY()};
    case LayoutProperty::Scale: return {node->getScaleX(), node->getScaleY()};
    case LayoutProperty::Rotation: return {node->getRotation()};
    case LayoutProperty::Opacity: return {static_cast<float>(node->getOpacity())};
    case LayoutProperty::Color: {
        const Color3 color = node->getColor();
        return {static_cast<float>(color.r), static_cast<float>(color.g), static_cast<float>(color.b)};
    }
    case LayoutProperty::Visible: return {node->isVisible() ? 1.0f : 0.0f};
    case LayoutProperty::Image: break;
    }
    return {};
}

void setNumbers(Node* node, LayoutProperty property, const Numbers& numbers) {
    // Clamped before it is rounded, so that a value beyond the range cannot wrap around in a byte:
    // 300 becomes 255, not 44.
    const auto part = [&](std::size_t i) { return static_cast<int>(std::lround(std::clamp(numbers[i], 0.0f, 255.0f))); };
    const auto byte = [&](std::size_t i) { return static_cast<std::uint8_t>(part(i)); };
    switch (property) {
    case LayoutProperty::Position: node->setPosition({numbers[0], numbers[1]}); break;
    case LayoutProperty::Scale:
        if (numbers[0] == numbers[1]) return node->setScale(numbers[0]);
        node->setScaleX(numbers[0]);
        node->setScaleY(numbers[1]);
        break;
    case LayoutProperty::Rotation: node->setRotation(numbers[0]); break;
    case LayoutProperty::Opacity: node->setOpacity(part(0)); break;
    case LayoutProperty::Color: node->setColor({byte(0), byte(1), byte(2)}); break;
    case LayoutProperty::Visible: node->setVisible(numbers[0] != 0); break;
    case LayoutProperty::Image: break;
    }
}

// Turns the share of time between two keys into the share of the way. Step stays at 0, which is
// the value of the earlier key.
float eased(const LayoutKey& key, float t) {
    switch (key.ease) {
    case LayoutKey::Ease::Power: return Curves::power(t, key.exponent);
    case LayoutKey::Ease::Bounce: return Curves::bounceOut(t);
    case LayoutKey::Ease::Step: return 0;
    case LayoutKey::Ease::None: break;
    }
    return t;
}

}

// The state of one player. Tracks are filled by load() and emptied by rootGone(); the rest is set
// anew by each run().
struct TimelinePlayer::Data {
    // One property that the file's sequences change.
    struct Track {
        Node* node = nullptr;
        Ref<Node> keeper;              // empty for the root, which keeps this player
        Numbers stored{}, from{};      // as the file left it; as it stood when a blended start began
        Ref<SpriteFrame> picture;      // the stored one
        int key = NONE;                // the key reached last
    };
    std::shared_ptr<const LayoutFile> file;
    Size outer;
    std::vector<Track> tracks;         // by the file's targets
    int running = NONE;                // a sequence of the file, or UNKNOWN
    std::string unknownName;
    float elapsed = 0;                 // below 0 while the first values are blended in
    // Seconds of blending; above 0 whenever elapsed is below 0, so update() may divide by it.
    float tween = 0;
    std::size_t call = 0;              // the next of the sequence's calls
    unsigned runs = 0;                 // counts starts and stops, to notice them after calling out
    bool listed = false;               // with the action manager

    // Null both without a sequence and for an unknown one; whoever follows its keys has to check
    // `running` or this first.
    const LayoutSequence* sequence() const { return running >= 0 ? &file->sequences[static_cast<std::size_t>(running)] : nullptr; }
    float length() const { return running >= 0 ? sequence()->length : UNKNOWN_LENGTH; }
    // Calls go out in the order of the list. Time is capped at the length: in a sequence of 2 s,
    // at 2.1 s a call set for 2 is due, one set for 2.05 is not.
    bool isCallDue() const {
        return running >= 0 && call < sequence()->calls.size() && sequence()->calls[call].first <= std::min(elapsed, length());
    }

    // Positions may depend on the size of the parent, so they are worked out at each use and
    // follow a parent that changes its size between two keys. The root, and a node without a
    // parent, are measured against `outer`.
    Numbers valueOf(const LayoutTarget& target, const Track& track, const LayoutKey& key, const Node* root) const {
        const auto& [a, b, c] = key.numbers;
        if (target.property != LayoutProperty::Position) return {a.value, b.value, c.value};
        const Node* parent = track.node == root ? nullptr : track.node->getParent();
        const Size size = parent ? parent->getContentSize() : outer;
        return {a.of(size.width), b.of(size.height)};
    }

    // An image is looked up in the file and a failure is reported there; on a node that is no
    // sprite it is passed over.
    void set(const LayoutTarget& target, Track& track, const LayoutKey& key, const Node* root) {
        if (target.property != LayoutProperty::Image) return setNumbers(track.node, target.property, valueOf(target, track, key, root));
        auto* sprite = dynamic_cast<Sprite*>(track.node);
        if (sprite && !sprite->setPicture(file->locate(key.picture))) file->report("no picture " + key.picture.name);
    }

    void restore(const LayoutTarget& target, Track& track) {
        if (target.property != LayoutProperty::Image) return setNumbers(track.node, target.property, track.stored);
        if (auto* sprite = dynamic_cast<Sprite*>(track.node); sprite && track.picture) sprite->setSpriteFrame(track.picture);
    }

    // The first keys, and the stored values of what this sequence leaves alone.
    void begin(const Node* root, float t) {
        // At t = 1 the values are set exactly, not blended, which also brings the images.
        for (std::size_t i = 0; i < tracks.size(); ++i) {
            Track& track = tracks[i];
            const LayoutTarget& target = file->targets[i];
            const std::vector<LayoutKey>& keys = sequence()->keys[i];
            if (!track.node) continue;
            if (t < 1) {
                // A stepped property has nothing in between: it keeps its old value during the
                // blend and changes at t = 1.
                if (!target.isStepped())
                    setNumbers(track.node, target.property,
                        blend(track.from, keys.empty() ? track.stored : valueOf(target, track, keys.front(), root), t));
            } else if (keys.empty()) restore(target, track);
            else set(target, track, keys.front(), root);
        }
    }

    // Expects times that do not go back within a run, as the keys are walked forward from the one
    // reached last. A long frame may pass several keys; the last one passed counts.
    void advanceTo(float time, const Node* root) {
        for (std::size_t i = 0; i < tracks.size(); ++i) {
            const std::vector<LayoutKey>& keys = sequence()->keys[i];
            Track& track = tracks[i];
            const auto last = static_cast<int>(keys.size()) - 1;
            if (!track.node || track.key == last) continue;   // code may change what stands still
            const int before = track.key;
            while (track.key < last && keys[static_cast<std::size_t>(track.key + 1)].time <= time) ++track.key;
            // Before the time of its first key the node keeps what begin() gave it.
            if (track.key == NONE) continue;
            const LayoutTarget& target = file->targets[i];
            const LayoutKey& key = keys[static_cast<std::size_t>(track.key)];
            // Held values are set once, as their key is reached. The last key is set as it stands,
            // so the track ends exactly on it.
            if (track.key == last || target.isStepped() || key.ease == LayoutKey::Ease::Step) {
                if (track.key != before) set(target, track, key, root);
                continue;
            }
            const LayoutKey& next = keys[static_cast<std::size_t>(track.key + 1)];
            // The divisor is above 0, because the loop stopped at a next key later than `time`.
            // Between keys at 1 s and 3 s, 1.5 s gives 0.25 before easing.
            const float t = eased(key, (time - key.time) / (next.time - key.time));
            setNumbers(track.node, target.property, blend(valueOf(target, track, key, root), valueOf(target, track, next, root), t));
        }
    }
};

TimelinePlayer::TimelinePlayer(Node* root) : data_(std::make_unique<Data>()), root_(root) {}

TimelinePlayer::~TimelinePlayer() { rootGone(); }

// To be called once, when the nodes already have the values of the file: tracks are appended, and
// what the nodes show now is what restore() brings back.
void TimelinePlayer::load(std::shared_ptr<const LayoutFile> file, const std::vector<Node*>& nodes, Size outer) {
    data_->file = std::move(file);
    data_->outer = outer;
    for (const LayoutTarget& target : data_->file->targets) {
        Data::Track& track = data_->tracks.emplace_back();
        track.node = nodes[static_cast<std::size_t>(target.node)];
        // A reference to the root would close a circle, as the root keeps this player, and neither
        // would be freed.
        if (track.node != root_) track.keeper = track.node;
        // The empty track stays in the list, or the later ones would no longer match their
        // targets.
        if (!track.node) continue;
        track.stored = numbersOf(track.node, target.property);
        const auto* sprite = dynamic_cast<const Sprite*>(track.node);
        if (target.property == LayoutProperty::Image && sprite && sprite->getTexture())
            track.picture = SpriteFrame::create(sprite->getTexture(), sprite->getTextureRect());
    }
}

bool TimelinePlayer::hasSequence(std::string_view name) const { return data_->file && data_->file->sequenceNamed(name) >= 0; }

std::string TimelinePlayer::getRunningName() const {
    if (data_->running == UNKNOWN) return data_->unknownName;
    return data_->running == NONE ? "" : data_->sequence()->name;
}

// Replaces a running sequence without telling the delegate that it was completed. A negative tween
// counts as 0.
void TimelinePlayer::run(std::string_view name, float tween) {
    if (name.empty() || !root_) return;
    Data& data = *data_;
    ++data.runs;
    data.running = data.file ? data.file->sequenceNamed(name) : NONE;
    data.tween = std::max(tween, 0.0f);
    data.elapsed = -data.tween;
    data.call = 0;
    if (data.running == NONE) {
        Log::warn("running a timeline: there is no sequence \"" + std::string(name) + "\"" + (data.file ? " in " + data.file->name : ""));
        data.running = UNKNOWN;
        data.unknownName = name;
    } else {
        for (std::size_t i = 0; i < data.tracks.size(); ++i) {
            Data::Track& track = data.tracks[i];
            track.key = NONE;
            // Taken from the node as it is now, perhaps halfway through another sequence, so that
            // the blend starts without a jump.
            if (track.node && data.tween > 0) track.from = numbersOf(track.node, data.file->targets[i].property);
        }
        if (data.tween <= 0) data.begin(root_, 1);
    }
    // A player already listed, as when update() starts the chained sequence, is not added twice.
    if (!std::exchange(data.listed, true)) Director::shared()->actions()->addTimeline(this);
}

// The nodes stay as they are and the delegate is not told. Raising `runs` makes an update() that
// is calling out give up.
void TimelinePlayer::stop() {
    ++data_->runs;
    data_->running = NONE;
    if (std::exchange(data_->listed, false) && Director::exists()) Director::shared()->actions()->removeTimeline(this);
}

// Lets go of the nodes below as well; with no root, run() does nothing from here on.
void TimelinePlayer::rootGone() {
    stop();
    root_ = nullptr;
    data_->tracks.clear();
}

void TimelinePlayer::update(float dt) {
    Data& data = *data_;
    if (data.running == NONE) return;
    const unsigned run = data.runs;
    const float before = data.elapsed;
    data.elapsed += dt;
    if (data.sequence()) {
        // With a tween of 0.4 and 0.1 s still to go, t is 1 - 0.1 / 0.4 = 0.75.
        if (data.elapsed < 0) return data.begin(root_, 1 + data.elapsed / data.tween);
        // The frame that crosses 0 first finishes the blend, with the stepped values that waited
        // for it.
        if (before < 0) data.begin(root_, 1);
        data.advanceTo(std::min(data.elapsed, data.length()), root_);
    }
    if (data.elapsed < data.length() && !data.isCallDue()) return;

    // Whoever is called from here on may remove the root, and what lies above it. Holding them in each frame would take
    // longer than all the rest.
    const Ref<TimelinePlayer> player(this);
    // A removed root stays alive until this update is over, since it is still passed to the
    // handlers.
    const Hold hold(root_);
    // The index moves on before the call goes out, so no call is made twice in a run.
    while (data.isCallDue()) {
        const std::string& name = data.sequence()->calls[data.call++].second;
        auto* resolver = dynamic_cast<SelectorResolver*>(root_);
        if (const MenuHandler handler = resolver ? resolver->resolveMenu(root_, name.c_str()) : MenuHandler{}) handler.call(root_, 0);
        // The handler has started or stopped something: clock and index belong to another run now.
        if (data.runs != run) return;
    }
    if (data.elapsed < data.length()) return;

    // Copied before `running` is reset and the delegate is called, as both come from the state
    // that changes there.
    const std::string name = getRunningName(), next = data.sequence() ? data.sequence()->next : "";
    const float over = data.elapsed - data.length();
    data.running = NONE;
    if (delegate_) {
        // The delegate may drop its own last reference while it is being called.
        const Hold listener(dynamic_cast<Object*>(delegate_));
        delegate_->completedAnimationSequenceNamed(name.c_str());
    }
    if (data.runs != run) return;
    if (next.empty()) return stop();
    // What went by beyond the end belongs to the next sequence, or a loop would fall behind; but each lap ends in a frame of its own.
    this->run(next);
    // A lap of 1 s that ended at 1.03 s starts the next one at 0.03 s. The cap lets a very long
    // frame end no more than one further lap in the next update.
    data.elapsed = std::min(over, data.length());
    data.advanceTo(data.elapsed, root_);
}
