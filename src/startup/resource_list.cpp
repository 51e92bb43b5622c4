#include "startup/resource_list.h"

#include "base/files/file_io.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/log.h"

FileItems ParseXZFilesToData(std::string_view list, const std::function<void(int line)>& refused) {
  FileItems items;
  int line = -1;
  for (const std::string& text : Split(list, '\n')) {
    ++line;
    const std::vector<std::string> fields = Split(text, '|');
    if (fields.size() < 3) continue;
    const auto size = ParseNumber<std::int64_t>(fields[2]);
    if (!size || *size < 0) {
      LogError("Failed to parse size from " + fields[2]);
    } else if (!Files::StaysInside(fields[0]) || fields[0].find('\\') != std::string::npos) {
      LogError("A resource list names a file elsewhere: " + fields[0]);
      if (refused) refused(line);
    } else {
      const auto field = [&](std::size_t i) { return ReplaceAll(fields[i], "\r", ""); };
      items.Set(fields[0], {.Name = fields[0],
                            .MD5 = fields[1],
                            .Size = *size,
                            .Type = fields.size() > 3 ? field(3) : "0",
                            .CFR32 = fields.size() > 4 ? field(4) : ""});
    }
  }
  return items;
}

std::string ListText(const FileItems& items, ListFields fields) {
  std::string text;
  for (const auto& [name, item] : items) {
    text += (text.empty() ? "" : "\n") + item.Name + "|" + item.MD5 + "|" + TextOf(item.Size) + "|" + item.Type;
    if (fields == ListFields::All) text += "|" + item.CFR32;
  }
  return text;
}
