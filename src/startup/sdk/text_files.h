#pragma once

#include <map>
#include <string>
#include <string_view>

namespace FileHelper {
// Reads a small file or web page, and waits until it is read. After an error, returns an empty text.
std::string ReadFile(const std::string& file, bool isEncrypt);
}  // namespace FileHelper

namespace IniFile {
using Section = std::map<std::string, std::string>;
// Reads a text in INI format. Throws for a value before the first section.
std::map<std::string, Section> ReadWholeIni(std::string_view content);
}  // namespace IniFile
