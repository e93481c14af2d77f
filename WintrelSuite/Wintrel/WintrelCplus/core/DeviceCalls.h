// The two calls of the device bridge that the game makes without WTUtil.
#pragma once

#include <string>

// "" asks for the updates feed, anything else is a recovery code. The answer comes through AppHooks::jsonDownloaded.
void downloadJsonFile(const std::string& recoveryCode);
bool getIsConnectedToInternetJNI();
