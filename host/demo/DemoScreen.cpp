/*
 * Builds a panel from a layout file, lists the sound files of the asset folder in a table and
 * plays the one that is touched. Reading the layout binds the labels, the table's place and the
 * menu handlers; only after that can the table be filled. The table then asks this object for its
 * rows. A row's index is an index into the sorted list of names, so a change to that list needs a
 * reload of the table.
 */
#include "DemoScreen.h"

#include "engine/Audio.h"
#include "engine/Files.h"
#include "engine/Label.h"
#include "engine/LayoutReader.h"
#include "engine/Sprite.h"
#include "engine/Timeline.h"

#include <algorithm>
#include <filesystem>

namespace {

constexpr const char* FONT = "Arial Rounded MT Bold.ttf";
constexpr const char* MUSIC = "Ploverly_BGM_128Kbps.mp3";
constexpr Color3 BROWN{90, 52, 20};
constexpr int ROW_LABEL = 1;

}

DemoScreen* DemoScreen::create() { return createObject<DemoScreen>(); }

DemoScreen* DemoScreen::load() {
    // Has to come before the read, which looks up by this name the class to make.
    LayoutClasses::shared()->add<DemoScreen>("DemoScreen");
    auto* screen = LayoutReader().read<DemoScreen>(FARM_DEMO "/DemoScreen.ccbi");
    if (screen) screen->fillTable();
    return screen;
}

// Others may hold the table longer than this screen lives, so it must not keep asking a destroyed
// source. The table is null when the layout was never filled.
DemoScreen::~DemoScreen() {
    if (table_) table_->setDataSource(nullptr);
}

bool DemoScreen::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"titleLabel", titleLabel_}, {"statusLabel", statusLabel_},
                                                  {"tableNode", tableNode_}, {"coin", coin_}});
}

MenuHandler DemoScreen::resolveMenu(Object* target, const char* name) {
    return bindHandlers(this, target, name, {{"jumpClicked:", BIND(this, jumpClicked)}, {"musicClicked:", BIND(this, musicClicked)}});
}

void DemoScreen::fillTable() {
    std::error_code unreadable;
    // With the error code, a folder that cannot be opened gives an empty list instead of an
    // exception, and the status reads "0 sounds". Names are kept without ".ogg", which
    // tableCellTouched puts back.
    for (const auto& entry : std::filesystem::directory_iterator(Files::assetRoot(), unreadable))
        if (entry.path().extension() == ".ogg") sounds_.push_back(entry.path().stem().string());
    // A directory is read in no particular order; sorting keeps the rows the same from run to run.
    std::ranges::sort(sounds_);
    titleLabel_->setString("Sound box");
    statusLabel_->setString(std::to_string(sounds_.size()) + " sounds");
    table_ = TableView::create(this, tableNode_->getContentSize());
    table_->setDelegate(this);
    table_->setTopDown(true);
    tableNode_->addChild(table_);
    table_->reloadData();
}

int DemoScreen::numberOfCellsInTableView(TableView*) { return static_cast<int>(sounds_.size()); }

Size DemoScreen::cellSizeForTable(TableView*) { return {tableNode_->getContentSize().width, 44}; }

// Cells are used again for other rows. The label is made once, at half the row height of 44, and
// found later by its tag. Its text is set on every call, since a used cell still shows its former
// row.
TableViewCell* DemoScreen::tableCellAtIndex(TableView* table, int index) {
    TableViewCell* cell = table->dequeueCell();
    if (!cell) {
        cell = TableViewCell::create();
        Label* label = Label::create("", FONT, 22);
        label->setAnchorPoint({0, 0.5f});
        label->setPosition({16, 22});
        label->setColor(BROWN);
        cell->addChild(label, 0, ROW_LABEL);
    }
    cell->getChildByTag<Label>(ROW_LABEL)->setString(sounds_[static_cast<std::size_t>(index)]);
    return cell;
}

void DemoScreen::tableCellTouched(TableView*, TableViewCell* cell) {
    const std::string& sound = sounds_[static_cast<std::size_t>(cell->getIndex())];
    Audio::playEffect(sound + ".ogg");
    statusLabel_->setString("Played " + sound);
}

void DemoScreen::jumpClicked() {
    // Without a timeline as user object nothing moves, but the sound and the count go on.
    if (auto* timeline = dynamic_cast<TimelinePlayer*>(getUserObject())) timeline->run("Jump");
    Audio::playEffect("SFX05_Coins_Collect_VBR.ogg");
    ++jumps_;
    statusLabel_->setString("Jumped " + std::to_string(jumps_) + (jumps_ == 1 ? " time" : " times"));
}

void DemoScreen::musicClicked() {
    // Read before the switch, because the message below depends on the state that was left.
    const bool playing = Audio::isMusicPlaying();
    if (playing) Audio::stopMusic();
    else Audio::playMusic(MUSIC, true);
    statusLabel_->setString(playing ? "Music off" : "Music on");
}
