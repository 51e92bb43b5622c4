// The base game, and free games, in which each full bucket adds a feature.

#include "engine/frame.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/events/board.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10010/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using namespace Buckets;
using DelayManager::WaitTimeAsync;

namespace Theme10010 {

namespace {

UITheme_10010& ThemeOf(MachineView& view) { return static_cast<UITheme_10010&>(view); }

class BaseSpins_10010 : public BaseSpins {
 public:
  BaseSpins_10010() { previewDelay = 0; }

 private:
  int landingReel_ = 0;  // index of the reel that lands now; each reel has its own sound

  void SpinStart() override {
    BaseSpins::SpinStart();
    ThemeOf(View()).RemoveGreeter();
  }
  // Coins have a landing sound, but no reel turns longer for them.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr int kNeverReached = 99;
    const AnticipationRule rules[] = {{.counts = IsCoin, .from = kNeverReached}};
    return Anticipate(reels, rules);
  }
  void ReelLands(int reel, bool isQuickStop) override {
    landingReel_ = isQuickStop ? kReels - 1 : reel;
    BaseSpins::ReelLands(reel, isQuickStop);
  }
  std::string ReelSound(int) override { return "th10010_reel_stop"; }
  std::string LandingSound(int) override { return "th10010_basegame_coin" + std::to_string(landingReel_ + 1); }
  Task<> BeforeWin(StepContext now) override {
    if (!now.isReEnter) ThemeOf(View()).FlyCoins();
    co_return;
  }
  // Animates the coins that have won free games.
  Task<> ShowFeature(StepContext now) override {
    constexpr float kShowTime = 2.7F;
    if (now.isReEnter) co_return;
    if (View().Board().GetWinLineCount() < 1)
      co_return co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, kShowTime);
    ShowMoving(View().Board(), [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Scatter; });
    SlotSound::Instance().PlayCommonBell();
  }
};

class FreeSpins_10010 : public FreeSpins {
 public:
  FreeSpins_10010() {
    presentation = {.dialog = "UIFreeDialog_10010",
                    .moreDialog = "UIFreeAddDialog_10010",
                    .music = "free_bgm",
                    .begin = {"freegamestar", "buffalo_gold"},
                    .more = {"freegame_add", "Buffalo"},
                    .end = {"freegamestar", "buffalo_gold"},
                    .inputDelay = 2,
                    .fill =
                        [this](Node& dialog) {
                          for (int colour = 0; colour < kColours; ++colour)
                            dialog.FindDeep("bucketType" + std::to_string(colour))->SetActive(features_.Has(colour));
                        },
                    .moreDialogTime = 3,
                    .musicDelay = kBoardShowTime,
                    .startDelay = kBoardShowTime};
    lines = {.won = 2, .none = 0.5F, .large = 0.5F};
  }

 private:
  static constexpr float kBoardShowTime = 1.5F;  // seconds for which the new board is shown before the first free spin
  Features features_;
  int landingReel_ = 0;

  UITheme_10010& Theme() const { return ThemeOf(View()); }
  int BoardNumber() override { return features_.purple ? HighBoard : FreeBoard; }
  int Strips() const { return StripsFor(features_.red, features_.green, Theme().Free()->goldBuffalo); }
  // On the strips that roll by during a spin, replaces the symbols that have turned into buffaloes.
  void ChangeStrips(SlotGame& board) const {
    const int buffaloes = Theme().Free()->goldBuffalo;
    std::vector<BaseRandomReel> reels = AbstractSlotLocalCfg::instance->GetRandomReelList(Strips());
    for (BaseRandomReel& reel : reels)
      for (int& symbol : reel.symbolList) symbol = Become(symbol, buffaloes);
    board.ChangeLocalResult(reels);
  }

  // ---- Start of the free games ----

  Task<> Enter(StepContext now) override {
    const auto own = Theme().Free();
    features_ = FeaturesOf(*own);
    if (now.from != FeatureBonusGame) {
      SlotGame& board = Theme().BoardAt(BoardNumber());
      LoadReels(board, Strips(), 1011);
      ChangeStrips(board);
      Theme().ShowFreeBackground(features_);
      Theme().LowerRows();
      Theme().meters->Open(features_.red, features_.green);
      ShowMeters(true);
    }
    const bool isNew = now.turn == TURN_SPIN_STATUS::Start;
    if (features_.purple && !isNew) co_await Theme().RaiseRows(true);
    co_await FreeSpins::Enter(now);
    if (features_.purple && isNew) co_await Theme().RaiseRows(false);
  }
  Task<> Open(StepContext now) override {
    constexpr float kBurstTime = 3;
    for (int colour = 0; colour < kColours; ++colour)
      if (features_.Has(colour)) Theme().buckets->Burst(colour);
    Play("coin_full");
    co_await SkippableWait(kBurstTime);
    Play(Voice());
    co_await FreeSpins::Open(now);
  }
  // Buffaloes run across the screen, and cover the dialog before it closes.
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = FreeSpins::DialogOf(kind);
    if (kind == FeatureDialog::More) return dialog;
    if (kind == FeatureDialog::Collect)
      dialog.fill = [fill = dialog.fill](Node& shown) {
        fill(shown);
        Node& buckets = *shown.FindDeep("Buckets");
        Node& prize = *shown.FindDeep("Prize");  // the buckets take its place
        buckets.SetParent(prize.Parent(), Keep::Local);
        buckets.anchoredPosition = prize.anchoredPosition;
        prize.SetActive(false);
      };
    dialog.exitTime = 0;
    dialog.pays = [this, kind] { return Run(kind); };
    return dialog;
  }
  Task<> Run(FeatureDialog::Kind kind) const {
    if (kind == FeatureDialog::Start) SlotSound::Instance().StopSound("th10010_" + Voice());
    return Cover({.effect = "Effect_Theme10010_fg_guochang",
                  .sound = "th10010_buffalo_running",
                  .coverTime = 1.5F,
                  .exitTime = 1.5F});
  }
  Task<> More(int spins) override {
    constexpr float kShowTime = 3;
    ShowMoving(View().Board(), [this](const ResultSymbol& at) { return IsVisibleCoin({at.x, at.y}); });
    co_await LightTriggerSymbols(View().Board(), kShowTime);
    co_await ShowMoreSpins(spins);
  }
  float PaylineTime(StepContext) const override {
    return SecondsOf(*SlotModel().FreeGame->triggerFreeSpins > 0 ? LineTimes{} : lines);
  }
  std::string Voice() const {
    std::string voice = "Buffalo";
    if (features_.purple) voice += " raise";
    if (features_.red) voice += " upgrade";
    return features_.green ? voice + (features_.Count() == 3 ? " purse" : " Purse") : voice;
  }

  // ---- The reels ----

  void SpinStart() override {
    FreeSpins::SpinStart();
    Theme().RemoveGreeter();  // after re-entry, the figure may still be there
  }
  bool IsVisibleCoin(Cell at) const {
    return Sees(at, features_.purple) && IsCoin(View().Board().gameResult.GetSymbolValue(at.x, at.y));
  }
  // Animates the coins of a landed reel in front of the others, so that they stay bright while a reel turns longer.
  void OnListenEvent() override {
    Listen<ReelStopEvent>([this](const ReelStopEvent& event) {
      SlotGame& board = View().Board();
      if (event.Slot != &board || View().State() != FeatureFreeGame) return;
      for (int row = 0; row < kRows; ++row) {
        if (!IsVisibleCoin({event.ActiveReel, row})) continue;
        board.LineAnim()->CreateAnim(UILineAnimType::Symbol, board.GetResultSymbol(event.ActiveReel, row), true, false);
        board.LineAnim()->GetAnimComp(UILineAnimType::Symbol, event.ActiveReel, row)->OnShowFirstStop();
      }
    });
  }
  // Reels turn longer for coins, which win more spins. Only visible rows count.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    Grid seen = reels;
    for (int x = 0; x < int(seen.size()); ++x)
      for (int y = 0; y < int(seen[std::size_t(x)].size()); ++y)
        if (!Sees({x, y}, features_.purple)) seen[std::size_t(x)][std::size_t(y)] = 0;
    const AnticipationRule rules[] = {{.counts = IsCoin, .seconds = Pause("MG_ting_scatter")},
                                      {.counts = IsBag, .from = 99}};
    return Anticipate(seen, rules);
  }
  std::string LandingSound(int rule) override {
    return rule == 0 ? "th10010_freegame_coin" + std::to_string(landingReel_ + 1) : "th10010_scatter_coin";
  }
  std::string AnticipationSound(int) override { return "th10010_basegame_round"; }

  std::string ReelSound(int) override { return "th10010_reel_stop"; }

  // If a coin and a bag land on the same reel, plays a second sound for the bag.
  void ReelLands(int reel, bool isQuickStop) override {
    landingReel_ = isQuickStop ? kReels - 1 : reel;
    FreeSpins::ReelLands(reel, isQuickStop);
    const SlotGame& board = View().Board();
    bool hasCoin = false, hasBag = false;
    for (int row = 0; row < kRows; ++row) {
      const int symbol = board.gameResult.GetSymbolValue(reel, row);
      if (!Sees({reel, row}, features_.purple)) continue;
      hasBag = hasBag || IsBag(symbol);
      hasCoin = hasCoin || IsCoin(symbol);
    }
    if (hasCoin && hasBag) SlotSound::Instance().PlayReelStopWithInterval("th10010_scatter_coin");
  }

  // Turns collected bags and golden buffaloes into normal buffaloes, before the win is shown.
  Task<> BeforeWin(StepContext now) override {
    constexpr float kJumpTime = 0.65F, kBuffaloesDelay = 0.2F, kBuffaloesTime = 1.267F, kBagsDelay = 0.65F,
                    kBagsTime = 1.4F;
    std::vector<Cell> buffaloes, bags;
    SlotGame& board = View().Board();
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      const bool isBuffalo = at.SymbolId == kGoldBuffalo;
      if ((!isBuffalo && !IsBag(at.SymbolId)) || !Sees({at.x, at.y}, features_.purple)) return;
      (isBuffalo ? buffaloes : bags).push_back({at.x, at.y});
      if (!now.isReEnter) PunchScale(*board.GetCell(at.x, at.y), {0.25F, 0.25F, 0}, kJumpTime, 2);
    });
    const auto change = [on = &board](const std::vector<Cell>& cells) {
      for (const Cell at : cells) on->ReplaceSymbol(at.x, at.y, kBuffalo);
    };
    if (now.isReEnter) {
      change(buffaloes), change(bags);
      ShowMeters(true);
      co_return;
    }
    if (!bags.empty())
      ::After(*this, kBagsDelay, [this, change, bags] {
        change(bags);
        Play("coin_buffalo");
        ShowBags();
      });
    if (buffaloes.empty()) co_return co_await WaitTimeAsync(bags.empty() ? 0 : kBagsTime);
    Play("buffalo_land");
    ::After(*this, kBuffaloesDelay, [change, buffaloes] { change(buffaloes); });
    const bool isLevel = Theme().meters->ShowBuffaloes(Theme().Free()->goldBuffalo, false);
    co_await WaitTimeAsync(kBuffaloesTime);
    if (!isLevel) co_return;
    ChangeStrips(board);
    co_await Theme().meters->ShowLevels();
  }
  void ShowBags() const {
    const auto own = Theme().Free();
    Theme().meters->ShowBags({own->buskCount, own->goldBuskCount});
  }
  void ShowMeters(bool isFirst) const {
    ShowBags();
    Theme().meters->ShowBuffaloes(Theme().Free()->goldBuffalo, isFirst);
  }

  // ---- End of the free games ----

  std::int64_t PaidLater(StepContext) override { return BagsWin(SlotModel()); }
  // Opens the bags that the player hasn't opened yet.
  Task<> Close(StepContext now) override {
    constexpr float kVoiceDelay = 1;
    co_await OpenBags(Theme());
    ::After(*this, kVoiceDelay, [] { Play("Congratulations"); });
    co_await FreeSpins::Close(now);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10010>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10010>(); }

}  // namespace Theme10010
