#include "base/files/file_io.h"

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <system_error>

#include "base/texts.h"

namespace Files {
namespace {

using File = std::unique_ptr<std::FILE, int (*)(std::FILE*)>;

[[noreturn]] void Fail(const std::string& path, int reason) {
  const std::string message = std::generic_category().message(reason) + " : \"" + path + "\"";
  if (reason == ENOENT) throw FileNotFound(message);
  throw IoError(message);
}

File Open(const std::string& path, const char* mode) {
  std::FILE* file = std::fopen(path.c_str(), mode);
  if (!file) Fail(path, errno);
  return {file, std::fclose};
}

void WriteTo(const std::string& path, const char* mode, std::string_view bytes) {
  File file = Open(path, mode);
  const bool whole = std::fwrite(bytes.data(), 1, bytes.size(), file.get()) == bytes.size();
  if (std::fclose(file.release()) != 0 || !whole) Fail(path, errno);
}

}  // namespace

std::string Read(const std::string& path) {
  const File file = Open(path, "rb");
  std::string bytes;
  char block[1 << 16];
  while (const std::size_t count = std::fread(block, 1, sizeof block, file.get())) bytes.append(block, count);
  if (std::ferror(file.get())) Fail(path, errno);
  return bytes;
}

void Write(const std::string& path, std::string_view bytes) { WriteTo(path, "wb", bytes); }
void Append(const std::string& path, std::string_view bytes) { WriteTo(path, "ab", bytes); }

void MakeFolder(const std::string& path) {
  std::error_code error;
  std::filesystem::create_directories(path, error);
  // Checks the folder itself: create_directories returns false for a path that ends with a slash, even after success.
  if (error || !std::filesystem::is_directory(path)) Fail(path, error ? error.value() : ENOTDIR);
}

void MakeFolderOf(const std::string& filePath) {
  const std::string folder = std::filesystem::path(filePath).parent_path();
  if (!folder.empty()) MakeFolder(folder);
}

std::vector<Entry> List(const std::string& folder) {
  std::vector<Entry> entries;
  std::error_code error;
  for (std::filesystem::directory_iterator at(folder, error), end; !error && at != end; at.increment(error))
    entries.push_back({at->path(), at->is_directory(error)});
  if (error) Fail(folder, error.value());
  std::ranges::sort(entries, {}, &Entry::path);
  return entries;
}

bool StaysInside(std::string_view name) {
  if (name.empty() || name.front() == '/' || name.find('\0') != name.npos) return false;
  if (name.size() > 1 && name[1] == ':') return false;  // refuses paths that begin with a drive, such as "C:"
  return std::ranges::none_of(Split(name, '/'), [](const std::string& part) { return part == ".."; });
}

std::string NameOf(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

std::string ExtensionOf(std::string_view path) {
  const std::string name = NameOf(path);
  const std::size_t dot = name.rfind('.');
  return dot == name.npos || dot + 1 == name.size() ? "" : name.substr(dot);
}

}  // namespace Files
