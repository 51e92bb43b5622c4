#pragma once

#include <map>
#include <string>
#include <string_view>

namespace FileHelper {
// Blocks until the file or address is read: for small files outside of the frame loop. Empty, with an error line, when
// that fails.
std::string ReadFile(const std::string& file, bool isEncrypt);
}  // namespace FileHelper

namespace IniFile {
using Section = std::map<std::string, std::string>;
// A section that comes twice holds what stands in the last one. Throws for a value before the first section.
std::map<std::string, Section> ReadWholeIni(std::string_view content);
}  // namespace IniFile
