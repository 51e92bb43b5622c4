#pragma once
// "files.txt": what lies in the folder of the downloaded bundles, one file a line: name|MD5|size|type.

#include <cstdint>
#include <string>
#include <string_view>

#include "base/slot_map.h"

struct FileItem {
  std::string Name;  // within the folder
  std::string MD5;
  std::int64_t Size = 0;
  std::string Type;
};
using FileItems = SlotMap<std::string, FileItem>;

FileItems ParseXZFilesToData(std::string_view list);
std::string ListText(const FileItems& items);
