#pragma once
// Basic functions on files. If they fail, they throw IoError.

#include <ctime>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

struct IoError : std::runtime_error {
  using std::runtime_error::runtime_error;
};
struct FileNotFound : IoError {
  using IoError::IoError;
};

namespace Files {

std::string Read(const std::string& path);
void Write(const std::string& path, std::string_view bytes);  // replaces an existing file
void Append(const std::string& path, std::string_view bytes);
void MakeFolder(const std::string& path);  // also makes missing parent folders
void MakeFolderOf(const std::string& filePath);

struct Entry {
  std::string path;
  bool folder;
};
std::vector<Entry> List(const std::string& folder);  // sorted by name

// True if a file called `name` would be inside its folder. False for names such as "../other".
bool StaysInside(std::string_view name);

std::string NameOf(std::string_view path);       // the part after the last slash
std::string ExtensionOf(std::string_view path);  // e.g. ".txt"; empty if there is none

}  // namespace Files
