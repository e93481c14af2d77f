// Builds a node tree from a layout file: UTF-8 JSON under the ending ".ccbi". Only properties that stand in
// the file are set; the rest stays as the class's create() left it.
//
// A file is one node object, at its top also "sequences". A node has a "class" (a registered name) or a
// "type": node, layer, color, sprite, nine, label, menu, item, particles, file. A class takes the properties
// of the type it derives from.
//   all        "id" (for sequences), "member", "children", "pos" and "size" (numbers are points, "50%" is a part
//              of the parent, "100%-20" a part and points), "anchor", "scale", "rot", "rotY", "z", "tag", "visible", "color", "opacity", "ignoreAnchor"
//   layers     "touch", "keys"
//   sprite, nine  "image" or "frame", "flipX"
//   label      "text", "font", "fontSize", "dims", "align" [h,v] of 0 to 2, "stroke" [r,g,b,width]
//   item       "on" (the handler's name), "enabled", and "normal", "selected", "disabled" (pictures, stretched as
//              nine-slices when there is a "size"), or the properties of a label, or only a "size" to tap on
//   particles, file  "file"; a nested file binds its own members and plays its own sequences
// "sequences" holds, by name, {"len": seconds, "next": what follows (itself: a loop), "auto": starts by itself,
// "keys": {"id.property": [[time, value, ease], ..]}, "calls": [[time, handler], ..]}. Properties are pos (a part too),
// scale, rot, opacity, color, visible and image. The ease ("in:2", "out:2", "bounce", "step") shapes the way to the next
// key, on the last key the way there. What other sequences key and this one does not goes back to its place.
#pragma once

#include "engine/Object.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

class Node;

// Class names that layout files may use.
class LayoutClasses {
public:
    using Builder = std::function<Node*()>;
    static LayoutClasses* shared();
    // The first registration of a name wins.
    void add(std::string_view name, Builder builder);
    // A class needs a create() of its own: one that it inherits makes an object of its base, which shows nothing.
    template <class T> void add(std::string_view name) {
        static_assert(std::is_same_v<decltype(T::create()), T*>, "the class needs its own static create()");
        add(name, [] { return static_cast<Node*>(T::create()); });
    }
    Node* build(std::string_view name) const;                 // null when unknown
    bool contains(std::string_view name) const;
    std::size_t count() const { return builders_.size(); }

private:
    std::map<std::string, Builder, std::less<>> builders_;
};

class LayoutReader {
public:
    explicit LayoutReader(const LayoutClasses* classes = LayoutClasses::shared()) : classes_(classes) {}
    // The root, with members and handlers bound and its timeline player as user object; null, with a log
    // line, when unreadable. Pictures are looked for under resourceRoot first, then in the search paths.
    Node* read(std::string_view file, std::string_view resourceRoot = "");
    template <class T> T* read(std::string_view file, std::string_view resourceRoot = "") {
        return dynamic_cast<T*>(read(file, resourceRoot));
    }
    // What the last read could not do: unbound members and handlers, missing pictures, unknown properties.
    const std::vector<std::string>& getProblems() const { return problems_; }
    // Holds a file against its class, for tests of layouts: the problems of reading it, and the members and
    // handlers that the class expects and the file lacks. Empty: they fit.
    std::vector<std::string> compare(std::string_view file, std::string_view resourceRoot = "");

private:
    friend class LayoutBuilder;
    const LayoutClasses* classes_;
    std::vector<std::string> problems_;
};
