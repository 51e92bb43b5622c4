// Respins with sticky wilds, won by wilds on the reels 2 to 5. Only the last respin pays.

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10002/jackpot_strip.h"
#include "themes/theme10002/skills.h"
#include "themes/theme10002/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10002 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

// Returns the index of the jackpot whose symbol is on the board; -1: none.
int JackpotOn(const Grid& board) {
  for (const std::vector<int>& reel : board)
    for (const int symbol : reel)
      if (IsJackpotWild(symbol)) return symbol - kFirstJackpotWild;
  return -1;
}

class Respins : public MachineState {
 public:
  void PlayOn(SlotGame& board) {
    board_ = &board;
    wilds_.emplace(board);
    board.onReelStop = [this](int reel) {
      for (int row = 0; row < board_->RowCount; ++row)
        board_->Reels[std::size_t(reel)]->RowAt(row)->Get<Image>()->color = {};
      Sound().PlayReelStop(wilds_->Land(reel) > 0 ? "th10002_wild_add" : "");
    };
  }

 private:
  static constexpr float kHalfTransitionTime = 0.9F, kReturnDelay = 3;

  Element<Text> title{*this, "Respin"};
  Element<Node> firstRests{*this, "FirstReelRests"};
  SavedProgress<> seen{"ReSpinIndex"};
  Ref<SlotGame> board_;
  std::optional<StickyWilds> wilds_;
  std::vector<Grid> boards_, numbers_;  // the board after each respin, and the multipliers of its wilds

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto game = SlotModel().BonusGame;
    const auto own = BonusGame();
    boards_ = GridsOf(own->themeRespin), numbers_ = GridsOf(own->multiWildGrid);
    for (std::size_t i = 0; i < std::min(JackpotsBefore(seen.Get()), game->jpWin.size()); ++i)
      TurnTotal::AddPart(game->jpWin[i]->jpWin, true, 0);  // adds a jackpot that the player collected before re-entry
    Sound().StopAllLoopMusic();
    const bool begins = seen.Get() == 0;
    if (begins) co_await Announce(now.isReEnter);
    ShowReels(*board_,
              seen.Get() > 0 ? own->themeRespin[std::size_t(seen.Get() - 1)]->wheel : SlotModel().MainGame->wheel);
    View().ShowBoard(RespinBoard);
    wilds_->Set(WildsAfter(seen.Get()));
    ShowCount(seen.Get());
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    if (!begins) PlayMusic();
    co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
    co_await WaitTimeAsync(begins ? kHalfTransitionTime : kReturnDelay);
    // seconds until the reels get their result; more in the first spin after re-entry
    for (float turnTime = begins ? 1 : 1.5F; seen.Get() < int(boards_.size()); turnTime = 1)
      co_await Spin(*own, turnTime);
    co_await Pay();
    co_await Collected(FeatureBonusGame);
    wilds_->Clear();
    board_->ForgetWins();
    firstRests->SetActive(false);
    ShowOnBaseBoard(*own);
    View().ContinueTurn(now.isReEnter);
  }

  // Shows the last respin and its paylines on the base game's board, because it has paid the turn's win.
  void ShowOnBaseBoard(const Slot2::THoodBonusGame& game) {
    if (game.themeRespin.empty()) return;
    SlotGame& base = View().BoardAt(BaseBoard);
    base.ForgetWins();
    ShowReels(base, game.themeRespin.back()->wheel);
    static_cast<UITheme_10002&>(View()).respinWilds->Set(WildsAfter(int(boards_.size())));
    base.SetLocalWinLine(game.winLines);
    base.SplashChangeState(SplashType::Line, true);
    base.ResumeShowServerLine(false, true);
  }

  // Shows the dialog for the respins. Their music begins shortly before the transition.
  Task<> Announce(bool isReEnter) {
    constexpr float kShowTime = 3.2F, kPlayTime = 3;
    co_await SlotGame::AfterEntryPopUps();  // waits for the machine to load, and for its first pop-ups
    if (isReEnter) co_await ShowTriggerWilds(View().Board());
    Sound().PlaySound("th10002_WOLF_RESPIN");
    After(*this, kPlayTime, PlayMusic);
    co_await ShowDialog({.panel = "UIReDialog_10002",
                         .hasButton = false,
                         .autoCloseDelay = kShowTime,
                         .continueDelay = 0,
                         .boardTransition = Transition{.effect = "Transition_10002",
                                                       .sound = "th10002_reel_lock",
                                                       .coverTime = kHalfTransitionTime,
                                                       .exitTime = kHalfTransitionTime},
                         .fill = [count = boards_.size()](const Node& dialog) {
                           dialog.FindDeep("Game")->Get<Text>()->SetText(std::to_string(count) + " RESPINS");
                         }});
  }
  static void PlayMusic() { Sound().DealMusic_EnterBonusGame("th10002_base_bgm"); }

  void ShowCount(int respin) {
    title->SetText("RESPIN " + std::to_string(std::clamp(respin, 1, std::max(int(boards_.size()), 1))) + " / " +
                   std::to_string(boards_.size()));
  }

  std::map<Cell, StickyWild> WildsAfter(int respins) const {
    std::map<Cell, StickyWild> wilds;
    const Grid grid =
        respins > 0 && std::size_t(respins) <= numbers_.size() ? numbers_[std::size_t(respins - 1)] : Grid();
    for (int x = 0; x < int(grid.size()); ++x)
      for (int y = 0; y < int(grid[std::size_t(x)].size()); ++y)
        if (const int number = grid[std::size_t(x)][std::size_t(y)]; number > 0)
          wilds[{x, y}] = IsJackpotWild(number) ? StickyWild{number} : StickyWild{kWild, number};
    if (respins > 0 || !SlotModel().MainGame) return wilds;
    const auto& reels = SlotModel().MainGame->wheel->reels;
    for (int x = 0; x < int(reels.size()); ++x)
      for (int y = 0; y < int(reels[std::size_t(x)]->symbols.size()); ++y)
        if (reels[std::size_t(x)]->symbols[std::size_t(y)] == kWild) wilds[{x, y}] = {kWild};
    return wilds;
  }

  // Plays one respin. A jackpot that lands is paid before the next respin.
  Task<> Spin(const Slot2::THoodBonusGame& game, float turnTime) {
    constexpr float kPauseBetweenSpins = 1, kFrames = 12;
    const int respin = seen.Get(), last = int(boards_.size()) - 1;
    const bool isFirstAtRest = respin > 0 && respin < last;
    ShowCount(respin + 1);
    firstRests->SetActive(isFirstAtRest);
    const auto starts = board_->GetStartSpinConfig([&](int reel) {
      ReelStartCfg cfg = GetSystem<ISlotGameSystem>()->GetCommonReelStartCfg(reel, board_->SymbolSize);
      cfg.locked = reel == 0 && isFirstAtRest;
      return cfg;
    });
    const auto& wheels = *game.themeRespin[std::size_t(respin)];
    CommonSpinResult result{.Wheel = wheels.wheel, .UpWheel = wheels.upWheel, .DownWheel = wheels.downWheel};
    if (respin == last) result.AddWinLinesPos(game.winLines, board_->GetLineWinConfigs(), 0);
    const auto stops = board_->GetStopSpinConfig([&](int reel) {
      return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(reel, board_->SymbolSize, 0, kFrames);
    });
    co_await SpinSideBoard(*board_, std::move(result), starts, stops, turnTime);
    if (std::size_t(respin) < numbers_.size()) wilds_->Set(WildsAfter(respin + 1));
    if (const int jackpot = JackpotOn(boards_.at(std::size_t(respin))); jackpot >= 0)
      co_await PayJackpot(jackpot, respin);
    seen.Set(respin + 1);
    if (respin < last) co_await WaitTimeAsync(kPauseBetweenSpins);
  }

  std::size_t JackpotsBefore(int respin) const {
    return std::size_t(std::ranges::count_if(boards_ | std::views::take(respin),
                                             [](const Grid& board) { return JackpotOn(board) >= 0; }));
  }
  Task<> PayJackpot(int jackpot, int respin) {
    constexpr float kJumpTime = 2;
    const auto won = SlotModel().BonusGame->jpWin;
    const std::size_t before = JackpotsBefore(respin);
    if (before >= won.size()) co_return;
    Sound().PlaySound("th10002_symbol_jp");
    for (const auto& [at, wild] : wilds_->All())
      if (Node* const held = wild.symbol == kFirstJackpotWild + jackpot ? wilds_->At(at) : nullptr)
        PunchScale(*held, {0.4F, 0.4F, 0}, kJumpTime, 4);
    co_await WaitTimeAsync(kJumpTime);
    co_await RollToJackpot(jackpot, static_cast<UITheme_10002&>(View()).jackpots->InBonus());
    co_await ShowJackpot(won[before]);
    TurnTotal::AddPart(won[before]->jpWin);
    PlayMusic();
  }

  Task<> Pay() {
    constexpr float kUnlockTime = 1.2F;
    Sound().StopAllLoopMusic();
    Sound().PlaySound("th10002_collect_unlock");
    co_await WaitTimeAsync(kUnlockTime);
    TurnTotal::AddRemaining();
    Sound().PlaySound("th10002_reel_unlock");
    Sound().PlaySound("th10002_congratulation");
  }
};

}  // namespace

MachineState* AddRespins(Node& on, SlotGame& board) {
  auto* const respins = on.Add<Respins>();
  respins->PlayOn(board);
  return respins;
}

}  // namespace Theme10002
