#include "features/challenge/pipe/water_pipe_system.h"

#include "api/goods_ids.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/time_units.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/panel_ids.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/layer_manager.h"

WaterPipeModel& WaterPipeModel::Instance() { return *GameApp::Interface().GetModel<WaterPipeModel>(); }

static msg::Sub<PlatEvent::OnePipeInfo> PipeOf(const msg::Sub<PlatEvent::PipeGame>& game, int pipe) {
  const auto level = game ? std::size_t(std::max(1, *game->curLv)) - 1 : 0;
  if (!game || level >= game->levelInfo.size()) return {};
  const auto& pipes = game->levelInfo[level]->onePipeInfo;
  return pipe >= 1 && std::size_t(pipe) <= pipes.size() ? pipes[std::size_t(pipe) - 1] : nullptr;
}
int WaterPipeModel::Laid(int pipe) const {
  const auto info = PipeOf(gameInfo_, pipe);
  return info ? *info->moveStep : 0;
}
void WaterPipeModel::Lay(int pipe) {
  if (const auto info = PipeOf(gameInfo_, pipe))
    info->moveStep = PipeBoard::Laid(gameInfo_->curLv, pipe, info->moveStep, std::max(1, *gameInfo_->gameMulti));
}
int WaterPipeModel::FullPipe() const {
  for (int pipe = 1; gameInfo_ && pipe <= PipeBoard::kPipes; ++pipe)
    if (Laid(pipe) >= PipeBoard::JointsOf(gameInfo_->curLv, pipe)) return pipe;
  return 0;
}
msg::Sub<PlatEvent::RewardInfo> WaterPipeModel::PaidBy(const PlatEvent::Rsp_PipeStartTurn& turn) {
  using namespace Define::C_Common;
  PlatEvent::RewardInfo paid{.coin = *turn.keySellCoin, .gold = 0};
  for (const auto& goods : turn.reward) {
    if (goods->type == GoodsCfgType::GOLD) paid.coin += *goods->num;
    if (goods->type == GoodsCfgType::DIAMOND) paid.gold += int(*goods->num);
  }
  return paid;
}

// --- The invitation ---

bool WaterPipeSystem::ShowPop(PopScene at) {
  const auto game = BLevelSystem::Instance().GameInfo();
  if (at != PopScene::Login || !game || game->gameID != BLevelSystem::kPipes ||
      GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::Challenge_Merge) || Poped())
    return false;
  GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::WaterPipeLoginPop);
  return bool(LayerManager::OpenPanel(Define::C_Layer::LayerID::UIWaterPipePop));
}

bool WaterPipeSystem::Poped() {
  constexpr std::int64_t kDays = 7;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerMillTime(), zone = GetSystem<IPlatSystem>()->TimeZone();
  const auto last = storage->GetDataByIdOr<std::int64_t>(Define::S_UIThemeUser::WaterPipePopTimes);
  if (last != 0 && (now + zone) / kDayMillis - (last + zone) / kDayMillis < kDays) return true;
  storage->SetDataById(Define::S_UIThemeUser::WaterPipePopTimes, now);
  return false;
}
