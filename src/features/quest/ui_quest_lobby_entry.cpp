#include "features/quest/ui_quest_lobby_entry.h"

#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/report.h"
#include "features/quest/quest_system.h"
#include "ui/coins/coins.h"

void UIQuestLobbyEntry::OnListenButton() {
  constexpr int kDigits = 9;
  constexpr std::int64_t kPart = 3;  // the shown part of the ranking's pool, in percent
  jp->SetText(Coins::TransGoldValue(JourneyGuide().GetQuestEntryRankCoin() * kPart / 100, kDigits));
  BtnMask->Click([this] {
    GetSystem<ILobbySystem>()->OpenChecked(Define::C_UILobby::LobbyBtnIDEnum::Quest, node, [] {
      GameApp::Interface().GetSystem<IReportSystem>()->ReportClickAction(
          Define::C_Report::ClickAction::ClickQuestPublicizeBtn);
      JourneyGuide().OpenQuestChapter();
    });
  });
}
