/*
 * Keeps what was typed apart from what the label draws: setters and focus changes go through
 * showText, which builds the drawn string anew. Insertions and deletions are put to the delegate
 * before typed_ changes. Whether the field has the keyboard is not stored here but read from
 * TextInput::current().
 */
#include "engine/TextField.h"

#include "engine/Hold.h"
#include "engine/Utf8.h"

#include <algorithm>

TextField* TextField::create(std::string_view placeholder, Size dimensions, Align align, std::string_view font, float fontSize) {
    auto* field = createObject<TextField>();
    field->setFontName(font);
    field->setFontSize(fontSize);
    field->setDimensions(dimensions);
    field->setAlignment(align, Align::Center);
    field->setPlaceHolder(placeholder);
    return field;
}

// True also when the field already has the keyboard. showText has to follow open, since the caret
// is drawn only once current() is this field.
bool TextField::attachWithIME() {
    if (current() == this) return true;
    const Hold self(this), receiver(dynamic_cast<Object*>(delegate_));
    if (delegate_ && delegate_->onTextFieldAttachWithIME(this)) return false;
    open(this);
    showText();
    return true;
}

bool TextField::detachWithIME() {
    if (current() == this) close();
    return true;
}

void TextField::setText(std::string_view text) {
    typed_ = text;
    showText();
}

void TextField::setPlaceHolder(std::string_view text) {
    placeholder_ = text;
    showText();
}

void TextField::setColorSpaceHolder(Color3 color) {
    placeholderColor_ = color;
    showText();
}

void TextField::setTextColor(Color3 color) {
    textColor_ = color;
    showText();
}

// An empty field shows its placeholder until it gets the keyboard, then just "|", which is added
// to the drawn string and not to typed_.
void TextField::showText() {
    const bool typing = current() == this;
    const bool asks = typed_.empty() && !typing;
    Label::setString(asks ? placeholder_ : typing ? typed_ + "|" : typed_);
    setColor(asks ? placeholderColor_ : textColor_);
}

void TextField::insertText(std::string_view text) {
    if (text.empty()) return;
    std::string inserted(text);
    // A lone line break passes unchanged, while "a\nb" becomes "a b". Without the cast, UTF-8
    // bytes above 127 would be negative where char is signed, and turn into spaces.
    if (text != "\n")
        std::ranges::replace_if(
            inserted, [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' '); // lines only wrap
    const Hold self(this), receiver(dynamic_cast<Object*>(delegate_));
    if (delegate_ && delegate_->onTextFieldInsertText(this, inserted.c_str(), static_cast<int>(inserted.size()))) return;
    setText(typed_ + inserted);
}

void TextField::deleteBackward() {
    const std::string last(Utf8::lastCharacter(typed_));
    if (last.empty()) return;
    const Hold self(this), receiver(dynamic_cast<Object*>(delegate_));
    if (delegate_ && delegate_->onTextFieldDeleteBackward(this, last.c_str(), static_cast<int>(last.size()))) return;
    // Checked again, as the delegate may have changed the text meanwhile. Sizes are in bytes: "né"
    // loses two and keeps one.
    if (typed_.ends_with(last)) setText(std::string_view(typed_).substr(0, typed_.size() - last.size()));
}

void TextField::inputClosed() {
    showText();
    const Hold receiver(dynamic_cast<Object*>(delegate_));
    if (delegate_) delegate_->onTextFieldDetachWithIME(this);
}

void TextField::onExit() {
    Label::onExit();
    detachWithIME();
}
