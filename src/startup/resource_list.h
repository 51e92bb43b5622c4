#pragma once
// Lists of resource files, with one file per line: name|MD5|size|type|CRC-32. "files.txt", in the folder of the
// downloaded bundles, lists the files there.

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "base/slot_map.h"

namespace Tavo::Framework::ABDefine {

struct FileItem {
  std::string Name;  // path within the folder
  std::string MD5;
  std::int64_t Size = 0;
  std::string Type = "0";   // the module that uses the file; a module's archive has a type that ends in "_zip"
  std::string CFR32;        // CRC-32 as BaseFileUtil writes it; may be empty
  std::int32_t result = 0;  // of a download: 1: finished, -1: failed; not saved
};

}  // namespace Tavo::Framework::ABDefine
using Tavo::Framework::ABDefine::FileItem;
using FileItems = SlotMap<std::string, FileItem>;

// Reads a list, and skips invalid lines. `refused` gets the number, from 0, of lines whose path leaves the folder.
FileItems ParseXZFilesToData(std::string_view list, const std::function<void(int line)>& refused = {});

enum class ListFields { All, WithoutCrc };
std::string ListText(const FileItems& items, ListFields fields = ListFields::All);
