#include "api/lifecycle.h"

#include "engine/log.h"

namespace {

struct Row {
  Ref<Object> owner;
  std::function<void()> call;
  int seconds = 1;
};
std::map<LifecycleEvent, std::multimap<int, Row>> rows;
int seconds = 0;  // seconds since the start, for periodic callbacks

void Add(LifecycleEvent moment, int place, Row row) {
  auto& all = rows[moment];
  std::erase_if(all, [](const auto& each) { return !each.second.owner; });
  all.emplace(place, std::move(row));
}

}  // namespace

void Lifecycle::At(LifecycleEvent moment, int place, Object& owner, std::function<void()> call) {
  Add(moment, place, {.owner = &owner, .call = std::move(call)});
}
void Lifecycle::Every(int every, int place, Object& owner, std::function<void()> call) {
  Add(LifecycleEvent::Second, place, {.owner = &owner, .call = std::move(call), .seconds = every});
}

void Lifecycle::Announce(LifecycleEvent moment) {
  if (moment == LifecycleEvent::Second) ++seconds;
  const auto now = rows[moment];  // a copy, since callbacks may add further rows
  for (const auto& [place, row] : now) {
    const bool isDue = moment != LifecycleEvent::Second || seconds % row.seconds == 0;
    if (!row.owner || !isDue) continue;
    try {
      row.call();
    } catch (const std::exception& error) {
      LogError("moment " + std::to_string(int(moment)) + ", place " + std::to_string(place) + ": " + error.what());
    }
  }
}
