// The sign on the farm's order board: a paper for each order, ticked when everything it asks for is in store, and none
// while the next order is waited for. Looks again by itself when a wait ends.
#pragma once

#include "engine/LayoutBinding.h"
#include "engine/Sprite.h"

#include <array>
#include <string>

class PLOrdersBoard : public Node, public MemberAssigner {
public:
    static constexpr int PLACES = 9;
    static PLOrdersBoard* create();
    static PLOrdersBoard* getInstance(const std::string& path, const std::string& folder);
    PLOrdersBoard();
    ~PLOrdersBoard() override;

    Sprite* getSpriteByTag(int tag) const;            // 1 to 9 the papers, 10 to 18 the ticked ones
    Point getOrderBoardPosition() const;              // where an arrow points
    void scheduleRefresh(float delay);
    void updateOrdersBoard();
    bool assignMember(Object* target, const char* name, Node* node) override;

private:
    std::array<Ref<Sprite>, PLACES> pages_, completed_;
    Ref<Node> mainNode_;
    Ref<Sprite> board_;
};
