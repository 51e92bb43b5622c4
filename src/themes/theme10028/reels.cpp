// Base game and free games: red coins are copied to the other board, and framed cells turn wild.

#include "api/bets.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "protocol/Theme1028.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10028/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10028 {

namespace {

template <class Spins>
class FeastSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  UITheme_10028& Theme() const { return static_cast<UITheme_10028&>(this->View()); }

  // Plans for each board which reels turn longer. The lower board stops after the upper one.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr int kCoinsFrom = 4;
    const float seconds = this->Pause("MG_ting_scatter");
    AnticipationPlan all;
    // True if the upper board has won free games for both boards. The lower board then needs no anticipation for them.
    bool isSettled = false;
    for (int board = 0; board * kReels < int(reels.size()); ++board) {
      const auto first = reels.begin() + board * kReels;
      const Grid own(first, first + std::min(kReels, int(reels.end() - first)));
      const AnticipationRule rules[] = {
          {.counts = IsBasket,
           .from = 2,
           .to = 2,
           .reels = isSettled ? 0 : ~0U,
           .seconds = seconds,
           .animateDelay = kWithLight},
          {.counts = IsCoin, .from = kCoinsFrom, .to = kCoinsForRespin - 1, .seconds = seconds}};
      const AnticipationPlan plan = Anticipate(own, rules);
      all.rules = plan.rules;
      const float before = all.delay.empty() ? 0 : all.delay.back();
      for (const float delay : plan.delay) all.delay.push_back(before + delay);
      all.light.insert(all.light.end(), plan.light.begin(), plan.light.end());
      all.sound.insert(all.sound.end(), plan.sound.begin(), plan.sound.end());
      isSettled = BasketsOn(own, 0) >= kBasketsForFreeGames &&
                  std::ranges::any_of(
                      own, [](const std::vector<int>& reel) { return std::ranges::count(reel, kBlueBasket) != 0; });
    }
    return all;
  }
  // Each board has its own last reel.
  bool IsLast(int reel) const override { return reel % kReels + 1 == kReels; }
  bool CanReact(int reel) const override { return reel / kReels == landing_ / kReels; }
  std::string LandingSound(int rule) override {
    return this->View().WasQuickStopped() ? kSilent : rule == 0 ? "th10028_land" : "th10028_scatter";
  }
  std::string ReelSound(int) override { return this->View().WasQuickStopped() ? kSilent : ""; }
  std::string AnticipationSound(int) override { return "th10028_speed_up"; }
  int landing_ = 0;
  // If a basket and a coin land on the same reel, plays the coin's sound, too.
  void ReelLands(int reel, bool isQuickStop) override {
    landing_ = reel;
    Spins::ReelLands(reel, isQuickStop);
    const Grid& reels = this->View().Board().gameResult.FinalValues;
    if (isQuickStop && reel + 1 == int(reels.size())) return PlayStopSounds(reels);
    const auto& symbols = reels.at(std::size_t(reel));
    if (!isQuickStop && std::ranges::any_of(symbols, IsBasket) && std::ranges::any_of(symbols, IsCoin)) Play("scatter");
  }
  // After STOP, the last reel is heard for all reels, also for those that have landed before.
  static void PlayStopSounds(const Grid& reels) {
    const bool hasBasket = std::ranges::any_of(reels | std::views::join, IsBasket);
    const bool hasCoin = std::ranges::any_of(reels | std::views::join, IsCoin);
    if (hasBasket) Play("land");
    if (hasCoin) Play("scatter");
    if (!hasBasket && !hasCoin) SlotSound::Instance().PlayReelStop();
  }

  void SpinStart() override {
    Spins::SpinStart();
    Theme().RemoveTurkeys(Theme().Shown());
    Theme().frames->RemoveCorners();
  }

  // Copies all red coins to the same cells of the other board, at the same time.
  Task<> CopyCoins(bool isReEnter) {
    constexpr float kAimTime = 1 / 6.0F, kTravelTime = 0.5F, kCopyTime = 1;
    const Ref<SlotGame> board = &this->View().Board();
    const std::vector<Copy> copies = CopiesOf(board->gameResult.FinalValues);
    if (copies.empty()) co_return;
    for (const Copy& copy : copies) {
      if (isReEnter) {
        if (copy.lands) board->ReplaceSymbol(copy.to.x, copy.to.y, copy.symbol);
        continue;
      }
      const Node* const coin = board->GetCell(copy.from.x, copy.from.y);
      Node* const flying = coin->Copy(board->LineAnim()->Layer(UILineAnimType::KuangAfter).parent.Get());
      flying->SetActive(true);
      flying->SetPosition(coin->Position());
      Sequence(*flying)
          ->Append(ScaleTo(*flying, 1.2F, kAimTime))
          ->AppendCallback([] { Play("scatter_fly"); })
          ->Append(MoveTo(*flying, board->Reels[std::size_t(copy.to.x)]->GetCellPos(copy.to.y), kTravelTime))
          ->AppendCallback([flying, board, copy] {
            Play("scatter_hit");
            flying->DestroyLater();
            if (board && copy.lands) board->ReplaceSymbol(copy.to.x, copy.to.y, copy.symbol);
          });
    }
    if (isReEnter) co_return;
    co_await WaitTimeAsync(kAimTime + kTravelTime);
    // The coin's flight may end one frame later.
    co_await NextFrame();
    co_await WaitTimeAsync(kCopyTime - kAimTime - kTravelTime);
  }

  // Animates the symbols that trigger a feature, on each board that has enough of them.
  Task<> AnimateTriggers(bool (*counts)(int), int (*on)(const Grid&, int), int enough) {
    SlotGame& board = this->View().Board();
    // Removes the animations of the previous feature's trigger symbols.
    board.LineAnim()->ClearType(UILineAnimType::SymbolAfter2, true);
    Theme().frames->RestoreSymbolsFor([&] {
      ShowMoving(board, [&](const ResultSymbol& at) {
        return counts(at.SymbolId) && on(board.gameResult.FinalValues, at.x / kReels) >= enough;
      });
    });
    co_await ShowTriggerSymbols(board, {}, this->Pause("MG_scatter_enter"));
  }
  // Turns the wilds back into the symbols that they have replaced.
  Task<> AfterLines(StepContext now) override {
    Theme().frames->RestoreSymbols(now.isReEnter).Detach();
    co_return;
  }
};

class BaseSpins_10028 : public FeastSpins<BaseSpins> {
  void SpinStart() override {
    FeastSpins::SpinStart();
    Theme().ShowFrames(GetSystem<IBetSystem>()->GetCurBet(), true);
  }
  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    Theme().ShowSpinCount(FramesAt(SlotModel(), SlotModel().LastBet).spins);
    return BaseSpins::Result(now);
  }
  Task<> BeforeWin(StepContext now) override {
    co_await CopyCoins(now.isReEnter);
    const BetFrames own = FramesAt(SlotModel(), SlotModel().LastBet);
    if (own.spins == kSpinsToWild) {
      Theme().frames->Show(View().Board(), own.cells, !now.isReEnter);
      co_await Theme().frames->TurnWild(View().Board(), now.isReEnter);
    }
    Theme().ShowTurkeys();
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    if (SlotModel().HasFreeGame) co_await AnimateTriggers(IsBasket, BasketsOn, kBasketsForFreeGames);
    if (SlotModel().HasBonusGame) co_await AnimateTriggers(IsCoin, CoinsOn, kCoinsForRespin);
  }
};

class FreeSpins_10028 : public FeastSpins<FreeSpins> {
 public:
  FreeSpins_10028() {
    presentation = {
        .dialog = "UIFreeStartDialog_10028",
        .endDialog = "UIFreeEndDialog_10028",
        .boardTransition = kBoardTransition,
        .music = "freegame",
        .begin = {"freegame_star"},
        .end = {"freegame_end"},
        .fill =
            [this](Node& dialog) {
              dialog.FindDeep("Where")->Get<Text>()->SetText(HasOneBoard() ? "ON ONE BOARD" : "ON BOTH BOARDS");
            },
        .opensOnce = true,
        .bell = Bell::Always};
    presentation.musicDelay = presentation.startDelay = 1.5F;
  }

 private:
  msg::Sub<Slot2::TThanksGivingFreeGame> Message() const {
    return OwnMessage<Slot2::TThanksGivingFreeGame>(SlotModel().FreeGame);
  }
  bool HasOneBoard() const { return Message()->fgType == 1; }
  int BoardNumber() override { return HasOneBoard() ? FreeOne : FreeBoth; }

  // If only one board plays the free games, that board starts with the reels of the base game's upper board.
  msg::Sub<Slot2::TWheelInfo> FirstReels() override {
    const auto brought = FreeSpins::FirstReels();
    if (!brought || !HasOneBoard() || brought->reels.size() <= kReels) return brought;
    auto upper = msg::Clone(*brought);
    upper->reels.resize(kReels);
    return upper;
  }
  // Begins or continues the free games. If a respin came before them, its win is celebrated first.
  Task<> Enter(StepContext now) override {
    const bool begins = now.turn == TURN_SPIN_STATUS::Start;
    Theme().frames->RemoveCorners();
    if (begins)
      Theme().RemoveTurkeys(BoardNumber());
    else
      ShowFramesOn(View().BoardAt(BoardNumber()), false);
    if (begins && !now.isReEnter && now.from == E_FEATURE_GAME::FeatureBonusGame) {
      View().ShowBoard(BaseBoards);
      PlayMusic();
      co_await CelebrateBonus();
    }
    co_await FreeSpins::Enter(now);
    if (begins) ShowFramesOn(View().Board(), false);
  }
  // The machine's effect depends on the win of this free spin and its respin. The celebration counts the whole turn.
  Task<> CelebrateBonus() override {
    constexpr float kPause = 1;
    co_await WaitTimeAsync(kPause);
    if (SpinWin::Of(WinWithBonus()).IsBig()) co_await Theme().BigWinEffect();
    co_await ShowDisplay(SpinWin::OfTurn(), Display::AtOnce);
  }
  void ShowFramesOn(SlotGame& board, bool pops) { Theme().frames->Show(board, CellsOf(Message()->wildPos), pops); }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    AnticipationPlan plan = FeastSpins::PlanAnticipation(reels);
    if (SlotModel().AwardPreview()) plan = {.delay = {}, .light = {}, .sound = plan.sound};
    return plan;
  }
  bool AllowsQuickStop() const override {
    return FeastSpins::AllowsQuickStop() && !(View().Board().InSpin && SlotModel().AwardPreview());
  }
  // If only one board plays, removes the other board's reels, which the server may also send.
  void LandAll(StepContext now) override {
    if (const auto& wheel = SlotModel().FreeGame->wheel; wheel && HasOneBoard() && wheel->reels.size() > kReels)
      wheel->reels.resize(kReels);
    FeastSpins::LandAll(now);
  }
  Task<> BeforeWin(StepContext now) override {
    co_await CopyCoins(now.isReEnter);
    ShowFramesOn(View().Board(), !now.isReEnter);
    co_await Theme().frames->TurnWild(View().Board(), now.isReEnter);
    Theme().ShowTurkeys();
  }
  Task<> AfterLines(StepContext now) override {
    ShowFramesOn(View().Board(), false);
    return FeastSpins::AfterLines(now);
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await AnimateTriggers(IsCoin, CoinsOn, kCoinsForRespin);
  }
  Task<> Close(StepContext now) override {
    if (now.from == E_FEATURE_GAME::FeatureBonusGame) co_await CelebrateBonus();
    Theme().frames->Show(View().Board(), {});  // the last dialog opens over reels without frames
    co_await FeastSpins::Close(now);
    Theme().ShowFrames(SlotModel().LastBet, false);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10028>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10028>(); }

}  // namespace Theme10028
