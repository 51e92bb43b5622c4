#include "gateway/play/round.h"

#include "gateway/play/begin_features.h"
#include "gateway/play/chance.h"
#include "gateway/play/pots.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

namespace {

// Puts a result into the message of the base game or of the free game: both have the same fields.
template <class Game>
void Show(Game& game, const SlotMachine::Result& result) {
  game.wheel = result.window;
  game.upWheel = result.above;
  game.downWheel = result.below;
  game.winLines.clear(), game.winWays.clear();
  for (const TWinLines& line : result.lines) game.winLines.push_back(std::move(*msg::Clone(line)));
  for (const TWinWays& way : result.ways) game.winWays.push_back(std::move(*msg::Clone(way)));
  game.baseWin = result.win;
}

template <class Game>
void PayJackpot(Game& game, const SlotMachine& machine, const SlotMachine::Plan& plan) {
  game.jpWin.clear();
  if (!plan.jackpot) return;
  TJpWin won = plan.pots->Win(plan.jackpot->serveId, plan.bet);
  if (!machine.jackpotsApart) game.baseWin = game.baseWin + won.jpWin;
  game.jpWin.push_back(std::move(won));
}

void DrawJackpot(SlotMachine::Plan& plan, const SlotMachine& machine, Chance& chance) {
  // Each jackpot pays out about a hundredth of the stakes.
  constexpr std::uint64_t kReturn = 100;
  if (std::ranges::count(machine.jackpotWheels, plan.wheel) == 0) return;
  for (const SlotMachine::Jackpot& jackpot : machine.jackpots) {
    const bool wins =
        plan.wish ? plan.Wishes("jackpot") && plan.wish->Number() == jackpot.serveId
                  : plan.bet >= jackpot.unlockBet && chance() % (kReturn * std::uint64_t(jackpot.multiple)) == 0;
    if (wins) return void(plan.jackpot = &jackpot);
  }
}

// Some of the spins that bring something say so while the reels still turn.
bool IsAnnounced(const SlotMachine::Plan& plan, bool brings, Chance& chance) {
  constexpr std::uint64_t kOneIn = 4;
  return brings && (plan.wish ? plan.wish->isAnnounced : chance() % kOneIn == 0);
}

}  // namespace

void Round::Begin(Chance& chance) {
  TThemeInfo info{.ngWin = 0, .ngBet = machine->defaultBet};
  const Wish nothing("nothing");
  Show(info, machine->Draw({.wheel = machine->wheel, .bet = machine->defaultBet, .wish = &nothing}, chance));
  info.bonusLvBetList = machine->levels;
  last = Rsp_Spin{.betCoin = machine->defaultBet, .themeInfo = std::move(info)};
  machine->Begin(*last);
}

void Round::Give(std::int32_t kind, std::int32_t spins, std::int64_t bet, std::int64_t nowMillis, Chance& chance) {
  Begin(chance);
  last->betCoin = last->themeInfo->ngBet = bet;
  last->curFeature = FEATURE_MAIN_GAME;
  last->featureList = {FEATURE_MAIN_GAME};
  last->curMill = nowMillis;
  BeginFreeGames(*last, FreeGames(spins, bet, *last->themeInfo));
  machine->Give(*last, kind);
}

// A spin of the base game and all that its reels bring.
static Rsp_Spin Drawn(const SlotMachine& machine, const SlotMachine::Plan& plan, std::int64_t nowMillis,
                      Chance& chance) {
  const auto result = machine.Draw(plan, chance);
  TThemeInfo info{.ngBet = plan.bet};
  info.bonusLvBetList = machine.levels;
  Show(info, result);
  PayJackpot(info, machine, plan);
  Rsp_Spin answer{
      .betCoin = plan.bet, .curFeature = FEATURE_MAIN_GAME, .mapInfo = plan.last->mapInfo, .curMill = nowMillis};
  answer.featureList = {FEATURE_MAIN_GAME};
  if (result.freeSpins > 0) BeginFreeGames(answer, FreeGames(result.freeSpins, plan.bet, info));
  answer.themeInfo = std::move(info);
  machine.Complete(answer, plan, result, chance);
  answer.themeInfo->ngWin = machine.Won(answer);
  return answer;
}

void Round::Spin(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance) {
  Pots pots(*machine, jackpotResets, nowMillis / 1000, bet);
  SlotMachine::Plan plan{
      .wheel = machine->wheel, .bet = bet, .wish = wish ? &*wish : nullptr, .last = last.get(), .pots = &pots};
  DrawJackpot(plan, *machine, chance);
  Rsp_Spin answer = Drawn(*machine, plan, nowMillis, chance);
  // Features and big wins come as the reels bring them. Some of the other spins win a little instead.
  constexpr int kBig = 30, kTries = 500;
  const auto winsBelow = [&](const Rsp_Spin& spin, std::int64_t bets) {
    return spin.featureList.size() == 1 && pots.won.empty() && spin.themeInfo->ngWin < bets * bet;
  };
  if (!plan.wish && machine->smallWins > 0 && winsBelow(answer, kBig) &&
      chance() % 100 < std::uint64_t(machine->smallWins)) {
    const std::vector<std::int64_t> resets = jackpotResets;
    for (int i = 0; i < kTries; ++i) {
      Rsp_Spin other = Drawn(*machine, plan, nowMillis, chance);
      const bool isSmall = winsBelow(other, 1) && other.themeInfo->ngWin > 0;
      jackpotResets = resets, pots.won.clear();
      if (!isSmall) continue;
      answer = std::move(other);
      break;
    }
  }
  answer.themeInfo->awardPreview = IsAnnounced(plan, answer.featureList.size() > 1, chance);
  last = std::move(answer);
  jackpotsWon = std::move(pots.won);
}

void Round::FreeSpin(const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance) {
  const auto before = msg::Clone(*last);
  last->curMill = nowMillis;
  DrawFreeSpin(*before, wish, chance);
  // Who has won free games shall win something in them, if only with the last one.
  constexpr int kTries = 500;
  for (int i = 0; i < kTries && !wish && EndsWithNothing(*before); ++i) {
    last = msg::Clone(*before);
    last->curMill = nowMillis;
    DrawFreeSpin(*before, wish, chance);
  }
}

void Round::DrawFreeSpin(const Rsp_Spin& before, const std::optional<Wish>& wish, Chance& chance) {
  Rsp_Spin& answer = *last;
  Pots pots(*machine, jackpotResets, answer.curMill / 1000, answer.betCoin);
  TFreeGame& game = *answer.freeGame;
  SlotMachine::Plan plan{.bet = game.bet, .wish = wish ? &*wish : nullptr, .last = &before, .pots = &pots};
  machine->PlanFreeSpin(answer, plan);
  DrawJackpot(plan, *machine, chance);
  const auto result = machine->Draw(plan, chance);
  Show(game, result);
  PayJackpot(game, *machine, plan);
  game.triggerFreeSpins = result.freeSpins;
  game.freeSpins = game.freeSpins - 1 + result.freeSpins;
  game.totalFreeSpins = game.totalFreeSpins + result.freeSpins;
  answer.curFeature = FEATURE_FREE_GAME;
  answer.finishedFeatures.clear();
  machine->Complete(answer, plan, result, chance);
  const bool brings = result.freeSpins > 0 || answer.featureList.size() > before.featureList.size();
  game.awardPreview = IsAnnounced(plan, brings, chance);
  game.fgWin = game.fgWin + machine->Won(answer);
  jackpotsWon = std::move(pots.won);
}

bool Round::EndsWithNothing(const Rsp_Spin& before) const {
  return last->freeGame->freeSpins == 0 && last->freeGame->fgWin == 0 &&
         last->featureList.size() == before.featureList.size() && jackpotsWon.empty();
}

bool Round::Pick(const Req_DoPick& pick, std::int64_t nowMillis, Chance& chance) {
  const auto before = msg::Clone(*last);
  Pots pots(*machine, jackpotResets, nowMillis / 1000, last->betCoin);
  const SlotMachine::Plan plan{.wheel = machine->wheel, .bet = last->betCoin, .last = before.get(), .pots = &pots};
  const bool isPicked = machine->Picked(*last, pick, plan, chance);
  jackpotsWon = std::move(pots.won);
  return isPicked;
}

std::int32_t Round::Pending() const { return last->featureList.empty() ? FEATURE_MAIN_GAME : last->featureList.back(); }
bool Round::HasFreeSpin() const { return Pending() == FEATURE_FREE_GAME && last->freeGame->freeSpins > 0; }
bool Round::IsAmidFreeGame() const {
  return std::ranges::count(last->featureList, std::int32_t(FEATURE_FREE_GAME)) != 0;
}

std::int64_t Round::Collect() {
  const std::int32_t feature = Pending();
  const std::int64_t win = machine->WinOf(*last, feature);
  last->featureList.pop_back();
  last->finishedFeatures = {feature};
  last->curFeature = FEATURE_MAIN_GAME;
  last->themeInfo->ngWin = last->themeInfo->ngWin + win;  // all that this turn has paid
  if (feature == FEATURE_FREE_GAME) last->freeGame = TFreeGame{};
  if (feature == FEATURE_BONUS_GAME) last->bonusGame = TBonusGame{};
  machine->Collected(*last, feature);
  return win;
}
