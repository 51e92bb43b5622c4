#pragma once
// Small values that are saved on the device. Main thread only.

#include <cstdint>
#include <string>
#include <string_view>

namespace Preferences {

// GetText and GetInt return `otherwise` if there is no value of their type.
std::string GetText(std::string_view key, std::string_view otherwise = {});
std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, std::int32_t value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void Clear();

// Writes the changes to the disk; this also happens when the application quits. False if the file can't be written.
bool Save();

}  // namespace Preferences
