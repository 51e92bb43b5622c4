#include "gateway/play/wishes.h"

#include <filesystem>
#include <sstream>

#include "base/numbers.h"
#include "engine/folders.h"

Wish::Wish(const std::string& line) {
  std::istringstream words(line.substr(0, line.find('#')));
  for (std::string word; words >> word;) {
    if (const auto number = ParseNumber<std::int64_t>(word))
      numbers.push_back(*number);
    else if (word == "preview")
      isAnnounced = true;
    else
      what += (what.empty() ? "" : " ") + word;
  }
  if (isAnnounced && what.empty()) what = "free game";
}

void Wishes::Add(const std::string& lines) {
  std::istringstream text(lines);
  for (std::string line; std::getline(text, line);)
    if (const Wish wish(line); !wish.what.empty()) wishes_.push_back(wish);
}

std::optional<Wish> Wishes::Next() {
  // Reads the file with wishes, such as next_spins.txt, and removes it. The file is beside players.db, or one folder
  // higher.
  const std::filesystem::path known = file_;
  for (const auto& folder : {known.parent_path(), known.parent_path().parent_path()}) {
    const std::filesystem::path file = folder / known.filename();
    if (file_.empty() || !std::filesystem::exists(file)) continue;
    const std::string lines = ReadFile(file).value_or("");
    std::filesystem::remove(file);
    Add(lines);
  }
  if (wishes_.empty()) return {};
  const Wish wish = std::move(wishes_.front());
  wishes_.pop_front();
  return wish;
}
