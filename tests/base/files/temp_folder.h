#pragma once

#include <stdlib.h>

#include <filesystem>
#include <string>

#include "base/files/file_util.h"

// A temporary folder, which is deleted at the end of the test.
struct TempFolder {
  std::string path = std::filesystem::temp_directory_path() / "base_XXXXXX";
  TempFolder() { path = mkdtemp(path.data()); }
  ~TempFolder() { std::filesystem::remove_all(path); }
  std::string operator/(std::string_view name) const { return path + "/" + std::string(name); }

  std::string Put(std::string_view name, std::string_view bytes) const {
    Files::MakeFolderOf(*this / name);
    Files::Write(*this / name, bytes);
    return *this / name;
  }
  std::string Get(std::string_view name) const {
    return FileUtil::FileIsExit(*this / name) ? Files::Read(*this / name) : "(none)";
  }
  // Returns the paths of all files below a folder, in alphabetical order: "a,sub/b".
  std::string Names(std::string_view folder = "") const {
    const std::string root = folder.empty() ? path : *this / folder;
    std::set<std::string> names;
    if (FileUtil::DirectoryIsExit(root))
      for (const auto& entry : std::filesystem::recursive_directory_iterator(root))
        if (!entry.is_directory()) names.insert(std::filesystem::relative(entry.path(), root));
    std::string all;
    for (const std::string& name : names) all += (all.empty() ? "" : ",") + name;
    return all;
  }
};
