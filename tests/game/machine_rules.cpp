#include "machine_rules.h"

#include <gtest/gtest.h>

#include "api/account.h"
#include "api/bets.h"
#include "api/constants.h"
#include "api/game_app.h"
#include "api/level_model.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "api/social.h"
#include "api/user.h"
#include "engine/animator.h"
#include "engine/input.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/table_meter.h"
#include "slot/picks/match_three.h"
#include "slot/social/seat_board.h"
#include "ui/coins/coins.h"

template <class T>
static Ref<T> Model() {
  return GameApp::Interface().GetModel<T>();
}

static bool IsAnyHeard() {
  constexpr float kStartTime = 0.2F;
  const AudioSource* const music = AudioKit::MusicPlayer();
  for (const AudioSource* const source : music->node->Parent()->GetAllBelow<AudioSource>())
    for (const AudioSource::Voice& voice : source->Voices())
      if (source != music && voice.time < kStartTime) return true;
  return false;
}

// True if a reel may land without a sound. Some machines are silent at certain moments.
static bool MayLandUnheard(bool isLast) {
  constexpr int kSilentLastReel = 10007, kSilentFreeGames = 10062;
  constexpr int kSilentBeforeAnticipation[] = {10023}, kSilentWithAnticipation[] = {10032, 10034, 10050};
  const Ref<IMachineSystem> machines = GameApp::Interface().GetSystem<IMachineSystem>();
  const int machine = machines->GetCurLocalThemeId();
  const bool isFree = machines->LocalCurStatus() == E_FEATURE_GAME::FeatureFreeGame;
  return (isFree && (machine == kSilentFreeGames || (isLast && machine == kSilentLastReel))) ||
         std::ranges::count(kSilentBeforeAnticipation, machine) > 0 ||
         (Model<ISlotGameModel>()->AwardPreview() && std::ranges::count(kSilentWithAnticipation, machine) > 0);
}

// True if music plays, or any sound that has already lasted for half a second.
static bool IsAccompanied() {
  constexpr float kMinVolume = 0.5F, kMinLength = 0.5F;
  const AudioSource* const music = AudioKit::MusicPlayer();
  for (const AudioSource* const source : music->node->Parent()->GetAllBelow<AudioSource>())
    for (const AudioSource::Voice& voice : source->Voices())
      if (source->HeardVolume(voice) >= kMinVolume && (source == music || voice.time > kMinLength)) return true;
  return false;
}

static bool Stands(const SlotGame& board) {
  for (const Ref<UISGReel>& reel : board.Reels)
    for (int row = 0; row < board.RowCount; ++row)
      if ((reel->RowAt(row)->Position() - reel->GetCellPos(row)).Length() > float(board.SymbolSize) / 2) return false;
  return true;
}

static bool IsFramed(const SlotGame& board) {
  UILineAnim* const layers = board.LineAnim();
  return layers && std::ranges::any_of(layers->Layer(UILineAnimType::Kuang).allSymbol,
                                       [](const auto& frame) { return frame.second && frame.second->Active(); });
}

// Checks that paylines are lit only while their board's symbols stand still, and disappear when the board is hidden.
void MachineRules::WatchLines() {
  if (std::ranges::count(boards_, SlotGame::instance) == 0) boards_.push_back(SlotGame::instance);
  std::erase_if(boards_, [](const Ref<SlotGame>& board) { return !board; });
  for (const Ref<SlotGame>& board : boards_) {
    const Node* const lines = board->node->Find("WinLines");
    if (!IsFramed(*board) && (!lines || lines->Children().empty())) continue;
    EXPECT_TRUE(board->node->Active()) << "lines are lit on a board that has gone";
    EXPECT_TRUE(Stands(*board)) << "lines are lit while symbols move";
  }
}

// Checks that the counter in the bottom bar, such as "2 / 8", changes with each free spin.
void MachineRules::WatchFreeSpins() {
  const SlotGame& board = *SlotGame::instance;
  const bool isFree =
      GameApp::Interface().GetSystem<IMachineSystem>()->LocalCurStatus() == E_FEATURE_GAME::FeatureFreeGame;
  const bool isTurning = isFree && board.InSpin && board.mIsNeedSendCommond;  // true while a free spin turns
  const bool hasEnded = std::exchange(isTurning_, isTurning) && !isTurning;
  if (!isFree) freeSpin_ = {};
  // Skips the spin that has won the free games, because it isn't a free spin itself.
  const bool wasFree = std::exchange(isFree_, isFree);
  if (!isFree || !wasFree || !hasEnded) return;
  const Slot2::TFreeGame& told = *Model<ISlotGameModel>()->FreeGame;
  const FreeSpin now{Shown::Words(*UIKit::Root().node, "TextFreeGame"), *told.freeSpins};
  EXPECT_NE(now.number, "") << "a free spin has no number";
  const bool isNext = now.left < freeSpin_.left && freeSpin_.left < *told.totalFreeSpins;
  if (isNext) EXPECT_NE(now.number, freeSpin_.number) << "two free spins have this number";
  freeSpin_ = now;
}

// Checks that the music stops during dialogs that start or pay a feature, or name a jackpot.
void MachineRules::WatchDialogs() {
  constexpr int kFadeFrames = 60, kSlowFadeFrames = 130;
  const auto tells = [](const Node* panel) {
    const auto isPart = [&](const char* name) {
      const Node* const part = panel->FindDeep(name);
      return part && part->ActiveSelf();
    };
    const bool isFeatures = panel->FindDeep("ButtonCollect") && (isPart("Start") || isPart("Collect"));
    if (panel->Active() && panel->FindDeep("ButtonCollect") && panel->FindDeep("Start"))
      EXPECT_EQ(isPart("Start") + isPart("More") + isPart("Collect"), 1) << panel->name << " tells of several moments";
    const Node* const root = panel->FindDeep("root");
    const Animator* const motion = root ? root->Get<Animator>() : nullptr;
    // Ignores dialogs that are closing, because the music of the next step may have begun.
    const bool isLeaving = motion && motion->InState("out");
    return panel->Active() && !isLeaving && (Shown::IsJackpotDialog(*panel) || isFeatures);
  };
  const auto panels = UIKit::Root().GetTransform(UILevel::PopUI)->Children();
  const auto telling = std::ranges::find_if(panels, tells);
  tells_ = telling == panels.end() ? 0 : tells_ + 1;
  constexpr std::string_view kWithMusic[] = {"UIFreeInDialog_10051", "UIFreeDialog_10062", "UISuperDialog_10062"};
  const DialogMusic quiet = AbstractSlotLocalCfg::instance->dialogTimes.jackpotMusic;
  if (quiet == DialogMusic::GoesOn && telling != panels.end() && Shown::IsJackpotDialog(**telling)) return;
  const bool isSlow = quiet == DialogMusic::Fades;
  if (tells_ != (isSlow ? kSlowFadeFrames : kFadeFrames) || std::ranges::count(kWithMusic, (*telling)->name) > 0)
    return;
  constexpr float kMinAlpha = 0.05F;
  const AudioSource* const music = AudioKit::MusicPlayer();
  for (const AudioSource::Voice& voice : music->Voices())
    EXPECT_LE(music->HeardVolume(voice), kMinAlpha)
        << voice.clip->name << " plays on while " << (*telling)->name << " tells";
}

// Checks that parts of the base game are hidden in free games, and the other way round.
static void WatchParts() {
  struct Part {
    int machine;
    const char* name;
    E_FEATURE_GAME of = E_FEATURE_GAME::FeatureMainGame;
  };
  constexpr E_FEATURE_GAME kFree = E_FEATURE_GAME::FeatureFreeGame;
  constexpr Part kParts[] = {{10002, "Meter"},       {10004, "Purse"},
                             {10004, "Meter"},       {10007, "FreeHook", kFree},
                             {10010, "Buckets"},     {10010, "freeAdd", kFree},
                             {10011, "TableMeter"},  {10016, "TableMeter"},
                             {10021, "SeatBoard"},   {10029, "JpNode"},
                             {10030, "Bank"},        {10032, "Hearts"},
                             {10032, "Around"},      {10032, "SideWheel", kFree},
                             {10052, "Balloons"},    {10052, "Bars", kFree},
                             {10055, "Meters"},      {10056, "Parade"},
                             {10056, "DrumLamps"},   {10057, "Meters"},
                             {10059, "CollectNode"}, {10062, "collect"}};
  const Ref<IMachineSystem> machine = GameApp::Interface().GetSystem<IMachineSystem>();
  const E_FEATURE_GAME state = machine->LocalCurStatus();
  if (state != E_FEATURE_GAME::FeatureMainGame && state != kFree) return;
  for (const Part& part : kParts) {
    if (part.machine != machine->GetCurLocalThemeId()) continue;
    const Node* const screen = UIKit::Root().node->FindDeep("UITheme_" + std::to_string(part.machine));
    EXPECT_EQ(screen->FindDeep(part.name)->Active(), part.of == state) << part.name << " in feature " << int(state);
  }
}

// Checks that each coin shows its worth, also while it moves.
template <class Coin>
static void WatchCoins() {
  for (const Coin* const coin : SlotGame::instance->node->GetAllBelow<Coin>()) {
    const int id = [&] {
      if constexpr (requires { coin->SymbolId; })
        return coin->SymbolId;
      else
        return coin->symbolID;
    }();
    const bool actsFirst = coin->node->name.ends_with("_10015") && id >= 4000;
    // These symbols give their amounts to the table's meter.
    const auto isCalled = [&](const char* name) { return coin->node->name.ends_with(name); };
    const bool hasPaid = std::ranges::any_of(std::array{"_2018_10007", "_2101_10011", "_2001_10016"}, isCalled);
    if (!coin->worth || id == 0 || actsFirst || hasPaid) continue;
    const CoinWorth worth = coin->worth(id, StateBet());
    if (worth.jackpot >= 0 || worth.coins + worth.number <= 0) continue;
    EXPECT_NE(Shown::Words(*coin->node, "Amount"), "") << coin->node->name << " doesn't say what it is worth";
  }
}

// Checks that a turning board is on the screen, or at least some of its reels.
static void WatchPlaces() {
  const Rect screen{0, 0, ScreenSize().x, ScreenSize().y};
  const auto isSeen = [&](const Node& node) {
    return screen.Contains(Input::WorldToScreen(node.WorldRect().Center()));
  };
  for (const SlotGame* const board : UIKit::Root().node->GetAllBelow<SlotGame>()) {
    if (isSeen(*board->node)) continue;
    bool turns = false, isReelSeen = false;
    for (const auto& reel : board->Reels) {
      if (reel->Status() != ReelStatus::running) continue;
      turns = true;
      isReelSeen = isReelSeen || isSeen(*reel->node);
    }
    EXPECT_TRUE(isReelSeen || !turns) << board->node->Parent()->name << "/" << board->node->name
                                      << " turns out of sight";
  }
}

// Returns the first button that is covered by the area for taps on the reels.
static std::string CoveredByReels() {
  const Node* const reels = UIKit::Root().node->FindDeep("spinButtonMask");
  if (!reels || !reels->Active()) return "";
  for (const Control* const control : UIKit::Root().node->GetAllBelow<Control>()) {
    const Node& node = *control->node;
    if (&node == reels || !control->Usable() || !control->node->IsBelow(reels->Parent())) continue;
    const Rect place = node.WorldRect();
    const bool isBehind = place.Contains(reels->WorldRect().Center()) && place.height > reels->WorldRect().height;
    if (!isBehind && Input::At(Input::WorldToScreen(place.Center())) == reels)
      return node.name + " lies under the reels";
  }
  return "";
}

// Checks small games in which the player opens tiles (PickTiles):
//   - At the beginning, no tile may be pale.
//   - When three equal tiles have won, the others must no longer look as if they could be tapped.
void MachineRules::WatchTiles() {
  constexpr int kInterval = 10;
  constexpr float kFullAlpha = 0.9F;
  if (++frames_ % kInterval != 0) return;
  EXPECT_EQ(CoveredByReels(), "");
  std::map<const Component*, Tiles> now;
  for (const PickTiles* const picked : UIKit::Root().node->GetAllBelow<PickTiles>()) {
    Tiles& tiles = now[picked];
    tiles.place = picked->node->Parent()->name + "/" + picked->node->name;
    for (int i = 0; const Node* const tile = picked->node->FindDeep("Tile" + std::to_string(i)); ++i) {
      const auto* const group = tile->Get<CanvasGroup>();
      const bool isClosed = tile->FindDeep("Closed")->ActiveSelf(), isPale = group && group->alpha < kFullAlpha;
      if (!tile->Active()) continue;
      ++(isClosed ? isPale ? tiles.pale : tiles.closed : tiles.open);
    }
    if (const auto* const alike = dynamic_cast<const MatchThree*>(picked))
      tiles.isMatch = true, tiles.showsAll = !alike->others.empty();
    EXPECT_TRUE(tiles.open > 0 || tiles.pale == 0) << tiles.place << " begins with pale tiles";
  }
  for (const auto& [picked, before] : tiles_) {
    if (const auto found = now.find(picked); found != now.end() && found->second.open >= before.open) continue;
    EXPECT_TRUE(!before.isMatch || before.open == 0 || before.closed == 0)
        << before.place << " leaves tiles as if they could be tapped";
    EXPECT_TRUE(!before.showsAll || before.pale == 0) << before.place << " doesn't show what was under the others";
  }
  tiles_ = std::move(now);
}

// Checks the seats that players take before a table-wide game starts (UISocialSaveAvatar):
//   - The last two free seats pulse, and so does the number of free seats.
//   - The next free seat is always in view.
//   - The badge beside the seats shows each new player's face for a moment.
void MachineRules::WatchPlacesLeft() {
  // In seconds:
  //   - kBeatTime: free seats must pulse at least once in this time
  //   - kSettleTime: after this time, a pulse must be over
  //   - kGreetTime: after this time, the badge must show a new player's face
  constexpr double kBeatTime = 1.5, kSettleTime = 0.5, kGreetTime = 0.3;
  constexpr float kPulseScale = 1.15F, kTolerance = 0.01F;
  constexpr int kLastPlaces = 2;
  const auto* const seats = UIKit::Root().node->GetBelow<UISocialSaveAvatar>();
  if (!seats || Define::C_Common::IsEnterSocial) return places_ = {}, void();
  const Node& all = *seats->node->FindDeep("Places");
  const Node& window = *seats->node->FindDeep("Window");
  std::vector<const Node*> free;
  for (const Node* const place : all.Children())
    if (!place->Find("Taken")->ActiveSelf()) free.push_back(place->Find("spEmpty"));
  const int left = int(free.size());
  const Node* const icon = seats->node->Find("Icon");
  const std::string badge = icon ? icon->Get<Image>()->sprite->name : "";
  if (places_.left != left) {
    const bool isNext = left == places_.left - 1;
    places_ = {.left = left, .since = Time::Now(), .badge = isNext ? places_.badge : "", .hasGreeted = !isNext};
  }
  const double stands = Time::Now() - places_.since;
  const float number = seats->node->FindDeep("lLeft")->scale.x;
  places_.number = std::max(places_.number, number);
  float smallest = left > 0 ? 9 : 0;
  for (const Node* const place : free) smallest = std::min(smallest, place->scale.x);
  places_.smallest = std::max(places_.smallest, smallest);
  const bool isLast = left > 0 && left <= kLastPlaces;
  if (isLast && stands > kBeatTime) {
    EXPECT_GT(places_.number, kPulseScale) << "the number doesn't pulse with " << left << " free seats";
    EXPECT_GT(places_.smallest, kPulseScale) << "the last " << left << " free seats don't pulse";
    places_.since = Time::Now(), places_.number = places_.smallest = 0;
  }
  if (!isLast && stands > kSettleTime)
    EXPECT_NEAR(number, 1, kTolerance) << "the number still pulses with free seats: " << left;
  if (icon && !places_.hasGreeted && stands > kGreetTime && stands < 2 * kGreetTime) {
    EXPECT_NE(badge, places_.badge) << "the badge doesn't show the new player";
    places_.hasGreeted = true;
  }
  const bool isFolded = !seats->node->FindDeep("Back")->ActiveSelf();
  // The list of seats needs a moment to fold. It is still when its height no longer changes.
  const bool isStill = std::exchange(places_.high, window.Size().y) == window.Size().y;
  if (left > 0 && isFolded && isStill && window.Size().y > 0 && stands > kSettleTime + kBeatTime)
    EXPECT_TRUE(window.WorldRect().Contains(free.front()->WorldRect().Center())) << "the next free seat is out of view";
}

bool IsWithoutSound() {
  const auto machine = GameApp::Interface().GetSystem<IMachineSystem>();
  return machine->GetCurLocalThemeId() == 10065 && machine->LocalCurStatus() == E_FEATURE_GAME::FeatureFreeGame;
}

// Returns true if the reels may turn without music. One machine is silent while it announces a feature.
bool MayReelsBeSilent() {
  constexpr int kSilentMachine = 10019;
  return GameApp::Interface().GetSystem<IMachineSystem>()->GetCurLocalThemeId() == kSilentMachine &&
         Model<ISlotGameModel>()->AwardPreview();
}

void MachineRules::Watch() {
  if (!SlotGame::instance) return;
  WatchLines();
  WatchFreeSpins();
  WatchDialogs();
  WatchPlaces();
  WatchTiles();
  WatchPlacesLeft();
  WatchCoins<CoinSymbol>();
  WatchCoins<CoinSymbolAnim>();
  const SlotGame& board = *SlotGame::instance;
  UILineAnim* const layers = board.LineAnim();
  const Node* const shade = layers ? layers->node->Find("ReelDimmer") : nullptr;
  constexpr int kLands = int(ReelStatus::downbounce);
  const bool wasAccompanied = std::exchange(isAccompanied_, IsAccompanied());
  bool lands = false;
  reels_.resize(board.Reels.size());
  for (std::size_t x = 0; x < reels_.size(); ++x) {
    const int now = int(board.Reels[x]->Status());
    lands = lands || (std::exchange(reels_[x], now) != now && now == kLands);
  }
  if (!lands || board.cellRows > 0 || !board.mIsNeedSendCommond) return;
  WatchParts();
  const bool isSilent = IsWithoutSound();
  if (!isSilent && !MayLandUnheard(reels_.back() == kLands)) EXPECT_TRUE(IsAnyHeard()) << "a reel lands in silence";
  EXPECT_EQ(AudioKit::MusicName().empty(), isSilent) << "whether reels turn without music";
  const bool isFirst = reels_[0] == kLands && std::ranges::count(reels_, kLands) == 1;
  if (isFirst && !isSilent && !MayReelsBeSilent())
    EXPECT_TRUE(wasAccompanied) << AudioKit::MusicName() << " has been silenced";
  if (!shade) return;
  EXPECT_GT(shade->SiblingIndex(), layers->Layer(UILineAnimType::SymbolBefore).parent->SiblingIndex());
  EXPECT_LT(shade->SiblingIndex(), layers->Layer(UILineAnimType::Symbol).parent->SiblingIndex());
}

static std::string WrongInBars() {
  const Ref<ISlotGameModel> slot = Model<ISlotGameModel>();
  const Ref<IBetSystem> bets = GameApp::Interface().GetSystem<IBetSystem>();
  const Node* const bar = UIKit::Root().node->FindDeep("UIBottomNormalNode");
  const Node* const top = UIKit::Root().node->FindDeep("UITop_Normal");
  const std::string speed = "chevrons_" + std::to_string(slot->SelectSpinIndex + 1);
  const std::string level = "LV." + std::to_string(int(Model<ILevelModel>()->PerformLevel()));
  const double filled = double(Model<IUserModel>()->Exp()) / double(Model<ILevelModel>()->LastNeedExp());
  const bool isLargest = bets->GetCurBet() == bets->GetMaxBet();
  if (Shown::Picture(*bar->FindDeep("NodeMain"), "ImageFast") != speed) return "the speed is not " + speed;
  if (Shown::Is(*bar, "Effect_SuperBet") != bets->GetCurBet() > slot->CurMaxBet) return "the bet's glow";
  if (Shown::Is(*bar, "NodeFree")) return "free spins that are over are counted";
  if (Shown::Is(*bar, "TextAvgBet")) return "the bet is a feature's that is over";
  if (Shown::Words(*bar, "TextTotalBet") != Coins::TransGoldValue(bets->GetTotalBet(false), 9)) return "the bet";
  for (const char* const button : {"ButtonAddBet", "ButtonReduceBet"})
    if (!bar->FindDeep(button)->Get<Button>()->Interactable()) return std::string(button) + " can't be pressed";
  if (bar->FindDeep("ButtonMaxBet")->Get<Button>()->Interactable() == isLargest) return "the largest bet's button";
  if (Shown::Words(*top, "Lvl") != level) return "the level is " + level;
  return std::abs(top->FindDeep("Process")->Get<Image>()->fillAmount - filled) > 0.02 ? "how full the level is" : "";
}

// Returns the first mistake in the display of the seats at a table-wide game, or "".
static std::string WrongInPlaces() {
  const auto* const seats = UIKit::Root().node->GetBelow<UISocialSaveAvatar>();
  const auto& told = Model<ISocialModel>()->SocialGameType1;
  if (!seats || !told) return "";
  const Node& places = *seats->node->FindDeep("Places");
  const int taken = std::min(int(told->socialUsers.size()), places.ChildCount());
  if (Shown::Words(*seats->node, "lLeft") != std::to_string(places.ChildCount() - taken)) return "how many are missing";
  for (int i = 0; i < places.ChildCount(); ++i) {
    const Node& place = *places.Child(i);
    if (place.Find("Taken")->ActiveSelf() != (i < taken)) return "whether a place is taken";
    if (i >= taken) continue;
    const Slot2::TCbUser& user = *told->socialUsers[std::size_t(i)];
    const bool isOwn = user.userID == Model<IAccountModel>()->UserID();
    if (place.FindDeep("spSelf")->ActiveSelf() != isOwn) return "the owner of a seat";
    if (place.FindDeep("lCoin")->Get<Text>()->GetText() != Coins::TransSymbolValue(user.credit, 3)) return "a credit";
  }
  return "";
}

static std::string WrongInTablesMeter() {
  const auto* const meter = UIKit::Root().node->GetBelow<TableMeter>();
  const auto& answer = Model<ISlotGameModel>()->CBGame;
  const auto told = answer ? msg::Parse<Slot2::TCbType1Game>(std::string_view(*answer->msgBytes)) : nullptr;
  if (!meter || !told || told->needCredits == 0) return "";
  const std::string own = Shown::Words(*meter->node, "TableOwn"), count = Shown::Words(*meter->node, "TableCount");
  // after the payment, the meter shows 0 at once, but the server's message follows only with the next spin
  const bool isPaid = own == "0";
  if (!own.empty() && !isPaid && own != Coins::TransSymbolValue(told->credits, 3))
    return "the player's part of the table's meter";
  return count.ends_with(" OF " + std::to_string(*told->needCredits)) ? "" : "how full the table's meter is: " + count;
}

// Returns the name of a sound that still loops after the turn, or "".
static std::string StillHeard() {
  const AudioSource* const music = AudioKit::MusicPlayer();
  for (const AudioSource* const source : music->node->Parent()->GetAllBelow<AudioSource>())
    for (const AudioSource::Voice& voice : source->Voices())
      if (source != music && voice.loop) return voice.clip->name + " goes on";
  return "";
}

static std::string StillFlying() {
  for (const UILevel level : {UILevel::PopUI, UILevel::SocialEffectUI})
    for (const Node* const node : UIKit::Root().GetTransform(level)->Children())
      if (!node->Get<UIPanel>()) return node->name + " has stayed where it flew";
  return "";
}

std::string MachineRules::WrongAtRest() {
  for (const auto& wrong :
       {StillFlying(), WrongInBars(), WrongInPlaces(), WrongInTablesMeter(), StillHeard(), CoveredByReels()})
    if (!wrong.empty()) return wrong;
  return "";
}
