// Builds a node tree from a layout file: UTF-8 JSON under the ending ".ccbi". Only properties that stand in
// the file are set; the rest stays as the class's create() left it.
#pragma once

#include "engine/Object.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

class Node;

// Class names that layout files may use.
class LayoutClasses {
public:
    using Builder = std::function<Node*()>;
    static LayoutClasses* shared();
    // The first registration of a name wins.
    void add(std::string_view name, Builder builder);
    template <class T> void add(std::string_view name) { add(name, [] { return static_cast<Node*>(T::create()); }); }
    Node* build(std::string_view name) const;                 // null when unknown
    bool contains(std::string_view name) const;
    std::vector<std::string> names() const;
    void clear();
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

private:
    friend class LayoutBuilder;
    const LayoutClasses* classes_;
    std::vector<std::string> problems_;
};
