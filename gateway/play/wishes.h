#pragma once
// Results for the next spins, wished for by a test or a developer, as text: "win 20", "free game". gateway/README.md
// lists them.

#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <vector>

struct Wish {
  std::string what;
  std::vector<std::int64_t> numbers;
  bool isAnnounced = false;  // true if the reels announce the result before they stop, as for "preview free game"

  explicit Wish(const std::string& line);
  std::int64_t Number(std::size_t place = 0, std::int64_t otherwise = 0) const {
    return place < numbers.size() ? numbers[place] : otherwise;
  }
};

class Wishes {
 public:
  void Add(const std::string& lines);  // adds wishes; each line is for one spin
  // Also reads wishes from this file, which may be written while the game runs.
  void Watch(const std::string& file) { file_ = file; }
  std::optional<Wish> Next();

 private:
  std::deque<Wish> wishes_;
  std::string file_;
};
