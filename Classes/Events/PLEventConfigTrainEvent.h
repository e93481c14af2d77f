// The event in which the train's points count.
#pragma once

#include "PLEventConfigBase.h"

class PLEventConfigTrainEvent : public PLEventConfigBase {};
