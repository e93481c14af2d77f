// Two languages of the language popup, each with its flag; the one in use has a tick.
#pragma once

#include "PLIconPress.h"
#include "engine/LayoutBinding.h"

#include <array>
#include <string>

class Label;
class PLLanguageCellInfo;
class Sprite;

class PLLanguageCell : public PLIconCell, public MemberAssigner {
public:
    static PLLanguageCell* create();
    static PLLanguageCell* getInstance();
    PLLanguageCell();
    ~PLLanguageCell() override;

    // Without a second language its half stays empty.
    void updateCell(const PLLanguageCellInfo* left, const PLLanguageCellInfo* right);
    const std::string& getLanguageCode() const { return halves_[touched_].code; }     // of the flag pressed last
    bool cellIconTouched(Point point) override;
    void cellIconScaleDown(bool pressed) override;
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    struct Half {
        Ref<Sprite> flag, tick;
        Ref<Label> name;
        std::string code;
    };
    std::array<Half, 2> halves_;
    std::size_t touched_ = 0;
};
