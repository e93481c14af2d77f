// The older message list.
#pragma once

#include "WTObject.h"

class PLMessageController : public WTObject {
public:
};
