#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1015.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10015/cannons.h"

using namespace Slot2;
using namespace Cannons;

namespace {

constexpr std::int32_t kGrand = 3;

int DrawCoin(Rng& rng) {
  constexpr int kTenths[] = {5, 5, 8, 8, 10, 10, 10, 15, 15, 20};
  constexpr std::uint64_t kOneIn[] = {180, 450, 2500};
  for (int jackpot = 0; jackpot < int(std::size(kOneIn)); ++jackpot)
    if (rng() % kOneIn[jackpot] == 0) return 3001 + jackpot;
  return 2000 + kTenths[rng() % std::size(kTenths)];
}

int DrawActing(int board, Rng& rng) {
  constexpr int kRed[] = {10, 15, 20, 20, 30, 50}, kGreen[] = {1, 2, 2, 3, 5}, kBlue[] = {3, 5, 5, 10};
  constexpr std::uint64_t kJackpotOneIn = 6, kMinorOneIn = 3;
  if (board == Red && rng() % kJackpotOneIn == 0) return rng() % kMinorOneIn == 0 ? 4002 : 4001;
  if (board == Red) return 4000 + kRed[rng() % std::size(kRed)];
  return board == Green ? 5000 + kGreen[rng() % std::size(kGreen)] : 6000 + kBlue[rng() % std::size(kBlue)];
}

int DrawLanding(int board, Rng& rng) {
  constexpr std::uint64_t kCannonOneIn = 14, kActingOneIn = 10;
  if (rng() % kCannonOneIn == 0) return 7001 + int(rng() % kBoards);
  return rng() % kActingOneIn == 0 ? DrawActing(board, rng) : DrawCoin(rng);
}

// All spins of the bonus, in which coins stay on the board.
struct CannonSpins {
  std::vector<int> open;
  std::vector<Grid> course;
  std::vector<Shot> shots;
  std::map<Cell, std::vector<std::int32_t>> growth;  // what each blue coin gains in each spin, in tenths of the bet

  struct Wished {
    int first = 0;        // symbol that lands in the first spin; 0: any
    bool isFull = false;  // true if the first open board fills up
  };
  void Play(Grid begin, Wished wished, Rng& rng);

 private:
  void Shoot(int cannon, Rng& rng);
  void Spin(Wished wished, Rng& rng);
};

void CannonSpins::Spin(Wished wished, Rng& rng) {
  constexpr std::uint64_t kOneIn = 17;
  const int before = int(course.size()) - 1;
  const States states = StatesAt(course, before, open, shots);
  Grid next = Acted(course, before, shots);
  bool isFirst = before == 0 && wished.first != 0, hasCannon = false;
  for (int x = 0; x < int(next.size()); ++x)
    for (int& cell : next[std::size_t(x)]) {
      const int board = x / kColumns;
      if (Stays(cell)) continue;
      cell = 0;
      if (!states[std::size_t(board)].Turns()) continue;
      if (wished.isFull && board == open.front())
        cell = rng() % 2 == 0 ? DrawCoin(rng) : 0;
      else if (std::exchange(isFirst, false))
        cell = wished.first;
      else if (rng() % kOneIn == 0)
        cell = DrawLanding(board, rng);
      // only one cannon lands in a spin
      if (CannonOf(cell) >= 0 && std::exchange(hasCannon, true)) cell = DrawCoin(rng);
    }
  course.push_back(std::move(next));
}

// Lets a cannon shoot at some coins, which gain value.
void CannonSpins::Shoot(int cannon, Rng& rng) {
  constexpr int kBy[] = {2, 3, 5, 5, 10};
  constexpr std::uint64_t kMaxTargets = 3;
  std::vector<Cell> targets;
  for (int x = cannon * kColumns; x < (cannon + 1) * kColumns; ++x)
    for (int y = 0; y < kRows; ++y) {
      const Coin coin = CoinOf(course.back()[std::size_t(x)][std::size_t(y)]);
      if (coin.kind != Coin::None && coin.jackpot < 0) targets.push_back({x, y});
    }
  std::ranges::shuffle(targets, rng);
  const std::size_t hits = std::min<std::size_t>(targets.size(), 1 + rng() % kMaxTargets);
  for (std::size_t i = 0; i < hits; ++i)
    shots.push_back({.shown = int(course.size()) - 1, .at = targets[i], .tenths = kBy[rng() % std::size(kBy)]});
}

void CannonSpins::Play(Grid begin, Wished wished, Rng& rng) {
  constexpr int kGrows[] = {0, 2, 3, 5};
  course = {std::move(begin)};
  while (true) {
    const States now = StatesAt(course, int(course.size()) - 1, open, shots);
    if (std::ranges::none_of(now, [](const State& state) { return state.Turns(); })) return;
    Spin(wished, rng);
    const Grid shown = course.back();
    for (int x = 0; x < int(shown.size()); ++x)
      for (int y = 0; y < kRows; ++y) {
        const int symbol = shown[std::size_t(x)][std::size_t(y)];
        if (CannonOf(symbol) >= 0) Shoot(CannonOf(symbol), rng);
        if (CoinOf(symbol).kind == Coin::Blue && now[std::size_t(x / kColumns)].Turns())
          growth[{x, y}].push_back(kGrows[rng() % std::size(kGrows)]);
      }
  }
}

// Cannons open three small boards. On open boards, a bonus is played in which coins stay.
class CannonMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.themeInfo->msgBytes =
        msg::Serialize(TPirateThemeInfo{.respinItemList = BoardsOf({Grid(15, {0, 0, 0})}).front()});
    first.bonusGame.ensure();
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  using Colours = std::vector<int>;
  using Shots = std::vector<std::int32_t>;  // for each small board: number of cannon shots that have hit its frame
  // Results that tests can wish for:
  //   "respin 1 3"              a hold-and-spin on the red and the blue board
  //   "full respin 2"           a hold-and-spin that fills the green board
  //   "shot"                    a cannon lands first, which opens another board
  //   "red", "green", "blue"    a coin of this colour lands first
  //   "red 2"                   a red coin with the MINOR jackpot
  //   "frames 3 5 0"            number of shots that have hit each frame
  std::vector<std::string> OwnWishes() const override {
    return {"respin", "full respin", "shot", "red", "green", "blue", "frames"};
  }
  static Colours WishedBoards(const Plan& plan) {
    if (!plan.wish) return {};
    if (plan.Wishes("shot") || plan.Wishes("red")) return {Red};
    if (plan.Wishes("green")) return {Green};
    if (plan.Wishes("blue")) return {Blue};
    Colours open;
    if (plan.Wishes("respin") || plan.Wishes("full respin"))
      for (int colour = 0; colour < kBoards; ++colour)
        if (std::ranges::count(plan.wish->numbers, colour + 1) != 0) open.push_back(colour);
    return open;
  }
  static CannonSpins::Wished WishedCourse(const Plan& plan) {
    const int first = plan.Wishes("shot")    ? 7002
                      : plan.Wishes("red")   ? 4000 + int(std::clamp<std::int64_t>(plan.wish->Number(0, 30), 1, 999))
                      : plan.Wishes("green") ? 5005
                      : plan.Wishes("blue")  ? 6010
                                             : 0;
    return {.first = first, .isFull = plan.Wishes("full respin")};
  }

  // Wilds with a factor multiply the win of their payline.
  std::int32_t Times(const Result& result, std::span<const Cell> cells) const override {
    std::int32_t times = 1;
    for (const Cell at : cells) {
      const std::int32_t symbol = result.window->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)];
      if (IsWild(symbol)) times *= symbol - 1000;
    }
    return times;
  }
  static Shots ShotsOf(const Plan& plan);
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  void Play(Rsp_Spin& answer, const Grid& begin, Colours open, const Plan& plan, Rng& rng) const;
};

CannonMachine::Shots CannonMachine::ShotsOf(const Plan& plan) {
  const TPirateThemeInfo info = plan.last ? OwnMessage<TPirateThemeInfo>(plan.last->themeInfo) : TPirateThemeInfo();
  Shots shots;
  for (const auto& status : info.collectStatus)
    if (status->bet == plan.bet) shots = status->status;
  shots.resize(kBoards);
  return shots;
}

void CannonMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  // The reel strips have too many cannons. Only one in kOneIn stays.
  constexpr std::uint64_t kOneIn = 8;
  Shots shots = ShotsOf(plan);
  const Colours wished = WishedBoards(plan);
  for (const auto& reel : result.window->reels)
    for (std::int32_t& symbol : reel->symbols) {
      const int cannon = CannonOf(symbol);
      if (cannon < 0) continue;
      if (rng() % kOneIn != 0 && std::ranges::count(wished, cannon) == 0)
        symbol = std::next(pays.begin(), std::ptrdiff_t(rng() % pays.size()))->first;
      else if (std::int32_t& taken = shots[std::size_t(cannon)]; taken < kShotsToOpen)
        ++taken;
    }
  for (int colour = 0; plan.wish && colour < kBoards; ++colour) {
    std::int32_t& taken = shots[std::size_t(colour)];
    taken = std::ranges::count(wished, colour) != 0 ? kShotsToOpen : std::min(taken, kShotsToOpen - 1);
    if (plan.Wishes("frames"))
      taken = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(std::size_t(colour)), 0, kShotsToOpen - 1));
  }
  result.own = std::move(shots);
}

// Refuses results without a cannon for each wished board, as only cannons open boards.
bool CannonMachine::Fits(const Result& result, const Plan& plan) const {
  const Colours open = WishedBoards(plan);
  return SlotMachine::Fits(result, plan) && std::ranges::all_of(open, [&](int colour) {
           return std::ranges::any_of(result.window->reels, [&](const auto& reel) {
             return std::ranges::count(reel->symbols, 21 + colour) != 0;
           });
         });
}

void CannonMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::uint64_t kCoinOneIn = 7;
  TPirateThemeInfo info = plan.last ? OwnMessage<TPirateThemeInfo>(plan.last->themeInfo) : TPirateThemeInfo();
  std::erase_if(info.collectStatus, [&](const auto& status) { return status->bet == plan.bet; });
  auto shots = std::any_cast<const Shots&>(result.own);
  Colours open;
  for (int colour = 0; colour < kBoards; ++colour)
    if (shots[std::size_t(colour)] >= kShotsToOpen) {
      open.push_back(colour);
      shots[std::size_t(colour)] = 0;
    }
  info.collectStatus.push_back(TPirateCollectStatus{.bet = plan.bet, .status = shots});

  Grid small(std::size_t(kBoards * kColumns), std::vector<int>(kRows));
  for (std::vector<int>& column : small)
    for (int& cell : column)
      if (rng() % kCoinOneIn == 0) cell = DrawCoin(rng);
  // puts a coin on each board, so that none is empty
  for (int board = 0; board < kBoards; ++board)
    small[std::size_t(board * kColumns) + rng() % kColumns][rng() % kRows] = 2005;
  info.respinItemList = BoardsOf({small}).front();
  answer.themeInfo->msgBytes = msg::Serialize(info);
  answer.bonusGame = TBonusGame{};
  if (!open.empty()) Play(answer, small, std::move(open), plan, rng);
}

void CannonMachine::Play(Rsp_Spin& answer, const Grid& begin, Colours open, const Plan& plan, Rng& rng) const {
  CannonSpins spins{.open = std::move(open)};
  spins.Play(begin, WishedCourse(plan), rng);

  TBonusGame game = BonusGame(plan);
  const auto win = [&](std::int32_t jackpot) { plan.jackpots->WinIn(game, jackpot, plan.bet); };
  const int last = int(spins.course.size()) - 1;
  const States states = StatesAt(spins.course, last, spins.open, spins.shots);
  const Grid end = Acted(spins.course, last, spins.shots);
  for (int board = 0; board < kBoards; ++board) {
    if (!states[std::size_t(board)].hasTurned) continue;
    if (states[std::size_t(board)].isFull) win(kGrand);
    for (int x = board * kColumns; x < (board + 1) * kColumns; ++x)
      for (int y = 0; y < kRows; ++y) {
        const Coin coin = CoinOf(end[std::size_t(x)][std::size_t(y)]);
        std::int64_t tenths = coin.tenths;
        if (coin.kind == Coin::Blue)
          for (const std::int32_t grown : spins.growth[{x, y}]) tenths += grown;
        game.bonusWin = game.bonusWin + plan.bet * tenths / 10;
        if (coin.jackpot >= 0) win(coin.jackpot);
      }
  }

  TPirateBonusGame own;
  own.respinType.assign(spins.open.begin(), spins.open.end());
  own.themeRespin = BoardsOf(spins.course);
  for (const auto& [at, grown] : spins.growth)
    own.bonusBlue.push_back(TPirateBonusB{.pos = PositionOf(at), .multiAdd = grown});
  for (int shown = 1; shown <= last; ++shown) {
    TPirateRocket rocket{.spinIndex = shown};
    for (const Shot& shot : spins.shots)
      if (shot.shown == shown)
        rocket.multiAdd.push_back(TPirateRocketAdd{.pos = PositionOf(shot.at), .multiAdd = shot.tenths});
    if (!rocket.multiAdd.empty()) own.bonusRocket.push_back(std::move(rocket));
  }
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10015 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<CannonMachine>(); }
}  // namespace Theme10015
