#include "startup/resource_list.h"

#include "base/numbers.h"
#include "base/texts.h"

FileItems ParseXZFilesToData(std::string_view list) {
  FileItems items;
  for (const std::string& line : Split(list, '\n')) {
    const std::vector<std::string> fields = Split(line, '|');
    if (fields.size() < 3) continue;
    items.Add(fields[0], {.Name = fields[0],
                          .MD5 = fields[1],
                          .Size = NumberOr<std::int64_t>(fields[2]),
                          .Type = fields.size() > 3 ? ReplaceAll(fields[3], "\r", "") : "0"});
  }
  return items;
}

std::string ListText(const FileItems& items) {
  std::string text;
  for (const auto& [name, item] : items)
    text += (text.empty() ? "" : "\n") + item.Name + "|" + item.MD5 + "|" + TextOf(item.Size) + "|" + item.Type;
  return text;
}
