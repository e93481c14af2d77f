// One thing that a new level brings, as the level-up popup lists it.
#pragma once

#include "WTObject.h"

#include <utility>

class PLLevelUpCellInfo : public WTObject {
public:
    PLLevelUpCellInfo(int count, std::string description, std::string picture, bool isNew, std::string key)
        : count_(count), description_(std::move(description)), picture_(std::move(picture)), key_(std::move(key)), new_(isNew) {}
    int getCount() const { return count_; }
    void setCount(int count) { count_ = count; }
    const std::string& getDesc() const { return description_; }
    void setDesc(const std::string& text) { description_ = text; }
    const std::string& getImgPath() const { return picture_; }
    void setImgPath(const std::string& path) { picture_ = path; }
    bool isNew() const { return new_; }
    void setNew(bool isNew) { new_ = isNew; }
    bool isForSale() const { return forSale_; }       // so many more may be bought; everything else is given or unlocked
    void setForSale(bool forSale) { forSale_ = forSale; }
    const std::string& getMetaId() const { return key_; }         // a catalogue key, or MOLE_MINE
    static constexpr const char* MOLE_MINE = "mine_des";

private:
    int count_;
    std::string description_, picture_, key_;
    bool new_, forSale_ = false;
};
