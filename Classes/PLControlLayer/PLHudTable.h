// Shows, hides, enables and disables what stands on the HUD: by the row of each element in PLHudElements.h, and by a reason
// of its own where it has one, such as a count, an offer or an event. Nobody else does, or the two would disagree.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/Node.h"

#include <map>
#include <vector>

class PLHudTable {
public:
    // Whose farm an element is seen on
    enum Farm : unsigned { HOME = 1, VISIT = 2, BOTH = HOME | VISIT };
    // What it makes room for: the build shop, a page that fills the screen, the friends' panel
    enum Cover : unsigned { NOTHING = 0, SHOP = 1, PAGE = 2, FRIENDS = 4 };
    // During lessons it stays as it is, cannot be pressed, can be pressed in those about the shop alone, or goes.
    enum Lessons { STAYS, RESTS, SHOP_LESSON, GOES };
    // Whether it waits for its reason
    enum Occasion { ALWAYS, AT_TIMES };

    struct Row {
        const char* name;                             // in the layout
        unsigned farms;                               // none: a part, seen with what it stands on
        unsigned makesRoomFor;
        Lessons lessons;
        Occasion occasion;
    };

    class Element {
    public:
        Element(PLHudTable* table, const Row& row);
        Element(const Element&) = delete;
        virtual ~Element() = default;
        // Its own reason to be seen, or to work; the row still holds.
        void show(bool wanted);
        void enable(bool wanted);
        const Row& row() const { return row_; }

    private:
        friend class PLHudTable;
        virtual Node* node() const = 0;
        virtual MemberSlot slot() = 0;
        PLHudTable* table_;
        Row row_;
        bool wanted_, works_ = true;
    };

    template <class T>
    class Bound : public Element {
    public:
        Bound(PLHudTable* table, const char* name, Farm farms, unsigned makesRoomFor, Lessons lessons,
              Occasion occasion = ALWAYS) : Element(table, {name, farms, makesRoomFor, lessons, occasion}) {}
        Bound(PLHudTable* table, const char* name, Occasion occasion = ALWAYS)
            : Element(table, {name, 0, NOTHING, STAYS, occasion}) {}
        T* operator->() const { return node_; }
        operator T*() const { return node_; }

    private:
        Node* node() const override { return node_; }
        MemberSlot slot() override { return {row().name, node_}; }
        Ref<T> node_;
    };

    PLHudTable();
    PLHudTable(const PLHudTable&) = delete;
    const std::vector<Element*>& elements() const { return elements_; }
    bool bind(const Object* hud, const Object* target, const char* name, Node* node);

    void arrange();
    void goTo(Farm farm);                             // whatever lay over the other one is gone, and who held its buttons
    void cover(unsigned covers);
    void uncover(unsigned covers);
    void enableButtons(int mode);                     // kControlMenuButtonsEnabled
    // What a PLHudRest asks for goes before that. Ended by its number, which no other HUD knows, or with the farm.
    unsigned beginRest(int mode);
    void endRest(unsigned rest);
    bool isResting(unsigned rest) const { return rest == 0 ? !rests_.empty() : rests_.contains(rest); }

private:
    int allowedButtons() const;                       // the strictest mode of all
    void arrange(const Element& element) const;
    std::vector<Element*> elements_;
    unsigned farm_ = HOME, covers_ = NOTHING;
    int buttons_;
    std::map<unsigned, int> rests_;                   // modes by number
};
