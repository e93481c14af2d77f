#include "engine/EditBox.h"

#include "engine/Director.h"
#include "engine/Hold.h"
#include "engine/Label.h"
#include "engine/NineSlice.h"
#include "engine/Renderer.h"
#include "engine/TouchDispatcher.h"
#include "engine/Utf8.h"

#include <algorithm>

namespace {

constexpr float MARGIN = 12, CARET = 2;
constexpr Color3 PLACEHOLDER{166, 166, 166};
constexpr std::string_view BULLET = "\u2022";

// Longer texts are drawn smaller.
void fit(Label* label, float width) {
    const float natural = label->getContentSize().width;
    label->setScale(natural > width && width > 0 ? width / natural : 1);
}

}

EditBox::EditBox() : label_(makeRef<Label>()), placeholder_(makeRef<Label>()) {
    setIgnoreAnchor(false);
    setTouchEnabled(true);
    for (Label* label : {label_.get(), placeholder_.get()}) {
        label->setAnchorPoint({0, 0.5f});
        addChild(label);
    }
    label_->setColor(BLACK);
    placeholder_->setColor(PLACEHOLDER);
}

EditBox* EditBox::create(Size size, NineSlice* frame) {
    auto* box = createObject<EditBox>();
    box->setContentSize(size);
    box->frame_ = frame;
    if (frame) {
        frame->setAnchorPoint({});
        frame->setPosition({});
        frame->setContentSize(size);
        box->addChild(frame, -1);
    }
    box->label_->setPosition({MARGIN, size.height / 2});
    box->placeholder_->setPosition({MARGIN, size.height / 2});
    return box;
}

void EditBox::setText(std::string_view text) {
    std::string_view kept = maxLength_ > 0 ? Utf8::firstCharacters(text, maxLength_) : text;
    if (kept.size() < text.size()) {                  // half an emoji or flag is none
        const std::string_view longer = Utf8::firstCharacters(text, maxLength_ + 1);
        kept = kept.substr(0, longer.size() - Utf8::lastCharacter(longer).size());
    }
    text_ = kept;
    showText();
}

void EditBox::setPlaceHolder(std::string_view text) {
    placeholder_->setString(text);
    showText();
}

void EditBox::setFont(std::string_view font, float size) {
    label_->setFontName(font);
    label_->setFontSize(size);
    if (placeholder_->getFontName().empty()) setPlaceholderFont(font, size);
    showText();
}

void EditBox::setFontColor(Color3 color) { label_->setColor(color); }

void EditBox::setPlaceholderFont(std::string_view font, float size) {
    placeholder_->setFontName(font);
    placeholder_->setFontSize(size);
    showText();
}

void EditBox::setPlaceholderFontColor(Color3 color) { placeholder_->setColor(color); }

void EditBox::setTouchPriority(int priority) {
    priority_ = priority;
    Director::shared()->touches()->setPriority(this, priority);
}

void EditBox::showText() {
    std::string shown = text_;
    if (flag_ == Password) {
        shown.clear();
        for (int i = Utf8::countCharacters(text_); i > 0; --i) shown += BULLET;
    }
    label_->setString(shown);
    placeholder_->setVisible(text_.empty() && current() != this);
    for (Label* label : {label_.get(), placeholder_.get()}) fit(label, getContentSize().width - 2 * MARGIN);
}

// The caret behind the text, while the keyboard is open.
void EditBox::draw() {
    if (current() != this) return;
    const Rect text = label_->getBoundingBox();
    const float x = text_.empty() ? MARGIN : text.maxX() + CARET;
    const float half = std::min(getContentSize().height / 2 - 4, label_->getFontSize() / 2 + 2);
    const Rect caret(x, getContentSize().height / 2 - half, CARET, 2 * half);
    const Transform world = nodeToWorld();
    const Color3 color = label_->getColor();
    const auto corner = [&](float cornerX, float cornerY) {
        const Point p = world.apply(Point{cornerX, cornerY});
        return Vertex{p.x, p.y, 0, 0, {color.r, color.g, color.b, 255}};
    };
    Director::shared()->renderer()->quad({corner(caret.minX(), caret.minY()), corner(caret.maxX(), caret.minY()),
                                          corner(caret.minX(), caret.maxY()), corner(caret.maxX(), caret.maxY())}, nullptr);
}

// Editing

void EditBox::notify(void (EditBoxDelegate::*event)(EditBox*)) {
    const Hold receiver(dynamic_cast<Object*>(delegate_));
    if (delegate_) (delegate_->*event)(this);
}

void EditBox::openKeyboard() {
    if (current() == this) return;
    const Hold self(this);
    open(this);
    showText();
    notify(&EditBoxDelegate::editBoxEditingDidBegin);
}

void EditBox::closeKeyboard() { if (current() == this) close(); }

void EditBox::inputClosed() {
    showText();
    notify(&EditBoxDelegate::editBoxEditingDidEnd);
    notify(&EditBoxDelegate::editBoxReturn);
}

void EditBox::insertText(std::string_view text) {
    if (text == "\n") return closeKeyboard();
    std::string accepted(text);
    std::erase_if(accepted, [](char c) { return static_cast<unsigned char>(c) < ' ' || c == 0x7F; });   // one line
    if (mode_ == Code) accepted = Utf8::withoutBlanks(accepted);
    if (flag_ == AllCapitals)
        std::ranges::transform(
            accepted, accepted.begin(), [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; });
    const std::string before = text_;
    setText(text_ + accepted);
    if (text_ == before) return;
    const Hold self(this), receiver(dynamic_cast<Object*>(delegate_));
    if (delegate_) delegate_->editBoxTextChanged(this, std::string(text_));
}

void EditBox::deleteBackward() {
    if (text_.empty()) return;
    setText(std::string_view(text_).substr(0, text_.size() - Utf8::lastCharacter(text_).size()));
    const Hold self(this), receiver(dynamic_cast<Object*>(delegate_));
    if (delegate_) delegate_->editBoxTextChanged(this, std::string(text_));
}

// Touches

void EditBox::registerWithTouchDispatcher() { Director::shared()->touches()->add(this, priority_, true); }

void EditBox::onExit() {
    Layer::onExit();
    closeKeyboard();
}

bool EditBox::ccTouchBegan(Touch* touch, Event*) {
    return isTouchable(touch->getLocation()) && Rect({}, getContentSize()).contains(convertTouchToNodeSpace(touch));
}

void EditBox::ccTouchEnded(Touch* touch, Event*) {
    if (Rect({}, getContentSize()).contains(convertTouchToNodeSpace(touch))) openKeyboard();
}
