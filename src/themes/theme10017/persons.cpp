#include "themes/theme10017/persons.h"

#include "base/numbers.h"
#include "engine/resources.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "sdk/net/net_work.h"
#include "slot/config/config_rows.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turn_total.h"
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10017 {

namespace {

struct Words {
  const char *name, *rule, *voice;
};
constexpr Words kWords[kPersons] = {{"SURF TIME", "SPINS FOR AS LONG\nAS YOU WIN", "Keep spin until you win"},
                                    {"CAR PARK", "WILDS PARK\nON THE REELS", "Random Wilds Awarded"},
                                    {"DUET", "TWO REELS\nARE ALIKE", "Matching 2 reels"},
                                    {"CHEF'S SPECIAL", "SPINS UNTIL YOU WIN", "Spin until you win"}};
constexpr const char* kDialog = "UIPersonDialog_10017";
const Transition kWayBack{
    .effect = "Effect_Theme10017_free_zc", .sound = "th10017_bonus_off", .coverTime = 1.53F, .exitTime = 1.4F};
constexpr float kDialogExitTime = 0.667F;  // seconds

AssetRef<Sprite> PictureOf(PresidentType person) {
  return Resources::Load<Sprite>("theme10017/symbol_" + std::to_string(kFirstPerson + person));
}
std::string RuleOf(const PersonsGame& game) {
  const std::string rule = kWords[game.person].rule;
  return game.times > 0 ? rule + "\nIT PAYS X" + std::to_string(game.times) : rule;
}

std::function<void(Node&)> Introduce(PresidentType person, std::string rule) {
  return [=](Node& dialog) {
    dialog.FindDeep("Picture")->Get<Image>()->sprite = PictureOf(person);
    dialog.FindDeep("Game")->Get<Text>()->SetText(kWords[person].name);
    dialog.FindDeep("Rule")->Get<Text>()->SetText(rule);
  };
}

// Returns hidden rows above or below the visible ones. They have only blanks and bars.
Slot2::TWheelInfo RowsBeside(const Slot2::TWheelInfo& window, int rows) {
  Slot2::TWheelInfo wheel;
  for (std::size_t i = 0; i < window.reels.size(); ++i) {
    Slot2::TReelInfo column;
    for (int row = 0; row < rows; ++row) column.symbols.push_back(row % 2 == 0 ? 0 : kBar);
    wheel.reels.push_back(std::move(column));
  }
  return wheel;
}

bool Wins(const Slot2::TDaruvireVevazSlotsSpinInfo& spin) { return !spin.winLines.empty(); }

}  // namespace

PersonsGame GameOf(const Slot2::TDaruvireVevazBonusGame& all, PresidentType person, int number) {
  PersonsGame game{.person = person};
  const auto take = [&](const auto& games, const auto& more) {
    if (std::size_t(number) >= games.size() || !games[std::size_t(number)]->baseInfo) return;
    const auto& entry = *games[std::size_t(number)];
    game.win = entry.baseInfo->win;
    game.spins = entry.baseInfo->totalInfo;
    more(entry);
  };
  const auto nothing = [](const auto&) {};
  if (person == OXBELL) take(all.surfsUps, nothing);
  if (person == FERROW)
    take(all.freeParkings, [&](const Slot2::TDaruvireVevazFreeParking& entry) {
      for (const auto& wild : entry.wildInfo)
        if (const Cell at{wild->pos->x, wild->pos->y}; at.x >= 0 && at.x < kReels && at.y >= 0 && at.y < kRows)
          game.wilds.push_back(at);
      std::ranges::sort(game.wilds);
    });
  if (person == QUILLET) take(all.missDivas, nothing);
  if (person == TAMSKE)
    take(all.topChefs, [&](const Slot2::TDaruvireVevazTopChef& entry) { game.times = entry.multi; });
  return game;
}

Task<> Persons::Play(PersonsGame game) {
  constexpr float kStartDelay = 1, kDoorOpenTime = 0.5F;
  if (game.spins.empty()) co_return TurnTotal::AddPart(game.win);
  SlotSound& sound = SlotSound::Instance();
  sound.StopAllLoopMusic();
  Theme10017::Play("bonus_star");
  Theme10017::Play(kWords[game.person].voice);
  co_await ShowDialog({.panel = kDialog, .exitTime = kDialogExitTime, .fill = Introduce(game.person, RuleOf(game))});
  personPicture->sprite = PictureOf(game.person);
  textPerson->SetText(kWords[game.person].name);
  textRule->SetText(kWords[game.person].rule);
  share->SetActive(false);
  Theme().ShowBoard(PersonsBoard);
  sound.DealMusic_EnterBonusGame("th10017_freegame");
  if (game.times > 0)
    co_await ShowTimes(game);
  else
    co_await WaitTimeAsync(kStartDelay);
  for (int spin = 0; spin < int(game.spins.size()); ++spin) co_await Turn(game, spin);
  Theme().PartShakes();
  sound.StopAllLoopMusic();
  co_await Cover(kWayBack);
  Theme().ShowBoard(RespinBoard);
  co_await WaitTimeAsync(kDoorOpenTime);
  Theme10017::Play("bonus_open");
  co_await WaitTimeAsync(kWayBack.exitTime - kDoorOpenTime);
}

// Shows the multiplier in large digits in front of the reels.
Task<> Persons::ShowTimes(const PersonsGame& game) {
  constexpr float kSmallScale = 0.2F, kGrowTime = 0.4F, kRuleDelay = 0.47F, kShowTime = 2;
  constexpr int kFont = 220;
  Theme10017::Play("reward_times");
  const Ref<Node> large = AddSymbolText(*node, "Times", 0, kFont)->node;
  large->SetSize({600, 260});
  large->Get<Text>()->SetText("X" + std::to_string(game.times));
  large->SetPosition(Board().node->Position() + Vec3(0, Board().node->Size().y / 2, 0));
  large->scale = {kSmallScale, kSmallScale, 1};
  ScaleTo(*large, 1, kGrowTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kRuleDelay);
  textRule->SetText(RuleOf(game));
  PunchScale(*textRule->node, {0.3F, 0.3F, 0}, 0.5F, 2);
  co_await WaitTimeAsync(kShowTime - kRuleDelay);
  large->DestroyLater();
}

// --- One spin ---

Task<> Persons::Turn(const PersonsGame& game, int spin) {
  constexpr float kLinesShowTime = 3, kPauseWithoutWin = 0.5F, kRollTime = 2;
  SlotGame& board = Board();
  co_await Land(game, spin);
  Theme().JoinShakes();
  if (game.person == FERROW) co_await AddWilds(game);
  board.SplashChangeState(SplashType::LineBefore, false);
  if (game.person == OXBELL) co_return co_await Surf(game, spin);
  const bool wins = Wins(*game.spins[std::size_t(spin)]), isLast = spin + 1 == int(game.spins.size());
  if (wins || isLast) {
    const SpinWin won = SpinWin::Of(game.win);
    if (!won.IsBig())
      // A nice win, one size below a big win, is counted up by its own celebration.
      TurnTotal::AddPart(game.win, !won.HasDisplay(), kRollTime);
    co_await Celebrate(game.win);
    if (won.IsBig()) TurnTotal::AddPart(game.win, true, kRollTime);
  }
  co_await WaitTimeAsync(wins ? kLinesShowTime : kPauseWithoutWin);
  board.HideShowServerLine();
}

// Shows the win of one free spin. This kind of free games goes on until a spin wins nothing.
Task<> Persons::Surf(const PersonsGame& game, int spin) {
  constexpr float kPauseWithoutWin = 0.5F, kPause = 1, kShowTime = 1.633F, kPauseBeforeNext = 0.2F;
  const bool wins = Wins(*game.spins[std::size_t(spin)]), isLast = spin + 1 == int(game.spins.size());
  if (wins)
    co_await ShowShare(game, spin);
  else
    co_await WaitTimeAsync(kPauseWithoutWin);
  if (isLast) co_await Celebrate(game.win);
  Board().HideShowServerLine();
  if (isLast || !wins) co_return co_await WaitTimeAsync(kPause);
  Theme10017::Play("bonus_tips");
  Theme10017::Play("Let's play that again");
  co_await ShowDialog({.panel = kDialog,
                       .kind = FeatureDialog::More,
                       .hasButton = false,
                       .autoCloseDelay = kShowTime,
                       .exitTime = kDialogExitTime,
                       .fill = Introduce(OXBELL, "LET'S PLAY\nTHAT AGAIN!")});
  co_await WaitTimeAsync(kPauseBeforeNext);
}

// Spins the reels. Depending on the game, the middle reel lands last, or turns only in the first spin.
Task<> Persons::Land(const PersonsGame& game, int spin) {
  constexpr int kMiddleReel = 1;
  constexpr float kFrames = 12;
  SlotGame& board = Board();
  const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
  const auto starts = board.GetStartSpinConfig([&](int reel) {
    ReelStartCfg cfg = rules->GetCommonReelStartCfg(reel, board.SymbolSize);
    cfg.locked = game.person == OXBELL && spin > 0 && reel == kMiddleReel;
    return cfg;
  });
  const auto stops = board.GetStopSpinConfig([&](int reel) {
    const bool isLate = game.person == QUILLET && reel == kMiddleReel;
    const int place = game.person == QUILLET && reel > 0 ? kReels - reel : reel;
    return rules->GetCommonReelStopCfg(place, board.SymbolSize, isLate ? 1 : 0, kFrames);
  });
  const auto& info = *game.spins[std::size_t(spin)];
  CommonSpinResult result{.Wheel = info.wheel,
                          .UpWheel = RowsBeside(*info.wheel, 1),
                          .DownWheel = RowsBeside(*info.wheel, board.AddBelowCount)};
  result.AddWinLinesPos(info.winLines, board.GetLineWinConfigs(), 0);
  Theme().PartShakes();
  Theme().PullLever();
  board.onReelStop = [&board](int) {
    SlotSound::Instance().PlayReelStop();
    board.SplashChangeState(SplashType::LineBefore, true);  // holds the paylines back until wilds are added
  };
  co_await SpinSideBoard(board, std::move(result), starts, stops, 0,
                         [] { return GameSDK::Net().GetCurConnectStatue(); });
}

Task<> Persons::AddWilds(const PersonsGame& game) {
  constexpr float kInterval = 0.7F, kSmallScale = 0.3F;
  SlotGame& board = Board();
  for (const Cell at : game.wilds) {
    board.ReplaceSymbol(at.x, at.y, kWild);
    Theme10017::Play("wild_hit");
    if (Node* const wild = board.GetCell(at.x, at.y)) {
      wild->scale = {kSmallScale, kSmallScale, 1};
      ScaleTo(*wild, 1, kInterval / 2)->SetEase(Ease::OutBack);
    }
    co_await WaitTimeAsync(kInterval);
  }
}

// Shows what the free games have won so far. After the last win, the sum flies to the turn's total.
Task<> Persons::ShowShare(const PersonsGame& game, int spin) {
  constexpr float kRollTime = 3, kLastShowTime = 6;
  const auto winsUntil = [&](int end) {
    return std::count_if(game.spins.begin(), game.spins.begin() + end, [](const auto& info) { return Wins(*info); });
  };
  const auto all = winsUntil(int(game.spins.size())), before = winsUntil(spin);
  const std::int64_t from = game.win / all * before, to = before + 1 == all ? game.win : from + game.win / all;
  share->SetActive(true);
  Theme10017::Play("win");
  const Ref<Text> text = textShare.Get();
  const auto write = [=](float part) {
    constexpr int kDigits = 9;
    text->SetText("+" + Coins::TransGoldValue(from + BoundedAmount(double(to - from) * double(part)), kDigits));
  };
  TweenTo([] { return 0.F; }, write, 1, kRollTime)->SetTarget(*text->node);
  co_await WaitTimeAsync(kRollTime);
  write(1);
  if (to < game.win) co_return;
  StartRoutine(JoinShares(game.win));
  if (spin + 1 == int(game.spins.size())) co_await WaitTimeAsync(kLastShowTime - kRollTime);
}

Task<> Persons::JoinShares(std::int64_t win) {
  constexpr float kGrowTime = 0.5F, kFlightTime = 0.3F;
  PunchScale(*share, {0.3F, 0.3F, 0}, kGrowTime, 1);
  co_await WaitTimeAsync(kGrowTime);
  share->SetActive(false);
  if (const Node* const total = TotalOfBar()) FlyCopy(*share, share->Position(), *total, {}, kFlightTime);
  co_await WaitTimeAsync(kFlightTime);
  Theme10017::Play("coin_hit");
  TurnTotal::AddPart(win, true, 0);
}

Task<> Persons::Celebrate(std::int64_t coins) { co_await ::Celebrate(Theme(), SpinWin::Of(coins)); }

}  // namespace Theme10017
