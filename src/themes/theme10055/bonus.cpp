// The coins of the crackers stay, and the other cells spin. Each new coin brings all spins of its board back.

#include "engine/random.h"
#include "protocol/Theme1055.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board/held_cells.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/coin_chest.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/kept_place.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/systems/turn.h"
#include "themes/theme10055/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10055 {

namespace {

constexpr float kCell = 4 / 60.0F;  // seconds from one that lands to the next
const Transition kWay = {.effect = "UIBonusTrans_10055", .sound = "th10055_bg_trans2"};

class CrackerBonus : public MachineState {
 public:
  std::array<Ref<CellBoard>, 3> cells;  // of the bonus with one board; the lower and the upper of two

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override;

 private:
  struct Half {
    int number;  // among `cells`, and on the screen
    Ref<CellBoard> cells;
    std::vector<Grid> boards;
    std::map<int, Grid> growth;  // after which of them

    bool IsFull(int shown) const { return shown < int(boards.size()) && EmptyCells(boards[std::size_t(shown)]) == 0; }
  };
  Elements<Node> counters{*this, "Spins{}", 3};
  Elements<Text> textSpins{*this, "TextSpins{}", 3};
  Elements<Node> signs{*this, "Sign{}", kColours};
  Elements<Node> bursts{*this, "Burst{}", kColours};
  Element<Node> flights{*this, "Flights"};

  UITheme_10055& Theme() const { return static_cast<UITheme_10055&>(View()); }
  bool Has(Colour colour) const { return std::ranges::count(colours_, int(colour)) != 0; }
  int Left(const Half& half, int shown) const { return SpinsLeft(half.boards, shown, RulesOf(Has(Green))); }
  int Steps() const;
  bool IsSuper() const { return Own<Slot2::TBaoZhuMapInfo>(Slot().MapInfo)->mapCredits >= kLights; }

  void OnInit() override;
  void Read();
  Task<> Open();
  void Begin(bool isReEnter);
  Task<> Double();
  Task<> CountUp();
  Task<> Spin(int next);
  Task<> Spin(const Half& half, int next, float late);
  WonJackpot WinBoard();
  Task<> PayGrand(int shown);
  Task<> Announce(int jackpot);
  Task<> Grow(int shown);
  Task<> Collect();
  Task<> LightUpTheSky();
  void ShowSpins(const Half& half, int left);
  void Leave();

  std::vector<int> colours_;
  std::vector<Half> halves_;  // the upper one first
  KeptPlace<> place_{"ReSpinByTheme"}, paid_{"ReSpinPaid"};
  KeptPlace<bool> hasBegun_{"ReSpinHasBegun"};
  JackpotWins wins_;
  std::vector<Prize> ofFullBoards_;  // paid at once; the chest has them from the start
  Ref<CoinChest> chest_;
  bool isCollecting_ = false;
};

void CrackerBonus::OnInit() {
  AbstractMonoController::OnInit();
  chest_ = node->Add<CoinChest>();
}

void CrackerBonus::Read() {
  const auto own = Own<Slot2::TBaoZhuBonusGame>(Slot().BonusGame);
  colours_ = Theme().GoingOff();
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
  if (Has(Red)) add(2, own->themeRespinDouble, own->respinAddDouble);
  add(Has(Red) ? 1 : 0, own->themeRespin, own->respinAdd);
  wins_ = JackpotWins(Slot().BonusGame->jpWin);
  ofFullBoards_.clear();
}

int CrackerBonus::Steps() const {
  std::size_t steps = 0;
  for (const Half& half : halves_) steps = std::max(steps, half.boards.size());
  return int(steps);
}

Task<> CrackerBonus::Enter(Moment now) {
  constexpr float kFirst = 1;
  Read();
  const bool begins = !hasBegun_.Get();
  if (begins) {
    co_await SlotGame::Arrived();  // before that, nothing is heard
    if (now.isReEnter) SlotSound::Instance().PlayCommonBell();
    co_await Open();
    hasBegun_.Set(true);
  }
  Begin(!begins);
  if (begins) {
    co_await ScreenIsFree();
    if (Has(Red)) co_await Double();
    co_await CountUp();
    co_await Grow(0);
  }
  co_await SlotGame::Arrived();  // it may only be left to pay
  co_await Pass(kFirst);
  for (int next = place_.Get() + 1; next < Steps(); ++next) co_await Spin(next);
  co_await Collect();
  SlotSound::Instance().StopAllLoopMusic();
  Play("bg_end");
  co_await ShowDialog({.panel = "UIBonusEndDialog_10055",
                       .kind = FeatureDialog::Collect,
                       .win = Slot().BonusGame->bonusWin,
                       .deaf = 0.75F,
                       .behind = Transition{.effect = "UIBonusTrans_10055", .sound = "th10055_coin_transition"}});
  co_await Collected(FeatureBonusGame);
  Leave();
  View().GoOn(now.isReEnter);
}

// ---- It begins ----

// The wheels go off, and the player is told what each adds.
Task<> CrackerBonus::Open() {
  constexpr float kPasses = 10;
  int sound = 0;
  for (const int colour : colours_) sound |= 1 << colour;
  SlotSound::Instance().StopAllLoopMusic();
  Play(IsSuper() ? "sbg_trigger" : "bg_trigger" + std::to_string(sound));
  co_await Theme().wheels->GoOff(colours_);
  Play("bg_trans1");
  co_await ShowDialog({.panel = "UIBonusDialog_10055",
                       .press = "th10055_bg_click",
                       .passes = kPasses,
                       .behind = kWay,
                       .fill = [colours = colours_, isSuper = IsSuper()](Node& dialog) {
                         for (int i = 0; i < kColours; ++i)
                           dialog.FindDeep("Adds" + std::to_string(i))->SetActive(std::ranges::count(colours, i) != 0);
                         if (isSuper) dialog.FindDeep("StartTitle")->Get<Text>()->SetText("SUPER BONUS");
                       }});
}

void CrackerBonus::Begin(bool isReEnter) {
  View().ShowBoard(Has(Red) ? LowerBoard : BonusBoard);
  if (Has(Red) && isReEnter) View().BoardAt(UpperBoard).ControlShow(true);
  SendCommand<UserActiveCommand>(UserActiveEvent{.IsActive = !Has(Red)});  // the other players make room
  View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
  SlotSound::Instance().DealMusic_EnterBonusGame(IsSuper() ? "th10055_superBonusgame" : "th10055_bonusgame");
  for (int i = 0; i < kColours; ++i) signs[i]->SetActive(Has(Colour(i)));
  chest_->Init([this](Cell at) { return halves_.at(std::size_t(at.x / 5)).cells->Held().At({at.x % 5, at.y}); },
               {.fly = "th10055_bg_win",
                .hit = "th10055_bg_coinadd",
                .rolls = 2,
                .announce = [this](int jackpot) { return Announce(jackpot); },
                .pales = true});
  chest_->Hide();
  const int seen = place_.Get();
  for (const Half& half : halves_) {
    const int last = std::min(seen, int(half.boards.size()) - 1);
    const auto growth = half.growth.find(last);
    const Grid& board = half.boards[std::size_t(last)];
    half.cells->Show(growth == half.growth.end() || !isReEnter ? board : Grown(board, growth->second));
    half.cells->onLanded = [](Cell, int, Node&) {
      SlotSound::Instance().PlaySoundWithInterval("th10055_s04_stop", 0.1F);
    };
    half.cells->onEmpty = [](Cell) { SlotSound::Instance().PlaySoundWithInterval("reel_stop", 0.1F); };
    if (isReEnter)
      ShowSpins(half, Left(half, seen));
    else
      counters[half.number]->SetActive(false);  // they are counted up
  }
  // What he had been paid before he left joins at once.
  for (int shown = 1; isReEnter && shown <= seen; ++shown)
    for (const Half& half : halves_)
      if (half.IsFull(shown) && !half.IsFull(shown - 1))
        if (const auto grand = WinBoard()) TurnTotal::Join(grand->jpWin, true, 0);
}

// The second board comes, and all coins are copied onto it.
Task<> CrackerBonus::Double() {
  constexpr float kOpens = 0.6F, kFlight = 0.8F;
  const Half &upper = halves_.front(), &lower = halves_.back();
  Play("bg_reeldouble");
  SlotGame& board = View().BoardAt(UpperBoard);
  board.ControlShow(true);
  const Vec3 size = board.node->scale;
  board.node->scale = {size.x, 0.05F, 1};
  ScaleTo(*board.node, size, kOpens)->SetEase(Ease::OutBack);
  const auto land = [&](bool isThere) {
    for (const auto& [at, symbol] : upper.cells->Held().All()) {
      upper.cells->Held().At(at)->SetActive(isThere);
      isThere ? upper.cells->HideBelow(at) : upper.cells->ShowBelow(at);
    }
  };
  land(false);
  co_await WaitTimeAsync(kOpens);
  Play("bg_s04double");
  for (const auto& [at, symbol] : lower.cells->Held().All()) {
    Node* const coin = lower.cells->Held().At(at);
    Node* const flying = coin->Copy(flights.Get());
    flying->SetPosition(coin->Position());
    const Vec3 as = size;
    AnimAPI::FlyAnimStraight(*flying, {.start = coin->Position(), .end = upper.cells->PlaceOf(at), .time = kFlight},
                             {.start = as, .mid = as, .end = as, .time = kFlight}, [flying = Ref(flying)] {
                               if (flying) flying->DestroyLater();
                             });
  }
  co_await WaitTimeAsync(kFlight);
  land(true);
}

Task<> CrackerBonus::CountUp() {
  constexpr float kEach = 0.5F;
  const int all = RulesOf(Has(Green)).spins;
  TakeTime();
  for (int spins = 1; spins <= all; ++spins) {
    const bool isAdded = spins > HoldRules().spins;  // by green
    if (isAdded) {
      Play("bg_spin3");
      const Node& cracker = *signs[Green]->FindDeep("Picture2");
      for (const Half& half : halves_) FlyCopy(cracker, cracker.Position(), *textSpins[half.number]->node);
      co_await WaitTimeAsync(kCopyFlies);
    }
    for (const Half& half : halves_) ShowSpins(half, spins);
    Play(isAdded ? "bg_spin2" : "bg_spin1");
    co_await Pass(kEach);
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
  constexpr float kStands = 0.667F, kRests = 0.5F;
  std::vector<Task<>> spinning;
  float late = 0;
  for (const Half& half : halves_) {
    const int left = Left(half, next - 1);
    if (next >= int(half.boards.size()) || left == 0) continue;
    ShowSpins(half, left - 1);
    spinning.push_back(Spin(half, next, late));
    late += 15 * kCell;  // the lower board lands after the upper one
  }
  for (Task<>& spin : spinning) co_await spin;
  co_await Pass(kStands);
  co_await PayGrand(next);
  place_.Set(next);  // who leaves before that sees the whole spin again
  co_await Grow(next);
  co_await Pass(kRests);
}

// Its counter answers at once, though the other board may still turn.
Task<> CrackerBonus::Spin(const Half& half, int next, float late) {
  constexpr float kStarts = 0.6F;
  co_await half.cells->Spin(half.boards[std::size_t(next)],
                            {.first = kStarts, .column = 0, .cell = kCell, .late = late});
  const int left = Left(half, next);
  if (left == RulesOf(Has(Green)).spins) Play("bg_spin2");
  ShowSpins(half, left);
}

Task<> CrackerBonus::Announce(int jackpot) { return Theme().jackpots->Announce(jackpot); }

WonJackpot CrackerBonus::WinBoard() {
  const WonJackpot grand = wins_.Next(kGrand);
  if (grand) ofFullBoards_.push_back({.at = {-1, -1}, .jackpot = grand});
  return grand;
}

// A full board wins it at once.
Task<> CrackerBonus::PayGrand(int shown) {
  constexpr float kSeen = 1;
  for (const Half& half : halves_) {
    if (!half.IsFull(shown) || half.IsFull(shown - 1)) continue;
    const auto grand = WinBoard();
    if (!grand) continue;
    if (!grand.isTold) {
      co_await Announce(kGrand);
      co_await ShowJackpot(grand);
    }
    TurnTotal::Join(grand->jpWin);
    co_await Pass(kSeen);
  }
}

Task<> CrackerBonus::Grow(int shown) {
  constexpr float kBegins = 1, kEach = 0.5F;
  const auto grows = [&](const Half& half) { return half.growth.contains(shown); };
  if (std::ranges::none_of(halves_, grows)) co_return;
  TakeTime();
  Play("bg_add");
  PunchScale(*signs[Purple], {0.2F, 0.2F, 0}, kBegins, 3);
  co_await Pass(kBegins);
  for (const Half& half : halves_) {
    if (!grows(half)) continue;
    const Grid by = half.growth.at(shown);
    for (int x = 0; x < int(by.size()); ++x)
      for (int y = 0; y < int(by[std::size_t(x)].size()); ++y) {
        const int tenths = by[std::size_t(x)][std::size_t(y)];
        HeldCells& held = half.cells->Held();
        if (tenths == 0 || !held.All().contains({x, y})) continue;
        Node* const coin = held.Put({x, y}, held.All().at({x, y}) + tenths);
        Play("bg_coinadd");
        PunchScale(*coin, {0.3F, 0.3F, 0}, kEach, 2);
        ShowRaise(*coin, *flights, StateBet() * tenths / 10);
        co_await Pass(kEach);
      }
  }
}

// ---- The end ----

Task<> CrackerBonus::Collect() {
  std::vector<Prize> prizes = ofFullBoards_;
  paid_.Set(std::max(paid_.Get(), int(prizes.size())));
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
  for (const Element<Node>& sign : signs) sign->SetActive(false);
  for (const Half& half : halves_) counters[half.number]->SetActive(false);
  isCollecting_ = true;
  StartRoutine(LightUpTheSky());
  co_await chest_->Fill(std::move(prizes), paid_);
  isCollecting_ = false;
  co_await chest_->Total(Slot().BonusGame->bonusWin);
}

// Fireworks above the boards, as long as coins fly.
Task<> CrackerBonus::LightUpTheSky() {
  constexpr float kOpens = 0.5F, kFades = 0.6F, kSeen = 1.2F;
  while (isCollecting_ && !colours_.empty()) {
    Node& burst = *bursts[colours_[std::size_t(Random::Int(0, int(colours_.size())))]];
    Node* const fire = burst.Copy(burst.Parent());
    fire->anchoredPosition = {Random::Float(-300, 300),
                              Random::Float(Has(Red) ? 430.F : 200.F, Has(Red) ? 700.F : 500.F)};
    fire->SetActive(true);
    const float size = Random::Float(0.7F, 1.5F);
    fire->scale = {0.1F, 0.1F, 1};
    ScaleTo(*fire, size, kOpens)->SetEase(Ease::OutCubic);
    FadeTo(*fire, 0, kFades)->SetDelay(kSeen - kFades);
    DelayManager::WaitTime(kSeen, [fire = Ref(fire)] {
      if (fire) fire->DestroyLater();
    });
    co_await WaitTimeAsync(Random::Float(0.1F, 0.25F));
  }
}

void CrackerBonus::Leave() {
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
    // Two boards above each other have wide cells.
    cells->Lay(board, 5, 3, {i == 0 ? cell : 175.F, cell});
    cells->Dim();
    LoadReels(board, 1021, 1021);
    bonus->cells[std::size_t(i)] = cells;
  }
  return bonus;
}

}  // namespace Theme10055
