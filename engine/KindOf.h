// The name of an object's class, for logs and scripts.
#pragma once

#include "engine/Object.h"

#include <cstdlib>
#include <cxxabi.h>
#include <string>
#include <typeinfo>

inline std::string kindOf(const Object& object) {
    char* name = abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr);
    const std::string kind = name ? name : typeid(object).name();
    std::free(name);
    return kind;
}
