// The rotating discount that is offered: in all but its place in the saved game a starter pack.
#pragma once

#include "PLStarterPackModel.h"

class KVDiscountModel : public PLStarterPackModel {};
