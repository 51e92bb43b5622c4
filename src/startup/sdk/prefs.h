#pragma once
// Small values that are saved on the device, separately for each domain.

#include <string>
#include <string_view>

namespace Prefs {

std::string ConvertKey(std::string_view key);
void SetItem(std::string_view key, std::string_view value);
std::string GetItem(std::string_view key, std::string_view value);  // returns `value` if there is no such item
void RemoveItem(std::string_view key);
bool HasItem(std::string_view key);
// Deletes all saved values, even those of other domains and of other parts of the game.
void Clear();

}  // namespace Prefs
