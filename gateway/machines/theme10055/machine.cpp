#include "gateway/play/begin_features.h"
#include "gateway/play/boards.h"
#include "gateway/play/hold_boards.h"
#include "gateway/play/mean_bet.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1055.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10055/crackers.h"

using namespace Slot2;
using namespace Crackers;

namespace {

constexpr std::int32_t kGrand = 3, kLights = 8, kMostLevel = 7;

int DrawCoin(Rng& rng) {
  constexpr int kTenths[] = {5, 8, 8, 10, 10, 15, 15, 20, 20, 30, 40};
  constexpr std::uint64_t kOneIn[] = {120, 300, 1500};
  for (int jackpot = 0; jackpot < int(std::size(kOneIn)); ++jackpot)
    if (rng() % kOneIn[jackpot] == 0) return kFirstJackpot + jackpot;
  return 2000 + kTenths[rng() % std::size(kTenths)];
}

// Crackers are symbols of three colours with a coin inside.
//   - Crackers that land light lamps. The more lamps are lit, the more likely crackers burst.
//   - Crackers that burst begin a hold-and-spin with their coins.
//   - In every eighth hold-and-spin, crackers of all colours burst.
class CrackerMachine : public SlotMachine {
 public:
  void Begin(Rsp_Spin& first) const override {
    TBaoZhuThemeInfo info;
    info.collectStatus = {0, 0, 0};
    first.themeInfo->msgBytes = msg::Serialize(info);
    first.mapInfo = TMapInfo{.msgBytes = msg::Serialize(TBaoZhuMapInfo{.avgBet = defaultBet, .mapCredits = 0})};
    first.bonusGame.ensure();
  }
  void Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const override;
  void Collected(Rsp_Spin& last, std::int32_t) const override {
    auto map = OwnMessage<TBaoZhuMapInfo>(last.mapInfo);
    if (map.mapCredits >= kLights) map.mapCredits = 0;
    last.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  }

 private:
  using Colours = std::vector<int>;
  struct Course {
    std::vector<Grid> boards;
    std::map<int, Grid> growth;  // how much value coins gain after a board; the key is the board's index
  };
  // Results that tests can wish for. Colours are 1 purple, 2 red, 3 green. A bonus is a hold-and-spin.
  //   "bonus 1 3"     a bonus with purple and green crackers
  //   "super"         a super bonus, with crackers of all colours
  //   "full"          a bonus with a full board
  //   "full 2"        a bonus with two full boards
  //   "wheels 3 7 0"  number of lit lamps on the wheel of each colour
  //   "lights 7"      number of bonuses since the last super bonus
  std::vector<std::string> OwnWishes() const override { return {"bonus", "super", "full", "wheels", "lights"}; }
  static bool WishesBonus(const Plan& plan) {
    return plan.Wishes("bonus") || plan.Wishes("super") || plan.Wishes("full");
  }

  void ModifyReels(Result& result, const Plan& plan, Rng& rng) const override;
  bool Fits(const Result& result, const Plan& plan) const override {
    if (plan.wish && WishesBonus(plan) != !std::any_cast<const Colours&>(result.own).empty()) return false;
    return SlotMachine::Fits(result, plan);
  }
  static std::array<int, kColours> Landed(const Result& result) {
    std::array<int, kColours> landed{};
    for (const auto& reel : result.window->reels)
      for (const std::int32_t symbol : reel->symbols)
        if (const int colour = ColourOf(symbol); colour >= 0) ++landed[std::size_t(colour)];
    return landed;
  }
  static std::vector<std::int32_t> LevelsOf(const Plan& plan) {
    auto levels =
        plan.last ? OwnMessage<TBaoZhuThemeInfo>(plan.last->themeInfo).collectStatus : std::vector<std::int32_t>();
    levels.resize(kColours);
    return levels;
  }
  TBaoZhuMapInfo Light(const Rsp_Spin& answer, const Plan& plan, bool hasBonus) const;
  Course Draw(const Grid& first, const Colours& open, const Plan& plan, bool isFull, Rng& rng) const;
  void Play(Rsp_Spin& answer, const Colours& open, const Plan& plan, const Result& result, Rng& rng) const;
};

void CrackerMachine::ModifyReels(Result& result, const Plan& plan, Rng& rng) const {
  constexpr std::uint64_t kOneIn = 270, kOneInIfOthersOpen = 6;
  const auto landed = Landed(result);
  const auto levels = LevelsOf(plan);
  Colours open;
  for (int colour = 0; colour < kColours; ++colour) {
    const auto i = std::size_t(colour);
    if (landed[i] == 0) continue;
    bool opens = false;
    const std::uint64_t oneIn = open.empty() ? kOneIn / std::uint64_t(2 + levels[i]) : kOneInIfOthersOpen;
    for (int cracker = 0; cracker < landed[i]; ++cracker) opens = opens || rng() % oneIn == 0;
    if (plan.wish)
      opens = (plan.Wishes("bonus") && std::ranges::count(plan.wish->numbers, colour + 1) != 0) ||
              plan.Wishes("super") || (plan.Wishes("full") && (colour == Red) == (plan.wish->Number(0, 1) > 1));
    if (opens) open.push_back(colour);
  }
  if (plan.Wishes("bonus") && open.size() != std::max<std::size_t>(plan.wish->numbers.size(), 1)) open.clear();
  result.own = std::move(open);
}

TBaoZhuMapInfo CrackerMachine::Light(const Rsp_Spin& answer, const Plan& plan, bool hasBonus) const {
  auto map = OwnMessage<TBaoZhuMapInfo>(answer.mapInfo);
  if (hasBonus && plan.bet >= levels.front()) {
    map.avgBet = MeanBet(map.avgBet, map.mapCredits, plan.bet);
    map.mapCredits = map.mapCredits + 1;
  }
  if (plan.Wishes("lights"))
    map.mapCredits = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(), 0, kLights - 1));
  if (plan.Wishes("super")) map.mapCredits = kLights;
  return map;
}

void CrackerMachine::Complete(Rsp_Spin& answer, const Plan& plan, const Result& result, Rng& rng) const {
  constexpr std::uint64_t kLampOneIn = 12;
  auto open = std::any_cast<const Colours&>(result.own);
  const TBaoZhuMapInfo map = Light(answer, plan, !open.empty());
  const bool isSuper = map.mapCredits >= kLights;
  if (isSuper) open = {Purple, Red, Green};
  const auto landed = Landed(result);
  TBaoZhuThemeInfo info;
  info.collectStatus = LevelsOf(plan);
  for (std::size_t i = 0; i < kColours; ++i) {
    std::int32_t& level = info.collectStatus[i];
    for (int cracker = 0; cracker < landed[i]; ++cracker) level += level < kMostLevel && rng() % kLampOneIn == 0;
    if (plan.Wishes("wheels")) level = std::int32_t(std::clamp<std::int64_t>(plan.wish->Number(i), 0, kMostLevel));
    if (std::ranges::count(open, int(i)) != 0) level = 0;
  }
  answer.themeInfo->msgBytes = msg::Serialize(info);
  answer.mapInfo = TMapInfo{.msgBytes = msg::Serialize(map)};
  answer.bonusGame = TBonusGame{};
  Plan played = plan;
  if (isSuper) played.bet = map.avgBet;
  if (!open.empty()) Play(answer, open, played, result, rng);
  answer.bonusGame->avgBet = isSuper;
}

CrackerMachine::Course CrackerMachine::Draw(const Grid& first, const Colours& open, const Plan& plan, bool isFull,
                                            Rng& rng) const {
  constexpr std::uint64_t kSpinGrowsOneIn = 2, kCoinGrowsOneIn = 3;
  constexpr int kBy[] = {1, 2, 3, 5};
  HoldBoards drawn{.rules = RulesOf(std::ranges::count(open, Green) != 0), .coin = DrawCoin, .oneIn = 18};
  if (isFull)
    drawn.wished = {5, 5, 5};
  else if (plan.wish && !plan.Wishes("full"))
    drawn.wished = {2, 0, 1};
  Course course{.boards = drawn.Draw(first, rng)};
  if (std::ranges::count(open, Purple) == 0) return course;
  // Crackers are symbols that begin this bonus. With purple ones, coins gain value between the spins.
  for (std::size_t shown = 0; shown + 1 < course.boards.size(); ++shown) {
    Grid by = course.boards[shown];
    bool hasGrown = false;
    const bool grows = shown == 0 || rng() % kSpinGrowsOneIn == 0;
    for (std::vector<int>& column : by)
      for (int& cell : column) {
        const bool isGrowing = grows && IsCoin(cell) && (rng() % kCoinGrowsOneIn == 0 || (shown == 0 && !hasGrown));
        cell = isGrowing ? kBy[rng() % std::size(kBy)] : 0;
        hasGrown = hasGrown || isGrowing;
      }
    if (!hasGrown) continue;
    for (std::size_t later = shown + 1; later < course.boards.size(); ++later)
      course.boards[later] = Grown(std::move(course.boards[later]), by);
    course.growth[int(shown)] = std::move(by);
  }
  return course;
}

void CrackerMachine::Play(Rsp_Spin& answer, const Colours& open, const Plan& plan, const Result& result,
                          Rng& rng) const {
  Grid first;
  for (const auto& reel : result.window->reels) {
    std::vector<int>& column = first.emplace_back(reel->symbols);
    for (int& symbol : column) symbol = ColourOf(symbol) < 0 ? 0 : DrawCoin(rng);
  }
  const std::int64_t full = plan.Wishes("full") ? plan.wish->Number(0, 1) : 0;
  // Red crackers are symbols that add a second board to this bonus. The main board comes last in the list.
  std::vector<Course> courses;
  if (std::ranges::count(open, Red) != 0) courses.push_back(Draw(first, open, plan, full > 1, rng));
  courses.push_back(Draw(first, open, plan, full > 0, rng));

  TBonusGame game = BonusGame(plan);
  const auto win = [&](std::int32_t jackpot) { plan.jackpots->WinIn(game, jackpot, plan.bet); };
  for (const Course& course : courses)
    if (EmptyCells(course.boards.back()) == 0) win(kGrand);
  for (const Course& course : courses)
    for (const std::vector<int>& column : course.boards.back())
      for (const int symbol : column) {
        const Coin coin = CoinOf(symbol);
        game.bonusWin = game.bonusWin + plan.bet * coin.tenths / 10;
        if (coin.jackpot >= 0) win(coin.jackpot);
      }

  TBaoZhuBonusGame own;
  for (const int colour : open) own.type.push_back(colour + 1);
  const auto growthOf = [](const Course& course) {
    std::vector<msg::Sub<TBaoZhuBonusAddInfo>> all;
    for (const auto& [shown, by] : course.growth)
      all.push_back(TBaoZhuBonusAddInfo{.spinIndex = shown + 1, .respinAdd = WheelOf(by)});
    return all;
  };
  own.themeRespin = BoardsOf(courses.back().boards);
  own.respinAdd = growthOf(courses.back());
  if (courses.size() > 1) {
    own.themeRespinDouble = BoardsOf(courses.front().boards);
    own.respinAddDouble = growthOf(courses.front());
  }
  BeginBonus(answer, std::move(game), own);
}

}  // namespace

namespace Theme10055 {
std::unique_ptr<SlotMachine> Rules() { return std::make_unique<CrackerMachine>(); }
}  // namespace Theme10055
