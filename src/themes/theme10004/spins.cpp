// The base game, and the free games won on the wheel.

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/config/config_rows.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/flights.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10004/paced_spins.h"
#include "themes/theme10004/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10004 {

namespace {

void PlaySound(const char* name) { SlotSound::Instance().PlaySound(name); }

// First numbers of the sounds and lights for scatters (lamps) and for coins. The reel's index is added.
enum Promises { ForLamps = 0, ForCoins = 10 };

template <class Spins>
class PrincessSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  using Grid = typename Spins::Grid;
  using Extras = std::vector<msg::Sub<Slot2::TRirezidoExtraBonus>>;
  UITheme_10004& Theme() const { return static_cast<UITheme_10004&>(this->View()); }
  virtual Extras ExtraCoins() const = 0;

  void SpinStart() override {
    Spins::SpinStart();
    nudged_ = nullptr;
    hasHeardQuestion_ = false;
    Theme().ShowPrincess(false);
  }

  // The princess is a tall symbol on the first reel. If she comes, all other reels turn longer.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr float kPrincessTime = 4;
    const AnticipationRule lamps{.counts = [](int symbol) { return symbol == kScatter; },
                                 .reels = 0b10000,
                                 .seconds = this->Pause("MG_ting_wheel_scatter"),
                                 .animateDelay = 0.84F};
    AnticipationPlan plan = Anticipate(reels, std::span(&lamps, 1));
    plan.sound = SoundsOf(reels);
    if (reels.empty() || !HasPrincess(reels.front())) return plan;
    // The first reel stops one row too early. Nudge then moves it on, and the princess appears.
    constexpr int kAnyOtherSymbol = 9;
    this->View().Board().gameResult.FinalValues.front().front() = kAnyOtherSymbol;
    nudged_ = std::make_shared<Promised<bool>>(*this);
    float late = this->Pause("MG_respin") + kPrincessTime;
    for (std::size_t reel = 0; reel < plan.delay.size(); ++reel) {
      if (reel == 1) late += this->Pause("MG_win_bonus");
      if (reel > 0) late += this->Pause("MG_ting_scatter");
      plan.delay[reel] = late;
      if (reel > 1) plan.light[reel] = ForCoins + int(reel);
    }
    this->StartRoutine(Tease());
    return plan;
  }
  // Returns each reel's landing sound; -1: silent. On the last reel, a scatter (lamp) is silent if there are fewer than
  // three.
  static std::vector<int> SoundsOf(const Grid& reels) {
    constexpr std::size_t kLast = 4;
    std::vector<int> sounds(reels.size(), -1);
    std::size_t lamps = 0;
    for (std::size_t reel = 0; reel < reels.size(); ++reel) {
      const bool hasLamp = std::ranges::count(reels[reel], kScatter) > 0;
      lamps += hasLamp;
      if (hasLamp && (reel != kLast || lamps > 2))
        sounds[reel] = ForLamps + int(reel);
      else if (!hasLamp && std::ranges::any_of(reels[reel], IsCoin))
        sounds[reel] = ForCoins + int(reel);
    }
    return sounds;
  }
  void ReelLands(int reel, bool isQuickStop) override {
    if (reel <= 1 && nudged_) LightForCoins(reel, false);
    Spins::ReelLands(reel, isQuickStop);
    if (reel == 0 && nudged_) this->StartRoutine(Nudge());
    constexpr int kLast = 4;
    if (reel != kLast || !hasHeardQuestion_) return;
    // After winning lamps, the music stays silent until the bell.
    if (this->View().Board().GetResultCount(SymbolType::Scatter) > 2) SlotSound::Instance().DealMusic_MuteLoopMusic();
    if (!this->SlotModel().HasBonusGame && !this->SlotModel().HasFreeGame) PlaySound("th10004_Keep going");
  }
  std::string LandingSound(int rule) override {
    return rule >= ForCoins ? "th10004_coin" + std::to_string(rule - ForCoins)
                            : "th10004_land" + std::to_string((rule - ForLamps) / 2 + 1);
  }
  std::string AnticipationSound(int rule) override {
    if (!std::exchange(hasHeardQuestion_, true)) PlaySound("th10004_Can you get it");
    return rule >= ForCoins ? "th10004_speed_up" + std::to_string(rule - ForCoins) : "th10004_scatter_speedup";
  }

  // The princess comes without a preview's longer turning.
  bool HasPreview() const override { return !nudged_ && Spins::HasPreview(); }
  // STOP also works while an effect announces a win. It is only off while the princess comes, and while wilds do.
  bool AllowsQuickStop() const override { return true; }

  Task<> BeforeWin(StepContext now) override {
    if (nudged_) {
      co_await *std::shared_ptr(nudged_);
      SlotSound::Instance().DealMusic_OutMuteLoopMusic();
    }
    SlotGame& board = this->View().Board();
    const Grid& reels = board.gameResult.FinalValues;
    if (reels.empty() || !HasPrincess(std::span(reels.front()).last(3))) co_return;
    Theme().ShowPrincess(true);
    co_await AddExtras(now.isReEnter);
    if (!now.isReEnter) co_await PayCoins();
    LoadFillers(this->View().Shown() == PrincessBoard ? 1021 : 1001);
  }

 private:
  // Announces that the princess will land on the first reel: two sounds, and a light around the reel.
  Task<> Tease() {
    constexpr float kStartDelay = 0.3F, kSecondPause = 0.5F;
    this->template GetSystem<ISlotGameSystem>()->SetCanFastStop(false);
    co_await WaitTimeAsync(kStartDelay);
    PlaySound("th10004_reward_tips1");
    LightForCoins(0, true);
    co_await WaitTimeAsync(kSecondPause);
    PlaySound("th10004_reward_tips2");
  }
  void LightForCoins(int reel, bool isOn) {
    this->View().LightReel(reel, ForCoins, isOn);
    if (reel == 0) return;
    const std::string sound = AnticipationSound(ForCoins + reel);
    isOn ? SlotSound::Instance().PlaySound(sound) : SlotSound::Instance().StopSound(sound);
  }
  void LoadFillers(int strips) {
    this->View().Board().ChangeLocalResult(AbstractSlotLocalCfg::instance->GetRandomReelList(strips));
  }

  Task<> Nudge() {
    constexpr float kMoveTime = 0.5F, kFadeTime = 0.5F, kHostExitDelay = 0.167F, kEntryTime = 1;
    const float seen = this->View().Shown() == PrincessBoard ? 2 : 1;
    UISGReel& reel = *this->View().Board().Reels.front();
    const auto done = nudged_;
    reel.SetIconAtIndex(-1, kPrincess);
    const auto moved = std::make_shared<Promised<bool>>(*this);
    reel.MoveReel(-1, kMoveTime, [moved] { moved->Set(true); });
    co_await *moved;
    SlotSound::Instance().DealMusic_FadeLoopMusic(kFadeTime, 0);
    PlaySound("th10004_reward_scatter");
    co_await WaitTimeAsync(kHostExitDelay);
    PlaySound("th10004_women_disappear");
    Theme().HideHost();
    co_await WaitTimeAsync(kEntryTime - kHostExitDelay);
    PlaySound("th10004_Here we go");
    Theme().ShowPrincess(true);
    co_await WaitTimeAsync(seen);
    this->template GetSystem<ISlotGameSystem>()->SetCanFastStop(true);
    LoadFillers(1051);  // loads reel strips with many coins
    LightForCoins(1, true);
    done->Set(true);
  }

  // Shows coins that the server has added. The princess throws them onto the reels, column by column.
  Task<> AddExtras(bool isReEnter) {
    constexpr float kPause = 0.94F, kSoundDelay = 0.2F, kPauseBetweenColumns = 0.1F, kShowTime = 0.8F;
    SlotGame& board = this->View().Board();
    const Extras extras = ExtraCoins();
    const bool areThrown = !extras.empty() && !isReEnter;
    if (areThrown) {
      co_await WaitTimeAsync(kPause);
      ::After(*this, kSoundDelay, [] { PlaySound("th10004_coin_tips"); });
    }
    for (int x = 0; x < int(board.Reels.size()); ++x) {
      std::vector<Ref<Node>> coins;
      for (const auto& extra : extras) {
        if (extra->pos->x != x) continue;
        board.ReplaceSymbol(x, extra->pos->y, extra->bonusSymbol);
        if (Node* const coin = board.GetCell(x, extra->pos->y)) coins.push_back(coin);
      }
      if (coins.empty() || !areThrown) continue;
      this->StartRoutine(Throw(std::move(coins)));
      co_await WaitTimeAsync(kPauseBetweenColumns);
    }
    if (areThrown) co_await WaitTimeAsync(kCopyFlies + kShowTime);
  }
  Task<> Throw(std::vector<Ref<Node>> coins) {
    const SlotGame& board = this->View().Board();
    Node* const thrower = board.LineAnim()->GetAnim(0, board.ClosedRows, UILineAnimType::SymbolAfter4);
    if (thrower) PunchScale(*thrower, {0.15F, 0.08F, 0}, 0.3F, 1);
    for (const Ref<Node>& coin : coins) {
      if (thrower) FlyCopy(*coin, thrower->Position(), *coin);
      coin->SetActive(false);
    }
    co_await WaitTimeAsync(kCopyFlies);
    PlaySound("th10004_coin_add");
    for (const Ref<Node>& coin : coins) {
      if (!coin) continue;
      coin->SetActive(true);
      PunchScale(*coin, {0.4F, 0.4F, 0}, 0.4F, 1);
    }
  }

  // Animates all coins at once, then pays them one by one.
  Task<> PayCoins() {
    constexpr float kBeatTime = 0.8F, kShowTime = 3, kRollTime = 0.5F;
    SlotGame& board = this->View().Board();
    const CoinPayment payment{.machine = "10004",
                              .to = TotalOfBar(),
                              .flyInterval = this->Pause("respin_wait"),
                              .flightTime = this->Pause("respin_wait"),
                              .coin = [&](Cell at) { return board.GetCell(at.x, at.y); },
                              .flightSound = "reward_collection",
                              .arrivalSound = ""};
    std::vector<Prize> coins;
    board.IterResultSymbol([&](const ResultSymbol& at, bool) {
      if (!IsCoin(at.SymbolId)) return;
      coins.push_back({.at = {at.x, at.y}, .coins = GoldOf(at.SymbolId, StateBet())});
      if (Node* const coin = payment.coin({at.x, at.y})) PunchScale(*coin, {0.3F, 0.3F, 0}, kBeatTime, 2);
    });
    if (coins.empty()) co_return;
    PlaySound("th10004_coin_effect");
    co_await WaitTimeAsync(kShowTime);
    for (const Prize& coin : coins) {
      co_await ShowPrize(payment, coin);
      TurnTotal::AddPart(coin.coins, true, kRollTime);
    }
  }

  std::shared_ptr<Promised<bool>> nudged_;
  bool hasHeardQuestion_ = false;  // true once a voice has asked in this spin whether more coins will come
};

class BaseSpins_10004 : public PrincessSpins<BaseSpins> {
 public:
  BaseSpins_10004() { previewDelay = 3.2F; }

 private:
  Extras ExtraCoins() const override {
    return OwnMessage<Slot2::TRirezidoThemeInfo>(SlotModel().MainGame)->bonusExtras;
  }
  bool IsWheelNext() const {
    return SlotModel().HasBonusGame && OwnMessage<Slot2::TRirezidoBonusGame>(SlotModel().BonusGame)->bonusType == Wheel;
  }
  float PaylineTime(StepContext) const override { return IsWheelNext() ? SecondsOf({.won = 1.5F, .none = 0.5F}) : 0; }

  // Tigers fly to the map's meter, and wilds to the purse. The spin's win is shown after that.
  Task<> ShowWin(StepContext now) override {
    const bool isLarge = SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).HasDisplay();
    if (!now.isReEnter) {
      Task<> tigers = Theme().meter->Collect(), wilds = Theme().purse->Collect(View().Board());
      co_await tigers;
      co_await wilds;
      if (isLarge && !GetSystem<ISlotGameSystem>()->CheckIsSpinFinish())
        co_await WaitTimeAsync(Pause("MG_win_linetobigwin"));
    }
    co_await PrincessSpins::ShowWin(now);
  }
  Task<> ShowFeature(StepContext now) override {
    constexpr float kReentryTime = 0.5F;
    if (!IsWheelNext()) co_return;
    if (now.isReEnter) co_await SlotGame::AfterEntryPopUps();  // the loading screen mutes all sounds until then
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter},
                                now.isReEnter ? kReentryTime : Pause("MG_scatter_enter"));
  }
};

// --- Free games ---

class FreeSpins_10004 : public PrincessSpins<PacedSpins> {
 public:
  FreeSpins_10004() {
    previewDelay = 3.2F;
    presentation = {.dialog = "UIFreeDialog_10004",
                    .boardTransition = Transition{.effect = "UIChangeAnim2_10004",
                                                  .sound = "th10004_wheel_transition",
                                                  .coverTime = Pause("wheel_out_change"),
                                                  .exitTime = Pause("wheel_out_close")},
                    .begin = {"freegame_star"},
                    .end = {"freegame_result", "Congratulations"},
                    .moreDialogTime = 0,
                    .bell = Bell::Always,
                    .paysAtPress = true,
                    .ownReels = true};
  }

 private:
  msg::Sub<Slot2::TRirezidoFreeGame> Game() const { return OwnMessage<Slot2::TRirezidoFreeGame>(SlotModel().FreeGame); }
  bool IsPrincessGame() const { return Game()->fgType == OfPrincess; }
  bool HasPreview() const override { return IsPrincessGame() && PrincessSpins::HasPreview(); }
  std::string Music() const override { return IsPrincessGame() ? "bonusegame_bgm" : "free_bgm"; }
  Extras ExtraCoins() const override { return Game()->bonusExtras; }
  int BoardNumber() override { return IsPrincessGame() ? PrincessBoard : FreeBoard; }

  void SpinStart() override {
    PrincessSpins::SpinStart();
    Theme().FreeWilds().Set({});
  }
  // In each spin of the normal free games, the figure beside the reels may lay wilds on them.
  Task<> Result(StepContext now) override {
    if (!IsPrincessGame() && !now.isReEnter) StartRoutine(LayWilds());
    return PrincessSpins::Result(now);
  }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    AnticipationPlan plan = PrincessSpins::PlanAnticipation(reels);
    if (IsPrincessGame()) return plan;
    const float seconds = Pause("FG_Character_Play") + Pause("FG_Character_WILD") +
                          Pause(Game()->wildPos.empty() ? "FG_NO_WILD" : "FG_Add_WILD");
    std::ranges::fill(plan.delay, seconds);
    return plan;
  }
  Task<> LayWilds() {
    constexpr float kShakeTime = 0.5F;
    const auto cells = Game()->wildPos;
    SlotGame& board = View().Board();
    GetSystem<ISlotGameSystem>()->SetCanFastStop(false);
    co_await WaitTimeAsync(Pause("FG_Character_Play"));
    Theme().Host().Play("play");
    PlaySound("th10004_effects");
    if (!cells.empty()) PlaySound("th10004_Wild is coming");
    co_await WaitTimeAsync(Pause("FG_Character_WILD"));
    Theme().Dim(true, !cells.empty());
    if (!cells.empty()) {
      PlaySound("th10004_effects_reward");
      ScreenShaker::On(*board.node, kShakeTime).run();
    }
    for (const auto& at : cells)
      if (Node* const wild = Theme().FreeWilds().Put({at->x, at->y}, kWild))
        PunchScale(*wild, {0.5F, 0.5F, 0}, 0.5F, 1);
    co_await WaitTimeAsync(Pause(cells.empty() ? "FG_NO_WILD" : "FG_Add_WILD"));
    Theme().Dim(false);
    GetSystem<ISlotGameSystem>()->SetCanFastStop(true);
  }

  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = PrincessSpins::DialogOf(kind);
    if (IsPrincessGame()) dialog.game = "PRINCESS GAMES", dialog.picture = "theme10004/symbol_12";
    if (kind == FeatureDialog::More) dialog.boardTransition = presentation.boardTransition;
    return dialog;
  }
  // The dialog opens over the wheel that has won the free games.
  Task<> Open(StepContext now) override {
    PlaySound(IsPrincessGame() ? "th10004_Princess Bonus" : "th10004_Free Games Awarded");
    co_await PrincessSpins::Open(now);
    CloseWheel();
  }
  // Lamps (scatters) that have won more spins are animated before the win is counted.
  Task<> ShowWin(StepContext now) override {
    if (!now.isReEnter && SlotModel().FreeGame->triggerFreeSpins > 0)
      co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    co_await PrincessSpins::ShowWin(now);
  }
  Task<> More(int spins) override {
    FeatureDialog dialog = DialogOf(FeatureDialog::More);
    dialog.spins = spins;
    return ShowDialog(std::move(dialog));
  }
  Task<> Close(StepContext now) override {
    co_await PrincessSpins::Close(now);
    Theme().FreeWilds().Set({});
    Theme().ShowPrincess(false);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10004>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10004>(); }

}  // namespace Theme10004
