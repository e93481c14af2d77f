// The text inputs of the game's forms, all with one look.
#pragma once

#include "engine/EditBox.h"

#include <string>

struct PLFormField {
    Point place;                                      // of the left end, half-way up
    Size size;
    std::string placeHolder;
    int maxLength = 0;
    int inputFlag = EditBox::Sensitive;
    int inputMode = EditBox::SingleLine;

    // Into the panel; menus and inputs of a popup share their touch priority.
    EditBox* addTo(Node* panel, EditBoxDelegate* delegate, int priority) const;
};
