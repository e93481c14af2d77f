#include "PLLayer.h"

void PLLayer::resourceNeededCallback(bool, int) {}
