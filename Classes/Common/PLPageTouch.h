// What a finger does to a book: the newspaper and the gift catalogue turn alike.
#pragma once

#include "engine/Touch.h"

#include <cstdlib>

enum class PageTouch { Nothing, NextPage, PageBefore, Tap };

inline PageTouch pageTouchOf(const Touch* touch) {
    constexpr int SWIPE = 100, SLANT = 200;                    // points
    const int dx = static_cast<int>(touch->getWay().x), dy = static_cast<int>(touch->getWay().y);
    if (std::abs(dx) > SWIPE && std::abs(dy) < SLANT) return dx < 0 ? PageTouch::NextPage : PageTouch::PageBefore;
    return touch->isTap() ? PageTouch::Tap : PageTouch::Nothing;
}
