/*
 * Turns the plain data of a form field into an edit box, gives it the shared font and colours, and
 * adds it to the panel. The returned pointer serves for reading or changing the box later; the
 * field itself keeps no link to it.
 */
#include "PLFormField.h"

#include "VGGameConfig.h"
#include "engine/NineSlice.h"

namespace {

constexpr const char* FONT = "Arial Rounded MT Bold.ttf";
constexpr float FONT_SIZE = 30;
constexpr Color3 INK{80, 43, 0}, PALE{166, 166, 166};

}

EditBox* PLFormField::addTo(Node* panel, EditBoxDelegate* delegate, int priority) const {
    EditBox* box = EditBox::create(size, NineSlice::create("guestEmail.png"));
    box->setAnchorPoint({0, 0.5f});
    box->setPosition(place);
    box->setFont(FONT, FONT_SIZE);
    box->setFontColor(INK);
    box->setPlaceholderFont(FONT, FONT_SIZE);
    box->setPlaceholderFontColor(PALE);
    box->setPlaceHolder(placeHolder);
    box->setMaxLength(maxLength);
    box->setInputFlag(inputFlag);
    box->setInputMode(inputMode);
    // The label of the keyboard's return key depends on the build.
    box->setReturnType(VGGameConfig::sharedInstance()->isAmazonBuild() ? EditBox::Go : EditBox::Done);
    box->setTouchPriority(priority);
    box->setDelegate(delegate);
    panel->addChild(box);
    return box;
}
