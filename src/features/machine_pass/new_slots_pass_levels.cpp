// The levels of a machine's pass, and their rewards.

#include "api/slot.h"
#include "features/machine_pass/messages.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/passes.msg.h"

using namespace PlatEvent;

bool NewSlotsPassSystem::HasPass(int playID) {
  NewSlotsPassModel& model = NewSlotsPassModel::Instance();
  const auto has = [playID](const auto& table, const auto& list) {
    const auto found = table.find(playID);
    return found != table.end() && !((*found->second).*list).empty();
  };
  return has(model.PassInfos(), &NewThemePassInfo::passInfo) && has(model.PassCfgs(), &NewThemePassCfg::passCfg) &&
         model.PubCfgs().contains(playID) && model.NewSlotsInfos().contains(playID);
}

int NewSlotsPassSystem::CycleCount(int playID) {
  return int(NewSlotsPassModel::Instance().PassInfos().at(playID)->passInfo.size());
}
const UserPassInfo& NewSlotsPassSystem::Cycle(int playID, int cycle) {
  return *NewSlotsPassModel::Instance().PassInfos().at(playID)->passInfo.at(std::size_t(cycle));
}
// The configuration has two lists of rewards: one for the first cycle, and one for all later cycles.
const PassInfo& NewSlotsPassSystem::ConfigOf(int playID, int cycle) {
  const auto& configs = NewSlotsPassModel::Instance().PassCfgs().at(playID)->passCfg;
  return *configs[std::min({std::size_t(cycle), std::size_t(1), configs.size() - 1})];
}
int NewSlotsPassSystem::GetPassMaxLv(int playID) {
  return int(ConfigOf(playID, CycleCount(playID) - 1).levelCfgs.size()) - 1;
}

int NewSlotsPassSystem::EndlessLevel(int playID, int cycle) {
  const auto& levels = NewSlotsPassModel::Instance().PassInfos().at(playID)->up20Status;
  const int collected = std::size_t(cycle) < levels.size() ? levels[std::size_t(cycle)] : 0;
  return collected == 0 ? GetPassMaxLv(playID) : collected;
}
int NewSlotsPassSystem::EndlessDue(int playID, int cycle) {
  return std::max(0, Cycle(playID, cycle).lv - EndlessLevel(playID, cycle));
}

auto NewSlotsPassSystem::GetCurCanCollectGoods(int playID, bool isPlus) -> Goods {
  Goods all;
  for (int cycle = 0; cycle < CycleCount(playID); ++cycle) {
    const Goods more = CanCollectInCycle(playID, cycle, isPlus);
    all.insert(all.end(), more.begin(), more.end());
  }
  return all;
}
auto NewSlotsPassSystem::CanCollectInCycle(int playID, int cycle, bool isPlus) -> Goods {
  const UserPassInfo& userPass = Cycle(playID, cycle);
  const int top = GetPassMaxLv(playID);
  Goods goods;
  CustomPassEntity level;
  const auto add = [&](CustomPassTrack track, CustomPassCollectState state) {
    if (state != CustomPassCollectState::CanCollect) return;
    const Goods more = level.Goods(track);
    goods.insert(goods.end(), more.begin(), more.end());
  };
  for (int lv = 1; lv <= std::min<int>(top, userPass.lv); ++lv) {
    CustomPassSystem::UnpackData(level, userPass, ConfigOf(playID, cycle), lv);
    add(kFreeTrack, level.normalPassState);
    if (isPlus) add(kPlusTrack, level.plusPassState);
  }
  if (const int due = EndlessDue(playID, cycle); isPlus && due > 0) {
    CustomPassSystem::UnpackData(level, userPass, ConfigOf(playID, cycle), top);
    if (const Goods again = level.Goods(kPlusTrack); !again.empty()) {
      again.front()->num = *again.front()->num * due;
      goods.push_back(again.front());
    }
  }
  return goods;
}

auto NewSlotsPassSystem::GetAllUnCollectGoods(int playID) -> Goods {
  Goods all;
  for (int cycle = 0; cycle < CycleCount(playID); ++cycle)
    for (int lv = 1; lv <= GetPassMaxLv(playID); ++lv) {
      CustomPassEntity level;
      CustomPassSystem::UnpackData(level, Cycle(playID, cycle), ConfigOf(playID, cycle), lv);
      const Goods more = level.Goods(kPlusTrack);
      all.insert(all.end(), more.begin(), more.end());
    }
  // Puts the 21st and the 16th reward first, because the page that sells the pass advertises them.
  for (const std::size_t place : {15, 20})
    if (place < all.size()) std::ranges::rotate(all.begin(), all.begin() + place, all.begin() + place + 1);
  return all;
}

int NewSlotsPassSystem::GetUnclaimedPass(int playID) {
  int waiting = 0;
  for (int cycle = 0; cycle < CycleCount(playID); ++cycle) {
    const UserPassInfo& userPass = Cycle(playID, cycle);
    const bool isPlus = userPass.plusFlag != 0;
    for (int lv = 1; lv <= std::min<int>(GetPassMaxLv(playID), userPass.lv); ++lv) {
      CustomPassEntity level;
      CustomPassSystem::UnpackData(level, userPass, ConfigOf(playID, cycle), lv);
      waiting += level.normalPassState == CustomPassCollectState::CanCollect && !level.Goods(kFreeTrack).empty();
      waiting += isPlus && level.plusPassState == CustomPassCollectState::CanCollect;
    }
    if (isPlus) waiting += EndlessDue(playID, cycle);
  }
  return waiting;
}
void NewSlotsPassSystem::CountWaiting() { waiting_ = HasPass(ThemeHere()) ? GetUnclaimedPass(ThemeHere()) : 0; }
int NewSlotsPassSystem::Waiting() {
  // The server raises the pass's level while the reels still turn. The number must not tell the spin's result.
  if (!GetModel<ISlotGameModel>()->IsInTurn()) CountWaiting();
  return waiting_;
}

void NewSlotsPassSystem::CollectPass(int playID, int cycle, int passType) {
  constexpr int kAll = -1;
  ReqNewSlotsPassReward(playID, cycle + 1, kAll, passType);
}

int NewSlotsPassSystem::SawPuzzleProgress(int playID) {
  return int(std::ranges::count_if(NewSlotsPassModel::Instance().NewSlotsInfos().at(playID)->cardInfo,
                                   [](const auto& card) { return card->cardNum != 0; }));
}
