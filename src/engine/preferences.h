#pragma once
// Small values that are saved on the device. Main thread only.

#include <cstdint>
#include <string>
#include <string_view>

namespace Preferences {

// A value of the other type reads as `otherwise`, but Has is true for it.
std::string GetText(std::string_view key, std::string_view otherwise = {});
std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, std::int32_t value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void Clear();

// Writes the changes to the disk. The application also does this when it quits. If the program is killed meanwhile, the
// file has either the old values or the new ones. False, with a line in the log, if it can't be written.
bool Save();

}  // namespace Preferences
