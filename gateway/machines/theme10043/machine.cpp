#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1043.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10043/gold_blocks.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kWild = 1001, kScatter = 2001, kGold = 3000, kFullCart = 3, kFirstJackpot = 21;
constexpr std::int32_t kWheelAndRespins = 1, kRespinsOnly = 2;
constexpr std::ptrdiff_t kGoldForRespins = 3;

// Features:
//   - Carrots, the wild symbols, fill a cart. A full cart turns a wheel, which wins a jackpot, coins or respins.
//   - Three pieces of gold win respins, in which gold stays on the board, and pays at the end.
class MineMachine : public SlotMachine {
 public:
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;

 private:
  // Results that tests can wish for:
  //   "wheel 3500"              the wheel wins this prize
  //                             21 to 24: jackpots, 25: respins, 3100: ten bets, 3500: fifty bets
  //   "wheel and free game 25"  the wheel wins this prize, and free games follow
  //   "cart 2"                  the cart's level is 2 after the spin
  //   "respin"                  three pieces of gold land, and win respins
  //   "full respin"             respins in which gold fills the board
  std::vector<std::string> OwnWishes() const override {
    return {"wheel", "wheel and free game", "cart", "respin", "full respin"};
  }
  static bool WishesWheel(const Plan& plan) { return plan.Wishes("wheel") || plan.Wishes("wheel and free game"); }
  static bool WishesRespin(const Plan& plan) { return plan.Wishes("respin") || plan.Wishes("full respin"); }

  static std::ptrdiff_t Count(const Result& result, std::int32_t symbol) {
    std::ptrdiff_t count = 0;
    for (const auto& reel : result.window->reels) count += std::ranges::count(reel->symbols, symbol);
    return count;
  }
  static std::int32_t LevelOf(const Plan& plan) {
    return plan.last ? *OwnMessage<TDezov2ThemeInfo>(plan.last->themeInfo).wildCollectLv : 0;
  }
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  static void LayGold(Result& result, const Plan& plan, bool isFree, Rng& rng);
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t DrawWheel(const Plan& plan, Rng& rng) const;
  void BeginRespins(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
};

// Puts gold on the reels, at most one piece on each reel. Spins with scatters get no gold.
void MineMachine::LayGold(Result& result, const Plan& plan, bool isFree, Rng& rng) {
  constexpr std::uint64_t kOneIn = 170, kFreeOneIn = 60, kTeaseOneIn = 9;
  constexpr std::size_t kReels = 4;
  const std::uint64_t oneIn = isFree ? kFreeOneIn : kOneIn;
  std::size_t pieces = rng() % oneIn == 0 ? 3 + rng() % 2 : rng() % kTeaseOneIn == 0 ? 1 + rng() % 2 : 0;
  if (plan.wish) pieces = WishesRespin(plan) ? 3 : 0;
  if (Count(result, kScatter) > 0) return;
  std::array<std::size_t, kReels> reels{0, 1, 2, 3};
  std::ranges::shuffle(reels, rng);
  for (std::size_t i = 0; i < pieces; ++i) {
    auto& symbols = result.window->reels[reels[i]]->symbols;
    symbols[rng() % symbols.size()] = kGold;
  }
}

// Puts gold on the reels. Then decides by chance whether the wilds fill the cart, a meter that wins a bonus.
void MineMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 250;
  const bool isFree = plan.wheel == freeWheel;
  LayGold(result, plan, isFree, rng);
  result.own = false;
  if (isFree) return;
  bool isFull = false;
  const std::uint64_t oneIn = kOneIn / std::uint64_t(1 + std::clamp(LevelOf(plan), 0, kFullCart));
  for (std::ptrdiff_t i = Count(result, kWild); i > 0; --i) isFull = isFull || rng() % oneIn == 0;
  result.own = plan.wish ? WishesWheel(plan) : isFull && Count(result, kGold) < kGoldForRespins;
}

bool MineMachine::Fits(const Result& result, const Plan& plan) const {
  if (!plan.wish) return SlotMachine::Fits(result, plan);
  const bool brings = Count(result, kGold) >= kGoldForRespins;
  if (brings != WishesRespin(plan)) return false;
  if (plan.wheel == freeWheel) return brings ? result.freeSpins == 0 : SlotMachine::Fits(result, plan);
  if (WishesWheel(plan))
    return Count(result, kWild) > 0 && (result.freeSpins > 0) == plan.Wishes("wheel and free game");
  if (plan.Wishes("cart")) return Count(result, kWild) > 0 && result.freeSpins == 0;
  return brings ? result.freeSpins == 0 : SlotMachine::Fits(result, plan);
}

std::int32_t MineMachine::DrawWheel(const Plan& plan, Rng& rng) const {
  constexpr std::pair<std::int32_t, int> kWeights[] = {{25, 220}, {26, 220}, {3100, 360}, {3200, 120}, {3500, 30},
                                                       {21, 130}, {22, 45},  {23, 8},     {24, 1}};
  if (WishesWheel(plan)) return std::int32_t(plan.wish->Number(0, 25));
  for (;;) {
    const std::int32_t result = rng.Draw(kWeights);
    const bool isJackpot = result >= kFirstJackpot && result < kFirstJackpot + std::int32_t(jackpots.size());
    if (!isJackpot || plan.bet >= jackpots[std::size_t(result - kFirstJackpot)].unlockBet) return result;
  }
}

void MineMachine::BeginRespins(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::size_t kFirstPieces = 4;  // pieces of gold on the first board
  TBonusGame game = BonusGame(plan);
  TDezov2BonusGame own;
  Grid first(5, std::vector<int>(3));
  if (std::any_cast<bool>(result.own)) {
    const std::int32_t stops = DrawWheel(plan, rng);
    own.wheelResult = stops;
    if (stops == 25 || stops == 26) own.bgType = kWheelAndRespins;
    if (stops > kGold) game.bonusWin = plan.bet * (stops - kGold) / 10;
    if (stops >= kFirstJackpot && stops < kFirstJackpot + std::int32_t(jackpots.size())) {
      plan.jackpots->WinIn(game, stops - kFirstJackpot, plan.bet);
    }
    std::array<std::size_t, 15> places{};
    std::iota(places.begin(), places.end(), 0);
    std::ranges::shuffle(places, rng);
    for (std::size_t i = 0; i < kFirstPieces; ++i) first[places[i] / 3][places[i] % 3] = kGold;
  } else {
    own.bgType = kRespinsOnly;
    for (std::size_t x = 0; x < first.size(); ++x)
      for (std::size_t y = 0; y < first[x].size(); ++y)
        first[x][y] = result.window->reels[x]->symbols[y] == kGold ? kGold : 0;
  }
  if (*own.bgType != 0) {
    HoldBoards course{.rules = {.spins = 5, .landed = HoldRules::OnlyStays}, .coin = [](Rng&) { return kGold; }};
    course.oneIn = 9;
    if (plan.Wishes("full respin")) course.wished = {3, 4, 5};
    std::vector<Grid> boards = course.Draw(std::move(first), rng);
    for (const GoldBlock& block : GoldBlocks(boards.back()))
      game.bonusWin = game.bonusWin + plan.bet * block.tenths / 10;
    for (Grid& board : boards) board = Transposed(board);
    own.themeReSpin = BoardsOf(boards);
  }
  BeginBonus(answer, std::move(game), own);
}

void MineMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  // one in this many wilds adds a level to the cart, a meter that wins a bonus
  constexpr std::uint64_t kRaisesOneIn = 25;
  answer.bonusGame = TBonusGame{};
  const bool brings = Count(result, kGold) >= kGoldForRespins;
  if (plan.wheel == freeWheel) return brings ? BeginRespins(answer, plan, result, rng) : void();
  std::int32_t level = LevelOf(plan);
  for (std::ptrdiff_t i = Count(result, kWild); i > 0; --i) level += level < kFullCart - 1 && rng() % kRaisesOneIn == 0;
  if (plan.Wishes("cart")) level = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kFullCart - 1));
  const bool isFull = std::any_cast<bool>(result.own);
  TDezov2ThemeInfo info;
  info.wildCollectLv = isFull ? 0 : level;
  answer.themeInfo->msgBytes = msg::Serialize(info);
  if (isFull || brings) BeginRespins(answer, plan, result, rng);
}

}  // namespace

namespace Theme10043 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<MineMachine>(); }
}  // namespace Theme10043
