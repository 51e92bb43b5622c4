// Which buttons the player sees, which of them are locked, and what pressing a button does.

#include "api/active.h"
#include "api/downloads.h"
#include "api/level_model.h"
#include "api/lobby_button.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/quest.h"
#include "api/scene.h"
#include "engine/node.h"
#include "features/lobby/lobby_system.h"
#include "features/lobby/mission_unlock_tip.h"
#include "features/lobby/panel_ids.h"
#include "framework/ui_kit.h"
#include "ui/panels/layer_manager.h"

using namespace Define;
using enum C_UILobby::LobbyBtnIDEnum;
using QHModelData::HallButtonModuleCfg;

// --- Presses on buttons ---

void LobbySystem::GoToGuide(BtnID itemID, const Node* pressed) {
  const LobbyButton* const button = FindLobbyButton(itemID);
  // Does nothing for features without a button in the lobby. They only have a button beside the reels.
  if (!button || !button->open) return;
  const auto open = [button, pressed] {
    MarkNewsSeen(button->id);
    button->open(pressed);
  };
  button->gate == LobbyButton::Gate::Checked ? OpenChecked(itemID, pressed, open) : open();
}

void LobbySystem::OpenChecked(BtnID id, const Node* pressed, const std::function<void()>& open) {
  // Shows a bubble instead of opening a locked feature. If the new-player guide is switched off, locked features open,
  // too.
  if (GetIsLock(id) && GetModel<IQHModel>()->GetNewPlayerGuideShow()) return ShowBubble(id, pressed, "");
  const bool isNewQuest = id == Quest && GetSystem<IQuestSystem>()->CheckIsNew();
  if (!isNewQuest && IsNeedXZModule(id, false, -1)) {
    GetSystem<IXZSystem>()->ReportClickUnFinish(std::to_string(int(id)));
    return ShowBubble(id, pressed, "Preparing\nresources...");
  }
  open();
}

void LobbySystem::ShowBubble(BtnID id, const Node* pressed, std::string text) {
  using enum MissionUnlockTipData::SceneType;
  LayerManager::OpenPanel(
      C_Layer::LayerID::MissionUnlockTip,
      MissionUnlockTipData{.LockTipType = int(id),
                           .SceneType = GetSystem<ISceneSystem>()->IsInGame() ? Game : Lobby,
                           .worldPos = pressed ? pressed->Position() : UIKit::Root().node->Position(),
                           .tips = std::move(text)});
}

// --- Visible and locked buttons ---

bool LobbySystem::GetIsLock(BtnID ID) {
  const Ref<ILevelModel> levels = GetModel<ILevelModel>();
  if (!GetModel<IPlatModel>()->UserInfo() || !GetModel<IPlatConfig>()->PlatCfg()) return false;
  const LobbyButton* const button = FindLobbyButton(ID);
  return button && button->isLocked ? button->isLocked() : levels->PerformLevel() < levels->GetModuleLimitLv(ID);
}

bool LobbySystem::GetIsCloseEntry(BtnID ID) { return CheckExistModule(ID) && GetModel<IQHModel>()->GetShowTS(); }
int LobbySystem::GetUIStyle() { return GetModel<ILoungeModel>()->IsShowLounge() ? 1 : 0; }

HallButtonModuleCfg LobbySystem::GetHallButtonModuleCfg() {
  HallButtonModuleCfg cfg = GetModel<IQHModel>()->GetHallButtonModuleCfg();
  const auto isHidden = [](int id) {
    const LobbyButton* const button = FindLobbyButton(BtnID(id));
    return button && button->isShown && !button->isShown();
  };
  std::erase_if(cfg.bottomLst, isHidden);
  std::erase_if(cfg.rightLst, isHidden);
  if (GetModel<IQHModel>()->GetShowTS()) CheckXZModule(cfg);
  return cfg;
}

HallButtonModuleCfg LobbySystem::GetHallRightModuleCfg() {
  HallButtonModuleCfg cfg = GetHallButtonModuleCfg();
  const auto last = std::find(cfg.rightLst.rbegin(), cfg.rightLst.rend(), int(NormalGift));
  const bool isLow = GetModel<ILevelModel>()->PerformLevel() <= int(C_UILobby::NormalGiftSplitLevel);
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
