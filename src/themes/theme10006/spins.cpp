// The base game, and free games in which coins stay until there are enough for respins.

#include <optional>

#include "protocol/Theme1006.msg.h"
#include "slot/board/held_cells.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/reel_spins.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10006/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10006 {

namespace {

enum Promises { Scatters, Coins };

bool IsScatter(int symbol) { return symbol == kScatter; }

// The kind that makes a reel late first is the only one that does.
ReelMarks MarksOf(const Grid& reels, float seconds) {
  Promise promises[] = {{.counts = IsScatter, .reels = 0b10110, .seconds = seconds},
                        {.counts = DragonSpins::IsCoin, .from = kToBegin - 2, .reels = 0b11110, .seconds = seconds}};
  const ReelMarks both = Anticipate(reels, promises);
  const auto first = std::ranges::find_if(both.light, [](int promise) { return promise >= 0; });
  if (first == both.light.end()) return both;
  promises[*first == Scatters ? Coins : Scatters].reels = 0;
  return Anticipate(reels, promises);
}

std::string SoundOf(int promise, int number) {
  return (promise == Scatters ? "th10006_scatter" : "th10006_land") + std::to_string(number);
}

class BaseSpins_10006 : public BaseSpins {
  std::array<int, 2> landed_{};  // reels with symbols of that kind

  ReelMarks Marks(const Grid& reels) override { return MarksOf(reels, Pause("MG_ting_scatter")); }
  std::string LandingSound(int promise) override { return SoundOf(promise, ++landed_[std::size_t(promise)]); }
  std::string LateSound(int promise) override {
    return promise == Scatters ? "th10006_scatter_round" : "th10006_land_round";
  }
  void SpinStart() override {
    BaseSpins::SpinStart();
    landed_ = {};
  }

  // Those that begin respins stay for them.
  Task<> BeforeWin(Moment now) override {
    SlotGame& board = View().Board();
    std::vector<Vec3> coins;
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (DragonSpins::IsCoin(at.SymbolId)) coins.push_back(at.SymbolPos);
    });
    if (!now.isReEnter && int(coins.size()) < kToBegin)
      static_cast<UITheme_10006&>(View()).TheMeters().Collect(std::move(coins));
    co_return;
  }
  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    std::set<SymbolType> bringers;
    if (Slot().HasFreeGame) bringers.insert(SymbolType::Scatter);
    if (View().Board().GetResultCount(SymbolType::Bonus) >= kToBegin) bringers.insert(SymbolType::Bonus);
    if (!bringers.empty()) co_await ShowBringers(View().Board(), bringers, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10006 : public FreeSpins {
 public:
  std::optional<HeldCells> kept;

 private:
  static constexpr float kMoves = 0.4F;
  int landed_ = 0;  // reels with coins

  msg::Sub<Slot2::TDragonFireFreeGame> OwnGame() const { return Own<Slot2::TDragonFireFreeGame>(Slot().FreeGame); }
  using Cells = std::map<Cell, int>;
  static Cells CellsOf(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list) {
    Cells cells;
    for (const auto& coin : list)
      if (coin->pos) cells[{coin->pos->x, coin->pos->y}] = coin->value;
    return cells;
  }

  ReelMarks Marks(const Grid& reels) override {
    const auto own = OwnGame();
    const Promise promise{.counts = DragonSpins::IsCoin,
                          .from = kToBegin - 2 - int(own->bonusGrid.size() - own->curBonusGrid.size()),
                          .seconds = Pause("MG_ting_scatter")};
    return Anticipate(reels, std::span(&promise, 1));
  }
  std::string LandingSound(int) override { return SoundOf(Coins, ++landed_); }
  std::string LateSound(int) override { return "th10006_land_round"; }

  // Respins take the coins with them.
  Task<> Enter(Moment now) override {
    kept->Set({});
    co_await FreeSpins::Enter(now);
    if (now.isReEnter && now.from != FeatureBonusGame) kept->Set(CellsOf(OwnGame()->bonusGrid));
  }
  void SpinStart() override {
    FreeSpins::SpinStart();
    landed_ = 0;
    for (const auto& [at, symbol] : kept->All()) Move(at, false);
  }
  void ReelLands(int reel, bool isHurried) override {
    FreeSpins::ReelLands(reel, isHurried);
    const std::vector<int>& symbols = View().Board().gameResult.FinalValues.at(std::size_t(reel));
    for (int row = 0; row < int(symbols.size()); ++row)
      if (const int symbol = symbols[std::size_t(row)]; DragonSpins::IsCoin(symbol)) kept->Put({reel, row}, symbol);
  }
  // Between spins those of earlier ones make room for the symbols below them.
  Task<> BeforeWin(Moment) override {
    const Cells landed = CellsOf(OwnGame()->curBonusGrid);
    for (const auto& [at, symbol] : kept->All())
      if (!Slot().HasBonusGame && !landed.contains(at)) Move(at, true);
    co_return;
  }
  void Move(Cell at, bool isAside) {
    constexpr Vec2 kAside{50, -60};
    constexpr float kSmall = 0.5F;
    Node* const coin = kept->At(at);
    if (!coin) return;
    Tweens::Kill(coin);
    const Vec2 place = coin->Parent()->FromWorld(kept->PlaceOf(at));
    LocalMoveTo(*coin, isAside ? place + kAside : place, kMoves);
    ScaleTo(*coin, isAside ? kSmall : 1, kMoves);
  }

  Task<> Open(Moment now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    Play("freegame_star");
    Play("Free games awarded");
    co_await ShowDialog(
        {.panel = "UIFreeDialog_10006",
         .spins = Slot().FreeGame->totalFreeSpins,
         .behind = Transition{.effect = "UIChangeAnim1_10006", .sound = "th10006_freegame_transition"}});
    SlotSound::Instance().DealMusic_PlayFreeSpinLoopMusic("th10006_free_bgm");
  }
  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    SlotSound::Instance().PlayCommonBell();
    for (const auto& [at, symbol] : kept->All())
      if (Node* const coin = kept->At(at)) PunchScale(*coin, {0.25F, 0.25F, 0}, 1, 3);
    co_await DelayManager::WaitTimeAsync(Pause("MG_scatter_enter"));
  }
  Task<> Close(Moment) override {
    SlotSound::Instance().StopAllLoopMusic();
    Play("freegame_end");
    Play("Congratulations");
    co_await ShowDialog(
        {.panel = "UIFreeDialog_10006",
         .kind = FeatureDialog::Collect,
         .win = Slot().FeatureTotalWin(FeatureFreeGame),
         .behind = Transition{.effect = "Effect_Theme10006_HandLight_Change", .sound = "th10006_freegame_light"}});
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10006>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const free = on.Add<FreeSpins_10006>();
  free->kept.emplace(board, UILineAnimType::SymbolAfter4);
  board.LineAnim()->Layer(UILineAnimType::SymbolAfter4).isAside = true;
  return free;
}

}  // namespace Theme10006
