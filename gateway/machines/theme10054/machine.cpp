#include "gateway/play/begin_features.h"
#include "gateway/play/block_bonus.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/three_pots.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1054.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kScatter = 2001, kGem = 4000, kWild = 1001, kStone = 11;
constexpr std::int32_t kFreeSpins = 8, kMoreSpins = 3;
constexpr int kFirstJackpotGem = 221;

int LandInBonus(Rng& rng) {
  constexpr int kCoin = 3000, kWorth[] = {1, 2, 2, 3, 4, 5, 5, 8, 10, 15, 30};
  constexpr std::uint64_t kGems = 36, kCoins = 200, kOf = 1000, kMinorGemOneIn = 3;
  const std::uint64_t what = rng() % kOf;
  const int worth = kWorth[rng() % std::size(kWorth)];
  if (what < kGems && rng() % 60 == 0) return kFirstJackpotGem + (rng() % kMinorGemOneIn == 0);
  if (what < kGems) return kGem + worth;
  if (what < kGems + kCoins) return rng() % 1000 == 0 ? 122 : rng() % 400 == 0 ? 121 : kCoin + worth;
  return 0;
}

// Draws the symbols that the player uncovers in the jackpot bonus. The last one completes the won jackpot.
std::vector<std::int32_t> DrawPicks(std::int32_t jackpot, std::int32_t jackpots, Rng& rng) {
  constexpr std::int32_t kFirstKind = 21;
  std::vector<std::int32_t> picks = {kFirstKind + jackpot, kFirstKind + jackpot};
  for (std::int32_t other = 0; other < jackpots; ++other)
    if (other != jackpot) picks.insert(picks.end(), rng() % 3, kFirstKind + other);
  std::ranges::shuffle(picks, rng);
  picks.push_back(kFirstKind + jackpot);
  return picks;
}

// Three pots collect symbols. Each pot opens a feature:
//   left: free games
//   middle: a bonus in which a stone walks over coins
//   right: a pick of jackpots
class StoneMachine : public ThreePots<TMummyThemeInfo> {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    ThreePots::Complete(answer, plan, result, rng);
    if (OpenedBy(result)[Middle]) BeginWalk(answer, plan, rng);
    if (OpenedBy(result)[Right]) BeginPick(answer, plan, rng);
  }

 private:
  // Results that tests can wish for:
  //   "gems 5"         the bonus in which a stone collects gems, with five gems
  //   "jackpot gem 1"  the same bonus with a gem that wins this jackpot
  //   "pick 2"         a pick that wins this jackpot
  //   "mummy"          the mummy lands, which is the symbol kStone
  //   "pots 2 1 0"     levels of the three pots
  std::vector<std::string> OwnWishes() const override { return {"gems", "jackpot gem", "pick", "mummy", "pots"}; }
  static bool WishesWalk(const Plan& plan) { return plan.Wishes("gems") || plan.Wishes("jackpot gem"); }
  int PotOf(std::int32_t symbol) const override {
    return symbol == kScatter ? Left : symbol == kGem ? Middle : symbol == kWild ? Right : -1;
  }
  bool HasStone(const Result& result) const {
    return Count(*result.window, [](std::int32_t symbol) { return symbol == kStone; }) > 0;
  }

  OpenPots Open(const Result& result, std::array<int, 3> landed, std::array<int, 3> levels, Rng& rng) const override {
    constexpr std::uint64_t kOneIn[] = {200, 300, 400}, kOneInWithStone = 10;
    // three canoes, the scatter symbols, always open the left pot, which wins free games
    constexpr int kCanoesNeeded = 3;
    OpenPots open{};
    for (const Pot pot : {Left, Middle, Right}) {
      const std::uint64_t oneIn = OneIn(pot == Middle && HasStone(result) ? kOneInWithStone : kOneIn[pot], levels[pot]);
      for (int i = 0; i < landed[pot]; ++i) open[pot] = open[pot] || rng() % oneIn == 0;
    }
    open[Left] = open[Left] || landed[Left] >= kCanoesNeeded;
    // The middle and the right pot can't open in the same spin.
    open[Right] = open[Right] && !open[Middle];
    return open;
  }
  OpenPots Wished(const Result& result, const Plan& plan) const override {
    const std::array<int, 3> landed = Landed(result);
    return {landed[Left] > 0 && plan.Wishes("free game"), landed[Middle] > 0 && WishesWalk(plan),
            landed[Right] > 0 && plan.Wishes("pick")};
  }
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    if (!OpenedBy(result)[Left]) return 0;
    return plan.wheel == freeWheel ? kMoreSpins : kFreeSpins;
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    if (WishesWalk(plan) && !OpenedBy(result)[Middle]) return false;
    if (plan.Wishes("pick") && !OpenedBy(result)[Right]) return false;
    if (plan.Wishes("mummy") && !HasStone(result)) return false;
    return SlotMachine::Fits(result, plan);
  }

  void BeginWalk(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
  void BeginPick(Rsp_Spin& answer, const Plan& plan, Rng& rng) const;
};

void StoneMachine::BeginWalk(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  const BlockBonusRules rules{.read = CashSymbol10054, .land = LandInBonus};
  DrawnBlocks bonus;
  const auto fits = [&] {
    if (plan.Wishes("jackpot gem"))
      return std::ranges::any_of(bonus.boards, [&](const Grid& board) {
        const int gem = kFirstJackpotGem + int(std::clamp<std::int64_t>(plan.wish->Number(), 0, 1));
        return std::ranges::any_of(board, [&](const auto& column) { return std::ranges::count(column, gem) > 0; });
      });
    return !plan.Wishes("gems") || plan.wish->numbers.empty() || bonus.Gems() == plan.wish->Number();
  };
  do bonus = DrawBlockBonus(rules, plan.bet, rng);
  while (!fits());
  TMummyBonusGame own{.bgType = Middle};
  for (const Block& block : bonus.blocks) {
    own.mummyPos.push_back(PositionOf(block.at));
    own.mummyLength.push_back(block.size.x);
  }
  own.themeReSpin = BoardsOf(bonus.boards);
  BeginBonus(answer, bonus.Pay(plan), own);
}

void StoneMachine::BeginPick(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
  constexpr double kWeights[] = {630, 285, 70, 14, 1};
  std::int32_t jackpot = rng.Draw(kWeights);
  if (plan.bet < jackpots[std::size_t(jackpot)].unlockBet) jackpot = 0;
  if (plan.Wishes("pick")) jackpot = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, 4));
  TMummyBonusGame own{.bgType = Right};
  own.pickList = DrawPicks(jackpot, std::int32_t(jackpots.size()), rng);
  TBonusGame game = BonusGame(plan);
  plan.jackpots->WinIn(game, jackpot, plan.bet);
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10054 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<StoneMachine>(); }
}  // namespace Theme10054
