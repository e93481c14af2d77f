#include "PLEnvironmentNode.h"

#include "PLCustomClassLoader.h"
#include "engine/LayoutReader.h"

LAYOUT_CLASS(PLEnvironmentNode);

PLEnvironmentNode* PLEnvironmentNode::create() { return createObject<PLEnvironmentNode>(); }
PLEnvironmentNode* PLEnvironmentNode::getInstance() { return LayoutReader().read<PLEnvironmentNode>("PLEnvironment.ccbi"); }
