#include "PLOrdersBoard.h"

#include "engine/NotBuiltYet.h"

PLOrdersBoard* PLOrdersBoard::getInstance(const std::string&, const std::string&) { NOT_BUILT_YET(); return nullptr; }
