// The base game, and free games: in a super one coins stay until there are enough for respins.

#include "protocol/Theme1008.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/machine/keeping_spins.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10008/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10008 {

namespace {

enum Promises { Scatters, Coins };

std::string SoundOf(int promise, int number) {
  return (promise == Scatters ? "th10008_scatter_" : "th10008_land_") + std::to_string(number);
}

// While a late reel turns; the first one in a spin is cheered.
std::string CheerLate(bool& isCheered) {
  if (!std::exchange(isCheered, true)) Play("Come on");
  return "th10008_speed_up";
}

// Scatters come to the first, the middle and the last reel: only the last one may complete them.
ReelMarks MarksOf(const Grid& reels, int held, float seconds) {
  const Promise promises[] = {
      {.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0b10000, .seconds = seconds},
      {.counts = HelperRespins::IsBonus, .from = kToBegin - 2 - held, .seconds = seconds}};
  ReelMarks marks = AnticipateOneKind(reels, promises);
  std::array<int, 2> seen{};
  for (std::size_t reel = 0; reel < reels.size(); ++reel) {  // what comes too late lands like all others
    const auto lands = [&](int promise, std::initializer_list<int> least) {
      const auto here = std::ranges::count_if(reels[reel], promises[promise].counts);
      seen[std::size_t(promise)] += int(here);
      return here > 0 && seen[std::size_t(promise)] >= least.begin()[reel];
    };
    const bool isScatter = lands(Scatters, {1, 1, 1, 1, 3}), isCoin = lands(Coins, {1, 1, 1, 3, kToBegin});
    marks.sound[reel] = isScatter ? Scatters : isCoin ? Coins : -1;
  }
  return marks;
}

// Its wilds fly into the chest. Who is in a hurry only waits for them when a large win would cover it.
Task<> CollectWilds(MachineView& view, bool isHurried) {
  constexpr float kSeen = 0.63F;
  std::vector<Vec3> wilds;
  view.Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (at.SymbolId == kWild) wilds.push_back(at.SymbolPos);
  });
  static_cast<UITheme_10008&>(view).TheMeters().Collect(wilds);
  const bool passes = isHurried || GameApp::Interface().GetModel<ISlotGameModel>()->IsAutoSpin();
  if (!wilds.empty() && (!passes || SpinWin::Of(view.State()).HasDisplay()))
    co_await DelayManager::WaitTimeAsync(kSeen);
}

class BaseSpins_10008 : public BaseSpins {
  std::array<int, 2> landed_{};  // reels with symbols of that kind
  bool isCheered_ = false;       // a reel was late
  bool isHurried_ = false;       // a reel was stopped

  ReelMarks Marks(const Grid& reels) override { return MarksOf(reels, 0, Pause("MG_ting_scatter")); }
  std::string LandingSound(int promise) override { return SoundOf(promise, ++landed_[std::size_t(promise)]); }
  std::string LateSound(int) override { return CheerLate(isCheered_); }
  void ReelLands(int reel, bool isHurried) override {
    BaseSpins::ReelLands(reel, isHurried);
    isHurried_ = isHurried_ || isHurried;
    const bool isLast = reel + 1 == int(View().Board().Reels.size());
    if (isLast && isCheered_ && !Slot().HasFreeGame && !Slot().HasBonusGame) Play("Almost get it");
  }
  void SpinStart() override {
    BaseSpins::SpinStart();
    landed_ = {};
    isCheered_ = isHurried_ = false;
  }

  Task<> BeforeWin(Moment now) override {
    if (!now.isReEnter) co_await CollectWilds(View(), isHurried_);
  }
  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    const bool hasCoins = View().Board().GetResultCount(SymbolType::Bonus) >= kToBegin;
    static_cast<UITheme_10008&>(View()).Shout("orangutan_shout", hasCoins ? "play3" : "play");
    if (Slot().HasFreeGame) co_await ShowBringers(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    if (hasCoins) co_await ShowBringers(View().Board(), {SymbolType::Bonus}, Pause("MG_scatter_enter"));
  }
};

class FreeSpins_10008 : public KeepingSpins {
 public:
  FreeSpins_10008() {
    usual = {
        .dialog = "UIFreeDialog_10008",
        .moreDialog = "UIFreeAddDialog_10008",
        .behind = Transition{.effect = "Effect_Theme10008_jingang_FreeChange", .sound = "th10008_freegame_transition"},
        .music = "free_bgm",
        .begin = {"freegame_star", "Free games awarded"},
        .more = {"freegame_star", "Extra free game"},
        .end = {"freegame_end", "Congratulations"}};
  }

 private:
  Element<Text> title{*this, "GamesTitle"};
  Element<Node> coinsStay{*this, "CoinsStay"};
  std::array<int, 2> landed_{};
  bool isCheered_ = false, isHurried_ = false;

  Task<> Enter(Moment now) override {
    const bool isSuper = OwnGame()->isSFG;
    title->SetText(isSuper ? "SUPER FREE GAMES" : "FREE GAMES");
    coinsStay->SetActive(isSuper);
    return KeepingSpins::Enter(now);
  }
  // The curtain shakes the phone.
  void Shake() const {
    constexpr float kShakes = 0.1F, kApart = 0.5F;
    GetSystem<ISlotGameSystem>()->DoShakeBell(kShakes, kApart, 2);
  }
  Task<> Open(Moment now) override {
    co_await KeepingSpins::Open(now);
    Shake();
  }
  Task<> Close(Moment now) override {
    co_await KeepingSpins::Close(now);
    Shake();
  }
  void ReelLands(int reel, bool isHurried) override {
    KeepingSpins::ReelLands(reel, isHurried);
    isHurried_ = isHurried_ || isHurried;
  }
  Task<> BeforeWin(Moment now) override {
    co_await KeepingSpins::BeforeWin(now);
    if (!now.isReEnter) co_await CollectWilds(View(), isHurried_);
  }

  msg::Sub<Slot2::TZuduRuzaFreeGame> OwnGame() const { return Own<Slot2::TZuduRuzaFreeGame>(Slot().FreeGame); }
  KeptCoins Kept() const override {
    const auto own = OwnGame();
    return {own->bonusGrid, own->curBonusGrid};
  }
  bool Stays(int symbol) const override { return OwnGame()->isSFG && HelperRespins::IsBonus(symbol); }

  // The coins that stay make nearly all reels of a super game late.
  ReelMarks Marks(const Grid& reels) override {
    constexpr float kOfMany = 0.5F;
    return MarksOf(reels, HeldBefore(), OwnGame()->isSFG ? kOfMany : Pause("MG_ting_scatter"));
  }
  std::string LandingSound(int promise) override { return SoundOf(promise, ++landed_[std::size_t(promise)]); }
  std::string LateSound(int) override { return CheerLate(isCheered_); }
  void SpinStart() override {
    KeepingSpins::SpinStart();
    landed_ = {};
    isCheered_ = isHurried_ = false;
  }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = KeepingSpins::DialogOf(kind);
    dialog.isSuper = OwnGame()->isSFG;
    return dialog;
  }
  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter) co_return;
    SlotSound::Instance().StopAllLoopMusic();
    if (OwnGame()->isSFG) co_return co_await ShowKept();
    co_await ShowBringers(View().Board(), {SymbolType::Bonus}, Pause("MG_scatter_enter"));
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10008>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const free = on.Add<FreeSpins_10008>();
  free->KeepOn(board);
  return free;
}

}  // namespace Theme10008
