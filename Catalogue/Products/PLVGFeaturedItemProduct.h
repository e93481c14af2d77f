// A building that belongs to a feature: boards, mailbox, gift box.
#pragma once

#include "PLVGGridProduct.h"

class PLVGFeaturedItemProduct : public PLVGGridProduct {};
