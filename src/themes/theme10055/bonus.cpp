// The bonus: coins stay on the board while the other cells spin. Each new coin resets the number of spins.

#include "engine/random.h"
#include "protocol/Theme1055.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board/sticky_cells.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/systems/turn.h"
#include "themes/theme10055/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/widgets/anim_api.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10055 {

namespace {

constexpr float kCellInterval = 4 / 60.0F;  // seconds between two landing cells
constexpr int kUpperBoard = 2;              // index of the upper board in `cells`

class CrackerBonus : public MachineState {
 public:
  // Board 0 is played alone. Boards 1 and 2 are played together: 1 is the lower one, 2 the upper one.
  std::array<Ref<CellBoard>, 3> cells;

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override;

 private:
  struct Half {
    int number;  // index in `CrackerBonus::cells`
    Ref<CellBoard> cells;
    std::vector<Grid> boards;
    // By how much the coins gain value after a spin. The key is the spin's index in `boards`.
    std::map<int, Grid> growth;

    bool IsFull(int shown) const { return shown < int(boards.size()) && EmptyCells(boards[std::size_t(shown)]) == 0; }
  };
  Elements<Node> counters{*this, "Spins{}", 3};
  Elements<Text> textSpins{*this, "TextSpins{}", 3};
  Elements<Node> signs{*this, "Sign{}", kColours};
  Elements<Node> bursts{*this, "Burst{}", kColours};
  Element<Node> flights{*this, "Flights"};

  UITheme_10055& Theme() const { return static_cast<UITheme_10055&>(View()); }
  bool Has(Colour colour) const { return std::ranges::count(colours_, int(colour)) != 0; }
  int SpinsLeftOn(const Half& half, int shown) const { return SpinsLeft(half.boards, shown, RulesOf(Has(Green))); }
  int Steps() const;
  bool IsSuper() const { return OwnMessage<Slot2::TBaoZhuMapInfo>(SlotModel().MapInfo)->mapCredits >= kLights; }

  void OnInit() override;
  void Read();
  Task<> Open();
  void PlayMusic() const;
  void Begin(bool isReEnter);
  Task<> SetUp();
  Task<> AddSecondBoard();
  Task<> BringCoins();
  static void ShowCoins(const Half& half);
  Task<> CountUp();
  Task<> Spin(int next);
  Task<> Spin(const Half& half, int next, float late);
  Task<> PayGrand(int shown);
  Task<> Grow(int shown);
  Task<> Collect();
  Task<> LightUpTheSky();
  void ShowSpins(const Half& half, int left);
  void CleanUp();

  std::vector<int> colours_;
  std::vector<Half> halves_;  // the boards in play; the upper one comes first
  SavedProgress<> place_{"ReSpinByTheme"}, paid_{"ReSpinPaid"};
  SavedProgress<bool> hasBegun_{"ReSpinHasBegun"};
  JackpotWins wins_;
  Ref<CoinChest> chest_;
  bool isCollecting_ = false;
};

void CrackerBonus::OnInit() {
  AbstractMonoController::OnInit();
  chest_ = node->Add<CoinChest>();
}

void CrackerBonus::Read() {
  const auto own = OwnMessage<Slot2::TBaoZhuBonusGame>(SlotModel().BonusGame);
  colours_ = Theme().WinningColours();
  halves_.clear();
  const auto add = [&](int number, const auto& boards, const auto& growth) {
    Half half{.number = number, .cells = cells[std::size_t(number)], .boards = GridsOf(boards)};
    for (const auto& grows : growth)
      if (grows->respinAdd)
        half.growth[grows->spinIndex - 1] =
            GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(grows->respinAdd, 0, 0);
    if (half.boards.empty()) throw std::runtime_error("a hold-and-spin without a board");
    halves_.push_back(std::move(half));
  };
  if (Has(Red)) add(kUpperBoard, own->themeRespinDouble, own->respinAddDouble);
  add(Has(Red) ? 1 : 0, own->themeRespin, own->respinAdd);
  wins_ = JackpotWins(SlotModel().BonusGame->jpWin);
}

int CrackerBonus::Steps() const {
  std::size_t steps = 0;
  for (const Half& half : halves_) steps = std::max(steps, half.boards.size());
  return int(steps);
}

Task<> CrackerBonus::Enter(StepContext now) {
  constexpr float kPause = 1;
  Read();
  const bool begins = !hasBegun_.Get();
  if (begins) {
    co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
    if (now.isReEnter) SlotSound::Instance().PlayCommonBell();
    co_await Open();
    hasBegun_.Set(true);
  }
  Begin(!begins);
  if (begins) {
    co_await SetUp();
    co_await CountUp();
    co_await Grow(0);
  }
  co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
  if (!begins) SlotSound::Instance().PlayCommonBell(false);
  co_await WaitTimeAsync(kPause);
  for (int next = place_.Get() + 1; next < Steps(); ++next) co_await Spin(next);
  co_await Collect();
  SlotSound::Instance().StopAllLoopMusic();
  Play("bg_end");
  co_await ShowDialog(
      {.panel = "UIBonusEndDialog_10055",
       .kind = FeatureDialog::Collect,
       .win = SlotModel().BonusGame->bonusWin,
       .boardTransition = Transition{
           .effect = "UIBonusTrans_10055", .sound = "th10055_coin_transition", .coverTime = 1.5F, .exitTime = 1.5F}});
  co_await Collected(FeatureBonusGame);
  CleanUp();
  TurnTotal::AddRemaining(true, 0);
  View().ContinueTurn(now.isReEnter);
}

// ---- Start ----

// Lights up the wheels that have won this bonus. Then a dialog says what each wheel's colour adds to the bonus.
Task<> CrackerBonus::Open() {
  constexpr float kInputDelay = 1.5F, kPassTime = kInputDelay + 10, kExitTime = 0.5F;
  int sound = 0;
  for (const int colour : colours_) sound |= 1 << colour;
  SlotSound::Instance().StopAllLoopMusic();
  Play(IsSuper() ? "sbg_trigger" : "bg_trigger" + std::to_string(sound));
  co_await Theme().wheels->ShowWinners(colours_);
  Play("bg_trans1");
  co_await ShowDialog({.panel = "UIBonusDialog_10055",
                       .buttonSound = "th10055_bg_click",
                       .inputDelay = kInputDelay,
                       .autoCloseDelay = kPassTime,
                       .exitTime = kExitTime,
                       .fill = [colours = colours_, isSuper = IsSuper()](Node& dialog) {
                         for (int i = 0; i < kColours; ++i)
                           dialog.FindDeep("Adds" + std::to_string(i))->SetActive(std::ranges::count(colours, i) != 0);
                         if (isSuper) dialog.FindDeep("StartTitle")->Get<Text>()->SetText("SUPER BONUS");
                       }});
  PlayMusic();
  co_await Cover({.effect = "UIBonusTrans_10055", .sound = "th10055_bg_trans2", .coverTime = kExitTime});
}

void CrackerBonus::PlayMusic() const {
  SlotSound::Instance().DealMusic_EnterBonusGame(IsSuper() ? "th10055_superBonusgame" : "th10055_bonusgame");
}

void CrackerBonus::Begin(bool isReEnter) {
  constexpr float kShineTime = 1.167F;
  View().ShowBoard(Has(Red) ? LowerBoard : BonusBoard);
  if (Has(Red) && isReEnter) View().BoardAt(UpperBoard).ControlShow(true);
  // Two boards need more space, so the other players are hidden.
  SendCommand<UserActiveCommand>(UserActiveEvent{.IsActive = !Has(Red)});
  View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  if (isReEnter) PlayMusic();
  for (int i = 0; i < kColours; ++i) signs[i]->SetActive(isReEnter && Has(Colour(i)));
  chest_->Init([this](Cell at) { return halves_.at(std::size_t(at.x / 5)).cells->Held().At({at.x % 5, at.y}); },
               {.fly = "th10055_bg_win",
                .opens = 0.2F,
                .pauseTime = 0,
                .flightTime = 0.3F,
                .flyInterval = 0.2F,
                .announce = [this](int jackpot) { return Theme().jackpots->HighlightJackpot(jackpot, kShineTime); },
                .seen = 1,
                .fadesWhenPaid = true,
                .startsEmpty = true});
  chest_->Hide();
  const int seen = place_.Get();
  // After re-entry, shows the last board that the player has seen. A new bonus begins with an empty board.
  for (const Half& half : halves_) {
    const int last = std::min(seen, int(half.boards.size()) - 1);
    const auto growth = half.growth.find(last);
    const Grid& board = half.boards[std::size_t(last)];
    if (isReEnter) half.cells->Show(growth == half.growth.end() ? board : Grown(board, growth->second));
    for (int cell = 0; !isReEnter && cell < 15; ++cell) half.cells->HideBelow({cell / 3, cell % 3});
    half.cells->onLanded = [](Cell, int, Node&) {
      SlotSound::Instance().PlaySoundWithInterval("th10055_s04_stop", 0.1F);
    };
    half.cells->onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
    if (isReEnter)
      ShowSpins(half, SpinsLeftOn(half, seen));
    else
      counters[half.number]->SetActive(false);  // hidden until `CountUp` shows the spins
  }
  // After re-entry, the total includes the jackpots that were paid before.
  for (int shown = 1; isReEnter && shown <= seen; ++shown)
    for (const Half& half : halves_)
      if (half.IsFull(shown) && !half.IsFull(shown - 1))
        if (const auto grand = wins_.Next(kGrand)) TurnTotal::AddPart(grand->jpWin, true, 0);
}

// Shows the empty board, then the extra features that were won, then the coins.
Task<> CrackerBonus::SetUp() {
  constexpr float kBoardTime = 1.5F, kPause = 0.3F, kSignTime = 1, kGrowTime = 0.7F;
  co_await WaitTimeAsync(kBoardTime);
  if (Has(Red)) co_await AddSecondBoard();
  co_await WaitTimeAsync(kPause);
  for (int i = 0; i < kColours; ++i) {
    signs[i]->SetActive(Has(Colour(i)));
    signs[i]->scale = {0, 0, 1};
    ScaleTo(*signs[i], 1, kGrowTime)->SetEase(Ease::OutBack);
  }
  co_await WaitTimeAsync(kSignTime);
  co_await BringCoins();
}

Task<> CrackerBonus::AddSecondBoard() {
  constexpr float kPause = 0.3F, kOpenTime = 1.3F;
  co_await WaitTimeAsync(kPause);
  Play("bg_reeldouble");
  SlotGame& board = View().BoardAt(UpperBoard);
  board.ControlShow(true);
  const Vec3 size = board.node->scale;
  board.node->scale = {size.x, 0.05F, 1};
  ScaleTo(*board.node, size, kOpenTime);
  co_await WaitTimeAsync(kOpenTime);
}

// Shows the board's first coins. The reels between them fade in.
void CrackerBonus::ShowCoins(const Half& half) {
  const Grid& board = half.boards.front();
  for (int x = 0; x < int(board.size()); ++x)
    for (int y = 0; y < int(board[std::size_t(x)].size()); ++y)
      if (board[std::size_t(x)][std::size_t(y)] == 0) half.cells->ShowBelow({x, y});
  half.cells->Show(board);
}

// Shows the coins. Copies of them fly to the second board, if there is one.
Task<> CrackerBonus::BringCoins() {
  constexpr float kFlightTime = 0.8F;
  const Half &upper = halves_.front(), &lower = halves_.back();
  ShowCoins(lower);
  if (!Has(Red)) co_return;
  Play("bg_s04double");
  const Vec3 as = View().BoardAt(UpperBoard).node->scale;
  for (const auto& [at, symbol] : lower.cells->Held().All()) {
    Node* const coin = lower.cells->Held().At(at);
    Node* const flying = coin->Copy(flights.Get());
    flying->SetPosition(coin->Position());
    AnimAPI::FlyAnimStraight(*flying, {.start = coin->Position(), .end = upper.cells->PlaceOf(at), .time = kFlightTime},
                             {.start = as, .mid = as, .end = as, .time = kFlightTime}, [flying = Ref(flying)] {
                               if (flying) flying->DestroyLater();
                             });
  }
  co_await WaitTimeAsync(kFlightTime);
  ShowCoins(upper);
}

Task<> CrackerBonus::CountUp() {
  constexpr float kInterval = 0.5F, kFlightTime = 0.583F;
  const int all = RulesOf(Has(Green)).spins;
  for (int spins = 1; spins <= all; ++spins) {
    const bool isAdded = spins > HoldRules().spins;  // true: an extra spin, which not every bonus has
    if (isAdded) {
      Play("bg_spin3");
      const Node& cracker = *signs[Green]->FindDeep("Picture2");
      for (const Half& half : halves_)
        FlyCopy(cracker, cracker.Position(), *textSpins[half.number]->node, {}, kFlightTime);
      co_await WaitTimeAsync(kFlightTime);
      Play("bg_spin2");
    }
    for (const Half& half : halves_) ShowSpins(half, spins);
    co_await WaitTimeAsync(kInterval);
  }
}

void CrackerBonus::ShowSpins(const Half& half, int left) {
  Text& text = *textSpins[half.number];
  counters[half.number]->SetActive(true);
  const std::string now = half.IsFull(int(half.boards.size()) - 1) && left == 0 && half.cells->OpenCells() == 0 ? "FULL"
                          : left == 1 ? "1 SPIN LEFT"
                                      : std::to_string(left) + " SPINS LEFT";
  if (now != text.GetText()) PunchScale(*counters[half.number], {0.1F, 0.1F, 0}, 0.3F, 1);
  text.SetText(now);
}

// ---- The spins ----

Task<> CrackerBonus::Spin(int next) {
  constexpr float kShowTime = 0.667F, kPause = 0.5F;
  std::vector<Task<>> spinning;
  for (const Half& half : halves_) {
    const int left = SpinsLeftOn(half, next - 1);
    if (next >= int(half.boards.size()) || left == 0) continue;
    ShowSpins(half, left - 1);
    // The lower board lands after the 15 cells of the upper one.
    const int before = half.number == kUpperBoard ? 0 : 15;
    spinning.push_back(Spin(half, next, float(before) * kCellInterval));
  }
  for (Task<>& spin : spinning) co_await spin;
  co_await WaitTimeAsync(kShowTime);
  co_await PayGrand(next);
  place_.Set(next);  // from here on, a re-entry continues after this spin
  co_await Grow(next);
  co_await WaitTimeAsync(kPause);
}

// Spins one board, then updates its counter.
Task<> CrackerBonus::Spin(const Half& half, int next, float late) {
  co_await half.cells->Spin(half.boards[std::size_t(next)],
                            {.first = 0, .column = 0, .cell = kCellInterval, .late = late});
  const int left = SpinsLeftOn(half, next);
  if (left == RulesOf(Has(Green)).spins) Play("bg_spin2");
  ShowSpins(half, left);
}

// Pays the GRAND jackpot for each board that has just been filled.
Task<> CrackerBonus::PayGrand(int shown) {
  constexpr float kShineTime = 1, kStayTime = 1;
  for (const Half& half : halves_) {
    if (!half.IsFull(shown) || half.IsFull(shown - 1)) continue;
    const WonJackpot grand = wins_.Next(kGrand);
    if (!grand) continue;
    if (!grand.isTold) {
      co_await Theme().jackpots->HighlightJackpot(kGrand, kShineTime);
      co_await ShowJackpot(grand);
    }
    TurnTotal::AddPart(grand->jpWin);
    co_await WaitTimeAsync(kStayTime);
  }
}

Task<> CrackerBonus::Grow(int shown) {
  constexpr float kStartDelay = 2, kInterval = 0.8F;
  const auto grows = [&](const Half& half) { return half.growth.contains(shown); };
  if (std::ranges::none_of(halves_, grows)) co_return;
  Play("bg_add");
  PunchScale(*signs[Purple], {0.2F, 0.2F, 0}, kStartDelay, 3);
  co_await WaitTimeAsync(kStartDelay);
  for (const Half& half : halves_) {
    if (!grows(half)) continue;
    const Grid by = half.growth.at(shown);
    for (int x = 0; x < int(by.size()); ++x)
      for (int y = 0; y < int(by[std::size_t(x)].size()); ++y) {
        const int tenths = by[std::size_t(x)][std::size_t(y)];
        StickyCells& held = half.cells->Held();
        if (tenths == 0 || !held.All().contains({x, y})) continue;
        Node* const coin = held.Put({x, y}, held.All().at({x, y}) + tenths);
        Play("bg_coinadd");
        PunchScale(*coin, {0.3F, 0.3F, 0}, kInterval, 2);
        ShowRaise(*coin, *flights, StateBet() * tenths / 10);
        co_await WaitTimeAsync(kInterval);
      }
  }
}

// ---- The end ----

Task<> CrackerBonus::Collect() {
  std::vector<Prize> prizes;
  for (std::size_t i = 0; i < halves_.size(); ++i) {
    const Grid& board = halves_[i].boards.back();
    for (int x = 0; x < int(board.size()); ++x)
      for (int y = 0; y < int(board[std::size_t(x)].size()); ++y) {
        const int symbol = board[std::size_t(x)][std::size_t(y)];
        const Coin coin = CoinOf(symbol);
        if (symbol != 0)
          prizes.push_back(
              {.at = {int(i) * 5 + x, y}, .coins = StateBet() * coin.tenths / 10, .jackpot = wins_.Next(coin.jackpot)});
      }
  }
  for (const Element<Node>& sign : signs) FadeOut(*sign);
  for (const Half& half : halves_) FadeOut(*counters[half.number]);
  isCollecting_ = true;
  StartRoutine(LightUpTheSky());
  co_await chest_->Fill(std::move(prizes), paid_);
  isCollecting_ = false;
}

// Shows fireworks while coins fly into the chest. Each colour has its own part of the sky.
Task<> CrackerBonus::LightUpTheSky() {
  constexpr float kOpenTime = 0.5F, kFadeTime = 0.6F, kStayTime = 1.2F, kSkyWidth = 600;
  while (isCollecting_ && !colours_.empty()) {
    const float x = Random::Float(0, kSkyWidth);
    const auto part = std::size_t(x / kSkyWidth * float(colours_.size()));
    Node& burst = *bursts[colours_[std::min(part, colours_.size() - 1)]];
    Node* const fire = burst.Copy(burst.Parent());
    fire->anchoredPosition = {x - kSkyWidth / 2, Random::Float(Has(Red) ? 430.F : 200.F, Has(Red) ? 700.F : 500.F)};
    fire->SetActive(true);
    const float size = Random::Float(0.7F, 1.5F);
    fire->scale = {0.1F, 0.1F, 1};
    ScaleTo(*fire, size, kOpenTime)->SetEase(Ease::OutCubic);
    FadeTo(*fire, 0, kFadeTime)->SetDelay(kStayTime - kFadeTime);
    DelayManager::WaitTime(kStayTime, [fire = Ref(fire)] {
      if (fire) fire->DestroyLater();
    });
    co_await WaitTimeAsync(Random::Float(0.1F, 0.25F));
  }
}

void CrackerBonus::CleanUp() {
  for (const Half& half : halves_) {
    for (const auto& [at, symbol] : half.cells->Held().All())
      if (Node* const coin = half.cells->Held().At(at)) coin->GetOrAdd<CanvasGroup>()->alpha = 1;
    half.cells->Release();
  }
  if (Has(Red)) View().BoardAt(UpperBoard).ControlHide(true);
  chest_->Hide();
  for (const Element<Node>& sign : signs) sign->SetActive(false);
  SendCommand<UserActiveCommand>(UserActiveEvent{.IsActive = true});
}

}  // namespace

MachineState* AddBonus(MachineView& view) {
  auto* const bonus = view.node->Add<CrackerBonus>();
  for (int i = 0; i < 3; ++i) {
    SlotGame& board = view.BoardAt(BonusBoard + i);
    auto* const cells = board.node->Add<CellBoard>();
    const auto cell = float(board.SymbolSize);
    // Board 0 is played alone. Boards 1 and 2 are played together, and have wider cells.
    cells->Lay(board, 5, 3, {i == 0 ? cell : 175.F, cell});
    cells->Dim();
    LoadReels(board, 1021, 1021);
    bonus->cells[std::size_t(i)] = cells;
  }
  return bonus;
}

}  // namespace Theme10055
