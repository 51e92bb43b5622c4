#include "slot/bars/top_menu.h"

#include "api/machine.h"
#include "api/panels/game.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/slot.h"
#include "engine/time.h"
#include "slot/events/bars.h"
#include "slot/events/board.h"
#include "slot/systems/turn.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"

void UITop_Menu::OnInit() {
  constexpr int kSimulator = 1;
  AbstractMonoController::OnInit();
  if (GetModel<IQuestModel>()->IsInQuest())
    for (Element<Node>* const label : {&disPlay, &noDisPlay})
      (*label)->GetBelow<Text>(Inactive::Include)->SetText("Back To Journey");
  SetExitDisplay(IsBetweenTurns());
  if (ISDKSystem::GetSDKPlayType() == kSimulator) {
    Service->Show(false);
    Email->Show(true);
  }
  list->SetActive(false);
  CloseMenu->Show(false);
}

bool UITop_Menu::IsBetweenTurns() {
  const GameApp& game = GameApp::Interface();
  return game.GetSystem<ISlotGameSystem>()->BettingDisplayStatus == BettingDisplayStatus::Empty &&
         !game.GetModel<ISlotGameModel>()->IsAutoSpin();
}

void UITop_Menu::OnListenButton() {
  const auto entry = [this](Element<Button>& button, std::function<void()> action) {
    button->Click([this, action = std::move(action)] {
      SetOpen(false);
      action();
    });
  };
  entry(CloseMenu, [] {});
  entry(Setting, [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UISet); });
  entry(Rule, [this] { SendCommand<OpenTableRuleCommand>(); });
  entry(Service, [this] { GetSystem<ISDKSystem>()->ShowService(); });
  entry(Email, [] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIEmail); });
  Exit->Click([this] {
    Exit->SetInteractable(false);
    if (std::exchange(GetModel<IQuestModel>()->IsRookieGuide, false))
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::QuestRookie_ThemeExit);
    GetSystem<IMachineSystem>()->ReqLeaveTable(false);
  });
}

// Lets the player leave only between spins.
void UITop_Menu::OnListenEvent() {
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { SetExitDisplay(false); });
  Listen<BottomSpinResultEvent>([this](const BottomSpinResultEvent& event) {
    if (event.State == int(BettingDisplayStatus::Empty) && !GetModel<ISlotGameModel>()->IsAutoSpin())
      SetExitDisplay(true);
  });
  Listen<AutoSpinChangeEvent>([this](const AutoSpinChangeEvent& event) {
    if (!event.IsStart && event.BettingDisplayStatus == BettingDisplayStatus::Empty) SetExitDisplay(true);
  });
}

void UITop_Menu::SetExitDisplay(bool canLeave) {
  const bool isFeature = GetSystem<ISceneSystem>()->IsInFeatureTheme();
  const bool canExit = canLeave && !isFeature;
  Exit->SetInteractable(canExit);
  disPlay->SetActive(canExit);
  noDisPlay->SetActive(!canExit);
  if (isFeature) Rule->SetInteractable(false);
}

void UITop_Menu::SetOpen(bool open) {
  constexpr float kFadeTime = 0.15F;
  isOpen_ = open;
  CloseMenu->Show(open);
  if (open)
    Unfold(*list);
  else
    FadeOut(*list, kFadeTime);
  StartRoutine(ShowSelectAnim(open));
}

Task<> UITop_Menu::ShowSelectAnim(bool open) {
  root->SetBool("Click", true);
  root->SetBool("Open", open);
  co_await Seconds(0.5);
  root->SetBool("Click", false);
}
