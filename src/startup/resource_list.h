#pragma once
// Lists of resource files. Each line describes a file: name|MD5|size|type|CRC-32.

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "base/slot_map.h"

namespace Tavo::Framework::ABDefine {

struct FileItem {
  std::string Name;  // the file's path inside the folder of its list
  std::string MD5;
  std::int64_t Size = 0;
  // The module to which the file belongs. If this ends in "_zip", the file is an archive of the whole module.
  std::string Type = "0";
  std::string CFR32;        // CRC-32 in the format of BaseFileUtil; may be empty
  std::int32_t result = 0;  // 1 if the download is finished, -1 if it has failed; isn't saved
};

}  // namespace Tavo::Framework::ABDefine
using Tavo::Framework::ABDefine::FileItem;
using FileItems = SlotMap<std::string, FileItem>;

// Reads a list, without invalid lines. Calls `refused` for each line whose path leads out of the folder.
FileItems ParseXZFilesToData(std::string_view list, const std::function<void(int line)>& refused = {});

enum class ListFields { All, WithoutCrc };
std::string ListText(const FileItems& items, ListFields fields = ListFields::All);
