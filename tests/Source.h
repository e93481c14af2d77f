// The project's folder, in which tests and benchmarks find assets, content and saved games. The build fills it in.
#pragma once

#include <string>

std::string sourceFolder();
