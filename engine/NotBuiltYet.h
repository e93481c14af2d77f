// Marks a body whose subsystem does not exist yet: logs the function once. `git grep` for the macro is
// the list of what is missing.
#pragma once

#include "engine/Log.h"

#define NOT_BUILT_YET() \
    do { static const bool logged = (Log::notBuiltYet(__PRETTY_FUNCTION__), true); (void)logged; } while (false)
