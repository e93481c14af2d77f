#include "PLShownSum.h"

#include "engine/Label.h"
#include "engine/MenuItem.h"

#include <string>

void PLShownSum::show(int sum, Label* label, const MenuItem* button) {
    if (button && button->isSelected()) return;
    sum_ = sum;
    label->setString(std::to_string(sum));
}
