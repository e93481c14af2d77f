// One thing that a new level brings, as the level-up popup lists it.
#pragma once

#include "WTObject.h"

#include <utility>

class PLLevelUpCellInfo : public WTObject {
public:
    PLLevelUpCellInfo(int count, std::string description, std::string picture, bool isNew, std::string key)
        : count_(count), description_(std::move(description)), picture_(std::move(picture)), key_(std::move(key)), new_(isNew) {}
    int getCount() const { return count_; }
    const std::string& getDescription() const { return description_; }
    const std::string& getImagePath() const { return picture_; }
    const std::string& getKey() const { return key_; }
    bool isNew() const { return new_; }

private:
    int count_;
    std::string description_, picture_, key_;
    bool new_;
};
