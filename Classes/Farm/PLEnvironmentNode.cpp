#include "PLEnvironmentNode.h"

#include "engine/NotBuiltYet.h"

PLEnvironmentNode* PLEnvironmentNode::getInstance() { NOT_BUILT_YET(); return nullptr; }
