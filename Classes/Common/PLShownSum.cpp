/*
 * Writes a sum to its label and keeps it, unless its button is pressed.
 */
#include "PLShownSum.h"

#include "PLUtil.h"
#include "engine/Label.h"
#include "engine/MenuItem.h"

void PLShownSum::show(int sum, Label* label, const MenuItem* button) {
    if (button && button->isPressed()) return;
    sum_ = sum;
    label->setString(PLUtil::getAmountText(sum));
}
