#pragma once
// Saves small values on the device. Each domain (domain_manager.h) has its own values.

#include <string>
#include <string_view>

namespace Prefs {

std::string ConvertKey(std::string_view key);
void SetItem(std::string_view key, std::string_view value);
std::string GetItem(std::string_view key, std::string_view value);  // returns `value` if there is no such item
void RemoveItem(std::string_view key);
bool HasItem(std::string_view key);
// Deletes everything that the app has saved, not only the values of the current game.
void Clear();

}  // namespace Prefs
