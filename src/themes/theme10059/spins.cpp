// The base game, and free games that go on as long as golden drums land.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10059/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10059 {

namespace {

constexpr int kDigits = 3;

UITheme_10059& ThemeOf(MachineView& view) { return static_cast<UITheme_10059&>(view); }

// Announces what the spin has won: drums grow for a bonus, and symbols move for free games.
Task<> AnnounceFeatures(MachineView& view) {
  const Ref<ISlotGameModel> slot = view.GetModel<ISlotGameModel>();
  if (slot->HasBonusGame) co_await ThemeOf(view).SwellDrums();
  if (slot->HasFreeGame)
    co_await ShowTriggerSymbols(view.Board(), {SymbolType::Bonus},
                                (*AbstractSlotLocalCfg::instance)["MG_scatter_enter"]);
}

class BaseSpins_10059 : public BaseSpins {
  // The board shakes when coins or drums land.
  void ReelLands(int reel, bool isQuickStop) override {
    constexpr float kShakeTime = 0.3F;
    BaseSpins::ReelLands(reel, isQuickStop);
    SlotGame& board = View().Board();
    for (int row = 0; row < board.RowCount; ++row) {
      const int symbol = board.gameResult.GetSymbolValue(reel, row);
      const auto drum = std::ranges::find(kDrumSymbols, symbol) - std::begin(kDrumSymbols);
      if (drum < std::ssize(kDrumSymbols) || symbol > kCoin) ShakePosition(*board.node, kShakeTime, {6, 6, 0});
      if (drum < std::ssize(kDrumSymbols))
        ThemeOf(View()).TheDrums().Throw(int(drum), board.GetCell(reel, row)->Position());
    }
  }
  Task<> BeforeWin(StepContext now) override {
    if (SlotModel().MainGame) co_await ThemeOf(View()).GrowWilds(SlotModel().MainGame->winPos, now.isReEnter);
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await AnnounceFeatures(View());
  }
};

class FreeSpins_10059 : public FreeSpins {
 public:
  FreeSpins_10059() {
    previewDelay = 2.5F;
    presentation = {
        .dialog = "UIFGDialog_10059",
        .back =
            Transition{.effect = "EffectZC_10059", .sound = "th10059_transition", .coverTime = 1, .exitTime = 1.36F},
        .music = "freegame",
        .begin = {"freegame_start"},
        .end = {"freegame_end"},
        .startDelay = 0.5F,
        .reopensOnReturn = false,
        .paysAtPress = true};
  }

 private:
  static constexpr int kLamps = 5;
  static constexpr float kRollTime = 0.6F;
  Element<Node> panel{*this, "FreePanel"}, drum{*this, "FgDrum"};
  Element<Text> FGDrumText{*this, "FGDrumText"}, FGWinText{*this, "FGWinText"},
      FGTotalHadSpinText{*this, "FGTotalHadSpinText"}, addedSpins{*this, "FGAddTime/Spins"};
  Element<Node> FGAddTime{*this, "FGAddTime"};
  Elements<Node> lamps{*this, "FGTimes{}", kLamps};

  void ShowLamps(int spins) {
    for (int i = 0; i < kLamps; ++i) lamps[i]->SetActive(i < spins);
  }
  void ShowSpins(const Slot2::TFreeGame& free) {
    ShowLamps(free.freeSpins);
    FGTotalHadSpinText->SetText(std::to_string(free.totalFreeSpins - free.freeSpins));
  }
  std::int64_t won_ = 0;  // the win that the screen shows
  void ShowWon(std::int64_t coins, float seconds) {
    Coins::ShowCoinAnimation(*FGWinText, std::exchange(won_, coins), coins, {}, EGoldShowType::Default_1, kDigits, -1,
                             seconds);
  }

  Task<> Enter(StepContext now) override {
    // A short amount, such as "12M".
    FGDrumText->SetText(Coins::TransGoldValue(GoldDrumPrize(), kDigits));
    if (const auto free = SlotModel().FreeGame) ShowSpins(*free), ShowWon(free->fgWin, 0);
    return FreeSpins::Enter(now);
  }
  Task<> Open(StepContext) override { co_return; }  // the golden drum has announced the free games
  void SpinStart() override {
    FreeSpins::SpinStart();
    if (const auto free = SlotModel().FreeGame) ShowLamps(free->freeSpins - 1);
  }

  // Golden drums on the reels add spins, and then pay one after the other.
  Task<> BeforeWin(StepContext now) override {
    const auto free = SlotModel().FreeGame;
    if (!free) co_return;
    ShowSpins(*free);
    if (!now.isReEnter && free->triggerFreeSpins > 0) co_await AddSpins(free->triggerFreeSpins);
    const std::vector<Ref<Node>> drums = Drums();
    if (!drums.empty() && !now.isReEnter)
      PunchScale(*lamps[0]->Parent(), {0.2F, 0.2F, 0}, 0.5F, 2), co_await WaitTimeAsync(0.5F);
    co_await ThemeOf(View()).GrowWilds(free->winPos, now.isReEnter);
    if (now.isReEnter) co_return;
    co_await BeatDrums(drums);
  }
  Task<> AddSpins(int spins) {
    constexpr float kShowTime = 2;
    addedSpins->SetText("+" + std::to_string(spins) + (spins == 1 ? " SPIN" : " SPINS"));
    FadeIn(*FGAddTime);
    co_await WaitTimeAsync(kShowTime);
    FadeOut(*FGAddTime);
  }
  Task<> More(int) override { co_return; }  // no dialog: `AddSpins` has already shown the added spins
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = FreeSpins::DialogOf(kind);
    if (kind == FeatureDialog::Collect) dialog.win = SlotModel().FeatureTotalWin(FeatureFreeGame);
    return dialog;
  }
  Task<> ShowFeature(StepContext now) override {
    if (!now.isReEnter) co_await AnnounceFeatures(View());
  }
  Task<> ShowWin(StepContext now) override {
    if (!now.isReEnter) swinging_ = StartRoutine(SwingDrums(Drums()));
    co_await FreeSpins::ShowWin(now);
    if (const auto free = SlotModel().FreeGame) ShowWon(free->fgWin, kRollTime);
  }
  std::vector<Ref<Node>> Drums() const {
    std::vector<Ref<Node>> drums;
    View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (at.SymbolId == kGoldDrum) drums.push_back(View().Board().GetCell(at.x, at.y));
    });
    return drums;
  }
  Task<> BeatDrums(std::vector<Ref<Node>> drums) {
    constexpr float kBeatTime = 0.25F, kStrikeTime = 0.35F;
    for (const Ref<Node>& each : drums) {
      drum->Get<Skeleton>()->Set(0, "plus1", false);
      PlayDrum();
      co_await WaitTimeAsync(kBeatTime);
      ThemeOf(View()).Strike(each->Position());
      PunchScale(*each, {0.25F, 0.25F, 0}, kStrikeTime, 2);
      co_await WaitTimeAsync(kStrikeTime);
    }
  }
  // Golden drums swing while the spin's win is shown.
  static Task<> SwingDrums(std::vector<Ref<Node>> drums) {
    constexpr float kSwingTime = 0.5F;
    while (!drums.empty()) {
      for (const Ref<Node>& each : drums)
        if (each) PunchScale(*each, {0.2F, 0.2F, 0}, kSwingTime, 2);
      co_await WaitTimeAsync(kSwingTime);
    }
  }
  // Golden drums are shown for as long as paylines, even if no payline has won.
  Task<> AfterLines(StepContext now) override {
    if (!now.isReEnter && !Drums().empty() && View().Board().GetWinLineCount() < 1)
      co_await WaitTimeAsync(lines.won - lines.none);
    StopRoutine(swinging_);
  }

  RoutineId swinging_;
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10059>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10059>(); }

}  // namespace Theme10059
