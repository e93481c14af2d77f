// What a finger does to a book: the newspaper and the gift catalogue turn alike.
#pragma once

#include "engine/Touch.h"

#include <cstdlib>

enum class PageTouch { Nothing, NextPage, PageBefore, Tap };

inline PageTouch pageTouchOf(const Touch* touch) {
    constexpr int SWIPE = 100, SLANT = 200, TAP = 30;          // points
    const Point way = touch->getStartLocation() - touch->getLocation();
    const int dx = static_cast<int>(way.x), dy = static_cast<int>(way.y);
    if (std::abs(dx) > SWIPE && dy != 0 && std::abs(dy) < SLANT) return dx > 0 ? PageTouch::NextPage : PageTouch::PageBefore;
    return std::abs(dx) <= TAP ? PageTouch::Tap : PageTouch::Nothing;
}
