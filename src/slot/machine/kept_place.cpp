#include "slot/machine/kept_place.h"

#include "api/slot.h"
#include "base/reflection/members.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "slot/config/kept_data.h"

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
T KeptPlace<T>::Get() const {
  Record<T> kept = KeptData<Record<T>>(key_);
  return kept.answer == LastAnswer() ? std::move(kept.place) : T{};
}
template <class T>
void KeptPlace<T>::Set(T place) {
  KeepData(key_, Record<T>{LastAnswer(), std::move(place)});
}

template class KeptPlace<bool>;
template class KeptPlace<int>;
template class KeptPlace<std::int64_t>;
template class KeptPlace<std::vector<int>>;

static KeptPlace<std::vector<int>> Collected() { return KeptPlace<std::vector<int>>("CollectedJackpots"); }
void KeepCollected(int jackpot) {
  std::vector<int> all = Collected().Get();
  all.push_back(jackpot);
  Collected().Set(std::move(all));
}
bool IsCollected(int jackpot) { return TimesCollected(jackpot) != 0; }
int TimesCollected(int jackpot) { return int(std::ranges::count(Collected().Get(), jackpot)); }
void ForgetCollected() { Collected().Set({}); }
std::vector<msg::Sub<Slot2::TJpWin>> NotCollected(std::vector<msg::Sub<Slot2::TJpWin>> won) {
  std::vector<int> collected = Collected().Get();
  std::erase_if(won, [&collected](const auto& win) {
    const auto same = std::ranges::find(collected, *win->jpId);
    if (same == collected.end()) return false;
    collected.erase(same);
    return true;
  });
  return won;
}
