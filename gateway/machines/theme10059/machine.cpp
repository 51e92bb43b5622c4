#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1059.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10059/drum_bonus.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kBlue = 31, kGreen = 32, kRed = 33, kGoldDrum = 34, kCoin = 2000;
constexpr int kCoinsForGold = 5;  // number of coins that opens the golden drum
constexpr std::int32_t kLamps = 5;

struct Drawn {
  std::vector<Cell> grown;  // wilds that cover their whole reel
  DrumBonus bonus;
};

int Count(const TWheelInfo& wheel, const auto& test) {
  std::ptrdiff_t count = 0;
  for (const auto& reel : wheel.reels) count += std::ranges::count_if(reel->symbols, test);
  return int(count);
}
int CountOf(const TWheelInfo& wheel, std::int32_t symbol) {
  return Count(wheel, [=](std::int32_t other) { return other == symbol; });
}
bool IsCoin(std::int32_t symbol) { return symbol > kCoin; }

std::vector<std::int32_t> DrawPrizes(Rng& rng) {
  constexpr std::int32_t kTenths[] = {2, 3, 5, 5, 8, 10, 10, 15, 20, 30, 50};
  std::vector<std::int32_t> prizes(3 + rng() % 4);
  for (std::int32_t& prize : prizes) prize = kTenths[rng() % std::size(kTenths)];
  return prizes;
}

// Draws the symbols that the player uncovers in the jackpot bonus. Three UP signs raise all jackpots.
std::vector<std::int32_t> DrawPicks(std::int32_t jackpot, bool isLifted, Rng& rng) {
  constexpr std::int32_t kKinds = 4, kUpSign = 4;
  std::vector<std::int32_t> picks = {jackpot, jackpot};
  for (std::int32_t other = 0; other < kKinds; ++other)
    if (other != jackpot) picks.insert(picks.end(), rng() % 3, other);
  picks.insert(picks.end(), isLifted ? 3 : rng() % 3, kUpSign);
  std::ranges::shuffle(picks, rng);
  picks.push_back(jackpot);
  return picks;
}

// Three drums above the reels pay prizes. Enough coins on the reels begin free games with golden drums.
class DrumMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override { first.freeGame.ensure(), first.bonusGame.ensure(); }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that tests can wish for:
  //   "drums 4"             the bonus with this index in `kDrumBonuses`
  //   "pick 0 4 1 4 0 4 0"  a pick of jackpots in which the player finds these symbols
  //   "wild 2 1"            a wild on reel 2, in row 1, wins
  //   "drum"                in free games, a golden drum lands
  std::vector<std::string> OwnWishes() const override { return {"drums", "pick", "wild", "drum"}; }
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  void EvaluateWins(Result& result, const Plan& plan) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  DrumBonus DrawBonus(const TWheelInfo& wheel, const Plan& plan, Rng& rng) const;

  void BeatDrums(Rsp_Spin& answer, const Plan& plan, const Result& result, DrumBonus bonus, Rng& rng) const;
  TBonusGame BeginPick(const Plan& plan, TVuduvidAzuduBonusGame& own, Rng& rng) const;
  void BeatGoldDrums(Rsp_Spin& answer, const Result& result) const;
};

// ---- The reels ----

DrumBonus DrumMachine::DrawBonus(const TWheelInfo& wheel, const Plan& plan, Rng& rng) const {
  // one in this many symbols opens the blue, the green, or the red drum
  constexpr std::uint64_t kOneIn[] = {70, 44, 85};
  constexpr std::uint64_t kTakesDrum = 3, kTakesCoins = 4, kInFreeGames = 100;
  constexpr int kSomeCoins = 2;
  if (plan.Wishes("pick")) return {.jackpots = true};
  if (plan.Wishes("drums")) return DrumBonusOf(int(plan.wish->Number()));
  if (plan.Wishes("free game") && plan.wheel != freeWheel) return {.coins = Count(wheel, IsCoin) >= kCoinsForGold};
  if (plan.wish) return {};
  if (plan.wheel == freeWheel) return {.blue = rng() % kInFreeGames == 0};
  const auto opens = [&](std::int32_t symbol) {
    bool isOpen = false;
    for (int i = CountOf(wheel, symbol); i > 0; --i) isOpen = isOpen || rng() % kOneIn[symbol - kBlue] == 0;
    return isOpen;
  };
  const int coins = Count(wheel, IsCoin);
  DrumBonus bonus{.coins = coins >= kCoinsForGold, .blue = opens(kBlue), .green = opens(kGreen)};
  if (bonus == DrumBonus{}) return {.jackpots = opens(kRed)};
  // Once a bonus begins, more drums can open, and fewer coins are enough to pay.
  const auto joins = [&](bool& other, bool has, std::uint64_t oneIn) { other = other || (has && rng() % oneIn == 0); };
  joins(bonus.blue, CountOf(wheel, kBlue) > 0, kTakesDrum);
  joins(bonus.green, CountOf(wheel, kGreen) > 0, kTakesDrum);
  joins(bonus.coins, coins >= kSomeCoins, kTakesCoins);
  return bonus;
}

// Replaces a random plain symbol.
void Land(TWheelInfo& wheel, std::int32_t symbol, Rng& rng) {
  constexpr std::int32_t kPlain = 10;
  while (true) {
    auto& symbols = wheel.reels[rng() % wheel.reels.size()]->symbols;
    std::int32_t& there = symbols[rng() % symbols.size()];
    if (there < kPlain) return void(there = symbol);
  }
}

void DrumMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  // one in this many spins gets enough coins for free games, which the reel strips hardly ever have
  constexpr std::uint64_t kCoinsOneIn = 1500;
  constexpr std::int32_t kTenths[] = {2, 5, 10, 20, 50};
  TWheelInfo& window = *result.window;
  if (!plan.wish && plan.wheel == wheel && rng() % kCoinsOneIn == 0)
    while (Count(window, IsCoin) < kCoinsForGold) Land(window, kCoin + kTenths[rng() % std::size(kTenths)], rng);
  const DrumBonus bonus = DrawBonus(window, plan, rng);
  // A drum that opens must be on the reels. The strips of free games have none, and wishes ignore the reels.
  const std::pair<bool, std::int32_t> drums[] = {{bonus.blue, kBlue}, {bonus.green, kGreen}, {bonus.jackpots, kRed}};
  for (const auto& [opens, drum] : drums)
    if (opens && CountOf(window, drum) == 0) Land(window, drum, rng);
  result.own = Drawn{.bonus = bonus};
}

// Calculates the wins. A wild that wins covers its whole reel, which can bring further wins.
void DrumMachine::EvaluateWins(Result& result, const Plan& plan) const {
  const auto landed = result.window;
  auto drawn = std::any_cast<Drawn>(result.own);
  drawn.grown.clear();
  for (bool hasGrown = true; std::exchange(hasGrown, false);) {
    SlotMachine::EvaluateWins(result, plan);
    for (const TWinWays& way : result.ways)
      for (const auto& place : way.winPos) {
        const Cell at{place->x, place->y};
        if (!IsWild(landed->reels[std::size_t(at.x)]->symbols[std::size_t(at.y)])) continue;
        if (std::ranges::count(drawn.grown, at.x, &Cell::x) != 0) continue;
        drawn.grown.push_back(at);
        hasGrown = true;
      }
    if (!hasGrown) break;
    result.window = msg::Clone(*landed);
    for (const Cell at : drawn.grown)
      std::ranges::fill(result.window->reels[std::size_t(at.x)]->symbols, wilds.front());
  }
  result.window = landed;
  std::ranges::sort(drawn.grown);
  result.own = drawn;
}

bool DrumMachine::Fits(const Result& result, const Plan& plan) const {
  const auto drawn = std::any_cast<Drawn>(result.own);
  if (plan.Wishes("wild"))
    return std::ranges::count(drawn.grown, Cell{int(plan.wish->Number(0)), int(plan.wish->Number(1))}) != 0;
  if (plan.wish && plan.Wishes("drum") != (CountOf(*result.window, kGoldDrum) > 0)) return false;
  if (plan.Wishes("drums") && drawn.bonus.coins && Count(*result.window, IsCoin) < 2) return false;
  // Wilds that cover a whole reel must not hide coins or drums that pay.
  const auto pays = [&](std::int32_t symbol) { return symbol == kGoldDrum || (drawn.bonus.coins && IsCoin(symbol)); };
  for (const Cell at : drawn.grown)
    if (std::ranges::any_of(result.window->reels[std::size_t(at.x)]->symbols, pays)) return false;
  if (plan.Wishes("free game")) return drawn.bonus == DrumBonus{.coins = true};
  return SlotMachine::Fits(result, plan);
}

// ---- Features ----

void DrumMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  const auto drawn = std::any_cast<Drawn>(result.own);
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  const bool isFree = answer.curFeature == FEATURE_FREE_GAME;
  auto& places = isFree ? answer.freeGame->winPos : answer.themeInfo->winPos;
  places.clear();
  for (const Cell at : drawn.grown) places.push_back(PositionOf(at));
  if (isFree) BeatGoldDrums(answer, result);
  if (drawn.bonus != DrumBonus{}) BeatDrums(answer, plan, result, drawn.bonus, rng);
}

void DrumMachine::BeatDrums(Rsp_Spin& answer, const Plan& plan, const Result& result, DrumBonus bonus, Rng& rng) const {
  // Free games can't win further free games: such a prize is replaced by the blue drum's prize.
  if (answer.curFeature == FEATURE_FREE_GAME && bonus.FillsGold()) bonus = {.blue = true};
  const auto number = std::ranges::find(kDrumBonuses, bonus) - std::begin(kDrumBonuses);
  TVuduvidAzuduBonusGame own{.type = std::int32_t(number)};
  TBonusGame game{.bonusWin = 0, .bet = plan.bet};
  std::int64_t tenths = 0;
  if (bonus.jackpots) {
    game = BeginPick(plan, own, rng);
  } else {
    if (bonus.coins)
      for (const auto& reel : result.window->reels)
        for (const std::int32_t symbol : reel->symbols)
          if (IsCoin(symbol)) tenths += symbol - kCoin;
    if (bonus.blue || bonus.green) own.thunderPrizeMultiFirst = DrawPrizes(rng);
    if (bonus.blue && bonus.green) own.thunderPrizeMultiSecond = DrawPrizes(rng);
    for (const std::int32_t prize : own.thunderPrizeMultiFirst) tenths += prize;
    for (const std::int32_t prize : own.thunderPrizeMultiSecond) tenths += prize;
    if (bonus.blue || bonus.green) game.bonusWin = plan.bet * tenths / 10;
  }
  if (bonus.FillsGold()) {
    BeginFreeGames(answer, FreeGames(kLamps, plan.bet, *answer.themeInfo),
                   TVuduvidAzuduFreeGame{.goldDrumPrize = plan.bet * tenths / 10});
  }
  BeginBonus(answer, std::move(game), own);
}

TBonusGame DrumMachine::BeginPick(const Plan& plan, TVuduvidAzuduBonusGame& own, Rng& rng) const {
  constexpr double kWeights[] = {620, 290, 85, 5};
  constexpr std::uint64_t kLiftedOneIn[] = {12, 12, 12, 3};
  constexpr std::int32_t kUpSign = 4;
  std::int32_t jackpot = rng.Draw(kWeights);
  bool isLifted = rng() % kLiftedOneIn[jackpot] == 0;
  if (plan.bet < jackpots[std::size_t(jackpot + isLifted)].unlockBet) jackpot = 0, isLifted = false;
  own.pickList = DrawPicks(jackpot, isLifted, rng);
  if (plan.Wishes("pick") && plan.wish->numbers.size() > 2) {
    own.pickList.assign(plan.wish->numbers.begin(), plan.wish->numbers.end());
    jackpot = std::clamp(own.pickList.back(), 0, 3);
    isLifted = std::ranges::count(own.pickList, kUpSign) >= 3;
  }
  TBonusGame game = BonusGame(plan);
  TJpWin won = plan.jackpots->Win(jackpot + isLifted, plan.bet);
  won.jpId = jackpot;
  game.bonusWin = won.jpWin;
  game.jpWin.push_back(std::move(won));
  return game;
}

// Pays each golden drum on the reels. After a golden drum, the player has five free spins left again, shown as five
// lamps.
void DrumMachine::BeatGoldDrums(Rsp_Spin& answer, const Result& result) const {
  TFreeGame& game = *answer.freeGame;
  const int drums = CountOf(*result.window, kGoldDrum);
  if (drums == 0) return;
  game.baseWin = game.baseWin + drums * OwnMessage<TVuduvidAzuduFreeGame>(answer.freeGame).goldDrumPrize;
  game.triggerFreeSpins = kLamps - game.freeSpins;
  game.totalFreeSpins = game.totalFreeSpins + game.triggerFreeSpins;
  game.freeSpins = kLamps;
}

}  // namespace

namespace Theme10059 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<DrumMachine>(); }
}  // namespace Theme10059
