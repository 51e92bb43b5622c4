#include "slot/machine/hold_spins.h"

#include "engine/frame.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/machine/board_walk.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/spins_left.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

Task<> HoldSpins::Enter(StepContext now) {
  std::vector<Grid> boards = UntilFull(Boards());
  if (boards.empty()) throw std::runtime_error("a hold-and-spin without a board");
  boards_ = std::move(boards);
  const bool reopensOnReturn = now.isReEnter && presentation.reopensOnReturn && !hasBegun_.Get();
  if (reopensOnReturn) {
    co_await SlotGame::AfterEntryPopUps();  // the loading screen mutes all sounds until then
    SlotSound::Instance().PlayCommonBell();
  }
  if (!now.isReEnter || reopensOnReturn) co_await Open();
  hasBegun_.Set(true);
  Begin(now);
  // After re-entry, pop-ups may cover the machine.
  co_await SlotGame::AfterEntryPopUps();
  if (!now.isReEnter || reopensOnReturn || presentation.delaysReturn) co_await SkippableWait(presentation.startDelay);
  co_await Ready(place_.Get());
  co_await PlayBoards(*cells, boards_, place_, presentation.pace, [this](int shown) { return Ready(shown); });
  co_await Pay();
  SlotSound::Instance().StopAllLoopMusic();
  co_await End();
  cells->Release();
  View().ContinueTurn(now.isReEnter);
}

void HoldSpins::Begin(StepContext now) {
  View().ShowBoard(presentation.board);
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  const auto play = [this] {
    if (!presentation.music.empty()) SlotSound::Instance().DealMusic_EnterBonusGame(View().SoundOf(presentation.music));
  };
  presentation.musicDelay > 0 && !now.isReEnter ? void(::After(*this, presentation.musicDelay, play)) : play();
  cells->onLanded = [this](Cell at, int symbol, Node& held) { Landed(at, symbol, held); };
  cells->onEmpty = [](Cell) { SlotSound::Instance().PlayReelStopWithInterval(""); };
  cells->Show(boards_.at(std::size_t(place_.Get())));
  ShowSpins(SpinsLeft(boards_, place_.Get(), presentation.rules));
  respins->SetActive(!IsOver(place_.Get()));  // hidden if no spin is left
}

void HoldSpins::Landed(Cell, int, Node&) {
  constexpr float kSoundInterval = 0.1F;
  if (!presentation.lands.empty())
    SlotSound::Instance().PlaySoundWithInterval(View().SoundOf(presentation.lands), kSoundInterval);
  if (presentation.rules.landed != HoldRules::Refills || IsOver(place_.Get())) return;
  const std::string before = textRespins->GetText();
  ShowSpins(presentation.rules.spins);
  if (textRespins->GetText() != before) PunchScale(*respins, {0.15F, 0.15F, 0}, 0.4F, 1);
}

Task<> HoldSpins::Ready(int shown) {
  ResetSkip();
  const int left = SpinsLeft(boards_, shown, presentation.rules);
  ShowSpins(left);
  respins->SetActive(!IsOver(shown));
  co_await SkippableWait(IsOver(shown) ? presentation.ends : presentation.pauseTime);
  if (!IsOver(shown)) ShowSpins(left - 1);  // the next spin begins now
}

Task<> HoldSpins::End() {
  TurnTotal::AddRemaining();
  FeatureDialog collect = presentation.collect;
  collect.kind = FeatureDialog::Collect, collect.win = SlotModel().BonusGame->bonusWin;
  co_await ShowDialog(std::move(collect));
  co_await Collected(FeatureBonusGame);
}

void HoldSpins::ShowSpins(int left) { Say(SpinsLeftWords(left)); }
void HoldSpins::Say(const std::string& words) {
  respins->SetActive(true);
  textRespins->SetText(words);
}

bool HoldSpins::FrameLast(Node& frame) {
  const bool isLast = cells->OpenCells() == 1;
  const Grid& board = boards_.at(std::size_t(place_.Get()));
  for (int x = 0; isLast && x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y)
      if (!cells->Held().At({x, y})) frame.SetPosition(cells->PlaceOf({x, y}));
  frame.SetActive(isLast);
  return isLast;
}
