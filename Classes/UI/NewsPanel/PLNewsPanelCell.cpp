/*
 * Shows a piece of news that opens and closes by animation. updateCell fills in the texts, toggle
 * starts the sequence that fits the present state, and the end of the sequence changes expanded_
 * and with it the button's text.
 */
#include "PLNewsPanelCell.h"

#include "PLCustomClassLoader.h"
#include "PLNewsPanelModel.h"
#include "PLText.h"
#include "engine/Label.h"

#include <string_view>

LAYOUT_CLASS(PLNewsPanelCell);

static constexpr const char* EXPAND = "Expand";

PLNewsPanelCell* PLNewsPanelCell::create() { return createObject<PLNewsPanelCell>(); }
PLNewsPanelCell::PLNewsPanelCell() = default;
PLNewsPanelCell::~PLNewsPanelCell() = default;

PLNewsPanelCell* PLNewsPanelCell::getInstance() {
    auto* cell = LayoutReader().read<PLNewsPanelCell>("PLNewsCell.ccbi");
    if (!cell) return nullptr;
    cell->takeAnimationManager();
    cell->updateButtonText();
    return cell;
}

void PLNewsPanelCell::updateCell(PLNewsPanelModel* news) {
    news_ = news;
    refreshView();
}

void PLNewsPanelCell::refreshView() {
    description_->setString(news_->getHelpingText());
    title_->setString(news_->getTitle());
    updateButtonText();
}

void PLNewsPanelCell::updateButtonText() { more_->setString(text(expanded_ ? "TEXT_READ_LESS" : "TEXT_READ_MORE")); }
void PLNewsPanelCell::setLabelStatus(bool shown) { description_->setVisible(shown); }

bool PLNewsPanelCell::isCellTapped(Point point) const {
    const Rect row = panel_->getBoundingBox(), below = slider_->getBoundingBox();
    // The slider's box counts from the row's corner: at (0, -80) in a row at (10, 100) it is
    // tested from (10, 20).
    return row.contains(point) || Rect{below.origin + row.origin, below.size}.contains(point);
}

// expanded_ stays as it is until the sequence ends, so a second call before that plays the same
// sequence again.
void PLNewsPanelCell::toggle() { playAnimation(expanded_ ? "Collapse" : EXPAND); }

void PLNewsPanelCell::completedAnimationSequenceNamed(const char* name) {
    // Compares the characters, not the pointers. Any name but "Expand" counts as closed.
    expanded_ = std::string_view(name) == EXPAND;
    updateButtonText();
}

bool PLNewsPanelCell::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node,
        {{"spExand", arrow_}, {"descLbl", description_}, {"bgStatic", static_}, {"bgSlider", slider_}, {"titleLbl", title_},
            {"bgNewsCell", panel_}, {"readMoreLbl", more_}});
}
