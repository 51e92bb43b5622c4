#pragma once
// Settings of the build: how players reach the makers.

#include <string>

std::string BuildSetting(const char* key);  // empty when it isn't set
