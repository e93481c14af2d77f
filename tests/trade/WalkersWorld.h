// A farm at level 8 with the barn open for a few more goods, and somebody who stands on it to trade.
#pragma once

#include "storage/StorageWorld.h"

#include "PLGameStateHandler.h"

class WalkersWorld : public StorageWorld {
protected:
    explicit WalkersWorld(std::function<void(WTMap&)> change) : StorageWorld({.change = [change](WTMap& data) {
        data.getValueForKey<WTMap>("user")->setInt("level", 8);
        change(data);
    }}) {}

    template <class T> static T* open() {
        for (const Ref<Node>& child : PLControlLayer::sharedControlLayer(true)->getChildren())
            if (auto* popUp = dynamic_cast<T*>(child.get())) return popUp;
        return nullptr;
    }
    void tapOn(Node* root, const char* member) {
        seconds(0.4f);                                // he looks first
        const Node* node = memberOf(root, member);
        const Point middle = node->nodeToWorld().apply(Point{node->getContentSize().width, node->getContentSize().height} * 0.5f);
        tap(middle.x, middle.y);
    }

    // What the next start would find if the game were killed now.
    struct Left {
        int coins, gems;
        Ref<WTMap> data;
    };
    static Left killed() {
        const Ref<WTMap> game = Ref<WTMap>::adopt(state()->getGameStateHandler()->getWholeGameR());
        const Ref<WTMap> data = game->getValueForKey<WTMap>("data");
        const auto* user = data->getValueForKey<WTMap>("user");
        return {WTMap::getIntValueForKey(user, "coins", -1), WTMap::getIntValueForKey(user, "bucks", -1), data};
    }
};
