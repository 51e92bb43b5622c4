#pragma once
// Small values that are kept on the device, apart for each domain.

#include <string>
#include <string_view>

namespace Prefs {

std::string ConvertKey(std::string_view key);
void SetItem(std::string_view key, std::string_view value);
std::string GetItem(std::string_view key, std::string_view value);  // `value` when there is none
void RemoveItem(std::string_view key);
bool HasItem(std::string_view key);
void Clear();  // everything: also what belongs to other domains and to other parts of the game

}  // namespace Prefs
