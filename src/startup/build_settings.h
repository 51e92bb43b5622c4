#pragma once
// Settings with which the app was built, such as the store's ID and the phone number of the support.

#include <string>

std::string BuildSetting(const char* key);  // empty if this setting has no value
