#include "ui/popup/seasons.h"

#include "api/game_app.h"
#include "api/server_clock.h"
#include "api/storage.h"

namespace {

constexpr std::int64_t kDay = 86'400, kAhead = 3 * kDay;  // seconds

// Kept for each player, so that he hears of a season that ended while he was away.
struct Kept {
  std::int64_t end = 0, lastEnd = 0;  // of the season that he knows, and of the one before it
  std::string reached, last;
  std::int64_t told = 0, lastTold = 0;  // the ends of which he has heard, ahead and afterwards
  bool operator==(const Kept&) const = default;
  template <class T>
  using Members = MemberTable<&T::end, &T::lastEnd, &T::reached, &T::last, &T::told, &T::lastTold>;
};

std::vector<Season>& All() {
  static std::vector<Season> all;
  return all;
}

Ref<IStorageSystem> Storage() { return GameApp::Interface().GetSystem<IStorageSystem>(); }
std::int64_t Now() { return GameApp::Interface().GetSystem<IServerClock>()->GetServerTime(); }
std::string KeyOf(std::string_view what) { return "Season_" + std::string(what); }
Kept Load(std::string_view what) { return Storage()->GetDataByIdOr<Kept>(KeyOf(what)); }

Kept Followed(const Season& season, Kept kept) {
  const std::int64_t end = season.end();
  // Nobody has told yet what comes next or, after a start, when it ends.
  if (end == 0 ? kept.end > Now() : end <= Now()) return kept;
  if (kept.end == 0 && end - Now() < kAhead) kept.told = end;  // he has hardly begun it
  const bool isOver = kept.end != 0 && end != kept.end && (kept.end <= Now() || end > kept.end);
  if (isOver) kept.lastEnd = kept.end, kept.last = std::exchange(kept.reached, "");
  kept.end = end;
  if (const std::string reached = end == 0 ? "" : season.reached(); !reached.empty()) kept.reached = reached;
  return kept;
}

}  // namespace

void Seasons::Add(std::span<const Season> rows) { All().insert(All().end(), rows.begin(), rows.end()); }

void Seasons::Follow() {
  for (const Season& season : All()) {
    const Kept kept = Load(season.what), now = Followed(season, kept);
    if (now != kept) Storage()->SetDataById(KeyOf(season.what), now);
  }
}

std::string Seasons::LastOne(std::string_view what) {
  const std::string reached = Load(what).last;
  return reached.empty() ? "" : "Last season: " + reached;
}

// Those that end soon after the next one are told together with it.
std::vector<Seasons::News> Seasons::Due() {
  constexpr std::int64_t kTogether = 6 * kDay, kAfterwards = 7 * kDay;
  std::vector<News> due;
  bool isTime = false;
  for (const Season& season : All()) {
    const Kept kept = Load(season.what);
    const std::int64_t left = kept.end - Now();
    if (season.isToldAfterwards && kept.lastTold < kept.lastEnd && Now() < kept.lastEnd + kAfterwards) {
      due.push_back({&season, kept.lastEnd, kept.last, /*isOver=*/true});
      isTime = true;
    } else if (kept.told < kept.end && left > 0 && left <= kTogether && !kept.reached.empty()) {
      due.push_back({&season, kept.end, season.left ? season.left() : kept.reached});
      isTime = isTime || left <= kAhead;
    }
  }
  return isTime ? due : std::vector<News>();
}

void Seasons::Told(std::span<const News> news) {
  for (const News& each : news) {
    Kept kept = Load(each.season->what);
    (each.isOver ? kept.lastTold : kept.told) = each.end;
    Storage()->SetDataById(KeyOf(each.season->what), kept);
  }
}
