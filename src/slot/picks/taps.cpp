#include "slot/picks/taps.h"

#include "engine/random.h"
#include "slot/bars/button_auto_click.h"
#include "slot/events/bars.h"
#include "slot/sound/slot_sound.h"
#include "slot/views/pop_motion.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

namespace {

constexpr float kPatience = 3, kChooses = 6;  // seconds

// The machine waits for one button: whoever presses SPIN or STOP below, or the reels, means that one.
class PressedByBar : public AbstractMonoController {
  void OnListenEvent() override {
    Listen<StopButtonClickEvent>([this](const StopButtonClickEvent&) { Press(); });
    Listen<OnNotifyBottomSpinClickEvent>([this](const OnNotifyBottomSpinClickEvent&) { Press(); });
  }
  void Press() {
    if (Button* const button = node->Get<Button>(); button && button->Usable()) button->FireClick();
  }
};

}  // namespace

Task<int> Tapped(std::vector<Ref<Button>> items, std::string sound, float byItself) {
  const auto tapped = std::make_shared<Promised<int>>(*items.front());
  for (std::size_t i = 0; i < items.size(); ++i) {
    items[i]->Click([tapped, i] { tapped->Set(int(i)); });
    if (!sound.empty()) KeepOwnSound(*items[i]->node);
  }
  Ref<Button> proposed;
  if (items.size() == 1) {
    items.front()->node->GetOrAdd<PressedByBar>();
    ButtonAutoClick::AmidAutoPlay(*items.front(), kPatience);
    Breathe(*items.front()->node);
  } else {
    proposed = ProposeAmidAutoPlay(items);
  }
  if (byItself > 0) DelayManager::WaitTime(byItself, [tapped] { tapped->Set(0); });
  const int chosen = co_await *tapped;
  if (!sound.empty()) SlotSound::Instance().PlaySound(sound);
  if (proposed) ButtonAutoClick::End(*proposed);
  if (items.size() == 1 && items.front()) Breathe(*items.front()->node, false);
  co_return chosen;
}

Ref<Button> ProposeAmidAutoPlay(const std::vector<Ref<Button>>& items, Ref<Button> proposed) {
  if (items.empty()) return nullptr;
  if (!proposed) proposed = items[std::size_t(Random::Int(0, int(items.size())))];
  ButtonAutoClick::AmidAutoPlay(*proposed, kChooses, /*tellsSeconds=*/true);
  if (const Ref<ButtonAutoClick> countdown = proposed->node->Get<ButtonAutoClick>())
    for (const Ref<Button>& item : items) item->Click(*countdown, [countdown] { countdown->DestroyMask(); });
  return proposed;
}

std::vector<int> Others(const std::vector<int>& opened, int items, int kinds) {
  std::vector<int> left;
  for (int i = 0; i < items; ++i) left.push_back(i % kinds);
  for (const int kind : opened)
    if (const auto found = std::ranges::find(left, kind); found != left.end()) left.erase(found);
  left.resize(std::size_t(std::max(0, items - int(opened.size()))));
  return Random::ShuffleList(std::move(left));
}
