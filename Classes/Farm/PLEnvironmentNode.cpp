/*
 * Makes both scenery classes known to the layout loader and reads the whole scenery from its
 * layout file.
 */
#include "PLEnvironmentNode.h"

#include "PLCustomClassLoader.h"
#include "PLEnvironmentSubNode.h"

LAYOUT_CLASS(PLEnvironmentNode);
LAYOUT_CLASS(PLEnvironmentSubNode);

PLEnvironmentNode* PLEnvironmentNode::create() { return createObject<PLEnvironmentNode>(); }
PLEnvironmentNode* PLEnvironmentNode::getInstance() { return LayoutReader().read<PLEnvironmentNode>("PLEnvironment.ccbi"); }
