// What the store sells for real money: each pack is drawn as what its name says, the larger ones richer.
#pragma once
#include "Canvas.h"

namespace art {

// On 96 x 96, standing on its lower edge; `pack` is its row in the table of its currency.
void coinPack(Canvas& c, int pack);
void gemPack(Canvas& c, int pack);

}
