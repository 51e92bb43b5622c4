#include "features/dream_town/tool_build_dream.h"

#include "api/constants.h"
#include "api/goods.h"
#include "api/guide.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/plat_net.h"
#include "api/shop.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "ui/widgets/time_left_update.h"

void BuildDreamTips::Fill(int box) {
  const std::string picture = "goods_6_" + std::to_string(box);
  if (box > 0) type_->SetSprite(mResLoader->LoadSync<Sprite>("common_sprites_async_abgoodsnew_builddream", picture));
}

// Shows why the player can't enter the towns yet:
// - The level is too low: the whole button is locked.
// - There is no lounge pass: the button has a small lock, but can be pressed.
void ToolBuildDream::ShowLock() {
  const bool isLocked = GetSystem<ILobbySystem>()->GetIsLock(type);
  ChangeState(isLocked);
  if (Node* const lock = node->Find("Lock"); lock && !isLocked)
    lock->SetActive(!BuildDreamSystem::Instance().HasPass());
}
void ToolBuildDream::InitUI() {
  ShowLock();
  InitSeanCheck();
}

void ToolBuildDream::InitSeanCheck() {
  const std::int64_t end = BuildDreamModel::Instance().Cfg()->endTime;
  if (end == 0) return;
  timeLabel->GetOrAdd<TimeLeftUpdate>()->InitData(
      end / 1000 - 1, [](const std::string&, std::chrono::seconds) {},
      [this] {
        GetNet<IPlatNet>()->ReqGetPlatInfo();
        GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::BuildDream, 0);
        BuildDreamSystem::Instance().ReqGetDreamTownData();
      });
}

void ToolBuildDream::OnListenEvent() {
  const auto show = [this](const auto&) { ShowLock(); };
  Listen<CheckRookieEvent>(show);
  Listen<RspNotifyPayResultEvent>(show);
  Listen<RspGetAllPropInfoEvent>(show);  // the player may have got a lounge pass, which unlocks the town
  Listen<ShowLoungeChangeEvent>(show);   // the lounge pass may have expired
}

void ToolBuildDream::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  ThemeToolItem::PlayFlyAnim(std::move(callback), delayTime);
  if (auto* const tip = CreateToolTips<BuildDreamTips>("BuildDreamTips")) {
    tip->Fill(BuildDreamModel::Instance().BoxTipGoodsId);
    tip->Show();
  }
}
