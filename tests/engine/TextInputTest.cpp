/*
 * Drives two text inputs, EditBox and TextField, by taps, keys and direct calls, and checks what
 * their delegates hear and which text remains. EditLog joins the callbacks into one string, so a
 * single comparison covers the events and their order, while FieldRules steers its field by its
 * answers. TextInput::current() tells which input is open and must be null once that one is closed
 * or destroyed.
 */
#include "TestWorld.h"

#include "engine/EditBox.h"
#include "engine/KeyDispatcher.h"
#include "engine/TextField.h"
#include "engine/Window.h"

#include <SDL.h>

// Stands before SDL's own, which tells nobody what it was told.
static std::string toldField;
// Marks a call that comes while text input is already active, so an exact comparison also proves
// that the rectangle was told before the keyboard was opened.
extern "C" void SDL_SetTextInputRect(const SDL_Rect* field) {
    toldField = std::to_string(field->x) + "," + std::to_string(field->y) + " " + std::to_string(field->w) + "x" +
                std::to_string(field->h) + (SDL_IsTextInputActive() ? " too late" : "");
}

namespace {

struct EditLog : EditBoxDelegate {
    void editBoxEditingDidBegin(EditBox*) override { events += "begin "; }
    void editBoxTextChanged(EditBox*, const std::string& text) override { events += text + " "; }
    void editBoxEditingDidEnd(EditBox*) override { events += "end "; }
    void editBoxReturn(EditBox* box) override {
        events += "return ";
        if (leave) box->removeFromParent();
    }
    std::string take() { return std::exchange(events, {}); }
    std::string events;
    bool leave = false;
};

class EditBoxTest : public TestWorld {
protected:
    EditBoxTest() : box(EditBox::create({200, 60}, nullptr)) {
        box->setPosition({300, 300});
        box->setDelegate(&log);
        box->setTouchPriority(-136);
        scene->addChild(box);
    }
    // The scene may keep the box longer than log lives, so the box must forget its delegate first.
    // It is null if a test gave it away.
    ~EditBoxTest() override { if (box) box->setDelegate(nullptr); }
    EditLog log;
    Ref<EditBox> box;
};

}

TEST_F(EditBoxTest, EveryEndIsFollowedByReturn) {
    const std::function<void()> ends[] = {[&] { TextInput::current()->insertText("\n"); }, [&] { tap(600, 300); },
                                          [&] { Director::shared()->keys()->back(); }, [&] { box->closeKeyboard(); }};
    for (const auto& end : ends) {
        tap(390, 320);
        ASSERT_EQ(TextInput::current(), box);
        // The box spans 200 to 400 across and 270 to 330 up, so this hits it near a corner:
        // neither an end nor a second begin may follow.
        tap(210, 280);   // on the box itself
        EXPECT_EQ(log.take(), "begin ");
        end();
        EXPECT_EQ(log.take(), "end return ");
        EXPECT_FALSE(TextInput::current());
    }
    tap(410, 300);
    EXPECT_FALSE(TextInput::current());
}

TEST_F(EditBoxTest, ThePhoneKnowsWhatItsKeyboardMustNotCover) {
    ASSERT_TRUE(Window::open(1920, 1280, true));
    Director::shared()->setFrameSize(1920, 1280);
    Director::shared()->setDesignSize(960, 640);
    tap(300, 300);
    // The scale is 1920 / 960 = 2. The left edge 300 - 100 = 200 becomes 400; the top edge 300 +
    // 30 = 330 is 310 below the top of 640 and becomes 620, as SDL counts downwards.
    EXPECT_EQ(toldField, "400,620 400x120");
    box->closeKeyboard();
    Window::close();
}

// Its back key does so before the game hears of it.
TEST_F(EditBoxTest, APhonesKeyboardThatIsClosedEndsTheInputAndOpensAgain) {
    ASSERT_TRUE(Window::open(960, 640, true));
    for (int i = 0; i < 2; ++i) {
        tap(300, 300);
        frames(2);
        EXPECT_EQ(log.take(), "begin ");
        SDL_StopTextInput();
        frames(1);
        EXPECT_EQ(log.take(), "end return ");
    }
    Window::close();
}

TEST_F(EditBoxTest, TakesAsManyCharactersAsAllowed) {
    box->setMaxLength(6);
    box->setInputFlag(EditBox::AllCapitals);
    box->openKeyboard();
    box->insertText("ab\tcd\u00e9fgh");
    // The tab is dropped and takes up no place. The é counts as one character despite its two
    // bytes, and capitals leave it as it is.
    EXPECT_EQ(box->getText(), "ABCD\u00e9F");
    log.take();
    box->insertText("x");
    EXPECT_EQ(log.take(), "");
    box->deleteBackward();
    box->deleteBackward();
    EXPECT_EQ(box->getText(), "ABCD");
    for (int i = 0; i < 6; ++i) box->deleteBackward();
    EXPECT_EQ(box->getText(), "");
    box->setText("123456789");
    EXPECT_EQ(box->getText(), "123456");
}

// Pasted from a letter it comes with blanks around it, which must not push its last sign out.
TEST_F(EditBoxTest, ACodeIsTakenWithoutBlanks) {
    box->setMaxLength(6);
    box->openKeyboard();
    box->insertText(" A1 B2C");
    EXPECT_EQ(box->getText(), " A1 B2") << "no code";
    box->setInputMode(EditBox::Code);
    box->setText("");
    // The blanks and invisible signs must go before the length is counted, or C3 would find no
    // place.
    box->insertText("\u202a A1\u00a0B2\u200b C3 \u202c");
    EXPECT_EQ(box->getText(), "A1B2C3");
    box->setText("My farm");
    EXPECT_EQ(box->getText(), "My far") << "what the game puts there is no code yet";
}

TEST_F(EditBoxTest, NoEmojiIsCutInHalf) {
    box->setMaxLength(6);
    // They have 2, 2 and 4 code points, which is what the limit counts. One free place is too few
    // for each of them, so nothing may be added; after "12" the longest just fits, 2 + 4 = 6.
    for (const char* last : {"\U0001F1EB\U0001F1F7", "\U0001F44D\U0001F3FD", "\U0001F469\U0001F3FD\u200D\U0001F680"}) {
        box->setText("12345");
        box->insertText(last);
        EXPECT_EQ(box->getText(), "12345") << last;
        box->setText("12");
        box->insertText(last);
        EXPECT_EQ(box->getText(), std::string("12") + last);
    }
}

TEST_F(EditBoxTest, ABackspaceDeletesAWholeEmoji) {
    const char* const LAST[] = {"a", "\u00e9", "\u0301", "\U0001F600", "\u2764\uFE0F", "\U0001F44D\U0001F3FD", "1\uFE0F\u20E3",
        "\U0001F469\U0001F3FD\u200D\U0001F680", "\U0001F469\u200D\u2764\uFE0F\u200D\U0001F469", "\U0001F1EB\U0001F1F7", "\u0995"};
    // What stands before must not be drawn into the deletion: an accent goes without its "e", of
    // two flags in a row only the second goes, and a joiner after a letter that is no emoji binds
    // nothing.
    for (const std::string before : {"", "e", "\U0001F600", "\U0001F1E9\U0001F1EA", "\u0995\u200D"}) for (const char* last : LAST) {
            box->setText(before + last);
            box->deleteBackward();
            EXPECT_EQ(box->getText(), before) << before << last;
        }
}

TEST_F(EditBoxTest, MayLeaveAtItsEndOrWhileItIsOpen) {
    log.leave = true;
    box->openKeyboard();
    Node* shown = box;
    // From here the test holds no reference, so the removal in editBoxReturn may destroy the box
    // during its own callback. The plain pointer is only printed, never followed.
    box = nullptr;
    tap(600, 300);
    EXPECT_EQ(log.take(), "begin end return ");
    EXPECT_EQ(scene->getChildrenCount(), 0u) << shown;

    auto second = makeRef<EditBox>();
    second->openKeyboard();   // never in the scene
    second = nullptr;
    EXPECT_FALSE(TextInput::current());
    tap(10, 10);
}

namespace {

// Returning true from the insert, delete or attach callback forbids the step. Text is refused once
// the field holds five bytes, and attaching once it has been closed.
struct FieldRules : TextFieldDelegate {
    bool onTextFieldInsertText(TextField* field, const char* text, int length) override {
        inserted += length;
        if (*text != '\n') return field->getText().size() >= 5;
        field->detachWithIME();
        return true;
    }
    bool onTextFieldDeleteBackward(TextField*, const char*, int length) override { return length > 1; }
    bool onTextFieldAttachWithIME(TextField*) override { return closed; }
    bool onTextFieldDetachWithIME(TextField*) override { return closed = true; }
    int inserted = 0;
    bool closed = false;
};

using TextFieldTest = TestWorld;

}

TEST_F(TextFieldTest, TheDelegateDecides) {
    FieldRules rules;
    Ref<TextField> field = TextField::create("Say it", {300, 50}, Align::Start, "Arial", 20);
    scene->addChild(field);
    EXPECT_EQ(static_cast<Label*>(field)->getString(), "Say it");
    EXPECT_EQ(field->getText(), "");
    field->setDelegate(&rules);
    EXPECT_TRUE(field->attachWithIME());
    TextInput::current()->insertText("a\u00e9b\nd");
    TextInput::current()->insertText("more");
    EXPECT_EQ(field->getText(), "a\u00e9b d");
    // Each call hands over its whole text: 6 bytes, with é as two, and 4 for the refused "more".
    // The line break inside the first became a blank, as only a leading one closes the field.
    EXPECT_EQ(rules.inserted, 10);
    // Takes "d", the blank and "b"; the last two calls meet the two bytes of é and are refused.
    for (int i = 0; i < 5; ++i) field->deleteBackward();
    EXPECT_EQ(field->getText(), "a\u00e9");
    TextInput::current()->insertText("\n");
    EXPECT_TRUE(rules.closed);
    EXPECT_FALSE(TextInput::current());
    EXPECT_EQ(static_cast<Label*>(field)->getString(), "a\u00e9");
    EXPECT_FALSE(field->attachWithIME());
}
