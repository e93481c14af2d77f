// What the phone says while the player is away. It has to be there when he comes.
#pragma once

#include "Phone.h"

#include <string>
#include <vector>

class Promises : public Phone {
public:
    std::vector<std::string> hear();                  // what rang since he listened last
    static bool isThere(const std::string& promise);  // on the own farm
};
