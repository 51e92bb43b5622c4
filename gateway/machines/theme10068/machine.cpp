#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/three_pots.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1068.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10068/genies.h"

using namespace Slot2;
using Genies::TakesPart;

namespace {

constexpr std::int32_t kLights = 8;  // number of lights: each bonus turns one on, and the last one brings a super bonus
constexpr std::size_t kMeterLevel = 2;

// Progress towards the next super bonus. The game expects this progress in the message type of a bonus.
using Meter = TRirozozaDaverBonusGame;

int DrawCoin(Rng& rng) {
  constexpr int kTenths[] = {10, 10, 10, 10, 10, 15, 20, 20, 30, 50};
  return Genies::kNoCoin + kTenths[rng() % std::size(kTenths)];
}

// Draws all boards of a bonus. Genies improve the coins on them, see rules/theme10068/genies.h.
class Course {
 public:
  Course(int type, const SlotMachine::Plan& plan, const SlotMachine& machine, std::int64_t bet, Rng& rng)
      : plan_(plan), machine_(machine), bet_(bet), rng_(rng), types_{type} {
    Draw();
  }
  TBonusGame Message(bool isSuper) const;

 private:
  void Draw();
  void Spin();
  void LandGenieSymbols(Grid& board, std::vector<Cell> open);
  void ActOnCoins(Grid& board);  // the left genie sets coins on fire, and the right genie doubles coins
  int Join(const Grid& board) const;
  std::vector<Cell> CoinsOf(const Grid& board) const;
  // returns the symbol of the jackpot that this bonus wins; 0: none
  int DrawPromisedSymbol() const;
  int DrawJackpot() const;
  static int& At(Grid& board, Cell at) { return board[std::size_t(at.x)][std::size_t(at.y)]; }

  const SlotMachine::Plan& plan_;
  const SlotMachine& machine_;
  const std::int64_t bet_;
  Rng& rng_;
  std::vector<Grid> boards_;
  std::vector<std::int32_t> types_;
  // for each board: the coins whose value was doubled
  std::vector<std::vector<Genies::Doubling>> doublings_;
  std::vector<Cell> lit_;
  std::array<bool, Genies::kGenies> hasActed_{};
  int promised_ = 0, promisedLanded_ = 0;
};

int Course::DrawPromisedSymbol() const {
  constexpr std::uint64_t kOneIn = 3;
  if (plan_.Wishes("three"))
    return Genies::kFirstJackpot + int(std::clamp<std::int64_t>(plan_.wish->Number(), 0, Genies::kGrand));
  return rng_() % kOneIn == 0 ? DrawJackpot() : 0;
}

void Course::Draw() {
  promised_ = DrawPromisedSymbol();
  while (true) {
    Spin();
    const auto steps = Genies::StepsOf(boards_, types_, doublings_, lit_);
    if (steps.back().IsFull() || Genies::SpinsLeft(steps, int(boards_.size())) == 0) break;
  }
}

void Course::Spin() {
  constexpr std::uint64_t kCoinOneIn = 40;
  // kFirstCoins: least number of coins on the first board. kMaxSpins: number of spins after which no more coins land.
  constexpr std::size_t kFirstCoins = 2, kMaxSpins = 9;
  // what a coin gains with each spin, in tenths of the bet, once a genie has set it on fire
  constexpr int kGrowth = 10;
  const int type = types_.back();
  Grid board = boards_.empty() ? Grid(Genies::kReels, std::vector<int>(Genies::kRows)) : boards_.back();
  for (std::vector<int>& column : board)
    for (int& symbol : column)
      if (!Genies::IsCoin(symbol)) symbol = 0;
  for (const Cell at : lit_) At(board, at) += kGrowth;
  std::vector<Cell> open;
  for (int x = 0; x < Genies::kReels; ++x)
    for (int y = Genies::FirstRow(type); y < Genies::kRows; ++y)
      if (board[std::size_t(x)][std::size_t(y)] == 0) open.push_back({x, y});
  std::ranges::shuffle(open, rng_);
  std::size_t coins = boards_.empty() ? kFirstCoins : 0;
  // Coins are more likely on an almost full board, so that it may fill up.
  constexpr std::uint64_t kMany = 13, kLeastOneIn = 6;
  const std::uint64_t few = std::min<std::uint64_t>(open.size(), kMany);
  const std::uint64_t oneIn = std::max(kCoinOneIn * few * few / (kMany * kMany), kLeastOneIn);
  for (std::size_t i = 0; i < open.size(); ++i) coins += rng_() % oneIn == 0;
  if (plan_.Wishes("full")) coins = open.size();
  if (boards_.size() >= kMaxSpins) coins = 0;
  coins = std::min(coins, open.size());
  for (std::size_t i = 0; i < coins; ++i) At(board, open[i]) = DrawCoin(rng_);
  if (boards_.size() < kMaxSpins) LandGenieSymbols(board, {open.begin() + std::ptrdiff_t(coins), open.end()});
  doublings_.emplace_back();
  ActOnCoins(board);
  boards_.push_back(board);
  types_.push_back(Join(board));
}

// Adds symbols of the three genies. Such a symbol wakes a sleeping genie, or lets an awake genie improve coins.
void Course::LandGenieSymbols(Grid& board, std::vector<Cell> open) {
  constexpr std::uint64_t kActsOneIn = 14, kWakesOneIn = 48, kJackpotOneIn = 6, kPromisedOneIn = 2;
  const int type = types_.back();
  const auto put = [&](int symbol) {
    if (open.empty()) return;
    At(board, open.back()) = symbol;
    open.pop_back();
  };
  const bool isJoining = plan_.Wishes("join") && std::int64_t(boards_.size()) + 1 == plan_.wish->Number(1, 1);
  for (const Genies::Genie who : {Genies::Left, Genies::Middle, Genies::Right}) {
    const bool acts = TakesPart(type, who);
    if (acts && who == Genies::Middle) {
      const bool isAwaited = promised_ != 0 && promisedLanded_ < Genies::Tracks::kNeeded && !open.empty();
      if (isAwaited && (plan_.Wishes("three") || rng_() % kPromisedOneIn == 0)) {
        put(promised_);
        ++promisedLanded_;
      } else if (!plan_.Wishes("three") && rng_() % kJackpotOneIn == 0) {
        put(DrawJackpot());
      }
    } else if (isJoining
                   ? !acts && TakesPart(int(plan_.wish->Number()), who)
                   : (acts && !hasActed_[who] && !boards_.empty()) || rng_() % (acts ? kActsOneIn : kWakesOneIn) == 0) {
      hasActed_[who] = hasActed_[who] || acts;
      put(Genies::kFirstCall + who);
    }
  }
}

int Course::DrawJackpot() const {
  constexpr int kShares[] = {50, 30, 14, 5, 1};
  std::vector<int> open;
  for (int jackpot = 0; jackpot < Genies::kJackpots; ++jackpot)
    if (jackpot == 0 || bet_ >= machine_.jackpots.at(std::size_t(jackpot)).unlockBet)
      open.insert(open.end(), std::size_t(kShares[jackpot]), Genies::kFirstJackpot + jackpot);
  return open[rng_() % open.size()];
}

std::vector<Cell> Course::CoinsOf(const Grid& board) const {
  std::vector<Cell> coins;
  for (int x = 0; x < Genies::kReels; ++x)
    for (int y = 0; y < Genies::kRows; ++y)
      if (Genies::IsCoin(board[std::size_t(x)][std::size_t(y)])) coins.push_back({x, y});
  std::ranges::shuffle(coins, rng_);
  return coins;
}

void Course::ActOnCoins(Grid& board) {
  constexpr std::size_t kDoubled = 3;
  constexpr std::uint64_t kTwiceOneIn = 6;
  const int type = types_.back();
  std::vector<Cell> dark = CoinsOf(board);
  std::erase_if(dark, [this](Cell at) { return std::ranges::count(lit_, at) != 0; });
  for (std::vector<int>& column : board)
    for (int& symbol : column) {
      if (Genies::CallOf(symbol) == Genies::Left && TakesPart(type, Genies::Left)) {
        if (dark.empty()) {
          symbol = 0;  // all coins are burning already, so the symbol that would set one on fire is removed
          continue;
        }
        lit_.push_back(dark.back());
        dark.pop_back();
      }
      if (Genies::CallOf(symbol) != Genies::Right || !TakesPart(type, Genies::Right)) continue;
      std::vector<Cell> coins = CoinsOf(board);
      coins.resize(std::min(coins.size(), 1 + std::size_t(rng_() % kDoubled)));
      for (const Cell at : coins) {
        const int times = rng_() % kTwiceOneIn == 0 ? 2 : 1;
        At(board, at) = Genies::Doubled(At(board, at), times);
        doublings_.back().push_back({at, times});
      }
    }
}

// Returns the type of the next spin, which says which genies take part.
int Course::Join(const Grid& board) const {
  std::array<bool, Genies::kGenies> who{};
  for (const Genies::Genie genie : {Genies::Left, Genies::Middle, Genies::Right})
    who[genie] = TakesPart(types_.back(), genie);
  for (const std::vector<int>& column : board)
    for (const int symbol : column)
      if (const int call = Genies::CallOf(symbol); call >= 0) who[std::size_t(call)] = true;
  return Genies::TypeOf(who);
}

TBonusGame Course::Message(bool isSuper) const {
  TBonusGame game = BonusGame(plan_, bet_);
  game.avgBet = isSuper;
  Genies::Tracks tracks;
  for (const Genies::Step& step : Genies::StepsOf(boards_, types_, doublings_, lit_))
    for (const int jackpot : Genies::JackpotsOf(step, tracks)) plan_.jackpots->WinIn(game, jackpot, bet_);
  for (const std::vector<int>& column : boards_.back())
    for (const int symbol : column) game.bonusWin = game.bonusWin + Genies::Worth(symbol, bet_);
  const auto position = [](Cell at) { return PositionOf(at); };
  TRirozozaDaverBonusGame own{.isSuperReSpin = isSuper, .avgBet = bet_};
  own.themeReSpin = BoardsOf(boards_);
  own.reSpinTypeList = types_;
  for (const auto& board : doublings_) {
    TMultiPos cells;
    for (const Genies::Doubling& doubling : board)
      cells.multiPos.push_back(TPosValInfo{.pos = position(doubling.at), .value = doubling.times});
    if (!board.empty()) own.multiPosList.push_back(std::move(cells));
  }
  for (const Cell at : lit_) own.updatePosList.push_back(position(at));
  game.msgBytes = msg::Serialize(own);
  return game;
}

// Three genies live in lamps above the reels, and collect their symbols.
//   - When lamps break, a hold-and-spin begins, in which their genies improve coins or bring jackpots.
//   - Every eighth hold-and-spin has all three genies, and is played at the average bet.
class GenieMachine : public ThreePots<TRirozozaDaverThemeInfo> {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that tests can wish for. A bonus is a hold-and-spin.
  //   "bonus 5"     a bonus with genies of combination 5, see rules/theme10068/genies.h
  //   "join 7 2"    a bonus in which genies join on the second board, which makes combination 7
  //   "three 2"     a bonus that wins jackpot 2
  //   "full"        a bonus in which the board gets full at once
  //   "super"       a bonus with all genies, at the average bet
  //   "meter 7"     number of bonuses since the last super one
  //   "pots 2 1 0"  levels of the three lamps in which the genies live
  std::vector<std::string> OwnWishes() const override {
    return {"bonus", "join", "three", "full", "super", "meter", "pots"};
  }
  int PotOf(std::int32_t symbol) const override { return Genies::CallOf(symbol); }
  OpenPots Open(const Result& result, std::array<int, 3> landed, std::array<int, 3> levels, Rng& rng) const override;
  OpenPots Wished(const Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  static bool IsOpen(const Result& result) { return std::ranges::count(OpenedBy(result), true) > 0; }
  static bool WishesBonus(const Plan& plan) {
    return std::ranges::any_of(std::array{"bonus", "join", "three", "full", "super"},
                               [&](const char* what) { return plan.Wishes(what); });
  }
};

OpenPots GenieMachine::Open(const Result&, std::array<int, 3> landed, std::array<int, 3> levels, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 300, kJoins = 5;
  OpenPots open{};
  for (const Pot pot : {Left, Middle, Right})
    for (int i = 0; i < landed[pot]; ++i) open[pot] = open[pot] || rng() % OneIn(kOneIn, levels[pot]) == 0;
  Join(open, landed, kJoins, rng);
  return open;
}

OpenPots GenieMachine::Wished(const Result&, const Plan& plan) const {
  const int type = plan.Wishes("bonus")   ? int(plan.wish->Number(0, 1))
                   : plan.Wishes("join")  ? 1
                   : plan.Wishes("three") ? 2
                   : plan.Wishes("full")  ? 1
                   : plan.Wishes("super") ? 7
                                          : 0;
  return {TakesPart(type, Genies::Left), TakesPart(type, Genies::Middle), TakesPart(type, Genies::Right)};
}

// Refuses spins that open a pot without a symbol for this pot.
bool GenieMachine::Fits(const Result& result, const Plan& plan) const {
  const std::array<int, 3> landed = Landed(result);
  for (const Pot pot : {Left, Middle, Right})
    if (OpenedBy(result)[pot] && landed[pot] == 0) return false;
  if (WishesBonus(plan) && !IsOpen(result)) return false;
  return SlotMachine::Fits(result, plan);
}

void GenieMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  ThreePots::Complete(answer, plan, result, rng);
  auto info = OwnMessage<TRirozozaDaverThemeInfo>(answer.themeInfo);
  auto meter = OwnMessage<Meter>(answer.mapInfo);
  if (plan.Wishes("meter")) {
    info.reSpinTimes = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kLights - 1));
    meter.avgBet = plan.bet;
  }
  bool isSuper = plan.Wishes("super");
  if (IsOpen(result) && plan.bet >= levels[kMeterLevel]) {
    meter.avgBet = MeanBet(meter.avgBet, info.reSpinTimes, plan.bet);
    info.reSpinTimes = info.reSpinTimes + 1;
    isSuper |= info.reSpinTimes >= kLights;
  }
  if (isSuper) info.reSpinTimes = 0;
  if (isSuper) info.leftLv = 0, info.midLv = 0, info.rightLv = 0;
  answer.themeInfo->msgBytes = msg::Serialize(info);
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(meter)};
  answer.bonusGame = TBonusGame{};
  if (!IsOpen(result)) return;
  constexpr int kAllGenies = 7;
  const OpenPots open = OpenedBy(result);
  const std::int64_t bet = isSuper ? std::max(*meter.avgBet, bets.front()) : plan.bet;
  BeginBonus(answer, Course(isSuper ? kAllGenies : Genies::TypeOf(open), plan, *this, bet, rng).Message(isSuper));
}

}  // namespace

namespace Theme10068 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<GenieMachine>(); }
}  // namespace Theme10068
