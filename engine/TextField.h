// A label that can be typed into. The delegate may refuse an insertion or a deletion; it is asked about Return too. What is
// pasted with line breaks gets spaces in their place.
#pragma once

#include "engine/Label.h"
#include "engine/TextInput.h"

class TextField;

class TextFieldDelegate {
public:
    virtual ~TextFieldDelegate() = default;
    // True refuses. Lengths are in bytes.
    virtual bool onTextFieldAttachWithIME(TextField*) { return false; }
    virtual bool onTextFieldInsertText(TextField*, const char*, int) { return false; }
    virtual bool onTextFieldDeleteBackward(TextField*, const char*, int) { return false; }
    // The keyboard has gone, whatever the answer.
    virtual bool onTextFieldDetachWithIME(TextField*) { return false; }
};

class TextField : public Label, public TextInput {
public:
    static TextField* create(std::string_view placeholder, Size dimensions, Align align, std::string_view font, float fontSize);
    void setDelegate(TextFieldDelegate* delegate) { delegate_ = delegate; }
    bool attachWithIME();
    bool detachWithIME();
    void setText(std::string_view text);
    const std::string& getText() const { return typed_; }
    // What was typed, not the placeholder that the label shows.
    void setString(std::string_view text) { setText(text); }
    const std::string& getString() const { return typed_; }
    void setPlaceHolder(std::string_view text);
    void setColorSpaceHolder(Color3 color);
    void setTextColor(Color3 color);

    void insertText(std::string_view text) override;
    void deleteBackward() override;
    void inputClosed() override;
    void onExit() override;

private:
    void showText();
    TextFieldDelegate* delegate_ = nullptr;
    std::string typed_, placeholder_;
    Color3 textColor_, placeholderColor_{127, 127, 127};
};
