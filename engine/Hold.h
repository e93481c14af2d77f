// Keeps an object alive while it is called: a handler may remove its own node, or the popup around it, and
// still go on. Of a node all ancestors are held too. Main thread only, as a local variable.
#pragma once

#include <cstddef>

class Object;

class Hold {
public:
    explicit Hold(const Object* object);
    ~Hold();
    Hold(const Hold&) = delete;
    Hold& operator=(const Hold&) = delete;

private:
    std::size_t first_;
};
