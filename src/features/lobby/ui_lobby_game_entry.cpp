#include "features/lobby/ui_lobby_game_entry.h"

#include "api/active.h"
#include "api/connection.h"
#include "api/downloads.h"
#include "api/game_config.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/lobby_panels.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/tables_model.h"
#include "api/util.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/tween.h"
#include "player/net/enter_table_command.h"
#include "protocol/PlatData/scenes.msg.h"
#include "slot/systems/jackpot_score.h"
#include "ui/panels/layer_manager.h"

using Define::C_UILobby::LobbyEntryAreaEnum, Define::C_UILobby::LobbyEntryLabelEnum1;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

namespace {

constexpr int kFirstMachine = 1000;
constexpr float kJackpotTime = 0.4F;
constexpr Color kDim{0.62F, 0.56F, 0.74F, 1};  // colour of a machine that can't be entered

struct Touched : Component, PointerDownHandler {
  std::function<void()> call;
  void OnPointerDown(const PointerEvent&) override { call(); }
};

}  // namespace

void UILobbyJackpot::InitJackpot(int playID) {
  GetSystem<IJackPotSystem>()->StartThemeIconAnimation(playID, *jpText->node->GetOrAdd<SlotJPScoreChange>());
}

void UILobbyGameEntry::OnListenButton() {
  BtnEntry->target = bg.Get();
  BtnEntry->disabled = kDim;
  BtnEntry->Click([this] { EnterClick(); });
  BtnEntry->node->Add<Touched>()->call = [this] {
    GetArchitecture().SendEvent(MachineTouchedEvent{IGameModel::TransLocalThemeId(data_.playID)});
  };
  BtnClear->Click([this] {
    GetSystem<IXZSystem>()->RemoveHotByType(module_);
    ShowHotState();
  });
  PassLockBtn->Click([this] { OpenPassBuy(); });
}

void UILobbyGameEntry::OnListenEvent() {
  Listen<XZFinishEvent>([this](const XZFinishEvent& event) {
    if (isNeedXZ_ && event.type == module_) ShowHotState();
  });
  Listen<RspUnlockNewThemePass>([this](const RspUnlockNewThemePass&) { CheckNewSlotsPass(); });
}

// --- Display ---

void UILobbyGameEntry::InitGameEntry(const QHModelData::HallThemeCfg& data) {
  constexpr int kPlaceholder = -1;
  constexpr float kAtTop = 8, kBelowSocial = -36;
  data_ = data;
  module_ = std::to_string(IGameModel::TransLocalThemeId(data.playID));
  const bool isMachine = data.playID >= kFirstMachine, isOpen = isMachine && data.state == 0;
  LoadThemeIcon();
  BtnClear->Show(isOpen && GetModel<IQHModel>()->DeleteTest());
  BtnEntry->SetInteractable(isOpen);
  jackpotNode->SetActive(isOpen);
  nLabel3->SetActive(isOpen && data.area == int(LobbyEntryAreaEnum::High_New));
  nLabel5->SetActive(isOpen && data.bSocial);
  nLabel3->anchoredPosition.y = data.bSocial ? kBelowSocial : kAtTop;
  nLabel1->SetActive(!isOpen && data.playID != kPlaceholder);
  switch (LobbyEntryLabelEnum1(data.state)) {
    case LobbyEntryLabelEnum1::Fix:
      spLabel1->SetText("BACK SOON");
      break;
    case LobbyEntryLabelEnum1::Suo:
      spLabel1->SetText("LOCKED");
      break;
    default:
      spLabel1->SetText("COMING SOON");
  }
  nLabel4->SetActive(false);
  if (isOpen && GetModel<ILevelModel>()->PerformLevel() >= data.unLockLv) ShowHotState();
  CheckNewSlotsPass();
}

void UILobbyGameEntry::LoadThemeIcon() {
  GetSystem<IUtilSystem>()->ShowThemeIcon(data_.playID, data_.bBig,
                                          [self = Ref(this)](const AssetRef<Sprite>& picture) {
                                            if (!self || !picture) return;
                                            self->bg->sprite = picture;
                                            self->node->SetSize(picture->size);
                                            // Big pictures have their text, and the jackpot's place, on the right.
                                            constexpr float kJackpotOffset = 0.25F;
                                            if (self->data_.bBig)
                                              self->jackpotNode->anchoredPosition.x = picture->size.x * kJackpotOffset;
                                          });
}

void UILobbyGameEntry::ShowHotState() {
  isNeedXZ_ = GetSystem<IXZSystem>()->CheckXZByType(module_);
  nLabel4->SetActive(isNeedXZ_);
}

// Locks a new machine if the player doesn't own its pass.
void UILobbyGameEntry::CheckNewSlotsPass() {
  if (GetSystem<INewSlotsPassSystem>()->IsNewSlotsTheme(data_.playID)) BtnEntry->SetInteractable(!IsPassLocked());
  PassLockBtn->Show(IsPassLocked());
}
bool UILobbyGameEntry::IsPassLocked() const {
  const Ref<INewSlotsPassSystem> passes = GetSystem<INewSlotsPassSystem>();
  return passes->IsNewSlotsTheme(data_.playID) && !passes->IsNewSlotsUnLock(data_.playID);
}

void UILobbyGameEntry::SetJackpot(UILobbyJackpot& display) {
  if (isXZ_) return;
  display.node->SetParent(jackpotNode.Get(), Keep::Local);
  display.node->anchoredPosition = {};
  display.InitJackpot(data_.playID);
  ScaleTo(*display.node, 1, kJackpotTime)->SetEase(Ease::OutBack);
}

void UILobbyGameEntry::OpenPassBuy() {
  GetSystem<IReportSystem>()->ReportClickAction(Click::ClickNewSlotsPassBuyOpenEntry);
  LayerManager::OpenPanel(LayerID::UINewSlotsPassBuy, UINewSlotsPassBuyData{.themeID = data_.playID});
}

// --- Entering ---

void UILobbyGameEntry::EnterClick() {
  LogInfo("UILobbyButton Click :" + std::to_string(data_.playID));
  auto report = Click::ClickTheme;
  report.Step = data_.playID;
  GetSystem<IReportSystem>()->ReportClickAction(report);
  EnterGame();
}

void UILobbyGameEntry::EnterGame() {
  if (IsPassLocked()) return OpenPassBuy();
  if (GetModel<ILevelModel>()->PerformLevel() < data_.unLockLv) return ShowLockTip(data_.unLockLv);
  // Updates isNeedXZ_, which is true if the machine must be downloaded first.
  ShowHotState();
  if (isNeedXZ_) return StartXZTheme();
  if (!GetModel<ILoungeModel>()->IsShowLounge()) return ReqEnterTable(data_.playID, 0);
  LayerManager::OpenPanel(
      LayerID::UILoungeSelect,
      UILoungeSelectData{.playID = data_.playID, .callback = [self = Ref(this)](int playID, int lounge) {
                           if (self) self->ReqEnterTable(playID, lounge);
                         }});
}

// `playID` may differ from this tile's machine, because the lounge's panel also offers other machines.
void UILobbyGameEntry::ReqEnterTable(int playID, int lounge) {
  const auto scene = GetModel<ITablesModel>()->GetSceneCfg(playID, -1);
  if (!scene) return GetSystem<ISDKSystem>()->ShowToast("theme unlock");
  const int bet = playID == data_.playID ? data_.minPosBet : GetSystem<ILobbySystem>()->GetMinPosBet(playID);
  SendCommand<EnterTableCommand>(
      EnterTable{.playID = scene->sceneID, .minPosBet = bet, .area = LobbyEntryAreaEnum(data_.area), .lounge = lounge});
}

bool UILobbyGameEntry::IsAwaited() const { return isOnItsWay_ && GetSystem<IXZSystem>()->GetIsLastXZByType(module_); }

void UILobbyGameEntry::StartXZTheme() {
  isXZ_ = isOnItsWay_ = true;
  if (auto* jackpot = jackpotNode->GetBelow<UILobbyJackpot>()) ScaleTo(*jackpot->node, 0, kJackpotTime);
  nLabel4->SetActive(false);
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  downloads->CanClearRecord(true);
  downloads->StartXZTheme(module_, {.sprite = bg->sprite, .parent = nHotNode.Get(), .isBigUI = data_.bBig},
                          [self = Ref(this)](bool success, bool last) {
                            if (!self) return;
                            self->isOnItsWay_ = false;
                            self->ShowHotState();
                            if (!success) return;
                            self->isXZ_ = false;
                            if (last) self->EnterGame();
                          });
}

void UILobbyGameEntry::ShowLockTip(int level) {
  constexpr float kGrowTime = 0.5F, kShowTime = 1;
  BtnEntry->SetInteractable(false);
  const Ref<Node> tip = ResLoader::Allocate(*this)->Instantiate("UILobbyLockTip", gameEntry.Get());
  if (!tip) return BtnEntry->SetInteractable(true);
  if (Node* needed = tip->FindDeep("lNeedLv")) needed->Get<Text>()->SetText(std::to_string(level));
  tip->scale = {0, 0, 1};
  Sequence(*tip)
      ->Append(ScaleTo(*tip, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendInterval(kShowTime)
      ->Append(ScaleTo(*tip, 0, kGrowTime)->SetEase(Ease::InBack))
      ->OnComplete([this, tip] {
        BtnEntry->SetInteractable(true);
        tip->DestroyLater();
      });
}
