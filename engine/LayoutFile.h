// A layout file, checked and worked out once. The reader builds any number of node trees from it, and their
// timeline players share its sequences. See LayoutReader.h for the form.
#pragma once

#include "engine/Geometry.h"

#include <array>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Points, and a part of the parent's side.
struct LayoutLength {
    float value = 0, part = 0;
    float of(float parent) const { return value + part * parent; }
};

struct LayoutPair {
    LayoutLength x, y;
    Point in(Size parent) const { return {x.of(parent.width), y.of(parent.height)}; }
};

// The name of a picture or file, with the place where it was found.
struct LayoutPath {
    std::string name;
    mutable std::string found;   // "": not yet
    explicit operator bool() const { return !name.empty(); }
};

struct LayoutStroke {
    Color3 color;
    float width = 0;
};

struct LayoutNode {
    enum class Kind { Class, Plain, Layer, Color, Sprite, Nine, Label, Menu, Item, Particles, File };
    Kind kind = Kind::Plain;
    std::string className, on, text, font, frame;
    const char* member = "";     // lives as long as the process, for nodes keep it
    int id = -1;                 // among the nodes that sequences move
    LayoutPath image, file, normal, selected, disabled;
    std::optional<LayoutPair> position, size;
    std::optional<Point> anchor, scale;
    std::optional<Size> dimensions;
    std::optional<float> rotation, rotationY, fontSize;
    std::optional<int> z, tag, opacity;
    std::optional<bool> visible, ignoreAnchor, touch, keys, enabled, flipX;
    std::optional<Color3> color;
    std::optional<std::pair<int, int>> alignment;
    std::optional<LayoutStroke> stroke;
    std::vector<LayoutNode> children;

    std::string describe() const;
};

enum class LayoutProperty { Position, Scale, Rotation, Opacity, Color, Visible, Image };

struct LayoutKey {
    enum class Ease { None, Power, Bounce, Step };
    float time = 0;
    std::array<LayoutLength, 3> numbers;
    LayoutPath picture;
    Ease ease = Ease::None;      // on the way to the next key
    float exponent = 1;
};

// What the sequences of a file change: a property of one node.
struct LayoutTarget {
    int node;                    // its id
    LayoutProperty property;
    bool operator==(const LayoutTarget&) const = default;
    bool isStepped() const { return property == LayoutProperty::Visible || property == LayoutProperty::Image; }
};

struct LayoutSequence {
    std::string name, next;
    float length = 0;
    bool automatic = false;
    std::vector<std::vector<LayoutKey>> keys;                // by target; empty: not keyed here
    std::vector<std::pair<float, std::string>> calls;
};

class LayoutFile {
public:
    // Null, with a log line, when missing or damaged. Reads each file once, until it changes on the disk.
    static std::shared_ptr<const LayoutFile> load(std::string_view file, std::string_view resourceRoot);
    static void clearCache();

    // Where a picture or file lies: under the resource root, or else on the search paths.
    const std::string& locate(const LayoutPath& path) const;
    // Logs a problem the first time it comes up.
    void report(const std::string& problem) const;
    int sequenceNamed(std::string_view name) const;         // -1: none

    std::string name, resourceRoot;
    LayoutNode root;
    std::size_t nodeCount = 0;                               // that have an id
    std::vector<LayoutTarget> targets;
    std::vector<LayoutSequence> sequences;
    std::vector<std::pair<std::string, int>> sequenceNames;
    std::vector<std::string> problems;                       // of the file itself

private:
    mutable std::set<std::string> reported_;
};
