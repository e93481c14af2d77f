// A framed one-line text input.
#pragma once

#include "engine/Layer.h"
#include "engine/TextInput.h"

#include <string>

class EditBox;
class Label;
class NineSlice;

// Every callback has an empty body, so a delegate overrides just those it needs. Each one is given
// the box, which lets one delegate serve several boxes.
class EditBoxDelegate {
public:
    virtual ~EditBoxDelegate() = default;
    virtual void editBoxEditingDidBegin(EditBox*) {}
    virtual void editBoxTextChanged(EditBox*, const std::string&) {}
    virtual void editBoxEditingDidEnd(EditBox*) {}
    // Follows every end of editing.
    virtual void editBoxReturn(EditBox*) {}
};

class EditBox : public Layer, public TextInput {
public:
    // These are plain numbers, not a set of bits: Password is 0, so testing for it with `&` would
    // never succeed. Compare for equality.
    enum InputFlag { Password = 0, Sensitive = 1, AllCapitals = 4 };
    enum InputMode { EmailAddress = 1, SingleLine = 7, Code = 8 };     // a code is typed and pasted without its blanks
    enum ReturnType { Done = 1, Go = 4 };

    EditBox();
    static EditBox* create(Size size, NineSlice* frame);
    // The box keeps a bare pointer and doesn't own the delegate. One that is destroyed before the
    // box has to be replaced here first.
    void setDelegate(EditBoxDelegate* delegate) { delegate_ = delegate; }
    void setText(std::string_view text);
    // A reference to the box's own string, which later edits change. Copy it to keep a former
    // text.
    const std::string& getText() const { return text_; }
    void setPlaceHolder(std::string_view text);
    void setFont(std::string_view font, float size);
    void setFontColor(Color3 color);
    void setPlaceholderFont(std::string_view font, float size);
    void setPlaceholderFontColor(Color3 color);
    // This just stores the limit; a text that is already there isn't cut by it.
    void setMaxLength(int characters) { maxLength_ = characters; }
    void setInputFlag(int flag) { flag_ = flag; }
    void setInputMode(int mode) { mode_ = mode; }
    void setReturnType(int type) { returnType_ = type; }
    void setTouchPriority(int priority);
    void openKeyboard();
    void closeKeyboard();

    void registerWithTouchDispatcher() override;
    void onExit() override;
    void draw() override;
    bool ccTouchBegan(Touch* touch, Event* event) override;
    void ccTouchEnded(Touch* touch, Event* event) override;
    void insertText(std::string_view text) override;
    void deleteBackward() override;
    void inputClosed() override;

private:
    void showText();
    // Takes the callbacks that have the box as their one argument. editBoxTextChanged also passes
    // the text, so it doesn't fit here.
    void notify(void (EditBoxDelegate::*event)(EditBox*));
    EditBoxDelegate* delegate_ = nullptr;
    Ref<NineSlice> frame_;
    Ref<Label> label_, placeholder_;
    std::string text_;
    int maxLength_ = 0, flag_ = Sensitive, mode_ = SingleLine, returnType_ = Done, priority_ = -128;
};
