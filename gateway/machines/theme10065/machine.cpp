#include "gateway/play/begin_features.h"
#include "gateway/play/block_bonus.h"
#include "gateway/play/boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/three_pots.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1065.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kDinosaur = 11, kFirstEgg = 2000, kLastEgg = 4999;

// The pots that open together. All begin the same bonus, and each pot improves it:
//   left: a higher board
//   middle: cells with two prizes
//   right: jackpots and additional spins
enum BonusType { None, OnlyLeft, OnlyMiddle, OnlyRight, LeftMiddle, LeftRight, MiddleRight, AllPots };
constexpr OpenPots kPotsOf[] = {{},
                                {true, false, false},
                                {false, true, false},
                                {false, false, true},
                                {true, true, false},
                                {true, false, true},
                                {false, true, true},
                                {true, true, true}};

class Landing {
 public:
  Landing(OpenPots pots, int openJackpots) : pots_(pots), openJackpots_(openJackpots) {}

  int operator()(Rng& rng) const {
    const std::uint64_t gems = pots_[Left] ? 24 : 34, coins = pots_[Left] ? 65 : 100, what = rng() % 1000;
    if (what >= gems + coins) return 0;
    const bool isGem = what < gems, isDouble = pots_[Middle] && rng() % 4 == 0;
    const int one = DrawOnePrize(isGem, rng);
    return isDouble ? one * kTwo + DrawOnePrize(isGem, rng) : one;
  }

 private:
  static constexpr int kTwo = 10000;
  int DrawOnePrize(bool isGem, Rng& rng) const {
    constexpr int kOfGem[] = {1, 1, 2, 2, 3, 4, 5, 5, 8, 10, 20}, kOfCoin[] = {2, 3, 4, 5, 5, 8, 10, 10, 15, 20, 30};
    constexpr int kCoin = 5000, kGem = 6000, kJackpotCoin = 21, kJackpotGem = 121;
    const int nothing = isGem ? kGem : kCoin;
    if (pots_[Right] && rng() % 15 == 0) return nothing;  // a coin or a gem that brings a spin, and no prize
    if (pots_[Right] && rng() % (isGem ? 90 : 48) == 0) {
      constexpr int kOnGems[] = {42, 25, 21, 11, 1}, kOnCoins[] = {85, 12, 3};  // how likely each jackpot is
      const std::span<const int> shares = isGem ? std::span<const int>(kOnGems) : kOnCoins;
      const auto open = shares.first(std::min(shares.size(), std::size_t(openJackpots_)));
      return (isGem ? kJackpotGem : kJackpotCoin) + rng.Draw(open);
    }
    return nothing + (isGem ? kOfGem : kOfCoin)[rng() % std::size(kOfGem)];
  }

  OpenPots pots_;
  int openJackpots_;
};

class DinosaurMachine : public ThreePots<TVoRorozThemeInfo> {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    ThreePots::Complete(answer, plan, result, rng);
    const auto type = std::ranges::find(kPotsOf, OpenedBy(result)) - std::begin(kPotsOf);
    if (type != None) BeginWalk(answer, plan, std::int32_t(type), rng);
  }

 private:
  // Results that tests can wish for. In the bonus, a dinosaur walks over a board and collects coins and diamonds.
  //   "bonus 6"        a bonus of this `BonusType`
  //   "bonus 7 0"      such a bonus with this jackpot on the board
  //   "diamonds 12 8"  a bonus on eight rows with 12 diamonds
  //   "mummy"          the symbol that walks in the bonus, here a dinosaur, lands on the first reel
  //   "pots 2 1 0"     levels of the pots
  std::vector<std::string> OwnWishes() const override { return {"bonus", "diamonds", "mummy", "pots"}; }
  int PotOf(std::int32_t symbol) const override {
    return symbol >= kFirstEgg && symbol <= kLastEgg ? symbol / 1000 - 2 : -1;
  }
  bool HasDinosaur(const Result& result) const {
    return std::ranges::count(result.window->reels.front()->symbols, kDinosaur) != 0;
  }

  // In the base game, eggs open the pots. In free games, which have no eggs, a dinosaur on the reels may open one.
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    constexpr std::uint64_t kOneIn = 20;
    ThreePots::ModifyReels(result, plan, rng);
    if (plan.wheel == freeWheel && !plan.wish && HasDinosaur(result) && rng() % kOneIn == 0)
      result.own = kPotsOf[OnlyLeft + rng() % (LeftMiddle - OnlyLeft)];
  }
  OpenPots Open(const Result& result, std::array<int, 3> landed, std::array<int, 3> levels, Rng& rng) const override {
    constexpr std::uint64_t kOneIn = 900, kWithDinosaur = 24, kJoins = 5;
    OpenPots open{};
    for (const Pot pot : {Left, Middle, Right})
      for (int i = 0; i < landed[pot]; ++i)
        open[pot] = open[pot] || rng() % OneIn(HasDinosaur(result) ? kWithDinosaur : kOneIn, levels[pot]) == 0;
    Join(open, landed, kJoins, rng);
    return open;
  }
  OpenPots Wished(const Result&, const Plan& plan) const override {
    if (plan.Wishes("diamonds")) return kPotsOf[plan.wish->Number(1, 0) == 8 ? OnlyLeft : OnlyMiddle];
    return plan.Wishes("bonus") ? kPotsOf[std::clamp<std::int64_t>(plan.wish->Number(), OnlyLeft, AllPots)]
                                : OpenPots{};
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    const bool isByDinosaur = plan.wheel == freeWheel && OpenedBy(result) != OpenPots{};
    if ((plan.Wishes("mummy") || isByDinosaur) && !HasDinosaur(result)) return false;
    const std::array<int, 3> landed = Landed(result);
    for (const Pot pot : {Left, Middle, Right})
      if (OpenedBy(result)[pot] && landed[pot] == 0 && plan.wheel != freeWheel) return false;
    return SlotMachine::Fits(result, plan);
  }

  void BeginWalk(Rsp_Spin& answer, const Plan& plan, std::int32_t type, Rng& rng) const {
    const OpenPots pots = kPotsOf[type];
    const auto open = std::ranges::count_if(jackpots, [&](const Jackpot& one) { return plan.bet >= one.unlockBet; });
    const BlockBonusRules rules{.rows = pots[Left] ? 8 : 5, .read = CashSymbol10065, .land = Landing(pots, int(open))};
    const std::int64_t gems = plan.Wishes("diamonds") ? plan.wish->Number() : -1;
    const std::int64_t jackpot =
        plan.Wishes("bonus") && pots[Right] ? std::min<std::int64_t>(plan.wish->Number(1, -1), open - 1) : -1;
    const auto fits = [&](const DrawnBlocks& bonus) {
      return (gems < 0 || bonus.Gems() == gems) && (jackpot < 0 || std::ranges::count(bonus.jackpots, jackpot) > 0);
    };
    DrawnBlocks bonus = DrawBlockBonus(rules, plan.bet, rng);
    while (!fits(bonus)) bonus = DrawBlockBonus(rules, plan.bet, rng);
    TVoRorozBonusGame own{.bgType = type};
    for (const Block& block : bonus.blocks) {
      own.mummyPos.push_back(PositionOf(block.at));
      own.mummyLength.push_back(block.size.x), own.mummyWidth.push_back(block.size.y);
    }
    own.themeReSpin = BoardsOf(bonus.boards);
    BeginBonus(answer, bonus.Pay(plan), own);
  }
};

}  // namespace

namespace Theme10065 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<DinosaurMachine>(); }
}  // namespace Theme10065
