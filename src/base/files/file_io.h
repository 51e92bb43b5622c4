#pragma once
// What the file tools are made of. Everything here throws IoError.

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
void Write(const std::string& path, std::string_view bytes);  // in place of what was there
void Append(const std::string& path, std::string_view bytes);
void MakeFolder(const std::string& path);  // with those above it
void MakeFolderOf(const std::string& filePath);

struct Entry {
  std::string path;
  bool folder;
};
std::vector<Entry> List(const std::string& folder);  // in the order of their names

// Whether a name from outside stays in the folder that it is joined to.
bool StaysInside(std::string_view name);

std::string NameOf(std::string_view path);       // the last part
std::string ExtensionOf(std::string_view path);  // with its dot

}  // namespace Files
