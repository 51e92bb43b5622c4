#include "features/machine_pass/messages.h"

#include "api/mission.h"
#include "api/service_locator.h"
#include "base/texts.h"
#include "features/machine_pass/machine_pass_events.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "features/machine_pass/new_slots_pass_system.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqNewSlots(int themeID, std::int64_t openMill, std::int64_t taskMill) {
  Ask(GET_NEW_THEME_MISSION, Req_GetNewThemeMission{.newThemeID = themeID, .openMill = openMill, .taskMill = taskMill});
}
void ReqNewSlotsPassReward(int themeID, int order, int lv, int passType) {
  Ask(COLLECT_NT_PASS_REWARD,
      Req_ColNewThemePassReward{.themeID = themeID, .themeOrder = order, .lv = lv, .plus = passType});
}
void ReqUnlockNewThemePass(int themeID) { Ask(UNLOCK_NEW_THEME_PASS, Req_UnlockNewThemePass{.themeID = themeID}); }
void ReqColNMCardReward(int themeID) { Ask(COLLECT_NEW_THEME_CARD_REWARD, Req_ColNMCardReward{.themeID = themeID}); }
void ReqNewSlotsReset(int themeID) { Ask(NEW_THEME_PUB_RESET_PASS, Req_ResetNewThemePass{.themeID = themeID}); }
void ReqCacheNewThemeID(int themeID) { Ask(CACHE_NEW_THEME_ID, Req_CacheNewThemeID{.themeID = themeID}); }

// --- Replies ---

namespace {

void TakeNewMachine(const Sub<Rsp_GetNewThemeMission>& msg) {
  const int theme = msg->newThemeID;
  const Ref<NewSlotsPassModel> passes = Model<NewSlotsPassModel>();
  Need(msg->ntPassCfg), Need(msg->passInfo), Need(msg->userNewThemeInfo), Need(msg->ntPubCfg);
  passes->PassCfgs()[theme] = msg->ntPassCfg;
  passes->PassInfos()[msg->passInfo->themeID] = msg->passInfo;
  passes->NewSlotsInfos()[theme] = msg->userNewThemeInfo;
  Model<IMissionModel>()->ForgetProgress(MissionKind::NewSlots);
  passes->PubCfgs()[theme] = msg->ntPubCfg;
  passes->SaveLastOpenPassInfo();
  Tell<RspGetNewSlotsPassNotifyEvent>();
}

void ResetNewMachine(const Sub<Rsp_ResetNewThemePass>& msg) {
  const int theme = msg->userNewThemeInfo->themeID;
  auto& missions = Model<NewSlotsPassModel>()->NewSlotsInfos();
  auto& passes = Model<NewSlotsPassModel>()->PassInfos();
  if (!missions.contains(theme) || !passes.contains(theme)) return LogError("找不到" + std::to_string(theme));
  passes[theme] = Need(msg->themePassInfo);
  missions[theme] = msg->userNewThemeInfo;
  Model<IMissionModel>()->ForgetProgress(MissionKind::NewSlots);
  Tell<RspNewSlotsResetEvent>();
}

void TakeNewMachinePass(const Sub<Rsp_NoticeUserNewThemePassInfo>& msg) {
  auto& passes = Model<NewSlotsPassModel>()->PassInfos();
  const auto found = passes.find(msg->themeID);
  if (found == passes.end()) return LogWarning("找不到" + std::to_string(msg->themeID));
  NewThemePassInfo& pass = *found->second;
  const std::size_t round = std::size_t(msg->themeOrder - 1);
  if (round >= pass.passInfo.size() || round >= pass.up20Status.size())
    return LogWarning(FormatText("pass {0} has no round {1}", *msg->themeID, *msg->themeOrder));
  pass.passInfo[round] = Need(msg->userPassInfo);
  pass.up20Status[round] = msg->up20Status;
  Tell(RspNewSlotsPassNotify{msg});
}

// Keeps the coins for a duplicate piece of the jigsaw as unseen, until the jigsaw has shown them.
void KeepDuplicate(const Sub<Rsp_OutNewThemeCard>& msg) {
  constexpr int kNew = 1, kLastWithCard = 2;  // after a higher status, there is no piece at all
  if (msg->status != kNew && msg->status <= kLastWithCard)
    UnseenRewards::Keep(NewSlotsPassSystem::kJigsawTitle, Need(msg->reward));
}

constexpr PlatHandler kAnswers[] = {
    {GET_NEW_THEME_MISSION, Handle<TakeNewMachine>},
    {COLLECT_NEW_THEME_CARD_REWARD, Relay<&ColNMCardRewardEvent::msg>},
    {NEW_THEME_PUB_RESET_PASS, Handle<ResetNewMachine>},
    {OUT_NEW_THEME_PUT_CARD, Relay<&RspOutNewThemeCardEvent::rsp, KeepDuplicate>},
    {NOTICE_USER_NT_PASS_INFO, Handle<TakeNewMachinePass>},
    {COLLECT_NT_PASS_REWARD, Relay<&RspNewSlotsPassReward::msg>},
    {UNLOCK_NEW_THEME_PASS, Relay<&RspUnlockNewThemePass::msg>},
    {CACHE_NEW_THEME_ID, Relay<&RspBuyNewThemeRsp::msg>},
};

}  // namespace

std::span<const PlatHandler> MachinePassAnswers() { return kAnswers; }
