// The button that opens the journey ("quest"): a tour of islands, on which missions bring stars.

#include "api/connection.h"
#include "api/constants.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/server_clock.h"
#include "api/service_locator.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/frame.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_system.h"
#include "protocol/PlatData/independent.msg.h"
#include "ui/feature_registry.h"

using Id = LobbyButton::Id;
using Define::C_Common::RankType;
namespace Click = Define::C_Report::ClickAction;

namespace {

constexpr int kMillis = 1000;

// Unix time in seconds; 0 until the ranking's first reply
std::int64_t RankingEnds() { return Model<IRankModel>()->GetRankEndTime(int(RankType::QuestRank)) / kMillis; }
bool IsSettling() { return RankingEnds() > 0 && RankingEnds() < System<IServerClock>()->GetServerTime(); }

void Open(const Node* pressed) {
  if (IsSettling()) return System<ILobbySystem>()->ShowBubble(Id::None, pressed, "Quest ended,\nnow settling.");
  const Ref<IQuestSystem> quest = System<IQuestSystem>();
  System<IReportSystem>()->ReportClickAction(quest->CheckIsNew()                  ? Click::QuestRookie_NormalIn
                                             : System<ISceneSystem>()->IsInGame() ? Click::ClickQuestThemeBtn
                                                                                  : Click::QuestThemePopBtn);
  quest->OpenQuestChapter();
}

void ShowTime(UILobbyButton& button) {
  const auto indep = Model<IPlatModel>()->Section<PlatEvent::UserIndepInfo>();
  if (System<IQuestSystem>()->CheckIsNew() && indep) {
    if (System<ILobbySystem>()->GetIsLock(Id::NewQuestRookie) || indep->newQuestDeadline < 1) return;
    return button.CountDown(indep->newQuestDeadline / kMillis + 1, [&button] {
      button.LoadIcon(System<IQuestSystem>()->GetIconPath());
      Journey().FinishedRookieIsland(true);
      button.GetNet<IPlatNet>()->ReqAdvertisement();
      After(button, 1, [&button] { ShowTime(button); });
    });
  }
  if (IsSettling()) return button.ShowTime("Settling");
  button.CountDown(
      RankingEnds(), [&button] { button.GetNet<IPlatNet>()->ReqGetRankList(RankType::QuestRank, 0); }, false);
}

void Dress(UILobbyButton& button) {
  button.LoadIcon(System<IQuestSystem>()->GetIconPath());
  button.Listen<RspGetRankListEvent>([&button](const RspGetRankListEvent&) { ShowTime(button); });
  // Requests the ranking after a reconnect, if its first reply was lost.
  button.Listen<RspGetPlatInfoEvent>([&button](const RspGetPlatInfoEvent&) {
    if (RankingEnds() == 0) button.GetNet<IPlatNet>()->ReqGetRankList(RankType::QuestRank, 0);
  });
  button.Listen<NewIslandAwardEvent>([&button](const NewIslandAwardEvent&) { ShowTime(button); });
  button.Listen<RspNotifyQuestRookieEndEvent>([&button](const RspNotifyQuestRookieEndEvent&) {
    button.LoadIcon(std::to_string(int(Id::Quest)));
    Journey().FinishedRookieIsland(true);
    ShowTime(button);
  });
  ShowTime(button);
}

// Number for the button's badge: unclaimed rewards of the pass, and unopened packs of stamps. New players have neither.
int Waiting() {
  return System<IQuestSystem>()->CheckIsNew() ? 0 : JourneyGuide().UnclaimedInPass() + JourneyGuide().UnopenedCases();
}

int Level() { return Model<ILevelModel>()->GetModuleLimitLv(Id::Journey); }

}  // namespace

void AddQuestButton(FeatureRegistry& registry) {
  registry.Button(
      {.id = Id::Quest, .name = "Quest", .badgeCount = Waiting, .open = Open, .level = Level, .decorate = Dress});
  registry.Button({.id = Id::NewQuestRookie, .level = Level});
}
