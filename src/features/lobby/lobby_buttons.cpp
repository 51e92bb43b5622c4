// Which buttons the player sees, and which of them are locked.

#include "api/active.h"
#include "api/mission.h"
#include "api/plat.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "api/theme_features.h"
#include "engine/log.h"
#include "features/lobby/lobby_system.h"
#include "protocol/PlatData.msg.h"

using namespace Define;
using enum C_UILobby::LobbyBtnIDEnum;
using QHModelData::HallButtonModuleCfg;

namespace {

void RemoveLobbyBtnID(HallButtonModuleCfg& cfg, C_UILobby::LobbyBtnIDEnum id) {
  std::erase(cfg.bottomLst, int(id));
  std::erase(cfg.rightLst, int(id));
}

}  // namespace

bool LobbySystem::GetIsLock(BtnID ID) {
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const auto user = plat->UserInfo();
  const auto cfg = plat->PlatCfg();
  if (!user || !cfg || ID == NormalGift) return false;
  const auto isBelow = [level = plat->PerformLevel()](int needed) { return level < needed; };
  switch (ID) {
    case WorldHunt:
      return GetSystem<IPlatSystem>()->GetCollectSysIsLock(int(C_Common::EnumCollectSys::WorldHunt));
    case WishGem:
      return cfg->winBoxCfg && isBelow(cfg->winBoxCfg->lockLv);
    case PiggyBank:
    case Club:
    case Rank:
    case ThreeDExtraBet:
    case GrowthFund:
    case Lounge:
    case BuildDream:
      return isBelow(plat->GetModuleLimitLv(ID));
    default: {
      const bool isGuided = user->pbStatus & 1;
      return isGuided && isBelow(plat->GetModuleLimitLv(ID));
    }
  }
}

bool LobbySystem::GetIsCloseEntry(BtnID ID) { return CheckExistModule(ID) && GetModel<IQHModel>()->GetShowTS(); }
int LobbySystem::GetUIStyle() { return GetModel<ILoungeModel>()->IsShowLounge() ? 1 : 0; }

HallButtonModuleCfg LobbySystem::GetHallButtonModuleCfg() {
  const Ref<IQHModel> switches = GetModel<IQHModel>();
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  const bool limitGift = GetModel<IGiftModel>()->IsShowLimitGift();
  const bool bank = switches->GetShowTS() || !plat->PlatCfg() || plat->PerformLevel() >= plat->PlatCfg()->saveUnlockLv;
  const struct {
    BtnID id;
    bool shown;
  } rules[] = {
      {PiggyBank, bank},
      {NormalGift, !limitGift && GetSystem<IGiftSystem>()->CheckShowNormalGift()},
      {MonthCard, !GetSystem<IPlatSystem>()->IsUnPay() && GetModel<IGiftModel>()->HasMonthCard()},
      {LimitGift, limitGift},
      {GrowthFund, GetModel<ILobbyModel>()->IsShowGrowthFund()},
      {Pyramid, GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel::Pyramid)},
      {FirstPayGift, GetSystem<IFirstPayGiftSystem>()->GetFirstPayGiftShow(true)},
      {SpeedGift, GetSystem<ISpeedGiftSystem>()->CheckIsShowGift()},
      {WishGem, GetSystem<IWishGemSystem>()->CheckShow()},
      {NewTask, GetModel<INewTaskModel>()->IsShowNewTask()},
      {VVipInvite, GetSystem<IFBInviteSystem>()->GetIsShowVVipInvite(false)},
      {Halloween, GetSystem<IHalloweenSystem>()->CheckIsShow()},
  };
  HallButtonModuleCfg cfg = switches->GetHallButtonModuleCfg();
  for (const auto& rule : rules)
    if (!rule.shown) RemoveLobbyBtnID(cfg, rule.id);
  if (switches->GetShowTS()) CheckXZModule(cfg);
  return cfg;
}

HallButtonModuleCfg LobbySystem::GetHallRightModuleCfg() {
  HallButtonModuleCfg cfg = GetHallButtonModuleCfg();
  const auto last = std::find(cfg.rightLst.rbegin(), cfg.rightLst.rend(), int(NormalGift));
  const bool isLow = GetModel<IPlatModel>()->PerformLevel() <= int(C_UILobby::NormalGiftSplitLevel);
  if (last != cfg.rightLst.rend() && isLow) cfg.rightLst.erase(std::next(last).base());
  return cfg;
}

std::vector<int> LobbySystem::GetAllButtonModuleCfg() {
  const HallButtonModuleCfg cfg = GetHallButtonModuleCfg();
  std::vector<int> all;
  for (const auto* ids : {&cfg.rightLst, &cfg.bottomLst})
    for (const int id : *ids)
      if (std::ranges::count(all, id) == 0) all.push_back(id);
  return all;
}

bool LobbySystem::CheckBtnIDExist(BtnID ID) { return std::ranges::count(GetAllButtonModuleCfg(), int(ID)) > 0; }

QHModelData::HallPlayModuleCfg LobbySystem::GetHallPlayModuleCfg() {
  constexpr int kFirstMachine = 1000, kFirstPage = 6, kPage = 9;
  const Ref<IQHModel> switches = GetModel<IQHModel>();
  QHModelData::HallPlayModuleCfg cfg = switches->GetHallPlayModuleCfg();
  if (!cfg.playResolveLst) cfg.playResolveLst.emplace();
  auto& plays = *cfg.playResolveLst;
  std::erase_if(plays, [](const QHModelData::HallPlayLabelCfg& play) {
    return play.playID > kFirstMachine && std::ranges::count(C_UILobby::LocalSupportTheme, play.playID) == 0;
  });
  if (switches->GetShowTS()) return cfg;
  const int beyond = int(plays.size()) - kFirstPage;
  if (beyond > 0) plays.resize(kFirstPage + (beyond + kPage - 1) / kPage * kPage);
  return cfg;
}
