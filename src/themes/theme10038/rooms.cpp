#include "themes/theme10038/rooms.h"

#include "api/bets.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/commands.h"
#include "slot/config/config_rows.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10019/games_plate.h"
#include "themes/theme10019/houses.h"
#include "themes/theme10038/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;
using namespace Mansion;

namespace Theme10038 {

namespace {

msg::Sub<Slot2::TMansionThemeInfo> Message() {
  return OwnMessage<Slot2::TMansionThemeInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MainGame);
}

// Returns the prize won in the mansion. The rows of MAJOR and GRAND have several prizes, so a second result selects
// one.
int RewardOf(const Slot2::TMansionThemeInfo& own) {
  if (own.houseRanResult == MajorRow) return own.majorRanResult;
  return own.houseRanResult == GrandRow ? *own.grandRanResult : *own.houseRanResult;
}

std::string Short(std::int64_t coins) { return Coins::TransSymbolValue(coins, 3); }

int MultipleOf(int jackpot) {
  const auto& all = GameApp::Interface().GetModel<ISlotGameModel>()->JpMultiple;
  const auto row = std::ranges::find(all, jackpot, &BaseJpMultipleConfig::serveId);
  return row == all.end() ? 0 : row->multiple;
}

msg::Sub<Slot2::TJpWin> JackpotIn(const Slot2::TMansionThemeInfo& own) {
  const int room = own.houseRanResult;
  if (own.trHouse != 1 || room < MajorRow || IsCoins(RewardOf(own))) return {};
  JackpotWins won(GameApp::Interface().GetModel<ISlotGameModel>()->MainGame->jpWin);
  return PaidBy(won, room == MajorRow ? Major : room == GrandRow ? Grand : room - MiniRoom, StateBet());
}

UITheme_10038& ThemeOf(const Node& node) { return *node.GetAbove<UITheme_10038>(); }

}  // namespace

msg::Sub<Slot2::TJpWin> PaidBy(JackpotWins& won, int jackpot, std::int64_t bet) {
  return jackpot > Minor ? won.Next(jackpot) : won.NextOrReset(jackpot, bet);
}

bool Rooms::IsOpen() { return Message()->trHouse == 1; }

std::int64_t Rooms::Worth() {
  const auto own = Message();
  if (const auto jackpot = JackpotIn(*own)) return jackpot->jpWin;
  const int reward = RewardOf(*own);
  return own->trHouse == 1 && IsCoins(reward) ? StateBet() * PrizeOf(reward).tenths / 10 : 0;
}

bool Rooms::IsJackpotTold(const std::vector<House>& houses) {
  const auto jackpot = JackpotIn(*Message());
  SeenJackpots told;
  for (const House& house : houses)
    if (house.jackpot) told.Next(house.jackpot->jpId);
  return jackpot && told.Next(jackpot->jpId);
}

// --- The rooms ---

void Rooms::OnInit() {
  enter->Click([] { MachineState::SkipStep(); });
  FollowBetChanges(*this, [this](std::int64_t bet, bool) { Refresh(bet); });
}

// Shows what the rooms pay at this bet. Marks the prizes that the player has already won.
void Rooms::Refresh(std::int64_t bet) {
  const auto own = Message();
  for (int i = 0; i < std::min(kRooms, int(own->houseRewardList.size())); ++i)
    if (const int reward = own->houseRewardList[std::size_t(i)]; IsCoins(reward))
      worth[i]->SetText(Short(bet * PrizeOf(reward).tenths / 10));
  const auto record = std::ranges::find_if(own->haveWinList, [&](const auto& one) { return one->bet == bet; });
  shownWon_.assign(kRooms, 0);
  if (record != own->haveWinList.end())
    std::ranges::copy((*record)->haveWinPos | std::views::take(kRooms), shownWon_.begin());
  for (int i = 0; i < kRooms; ++i) won[i]->SetActive(i >= kMajorRow && shownWon_[std::size_t(i)] == 1);
}

void Rooms::Light(bool isDay) {
  constexpr float kFadeTime = 0.5F;
  isDay ? FadeOut(*night, kFadeTime) : FadeIn(*night, kFadeTime);
  for (const Element<Node>& light : lights) light->SetActive(false);
}

void Rooms::TakeTool(int room, bool isAway) { tools[room]->SetActive(!isAway); }
void Rooms::OpenDoor(bool isOpen) {
  constexpr float kDoorDistance = 30;
  tools[0]->anchoredPosition.x = isOpen ? -kDoorDistance : 0;
  doorway->SetActive(isOpen);
}

// --- The visit ---

Task<> Rooms::Visit(std::function<void()> paid) {
  constexpr float kHouseTime = 3.5F, kMaxWait = 10, kPause = 1, kFadeTime = 0.5F;
  paid_ = std::move(paid);
  SlotSound& sound = SlotSound::Instance();
  co_await SlotGame::AfterEntryPopUps();  // after re-entry, loading and pop-ups come first
  sound.StopAllLoopMusic();
  co_await ShowTriggerSymbols(ThemeOf(*node).Board(), {SymbolType::Scatter}, kHouseTime);
  sound.PlayMusic("th10038_mansion_bgm");
  FadeIn(*tip);
  PunchScale(*tip, {0.2F, 0.2F, 0}, 0.5F, 3);
  UITheme_10038& theme = ThemeOf(*node);
  co_await theme.AllowSkip(MachineState::SkippableWait(kMaxWait));
  FadeOut(*tip);
  sound.StopMusic();
  Play("wheel feature_end");
  co_await WaitTimeAsync(kPause);
  theme.beavers->TakeOff();
  Light(false);
  co_await WaitTimeAsync(kFadeTime);
  const auto own = Message();
  const auto place =
      std::ranges::find(own->houseRewardList, std::int32_t(own->houseRanResult)) - own->houseRewardList.begin();
  const int room = own->houseRanResult == MajorRow   ? kGrandRow - 1
                   : own->houseRanResult == GrandRow ? kRooms - 1
                                                     : std::min(int(place), kRooms - 1);
  co_await theme.AllowSkip(RunLight(room));
  co_await Blink(room);
  co_await Pay();
  Refresh(GetSystem<IBetSystem>()->GetCurBet());
  lights[room]->SetActive(false);
}

static std::string SoundOfRoom(int room) {
  constexpr const char* kTools[] = {"Mansion_Knock", "Paintbrush_Win_2", "Hammer"};
  constexpr int kVoices = 4;
  if (room < int(std::size(kTools))) return kTools[room];
  return room >= kGrandRow   ? "Grand_Thud"
         : room >= kMajorRow ? "Major3"
                             : "Ground3_" + std::to_string(Random::Int(1, kVoices + 1));
}

// A light runs from room to room, slower and slower. STOP shortens the run.
Task<> Rooms::RunLight(int room) {
  constexpr int kSteps = 22;
  constexpr const char* kSuspenseSound = "th10038_Mansion_Anticipation";
  constexpr float kFirstInterval = 0.05F, kAddedInterval = 0.006F;
  float step = kFirstInterval;
  int lit = -1;
  const auto go = [&](int next) {
    if (lit >= 0) lights[lit]->SetActive(false);
    lit = next;
    lights[lit]->SetActive(true);
  };
  int steps = 0;
  for (const int place : LightRun(room + 1, kSteps, [] { return double(Random::Float(0, 0.9999F)); })) {
    go(place - 1);
    Play(SoundOfRoom(lit));
    if (MachineState::IsStepSkipped()) break;
    co_await MachineState::SkippableWait(step);
    step += kAddedInterval;
    if (steps++ == kSteps / 2) SlotSound::Instance().PlaySound(kSuspenseSound);
  }
  SlotSound::Instance().StopSound(kSuspenseSound);
  go(room);
}

// Shows whose room's prize the player wins: the room blinks, or a tool leaves the room.
Task<> Rooms::Blink(int room) {
  constexpr float kShowTime = 1, kDoorBlinkTime = 0.3F, kBlinkTime = 0.5F, kGroundPause = 0.5F;
  constexpr const char* kTools[] = {"Mansion_Knock", "Paintbrush_Win_Popout", "Hammer_Win"};
  Play(room < int(std::size(kTools)) ? kTools[room]
       : room >= kGrandRow           ? "Grand_Thud_Popout"
       : room >= kMajorRow           ? "Major_Popout"
                                     : "Ground_Floor_Popout");
  const bool isTool = room < int(std::size(kTools));
  const int blinks = room == 0 ? 2 : isTool ? 0 : 3;
  const float each = room == 0 ? kDoorBlinkTime : kBlinkTime;
  for (int i = 0; i < blinks; ++i) {
    lights[room]->SetActive(false);
    co_await WaitTimeAsync(each / 2);
    lights[room]->SetActive(true);
    co_await WaitTimeAsync(each / 2);
  }
  if (!isTool && room < kMajorRow) co_await WaitTimeAsync(kGroundPause);
  if (!isTool) Play("Mansion_Win_Sparkle");
  co_await WaitTimeAsync(kShowTime);
}

Task<> Rooms::ShowPlate(const std::string& picture, const std::string& title, const std::string& words) {
  constexpr float kGrowTime = 1, kMaxWait = 3, kExitTime = 1;
  auto* const shown = plate->GetOrAdd<GamesPlate>();
  Play("mansions_feature");
  shown->Say("theme10038/" + picture, title, words);
  co_await WaitTimeAsync(kGrowTime);
  co_await ThemeOf(*node).AllowSkip(MachineState::SkippableWait(kMaxWait));
  FadeOut(*plate, kExitTime);
  co_await WaitTimeAsync(kExitTime);
}

Task<> Rooms::ShowGamesPlate() {
  constexpr const char* kNames[] = {"DOOR GAMES", "BRUSH GAMES", "HAMMER GAMES"};
  constexpr const char* kPictures[] = {"kinds", "kinds_2", "kinds_3"};
  const auto game = GetModel<ISlotGameModel>()->FreeGame;
  const int kind = game ? int(OwnMessage<Slot2::TMansionFreeGame>(game)->fgType) : 0;
  if (kind < DoorGames || kind > HammerGames) co_return;
  co_await ShowPlate(kPictures[kind - DoorGames], kNames[kind - DoorGames],
                     std::to_string(int(*game->totalFreeSpins)) + " FREE GAMES");
}

void Rooms::JoinWorth(float rollTime) {
  if (paid_) paid_();
  TurnTotal::AddPart(Worth(), true, rollTime);
}

Task<> Rooms::Pay() {
  constexpr float kPauseBeforeDialog = 1, kRollTime = 3;
  const auto own = Message();
  const int reward = own->houseRanResult;
  if (reward <= Hammer) co_return co_await ShowGamesPlate();
  if (reward == MajorRow || reward == GrandRow) {
    const bool isGrand = reward == GrandRow;
    co_await ShowPlate(isGrand ? "coin_GRAND" : "coin_MAJOR", isGrand ? "GRAND ROW" : "MAJOR ROW", "ONE HOUSE STAYS");
    co_return co_await BlowRow(isGrand ? kGrandRow : kMajorRow, RewardOf(*own));
  }
  if (const auto jackpot = JackpotIn(*own)) {
    co_await WaitTimeAsync(kPauseBeforeDialog);
    ThemeOf(*node).jackpots->HighlightJackpot(jackpot->jpId).Detach();
    co_await ShowJackpot(jackpot);
  }
  JoinWorth(kRollTime);
  co_await ThemeOf(*node).Celebrate();
}

// Shows the prizes in this row, and blows away all except the won prize, `stays`.
Task<> Rooms::BlowRow(int first, int stays) {
  constexpr float kWidth = 114, kPause = 1, kDarkenTime = 0.5F, kRowEntryTime = 0.5F, kEntryTime = 1.5F;
  constexpr float kReachTime = 2.667F, kBlowTime = 3.336F, kVanishTime = 0.5F, kLastShowTime = 2, kShowTime = 2,
                  kRollTime = 4;
  constexpr float kCelebrationTime = 2, kRowExitTime = 1, kPauseBeforeDisplay = 1;
  constexpr float kFullWidth = 420;  // width of an amount that isn't abbreviated, such as 1,200,000
  const auto own = Message();
  const std::vector<int> places = RowFrom(first);
  const bool isGrand = first == kGrandRow;
  std::vector<int> standing;
  int last = 0;
  for (int i = 0; i < kCards; ++i) {
    const bool isThere = i < int(places.size()) && places[std::size_t(i)] < int(own->houseRewardList.size());
    cards[i]->SetActive(false);
    if (!isThere) continue;
    const int reward = own->houseRewardList[std::size_t(places[std::size_t(i)])];
    if (reward == stays) last = i;
    if (reward != stays && shownWon_[std::size_t(places[std::size_t(i)])] == 1) continue;
    standing.push_back(i);
    cards[i]->SetActive(true);
    cards[i]->scale = {1, 1, 1};
    cards[i]->rotation = {};
    cardPictures[i]->sprite = Resources::Load<Sprite>(IsCoins(reward) ? "theme10038/houses_2"
                                                      : isGrand       ? "theme10038/coin_GRAND"
                                                                      : "theme10038/coin_MAJOR");
    cardWorth[i]->node->SetWidth(kWidth);
    cardWorth[i]->SetText(
        Short(StateBet() * (IsCoins(reward) ? PrizeOf(reward).tenths : MultipleOf(isGrand ? Grand : Major) * 10) / 10));
  }
  for (std::size_t i = 0; i < standing.size(); ++i)
    cards[standing[i]]->anchoredPosition.x = (float(i) - float(standing.size() - 1) / 2) * kWidth;
  rowTitle->SetText(isGrand ? "GRAND ROW" : "MAJOR ROW");
  co_await WaitTimeAsync(kPause);
  Play("jp_transition");
  Blower& bear = *ThemeOf(*node).blower;
  ThemeOf(*node).ShowRoom(false);
  co_await WaitTimeAsync(kDarkenTime);
  FadeIn(*row, kRowEntryTime);
  co_await WaitTimeAsync(kRowEntryTime);
  bear.Come(ThemeOf(*node).Foot(), kBear);
  co_await WaitTimeAsync(kEntryTime);
  SlotSound::Instance().PlayMusic("th10038_WolfSuspenseIntro");
  Play("wolf_destroy");
  if (standing.size() > 1) {
    bear.Blow(2, kReachTime);
    co_await WaitTimeAsync(kBlowTime);
  }
  for (const int card : standing) {
    if (card == last) continue;
    ScaleTo(*cards[card], 0, kVanishTime);
    RotateTo(*cards[card], {0, 0, -160}, kVanishTime);
    co_await WaitTimeAsync(kVanishTime);
    cards[card]->SetActive(false);
  }
  AnchorMoveTo(*cards[last], {0, cards[last]->anchoredPosition.y}, kVanishTime);
  ScaleTo(*cards[last], 1.6F, kVanishTime);
  if (!IsCoins(stays)) {
    Play(isGrand ? "Grand_jackpot" : "Major_jackpot");
    cardWorth[last]->node->SetWidth(kFullWidth);
    cardWorth[last]->SetText(Coins::TransGoldValue(Worth(), 12));
    ThemeOf(*node).jackpots->HighlightJackpot(isGrand ? Grand : Major).Detach();
  }
  co_await WaitTimeAsync(kLastShowTime);
  Play("jp_result");
  PunchScale(*cards[last], {0.4F, 0.4F, 0}, 0.8F, 1);
  co_await WaitTimeAsync(kShowTime);
  SlotSound::Instance().StopMusic();
  JoinWorth(kRollTime);
  ThemeOf(*node).Celebrate().Detach();
  co_await WaitTimeAsync(kCelebrationTime);
  if (!IsCoins(stays)) SendCommand<ReSetJpCommand>(isGrand ? Grand : Major);
  bear.Leave();
  FadeOut(*row, kRowExitTime);
  ThemeOf(*node).ShowRoom(true);
  co_await WaitTimeAsync(kRowExitTime + kPauseBeforeDisplay);
}

}  // namespace Theme10038
