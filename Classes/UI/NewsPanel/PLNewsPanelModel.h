// One row of the news panel: a piece of news from the updates feed, or the way to the game's page.
#pragma once

#include "WTObject.h"

#include <string>

class WTMap;

enum kPLNewsCellType : int { kNewsCellItem = 1, kNewsCellMegaSale = 2, kNewsCellFacebook = 3 };

class PLNewsPanelModel : public WTObject {
public:
    PLNewsPanelModel() = default;
    PLNewsPanelModel(std::string title, std::string help, std::string picture, kPLNewsCellType type, std::string icon)
        : title_(std::move(title)), help_(std::move(help)), picture_(std::move(picture)), icon_(std::move(icon)), type_(type) {}
    bool populate(const WTMap* news);
    const std::string& getTitle() const { return title_; }
    const std::string& getHelpingText() const { return help_; }
    const std::string& getMainImgName() const { return picture_; }
    const std::string& getIconImgName() const { return icon_; }
    kPLNewsCellType getCellType() const { return type_; }

private:
    std::string title_, help_, picture_, icon_;
    kPLNewsCellType type_ = kNewsCellItem;
};
