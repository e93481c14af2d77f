/*
 * Swaps the global catalogue tables on construction and back on destruction, unless keep() has put
 * the old ones on a list that delays their release.
 */
#include "VGCatalogueReading.h"

#include "VGObject.h"

#include <utility>
#include <vector>

namespace {

struct Retired { Ref<WTMap> nodes; Ref<WTMapI> stores; };
std::vector<Retired> ofThisGame, ofLastGame;

}

VGCatalogueReading::VGCatalogueReading() { VGObject::exchangeTables(nodes_, stores_); }

VGCatalogueReading::~VGCatalogueReading() {
    if (!kept_) VGObject::exchangeTables(nodes_, stores_);
}

void VGCatalogueReading::keep(bool forNewGame) {
    kept_ = true;
    if (nodes_->count() > 0) ofThisGame.push_back({nodes_, stores_});
    // A catalogue retired during game A moves to ofLastGame at the next new game and is released
    // at the one after.
    if (forNewGame) ofLastGame = std::exchange(ofThisGame, {});
}
