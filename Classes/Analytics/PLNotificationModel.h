// One local reminder.
#pragma once

#include "WTObject.h"

class PLNotificationModel : public WTObject {
public:
};
