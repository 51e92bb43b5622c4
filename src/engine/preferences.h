#pragma once
// Small values that the device keeps from one run to the next. Main thread only.

#include <cstdint>
#include <string>
#include <string_view>

namespace Preferences {

// A value of the other type counts as absent here, but not for Has.
std::string GetText(std::string_view key, std::string_view otherwise = {});
std::int32_t GetInt(std::string_view key, std::int32_t otherwise = 0);
void SetText(std::string_view key, std::string_view value);
void SetInt(std::string_view key, std::int32_t value);

bool Has(std::string_view key);
void Delete(std::string_view key);
void Clear();

// Changes reach the disk here, and when the application quits. Whenever the program is killed, the file holds either
// the old values or the new ones. False, with a log line, when it could not be written.
bool Save();

}  // namespace Preferences
