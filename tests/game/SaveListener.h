// Hears what became of the saves and posts that it waits for.
#pragma once

#include "PLGameStateDelegate.h"

#include <string>

struct SaveListener : PLGameStateDelegate {
    std::string heard;
    void plRequestSucess(VGRequestHandler*) override { heard += "done "; }
    void plRequestFailed(VGRequestHandler*, unsigned code) override { heard += "failed " + std::to_string(code) + " "; }
    void plRequestAbort() override { heard += "aborted "; }
};
