#include "gateway/play/begin_features.h"
#include "gateway/play/cascade.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1029.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10029/gems.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kWild = 1001, kStarsForGifts = 3;
constexpr std::int32_t kWays = 1, kGems = 2;                  // the two kinds of free games
constexpr std::int32_t kWaysWheel = 1011, kGemsWheel = 1021;  // IDs of the reels for each kind
constexpr std::int32_t kWaysSpins = 10, kGemsSpins = 8;
constexpr std::size_t kScattersForChoice = 3;
// What a gift contains: a token, another pick, or coins. A gift of coins is 3000 plus its value in tenths of the bet.
constexpr std::int32_t kFirstToken = 2, kPickAgain = 6, kCoin = 3000;

const Cascade* In(const SlotMachine::Result& result) {
  const auto* const cascade = std::any_cast<std::shared_ptr<Cascade>>(&result.own);
  return cascade ? cascade->get() : nullptr;
}

// Features:
//   - A wild that lands can add a star. Three stars win a bonus, in which the player opens gifts.
//   - Trees, the scatter symbols, let the player choose between two kinds of free games.
//   - In free games, winning symbols vanish, and new ones fall into the gaps.
class SleighMachine : public CascadeMachine {
  // Results that tests can wish for:
  //   "level 2"    the player has two stars
  //   "pick"       three stars, which win the bonus with gifts
  //   "pick 1"     gifts that win this jackpot
  // In free games:
  //   "cascade 3"  winning symbols vanish at least three times
  //   "groups 4"   at least four groups of winning symbols vanish
  std::vector<std::string> OwnWishes() const override { return {"level", "pick", "cascade", "groups"}; }

  void Begin(Rsp_Spin& first) const override {
    first.freeGame.ensure(), first.bonusGame.ensure(), first.pickGame.ensure();
  }

  // ---- The reels ----

  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = OwnMessage<TChristmasFreeGame>(last.freeGame).fgType == kGems ? kGemsWheel : kWaysWheel;
  }
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override {
    if (plan.wheel == wheel) return;
    const auto next = [&](int reel) {
      const Strip& strip = strips.at(plan.wheel)[std::size_t(reel)];
      return int(strip[rng() % strip.size()]);
    };
    Grid first = GridOf(*result.window);
    if (plan.wheel == kGemsWheel)  // draws each gem separately, instead of in the order of the reel's strip
      for (int reel = 0; reel < int(first.size()); ++reel)
        for (int& gem : first[std::size_t(reel)]) gem = next(reel);
    result.window = WheelOf(first);
    result.own = std::make_shared<Cascade>(Cascade::Play(
        std::move(first),
        [&](const Grid& board) { return plan.wheel == kGemsWheel ? GemsOn(board, plan) : WaysOn(board, plan); },
        [&](const Grid& board, const CascadeStep& step) { return Fallen(board, step.Broken(), next); }));
  }
  static CascadeStep GemsOn(const Grid& board, const Plan& plan) {
    CascadeStep step{.groups = GemGroups(board)};
    for (const std::vector<Cell>& group : step.groups) {
      const int gem = board[std::size_t(group.front().x)][std::size_t(group.front().y)];
      step.symbols.push_back(gem);
      step.win += GemPay(plan.bet, gem, group.size());
    }
    return step;
  }
  static std::size_t GroupsIn(const Cascade& cascade) {
    std::size_t groups = 0;
    for (const CascadeStep& step : cascade.steps) groups += step.groups.size();
    return groups;
  }

  void EvaluateWins(Result& result, const Plan& plan) const override {
    SlotMachine::EvaluateWins(result, plan);
    if (const Cascade* const cascade = In(result)) result.win = cascade->Win();
  }
  // Adds a free spin for every three groups of symbols that have vanished. In free games with gems, this takes four
  // groups.
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    constexpr std::size_t kEachWays = 3, kEachGems = 4;
    const Cascade* const cascade = In(result);
    return cascade ? std::int32_t(GroupsIn(*cascade) / (plan.wheel == kGemsWheel ? kEachGems : kEachWays)) : 0;
  }
  bool Fits(const Result& result, const Plan& plan) const override {
    const Cascade* const cascade = In(result);
    const auto number = std::size_t(plan.wish ? std::max<std::int64_t>(plan.wish->Number(), 0) : 0);
    if (plan.Wishes("cascade")) return !cascade || cascade->steps.size() >= number;
    if (plan.Wishes("groups")) return !cascade || GroupsIn(*cascade) >= number;
    if (cascade && plan.Wishes("win")) return result.win >= std::max<std::int64_t>(plan.wish->Number(), 1) * plan.bet;
    if (cascade) return SlotMachine::Fits(result, plan);
    if (plan.wish && (result.scatters >= kScattersForChoice) != plan.Wishes("free game")) return false;
    if (plan.Wishes("pick") || plan.Wishes("level")) return HasWild(result);
    return plan.Wishes("free game") || SlotMachine::Fits(result, plan);
  }
  static bool HasWild(const Result& result) {
    return std::ranges::any_of(result.window->reels,
                               [](const auto& reel) { return std::ranges::count(reel->symbols, kWild) != 0; });
  }

  // ---- Features and their messages ----

  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override {
    if (const Cascade* const cascade = In(result)) return TellFree(answer, plan, *cascade);
    answer.freeGame.ensure(), answer.bonusGame.ensure(), answer.pickGame.ensure();
    const bool chooses = result.scatters >= kScattersForChoice;
    if (chooses) {
      answer.featureList.push_back(FEATURE_PICK_GAME);
      answer.pickGame->msgBytes = msg::Serialize(
          TChristmasPickGame{.norFgSpinTimes = kWaysSpins, .gemFgSpinTimes = kGemsSpins, .bet = plan.bet});
    }
    if (Collect(answer, plan, result, !chooses, rng)) BeginGifts(answer, plan, rng);
  }

  void TellFree(Rsp_Spin& answer, const Plan& plan, const Cascade& cascade) const {
    TChristmasFreeGame own{.fgType = plan.wheel == kGemsWheel ? kGems : kWays};
    Tell(cascade, own);
    own.baseWinList.push_back(cascade.Win());
    own.winInfoList.emplace_back().ensure();
    for (const CascadeStep& step : cascade.steps) {
      TChNumList groups;
      for (const std::vector<Cell>& group : step.groups) {
        groups.posNum.push_back(std::int32_t(group.size()));
        for (const Cell at : group) own.posList.push_back(PositionOf(at));
      }
      groups.symbolID = step.symbols;
      own.posNumList.push_back(std::move(groups));
    }
    answer.freeGame->msgBytes = msg::Serialize(own);
  }

  // Players collect stars, which wilds sometimes bring. Returns true if the player now has three stars, which win a
  // bonus.
  bool Collect(Rsp_Spin& answer, const Plan& plan, const Result& result, bool mayFill, Rng& rng) const {
    constexpr std::uint64_t kStarOneIn = 22;
    auto own = OwnMessage<TChristmasThemeInfo>(plan.last->themeInfo);
    auto known = std::ranges::find_if(own.wildLv, [&](const auto& row) { return row->bet == plan.bet; });
    if (known == own.wildLv.end()) known = own.wildLv.insert(known, TChristmasLvInfo{.bet = plan.bet});
    TChristmasLvInfo& stars = **known;
    std::int32_t level = stars.lv;
    if (plan.Wishes("level"))
      level = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kStarsForGifts - 1));
    if (plan.Wishes("pick")) level = kStarsForGifts;
    if (!plan.wish && HasWild(result) && rng() % kStarOneIn == 0)
      level = std::min(level + 1, mayFill ? kStarsForGifts : kStarsForGifts - 1);
    const bool isFull = level >= kStarsForGifts;
    stars.lv = isFull ? 0 : level;
    answer.themeInfo->msgBytes = msg::Serialize(own);
    return isFull;
  }

  // ---- Gifts ----

  // Draws the contents of the gifts, in the order in which the player opens them. Eight of them are coins.
  void BeginGifts(Rsp_Spin& answer, const Plan& plan, Rng& rng) const {
    constexpr int kTenths[] = {3, 5, 5, 8, 8, 10, 10, 15, 20, 30};
    constexpr std::size_t kCoins = 8;
    constexpr std::int64_t kTokensForJackpot = 3;
    const int won = JackpotOf(plan, rng);
    std::vector<std::int32_t> gifts;
    for (int token = 0; token < int(jackpots.size()); ++token)
      gifts.insert(gifts.end(), std::size_t(token == won ? kTokensForJackpot : std::int64_t(rng() % kTokensForJackpot)),
                   kFirstToken + token);
    gifts.insert(gifts.end(), rng() % 2, kPickAgain);
    const auto coin = [&] { return kCoin + kTenths[rng() % std::size(kTenths)]; };
    for (std::size_t i = 1; i < kCoins; ++i) gifts.push_back(coin());
    std::ranges::shuffle(gifts, rng);
    gifts.push_back(coin());

    TBonusGame game = BonusGame(plan);
    for (const std::int32_t gift : gifts)
      if (gift > kCoin) game.bonusWin = game.bonusWin + plan.bet * (gift - kCoin) / 10;
    if (won >= 0) {
      plan.jackpots->WinIn(game, won, plan.bet);
    }
    TChristmasBonusGame own;
    own.pickList = gifts;
    BeginBonus(answer, std::move(game), own);
  }
  int JackpotOf(const Plan& plan, Rng& rng) const {
    constexpr int kJackpotShares[] = {300, 120, 25, 1};
    if (plan.Wishes("pick") && !plan.wish->numbers.empty())
      return int(std::clamp<std::int64_t>(plan.wish->Number(), 0, std::ssize(jackpots) - 1));
    int at = int(rng() % 1000);
    for (int i = 0; i < int(jackpots.size()); ++i)
      if ((at -= kJackpotShares[i]) < 0) return plan.bet >= jackpots[std::size_t(i)].unlockBet ? i : 0;
    return -1;
  }
  void Collected(Rsp_Spin& answer, std::int32_t) const override {
    answer.freeGame.ensure(), answer.bonusGame.ensure(), answer.pickGame.ensure();
  }

  // ---- The choice ----

  bool Picked(Rsp_Spin& last, const Req_DoPick& pick, const Plan& plan, Rng& rng) const override {
    if (last.featureList.empty() || last.featureList.back() != FEATURE_PICK_GAME) return false;
    if (pick.featureGame != FEATURE_FREE_GAME || (pick.pickType != kWays && pick.pickType != kGems)) return false;
    const auto offer = OwnMessage<TChristmasPickGame>(last.pickGame);
    const std::int32_t spins = pick.pickType == kGems ? *offer.gemFgSpinTimes : *offer.norFgSpinTimes;
    last.featureList.back() = FEATURE_FREE_GAME;
    last.finishedFeatures = {FEATURE_PICK_GAME};
    last.curFeature = FEATURE_FREE_GAME;
    last.pickGame = TPickGame{};
    TFreeGame game = FreeGames(spins, offer.bet);
    game.msgBytes = msg::Serialize(TChristmasFreeGame{.fgType = pick.pickType});
    // The reels that the game shows before the first free spin.
    Plan first{.wheel = pick.pickType == kGems ? kGemsWheel : kWaysWheel, .bet = plan.bet, .last = plan.last};
    game.wheel = Draw(first, rng).window;
    last.freeGame = std::move(game);
    return true;
  }
};

}  // namespace

namespace Theme10029 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<SleighMachine>(); }
}  // namespace Theme10029
