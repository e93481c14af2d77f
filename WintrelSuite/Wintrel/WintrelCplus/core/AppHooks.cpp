/*
 * Holds the one set of hooks, made on first use.
 */
#include "AppHooks.h"

AppHooks& AppHooks::shared() {
    static AppHooks hooks;
    return hooks;
}
