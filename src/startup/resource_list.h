#pragma once
// Lists of resource files, one a line: name|MD5|size|type|CRC-32. "files.txt" stands in the folder of the downloaded
// bundles and names those that lie there.

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "base/slot_map.h"

namespace Tavo::Framework::ABDefine {

struct FileItem {
  std::string Name;  // within the folder
  std::string MD5;
  std::int64_t Size = 0;
  std::string Type = "0";   // the module it belongs to; that of a module's archive ends in "_zip"
  std::string CFR32;        // as BaseFileUtil writes it; may be empty
  std::int32_t result = 0;  // within a download: 1 it is there, -1 it failed. Not in the lists.
};

}  // namespace Tavo::Framework::ABDefine
using Tavo::Framework::ABDefine::FileItem;
using FileItems = SlotMap<std::string, FileItem>;

// Skips what is no entry. `refused` hears of lines, counted from 0, whose name would leave the folder.
FileItems ParseXZFilesToData(std::string_view list, const std::function<void(int line)>& refused = {});

enum class ListFields { All, WithoutCrc };
std::string ListText(const FileItems& items, ListFields fields = ListFields::All);
