/*
 * Passes text, font and size on to the one label that the layout binds under the name "label_".
 * Until then the setters do nothing and the value is not kept, so style it after the layout is
 * read.
 */
#include "PLLabelStyle.h"

#include "PLCustomClassLoader.h"
#include "engine/Label.h"

LAYOUT_CLASS(PLLabelStyle);

PLLabelStyle* PLLabelStyle::create() { return createObject<PLLabelStyle>(); }
PLLabelStyle::PLLabelStyle() = default;
PLLabelStyle::~PLLabelStyle() = default;
void PLLabelStyle::setText(const std::string& text) { if (label_) label_->setString(text); }
void PLLabelStyle::setFontName(const std::string& font) { if (label_) label_->setFontName(font); }
void PLLabelStyle::setFontSize(float size) { if (label_) label_->setFontSize(size); }
bool PLLabelStyle::assignMember(Object* target, const char* name, Node* node) {
    return bindMembers(this, target, name, node, {{"label_", label_}});
}
