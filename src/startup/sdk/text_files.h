#pragma once

#include <map>
#include <string>
#include <string_view>

namespace FileHelper {
// Reads a file or a web address, and blocks until that is done. So use it only for small files, and not while frames
// are drawn. If reading fails, logs an error and returns an empty text.
std::string ReadFile(const std::string& file, bool isEncrypt);
}  // namespace FileHelper

namespace IniFile {
using Section = std::map<std::string, std::string>;
// Reads a text in INI format. If a section occurs twice, the last one is returned. Throws for a value before the first
// section.
std::map<std::string, Section> ReadWholeIni(std::string_view content);
}  // namespace IniFile
