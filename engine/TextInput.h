// Whoever takes text from the keyboard. One receiver at a time; the back key and a tap elsewhere close it.
#pragma once

#include <string_view>

class TextInput {
public:
    virtual ~TextInput();
    virtual void insertText(std::string_view text) = 0;     // a paste is one insertion; Return is "\n"
    virtual void deleteBackward() = 0;
    virtual void inputClosed() = 0;

    static TextInput* current();
    static void open(TextInput* receiver);                  // closes the former
    static void close();
};
