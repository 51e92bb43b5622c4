#include "themes/theme10024/ui_theme.h"

#include "protocol/Theme1024.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "slot/social/seat_game.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10024 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10024_" + sound); }

void UITheme_10024::OnInit() {
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  meters = metersNode->Add<Meters>();
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  medusa_.emplace(host.Get());
  MachineView::OnInit();
  respin = AddRespin(*node);
  CycleTips(*tips);
  node->Add<SeatGame>()->Init({.machine = kMachine,
                               .symbol = kTicket,
                               .fewest = 3,
                               .gather = "th10024_land_mix",
                               .fly = "th10024_land_fly",
                               .hit = "th10024_land_hit",
                               .begins = "th10024_social_common",
                               .ends = "th10024_social_feature_end",
                               .opens = 3.1F,
                               .displayTime = 3.1F,
                               .tipSound = "th10024_social_common",
                               .play = ShowBallGame,
                               .close = CloseBallGame,
                               .curtain = Transition{.effect = "UITransEffect_10024",
                                                     .sound = "th10024_social_feature_transition",
                                                     .coverTime = 1.7F,
                                                     .exitTime = 1.5F,
                                                     .level = UILevel::SocialEffectUI}});
  hostButton->Click([this] {
    if (!medusa_->IsIdle()) return;
    Play("snake_click");
    medusa_->Play("play");
  });
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) {
    const auto own = OwnMessage<Slot2::TMedusaThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
    const auto& free = GetModel<ISlotGameModel>()->FreeGame;
    // The bag, a meter above the reels, stays full during free games.
    const bool isFree = free && free->totalFreeSpins > 0;
    meters->Show(Meters::Bag, isFree ? Meters::kFull : *own->leftLv);
    meters->Show(Meters::Hat, own->rightLv);
  });
}

std::vector<Ref<SlotGame>> UITheme_10024::MakeBoards() {
  constexpr int kStrips[] = {1001, 1011, 1100};
  constexpr BoardSetup kBoards[] = {{.isCells = true}, {.isCells = true}, {.isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf(kMachine, id, id == kTicket ? SymbolType::BGScatter : SymbolType::Normal, id));
  symbols.push_back(SymbolOf(kMachine, kWild, SymbolType::Wild, kWild));
  symbols.push_back(SymbolOf(kMachine, kSnake, SymbolType::Scatter, kSnake));
  for (int id = kFirstJackpot; id < kFirstJackpot + kJackpots; ++id)
    symbols.push_back(SymbolOf(kMachine, id, SymbolType::Bonus, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (std::size_t i = 0; i < boards.size(); ++i) {
    SlotGame& board = *boards[i];
    SetSymbolFactory(board, [](int id) { return SymbolOf(kMachine, id, SymbolType::Bonus, kCoin); });
    auto* const cells = board.node->Add<CellBoard>();
    cells->Lay(board, kReels, kRows, {float(board.SymbolSize), float(board.SymbolSize)});
    cells_.push_back(cells);
    LoadReels(board, kStrips[i], kStrips[i]);
    if (i == RespinBoard) {
      cells->Dim();
      continue;
    }
    if (i == FreeBoard) {
      Grid snake(kReels, std::vector<int>(kRows));
      snake[std::size_t(kCentre.x)][std::size_t(kCentre.y)] = kSnake;
      cells->Show(snake);  // a snake stays in the middle during all free games
    }
    board.mIsNeedSendCommond = board.bShowFirstStop = true;
    // Removes the callback that would keep landed coins in their cells. On these boards, coins don't stay.
    board.onReelStop = nullptr;
  }
  return boards;
}

MachineState* UITheme_10024::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? respin.Get() : nullptr;
}

void UITheme_10024::OnBoardShown(int board) {
  for (const Element<Node>* const other : {&metersNode, &tipsPlate, &seatBoard})
    (*other)->SetActive(board != RespinBoard);
  // In free games, a snake stays in the middle cell, so this cell doesn't turn.
  InitStartCfgEvent starts;
  if (board == FreeBoard)
    starts.slotStartSpins = Board().GetStartSpinConfig([this](int reel) {
      ReelStartCfg cfg = GetSystem<ISlotGameSystem>()->GetCommonReelStartCfg(reel, Board().SymbolSize);
      cfg.locked = reel == Board().OnReel(kCentre).x;
      return cfg;
    });
  GetArchitecture().SendEvent(std::move(starts));
}

void UITheme_10024::LightReel(int, int, bool isOn) { centreLight->SetActive(isOn); }

// --- Shows ---

void UITheme_10024::PreviewEffect() {
  constexpr float kShowTime = 4.467F;
  Play("scatter_transition");
  medusa_->Play("play2");
  StartRoutine(ShowEffectFor(*preview, kShowTime));
}

Task<> UITheme_10024::BigWinEffect() {
  constexpr float kShowTime = 3;
  SlotSound::Instance().DealMusic_MuteLoopMusic();  // mutes the music until the big-win celebration is over
  Play("reward_transition");
  medusa_->Play("play2");
  ShowEffectFor(*bigPrize, kShowTime).Detach();
  co_await WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

Task<> UITheme_10024::ShowTaken(Ref<Node> coin, msg::Sub<Slot2::TJpWin> jackpot, float joins) {
  if (jackpot) {
    constexpr float kBeatTime = 1.1F, kPause = 0.3F;
    RingForJackpot();
    if (coin) PunchScale(*coin, {0.2F, 0.2F, 0}, kBeatTime, 4);
    co_await jackpots->HighlightJackpot(jackpot->jpId);
    co_await ShowJackpot(jackpot);
    co_await WaitTimeAsync(kPause);
  }
  if (coin) PunchScale(*coin, {0.3F, 0.3F, 0}, 0.3F, 1);
  co_await WaitTimeAsync(joins);
  Play("coin_cellection");
  if (const Node* const total = TotalOfBar()) LightUp(*total);
}

}  // namespace Theme10024
