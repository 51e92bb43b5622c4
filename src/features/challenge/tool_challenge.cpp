#include "features/challenge/tool_challenge.h"

#include "api/challenge.h"
#include "api/lobby.h"
#include "api/machine_events.h"
#include "base/texts.h"
#include "engine/draw/art.h"
#include "engine/frame.h"
#include "engine/ui/markup.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "ui/widgets/time_left_update.h"

void ChallengeTips::Fill(int tokens) {
  using namespace Define::Challenge;
  BLevelSystem& game = BLevelSystem::Instance();
  Words->SetText(FormatText("You have {0} {1} for {2}!", tokens, game.GetTips(TokenTip), game.GetTips(GameTip)));
}

void ChallengeTips::FillWithGame() {
  Words->SetText(FormatText("It's time to play {0}!", BLevelSystem::Instance().GetTips(Define::Challenge::GameTip)));
}

void ToolChallenge::InitUI() {
  spIcon->SetSprite(
      SpriteAtlasManager::Instance().GetSprite("ABButtonModuleRight", GetSystem<IBLevelSystem>()->GetIconPath()));
  Token->SetSprite(BLevelSkin::Of(StandInSprite("🏅")));
  ChangeState(GetSystem<ILobbySystem>()->GetIsLock(type));
  ShowProgress();
  ShowSpeed();
  ShowTime();
}
void ToolChallenge::OnListenButton() {
  btn_play->Click([] { GameApp::Interface().GetSystem<IBLevelSystem>()->OpenGame(); });
}
// Shows the time until the period's end. Afterwards, the time is hidden until the server has sent the next period.
void ToolChallenge::ShowTime() {
  const BLevelSystem& game = BLevelSystem::Instance();
  const bool isOn = game.PeriodEnd() > 0 && !game.IsOver();
  lLeft->Show(isOn);
  if (isOn)
    lLeft->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        game.PeriodEnd(), [this](const std::string& left, std::chrono::seconds) { lLeft->SetText(left); },
        [this] { ShowTime(); });
}

void ToolChallenge::ChangeState(bool locked) {
  ThemeToolItem::ChangeState(locked);
  if (Bar->ActiveSelf() != locked) return;
  Bar->SetActive(!locked);
  // Without its bar, the button is less high, so that no gap is left in the column of buttons.
  node->SetHeight(node->Size().y + (locked ? -1 : 1) * Bar->Size().y);
}

void ToolChallenge::ShowProgress() {
  const BLevelModel& data = BLevelModel::Instance();
  btn_play->Show(data.UpLimitNum > 0 && data.CurNum >= data.UpLimitNum);
  lCurPoint->SetText(Tagged(FormatText("<color=#FFEA00>{0}/</color>{1}", data.CurNum, data.UpLimitNum)));
}
void ToolChallenge::ShowSpeed() {
  const float speed = BLevelModel::Instance().ChallengeSpeed, shown = speed >= 1 ? 0 : speed;
  Progress->SetFill(shown);
  ProTxt->SetText(std::to_string(std::lround(shown * 100)) + "%");
}

void ToolChallenge::OnListenEvent() {
  Listen<ChallengeSpinChallengeEvent>([this](const ChallengeSpinChallengeEvent& event) {
    ShowProgress();
    // If `wasteType` is 1, no animation follows, so the bar is updated here.
    if (event.msg->wasteType == 1) ShowSpeed();
  });
  Listen<HandleSpinFinishEvent>([this](const HandleSpinFinishEvent&) {
    if (node->Active()) GetSystem<IBLevelSystem>()->CountSpin();
  });
  Listen<BLevelGameChangeEvent>([this](const BLevelGameChangeEvent&) {
    InitUI();
    CheckXZModule();  // each game has its own module
  });
  // This event comes at the start of each period, even if the game stays the same.
  Listen<ChallengePassReset>([this](const ChallengePassReset&) { InitUI(); });
}

void ToolChallenge::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  ThemeToolItem::PlayFlyAnim(std::move(callback), delayTime);
  if (auto* const tip = IsLocked() ? nullptr : CreateToolTips<ChallengeTips>("ChallengeTips")) {
    tip->Fill(BLevelModel::Instance().CurNum);
    tip->Show();
  }
  constexpr double kFillDelay = 1.1;
  constexpr float kFillTime = 0.8F;
  ::After(*this, kFillDelay, [this] {
    FillTo(*Progress, std::min(1.F, BLevelModel::Instance().ChallengeSpeed), kFillTime)->OnComplete([this] {
      ShowSpeed();
      const BLevelModel& data = BLevelModel::Instance();
      if (IsLocked() || data.ChallengeSpeed < 1 || data.CurNum < data.UpLimitNum) return;
      if (auto* const tip = CreateToolTips<ChallengeTips>("ChallengeTips")) {
        tip->FillWithGame();
        tip->Show();
      }
    });
  });
}
