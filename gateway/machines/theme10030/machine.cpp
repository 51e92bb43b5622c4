#include "gateway/play/begin_features.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1030.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10030/small_slots.h"

using namespace Slot2;

namespace {

constexpr std::int32_t kScatter = 2001, kFirstBonus = 3000, kLastBonus = 3004, kRapid = 4001, kWildRapid = 4002;
constexpr std::int32_t kSuperFree = 1012, kLamps = 9;
constexpr std::size_t kSlotsFrom = 3, kCashFrom = 3, kJackpotFrom = 5;

bool IsBonus(std::int32_t symbol) { return symbol >= kFirstBonus && symbol <= kLastBonus; }
bool IsRapid(std::int32_t symbol) { return symbol == kRapid || symbol == kWildRapid; }

std::size_t Count(const msg::Sub<TWheelInfo>& window, bool (*test)(std::int32_t)) {
  std::ptrdiff_t count = 0;
  for (const auto& reel : window->reels) count += std::ranges::count_if(reel->symbols, test);
  return std::size_t(count);
}

// Features:
//   - Rapid symbols pay on any cells. The more of them land, the more they pay.
//   - Each bonus symbol opens a small slot machine with three symbols.
//   - Every ninth win of free games brings super free games. Lamps on the screen count these wins.
class ClassicMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    first.freeGame = TFreeGame{.msgBytes = msg::Serialize(DodedFreeGame{.trFgTimes = 0})};
    first.bonusGame.ensure();
  }
  void PlanFreeSpin(const Rsp_Spin& last, Plan& plan) const override {
    plan.wheel = OwnMessage<DodedFreeGame>(last.freeGame).isSFG ? kSuperFree : freeWheel;
    plan.lines = freeWheel;
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  std::int64_t Won(const Rsp_Spin& answer) const override;
  // After free games, removes all their data but the number of lit lamps.
  void Collected(Rsp_Spin& last, std::int32_t feature) const override {
    if (feature == FEATURE_FREE_GAME)
      last.freeGame->msgBytes = msg::Serialize(DodedFreeGame{.trFgTimes = LampsOf(last)});
  }

 private:
  // Results that tests can wish for:
  //   "rapid 5"           five rapid symbols land
  //   "slots 11 1002 14"  a bonus whose first small slot machine shows these three symbols
  //   "both 11 1002 14"   the same bonus, and free games after it
  //   "super"             super free games
  std::vector<std::string> OwnWishes() const override { return {"rapid", "slots", "both", "super"}; }
  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override;
  std::int32_t FreeSpins(const Result& result, const Plan& plan) const override {
    if (plan.wheel == wheel) return SlotMachine::FreeSpins(result, plan);
    constexpr std::int32_t kAddedSpins[] = {5, 10, 20};
    return result.scatters < 3 ? 0 : kAddedSpins[std::min<std::size_t>(result.scatters, 5) - 3];
  }
  static std::int64_t ScatterPay(std::size_t scatters, std::int64_t bet) {
    constexpr std::int64_t kMultiples[] = {1, 2, 5};
    return scatters < 3 || scatters > 5 ? 0 : bet * kMultiples[scatters - 3];
  }
  std::size_t Scatters(const msg::Sub<TWheelInfo>& window) const {
    return Count(window, [](std::int32_t symbol) { return symbol == kScatter; });
  }
  // Returns the number of lit lamps, which count the wins of free games.
  static std::int32_t LampsOf(const Rsp_Spin& last) { return OwnMessage<DodedFreeGame>(last.mapInfo).trFgTimes; }
  std::int64_t PayRapid(auto& game, const Plan& plan, const Result& result) const;
  void BeginSlots(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const;
};

// Adds bonus symbols if a test wishes for a bonus and free games in the same spin.
void ClassicMachine::ModifyReels(Result& result, const Plan& plan, Rng&) const {
  if (!plan.Wishes("both")) return;
  for (std::size_t x = 0; x < kSlotsFrom; ++x) {
    std::vector<std::int32_t>& symbols = result.window->reels[x]->symbols;
    (symbols.front() == kScatter ? symbols.back() : symbols.front()) = kFirstBonus;
  }
}

bool ClassicMachine::Fits(const Result& result, const Plan& plan) const {
  const std::size_t rapids = Count(result.window, IsRapid), bonuses = Count(result.window, IsBonus);
  const bool bringsBoth = bonuses >= kSlotsFrom && result.freeSpins > 0 && plan.wheel == wheel;
  if (bringsBoth || plan.Wishes("both")) return bringsBoth && plan.Wishes("both");
  if (!plan.wish) return true;
  if (plan.Wishes("rapid")) return rapids == std::size_t(plan.wish->Number()) && result.freeSpins == 0;
  if (plan.Wishes("super")) return result.freeSpins > 0;
  if (rapids >= kCashFrom || (bonuses >= kSlotsFrom) != plan.Wishes("slots")) return false;
  return SlotMachine::Fits(result, plan);
}

// Returns what the rapid symbols pay: coins for three or four, a jackpot for more.
std::int64_t ClassicMachine::PayRapid(auto& game, const Plan& plan, const Result& result) const {
  constexpr std::size_t kMaxRapids = 9;
  const std::size_t rapids = Count(result.window, IsRapid);
  if (rapids < kCashFrom) return 0;
  if (rapids < kJackpotFrom) return plan.bet * std::int64_t(rapids - kCashFrom + 1);
  game.jpWin.push_back(plan.jackpots->Win(std::int32_t(std::min(rapids, kMaxRapids) - kJackpotFrom), plan.bet));
  return 0;
}

void ClassicMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  answer.freeGame.ensure(), answer.bonusGame.ensure();
  DodedFreeGame free = OwnMessage<DodedFreeGame>(plan.last->freeGame);
  if (answer.curFeature == FEATURE_FREE_GAME) {
    free.cashWin = PayRapid(*answer.freeGame, plan, result);
  } else {
    answer.themeInfo->msgBytes = msg::Serialize(DodedThemeInfo{.cashWin = PayRapid(*answer.themeInfo, plan, result)});
    // Only free games won at a high enough bet light a lamp.
    const bool counts = result.freeSpins > 0 && plan.bet >= levels.front();
    const std::int32_t lamps = counts && plan.Wishes("super") ? kLamps : LampsOf(answer) + counts;
    free = {.trFgTimes = lamps, .isSFG = lamps == kLamps};
    answer.mapInfo.ensure().msgBytes = msg::Serialize(DodedFreeGame{.trFgTimes = lamps % kLamps});
  }
  answer.freeGame->msgBytes = msg::Serialize(free);
  if (Count(result.window, IsBonus) >= kSlotsFrom) BeginSlots(answer, plan, result, rng);
}

// Returns the total win: paylines, rapid symbols and scatters.
std::int64_t ClassicMachine::Won(const Rsp_Spin& answer) const {
  std::int64_t won = SlotMachine::Won(answer);
  if (answer.curFeature == FEATURE_FREE_GAME) {
    won += OwnMessage<DodedFreeGame>(answer.freeGame).cashWin;
    return answer.freeGame->triggerFreeSpins > 0
               ? won + ScatterPay(Scatters(answer.freeGame->wheel), answer.freeGame->bet)
               : won;
  }
  won += OwnMessage<DodedThemeInfo>(answer.themeInfo).cashWin;
  return answer.featureList.size() > 1 ? won + ScatterPay(Scatters(answer.themeInfo->wheel), answer.themeInfo->ngBet)
                                       : won;
}

// ---- The bonus ----

std::vector<std::int32_t> DrawSlot(Rng& rng) {
  constexpr std::int32_t kSymbols[] = {11, 11, 12, 12, 12,   13,   13,   13,   13, 14,
                                       14, 14, 15, 15, 1002, 1003, 1004, 1005, 2};
  std::vector<std::int32_t> symbols;
  for (int i = 0; i < 3; ++i) symbols.push_back(kSymbols[rng() % std::size(kSymbols)]);
  return symbols;
}

// Draws the small slot machines of the bonus. At least one wins.
std::vector<std::vector<std::int32_t>> DrawSlots(std::size_t count, Rng& rng) {
  std::vector<std::vector<std::int32_t>> slots(count);
  do std::ranges::generate(slots, [&] { return DrawSlot(rng); });
  while (std::ranges::all_of(slots, [](const auto& slot) { return SmallWinOf(slot) == SmallWin::None; }));
  return slots;
}

void ClassicMachine::BeginSlots(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::int32_t kColumns = 5;
  DodedBonusGame own;
  TBonusGame game = BonusGame(plan);
  const auto& reels = result.window->reels;
  const auto drawn = DrawSlots(Count(result.window, IsBonus), rng);
  auto next = drawn.begin();
  for (std::size_t row = 0; row < reels.front()->symbols.size(); ++row)
    for (std::size_t x = 0; x < reels.size(); ++x) {
      if (!IsBonus(reels[x]->symbols[row])) continue;
      InnerList slot{.someInt = std::int32_t(x) + kColumns * std::int32_t(row), .someLong = 0};
      slot.someList = *next++;
      if ((plan.Wishes("slots") || plan.Wishes("both")) && own.singleSlots.empty())
        for (std::size_t i = 0; i < 3; ++i) slot.someList[i] = std::int32_t(plan.wish->Number(i, slot.someList[i]));
      if (const SmallWin win = SmallWinOf(slot.someList); IsJackpot(win)) {
        plan.jackpots->WinIn(game, JackpotOf(win), plan.bet);
      } else {
        slot.someLong = plan.bet * TenthsOf(win) / 10;
        game.bonusWin = game.bonusWin + slot.someLong;
      }
      OuterList outer;
      outer.innerLists.push_back(std::move(slot));
      own.singleSlots.push_back(std::move(outer));
    }
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10030 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<ClassicMachine>(); }
}  // namespace Theme10030
