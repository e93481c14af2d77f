#include "engine/String.h"

#include <charconv>

namespace {

// The number at the start of the text, 0 without one; never by the process's locale.
template <class T>
T numberOf(std::string_view text) {
    const std::size_t start = text.find_first_not_of(" \t\r\n");
    if (start == std::string_view::npos) return 0;
    text.remove_prefix(start);
    if (text.front() == '+') text.remove_prefix(1);
    T value = 0;
    std::from_chars(text.data(), text.data() + text.size(), value);
    return value;
}

}

int String::intValue() const { return numberOf<int>(text_); }

float String::floatValue() const { return numberOf<float>(text_); }
