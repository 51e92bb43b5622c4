#include "slot/machine/saved_progress.h"

#include "api/slot.h"
#include "api/slot_kinds.h"
#include "base/reflection/members.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/config/machine_data.h"
#include "slot/systems/turn.h"

namespace {

template <class T>
struct Record {
  std::int64_t answer = 0;
  T place{};
  template <class R>
  using Members = MemberTable<&R::answer, &R::place>;
};

}  // namespace

std::int64_t LastAnswer() {
  const auto& spin = GameApp::Interface().GetModel<ISlotGameModel>()->SpinResult;
  return spin ? *spin->curMill : 0;
}

template <class T>
T SavedProgress<T>::Get() const {
  Record<T> kept = LoadMachineData<Record<T>>(key_);
  return kept.answer == LastAnswer() ? std::move(kept.place) : T{};
}
template <class T>
void SavedProgress<T>::Set(T place) {
  SaveMachineData(key_, Record<T>{LastAnswer(), std::move(place)});
}

template class SavedProgress<bool>;
template class SavedProgress<int>;
template class SavedProgress<std::int64_t>;
template class SavedProgress<std::vector<int>>;

static SavedProgress<std::vector<int>> Collected() {
  const E_FEATURE_GAME game = GameApp::Interface().GetSystem<ISlotGameSystem>()->LocalCurStatus();
  // Between turns, there is no current feature, so the base game counts.
  const E_FEATURE_GAME of = std::max(game, E_FEATURE_GAME::FeatureMainGame);
  return SavedProgress<std::vector<int>>("CollectedJackpots" + std::to_string(int(of)));
}
static int TimesCollected(int jackpot) { return int(std::ranges::count(Collected().Get(), jackpot)); }
void KeepCollected(int jackpot) {
  std::vector<int> all = Collected().Get();
  all.push_back(jackpot);
  Collected().Set(std::move(all));
}
bool IsCollected(int jackpot) { return TimesCollected(jackpot) != 0; }
bool SeenJackpots::Next(int jackpot) { return asked_[jackpot]++ < TimesCollected(jackpot); }
std::vector<msg::Sub<Slot2::TJpWin>> NotCollected(std::vector<msg::Sub<Slot2::TJpWin>> won) {
  SeenJackpots told;
  std::erase_if(won, [&told](const auto& win) { return told.Next(win->jpId); });
  return won;
}
