// The panel that slides down from the top while the finger is on something to produce or to buy: its name, picture and
// recipe or description. The HUD owns the single one (PLControlLayer::showInformationBox).
#pragma once

#include "engine/Layer.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class Sprite;

class PLInformationBox : public Layer, public MemberAssigner {
public:
    static PLInformationBox* create();
    static PLInformationBox* getInstance(const std::string& key, int view, int boost);
    PLInformationBox();
    ~PLInformationBox() override;

    // `boost` is the speed of the maker, 1 without one. A key that names nothing leaves the box empty.
    void refreshView(const std::string& key, int view, int boost);
    // How far it slides.
    float getBoxHeight() const;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    void resetInfoPanelUI();
    void renderMessageView(const std::string& text);
    void renderIngrediantsView(const std::string& key, int boost);
    void placeIngredient(std::size_t slot, bool four);
    void renderDescriptiveView(const std::string& key, int boost);
    void show(Label* label, const std::string& text);
    void showPicture(const std::string& path);
    Ref<Node> background_;
    Ref<Label> message_, description_, time_, name_;
    Ref<Sprite> picture_;
    std::array<Ref<Sprite>, 4> ingredientPictures_;
    std::array<Ref<Label>, 4> requiredCounts_, inventoryCounts_;
    Color3 timeColor_;
};
