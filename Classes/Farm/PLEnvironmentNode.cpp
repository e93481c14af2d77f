#include "PLEnvironmentNode.h"

#include "engine/LayoutReader.h"

PLEnvironmentNode* PLEnvironmentNode::create() { return createObject<PLEnvironmentNode>(); }
PLEnvironmentNode* PLEnvironmentNode::getInstance() { return LayoutReader().read<PLEnvironmentNode>("PLEnvironment.ccbi"); }
