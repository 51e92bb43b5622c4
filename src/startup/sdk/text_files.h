#pragma once

#include <map>
#include <string>
#include <string_view>

namespace FileHelper {
// Reads a file or a web address, and blocks until that is done: only for small files outside of the frame loop. Empty,
// with an error line: it failed.
std::string ReadFile(const std::string& file, bool isEncrypt);
}  // namespace FileHelper

namespace IniFile {
using Section = std::map<std::string, std::string>;
// Reads an INI text. If a section occurs twice, the last one counts. Throws for a value before the first section.
std::map<std::string, Section> ReadWholeIni(std::string_view content);
}  // namespace IniFile
