// One language that the game can be played in.
#pragma once

#include "WTObject.h"

#include <string>
#include <utility>

class PLLanguageCellInfo : public WTObject {
public:
    PLLanguageCellInfo(std::string imagePath, std::string name, std::string code)
        : imagePath_(std::move(imagePath)), name_(std::move(name)), code_(std::move(code)) {}

    const std::string& getImagePath() const { return imagePath_; }      // of its flag
    const std::string& getLanguageName() const { return name_; }
    const std::string& getLanguageCode() const { return code_; }

private:
    std::string imagePath_, name_, code_;
};
