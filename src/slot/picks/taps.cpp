#include "slot/picks/taps.h"

#include "engine/random.h"
#include "slot/sound/slot_sound.h"
#include "slot/views/pop_motion.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

Task<int> AwaitTap(std::vector<Ref<Button>> items, std::string sound, float byItself) {
  const auto tapped = std::make_shared<Promised<int>>(*items.front());
  for (std::size_t i = 0; i < items.size(); ++i) {
    items[i]->Click([tapped, i] { tapped->Set(int(i)); });
    if (!sound.empty()) KeepOwnSound(*items[i]->node);
  }
  const Ref<Button> single = items.size() == 1 ? items.front() : nullptr;
  if (single) Breathe(*single->node);
  if (byItself > 0) DelayManager::WaitTime(byItself, [tapped] { tapped->Set(0); });
  const int chosen = co_await *tapped;
  if (!sound.empty()) SlotSound::Instance().PlaySound(sound);
  if (single) Breathe(*single->node, false);
  co_return chosen;
}

std::vector<int> Others(const std::vector<int>& opened, int items, int kinds) {
  std::vector<int> left;
  for (int i = 0; i < items; ++i) left.push_back(i % kinds);
  for (const int kind : opened)
    if (const auto found = std::ranges::find(left, kind); found != left.end()) left.erase(found);
  left.resize(std::size_t(std::max(0, items - int(opened.size()))));
  return Random::ShuffleList(std::move(left));
}
