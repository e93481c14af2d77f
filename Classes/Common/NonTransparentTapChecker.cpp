#include "NonTransparentTapChecker.h"

#include "engine/Image.h"

#include <algorithm>
#include <list>
#include <utility>

// The pictures of the last taps: a window of cells asks for a few of them again and again.
static std::shared_ptr<const Image> decoded(const std::string& path) {
    constexpr std::size_t KEPT = 16;
    static std::list<std::pair<std::string, std::shared_ptr<const Image>>> recent;
    const auto found = std::ranges::find(recent, path, &std::pair<std::string, std::shared_ptr<const Image>>::first);
    if (found != recent.end()) {
        recent.splice(recent.begin(), recent, found);
    } else {
        recent.emplace_front(path, std::make_shared<const Image>(Image::load(path).value_or(Image{})));
        if (recent.size() > KEPT) recent.pop_back();
    }
    return recent.front().second;
}

NonTransparentTapChecker::NonTransparentTapChecker(const std::string& imagePath) : image_(decoded(imagePath)) {}
NonTransparentTapChecker::~NonTransparentTapChecker() = default;

bool NonTransparentTapChecker::tapsOnNonTransparent(Point point) const {
    const int width = image_->width, height = image_->height;
    if (width <= 0 || height <= 0 || !Rect(0, 0, static_cast<float>(width), static_cast<float>(height)).contains(point)) return false;
    const int row = static_cast<int>(static_cast<float>(height) - point.y) % height, column = static_cast<int>(point.x) % width;
    return !isZeroPixel(image_->at(column, row));
}
