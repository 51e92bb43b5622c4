// Plays each machine's features, as a player meets them. Each machine has two files in a folder such as
// tests/themes/theme10000:
// - turns.txt has the turns, in the words of the gateway's wishes, with an empty line between two turns.
// - sounds.txt has the sounds that must be heard in all turns together. A name may be a pattern: with
//   "th10056_Expect[12]", one of the sounds th10056_Expect1 and th10056_Expect2 is enough.

#include <fnmatch.h>

#include <filesystem>

#include "api/auto_spin.h"
#include "api/bets.h"
#include "api/machine.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "engine/audio.h"
#include "engine/ui.h"
#include "engine/ui/screen.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"
#include "machine_blocks.h"
#include "machine_fixture.h"
#include "machine_panels.h"
#include "machine_rules.h"
#include "machine_snapshot.h"
#include "machines.h"
#include "network_faults.h"
#include "part_coverage.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "reentry_check.h"
#include "respin_checks.h"
#include "screen_checks.h"
#include "sdk/net/net_work.h"
#include "shown.h"
#include "slot/bars/bottom_bar.h"
#include "slot/board/slot_game.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/systems/jackpot_score.h"
#include "slot/systems/turn.h"
#include "startup/sdk/game_sdk.h"
#include "sum_checks.h"
#include "symbol_checks.h"

struct EachMachine : MachineFixture, testing::WithParamInterface<std::string> {
  const bool isTalkative = EnvNumber("TALK", 0) != 0;
  const std::string ending = "_" + FolderNumber(machine);  // how the names of the machine's panels end
  std::int64_t seenAt = 0;                                 // time of the last spin's reply
  // When something last happened without a press. This is real time, because the game may stop its own clock.
  double busyAt = 0;

  EachMachine() : MachineFixture(GetParam()) {}

  std::vector<std::string> Turns() const {
    const std::string file = "tests/themes/theme" + ending.substr(1) + "/turns.txt";
    std::vector<std::string> turns(1);
    std::istringstream lines(ReadFile(file).value_or(""));
    for (std::string line; std::getline(lines, line);) {
      if (!line.empty())
        turns.back() += line + "\n";
      else if (!turns.back().empty())
        turns.emplace_back();
    }
    EXPECT_NE(turns.front(), "") << file << " names no turn";
    return turns;
  }

  static Vec2 Middle(const Node& node) { return Input::WorldToScreen(node.ToWorld(node.LocalRect().Center())); }
  // Returns where the machine offers something to press. Leaves out the reels, and buttons that pay a sum at once.
  std::vector<Vec2> OfferedBelow(const Node& layer) const {
    constexpr std::string_view kLeftOut[] = {"spinButtonMask", "ButtonMask", "reSpinCollectButton"};
    std::vector<Vec2> offered;
    for (Node* const panel : layer.Children()) {
      if (!IsOfMachine(*panel, ending)) continue;
      for (const Control* const control : panel->GetAllBelow<Control>())
        if (std::ranges::count(kLeftOut, control->node->name) == 0 && control->Usable() && CanBePressed(*control->node))
          offered.push_back(Middle(*control->node));
    }
    return offered;
  }
  bool staysToTheEnd = false;
  SumChecks sums{ending};
  RespinChecks boards{ending.substr(1)};
  SymbolChecks wheels{ending.substr(1)};
  ScreenChecks sight{ending};
  PartCoverage whole{ending};
  MachineRules rules;
  MachineBlocks blocks{ending};
  // Returns the coins in a text; "45,006,000K" is in thousands.
  static std::int64_t CoinsIn(const std::string& text) {
    std::int64_t coins = 0;
    for (const char sign : text)
      if (std::isdigit(static_cast<unsigned char>(sign))) coins = coins * 10 + (sign - '0');
    return coins * (text.ends_with('K') ? 1'000 : text.ends_with('M') ? 1'000'000 : 1);
  }
  // A row of the jackpot bar above the reels. CheckJackpot compares the rows with what a jackpot's dialog pays.
  struct Row {
    std::string name, amount;  // name: empty if the row has none
    std::int64_t times = 1;    // multiplier beside the amount, as in "x3"
  };
  std::vector<Row> rows;
  std::string title, paid;
  std::int64_t times = 1;  // number of times that the jackpot was won
  const Node* seenDialog = nullptr;
  const Node* JackpotDialog() const {
    for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children())
      if (Shown::IsJackpotDialog(*panel) && IsOfMachine(*panel, ending)) return panel;
    return nullptr;
  }
  void WatchJackpots() {
    const Node* const panel = JackpotDialog();
    const Node* const dialog = panel ? panel->FindDeep("Reward") : nullptr;
    if (std::exchange(seenDialog, dialog) != dialog && !rows.empty()) CheckJackpot();
    if (!dialog) return;
    if (rows.empty())
      for (const Text* const text : UIKit::Root().node->GetAllBelow<Text>(Inactive::Include))
        if (text->node->name.starts_with("textJp") || text->node->name.starts_with("TextJP")) {
          const Node* const tier = UIKit::Root().node->FindDeep("Tier" + text->node->name.substr(6));
          rows.push_back({tier ? tier->Get<Text>()->GetText() : "", text->GetText()});
          for (const Text* const beside : text->node->Parent()->GetAllBelow<Text>())
            if (beside->GetText().starts_with('x')) rows.back().times = CoinsIn(beside->GetText());
        }
    const Node* const head = dialog->Parent()->FindDeep("Title");
    title = head ? head->Get<Text>()->GetText() : "";
    std::ranges::replace(title, '-', ' ');  // some titles have a hyphen, such as "11-HITS"
    paid = dialog->Get<Text>()->GetText();
    const Node* const of = dialog->Parent()->FindDeep("Times");
    times = of && of->ActiveSelf() ? CoinsIn(of->FindDeep("TimesText")->Get<Text>()->GetText()) : 1;
  }
  void CheckJackpot() {
    // A jackpot may grow by this number of coins between the server's reply and its dialog, for example while a wheel
    // turns.
    constexpr std::int64_t kMaxGrowth = 3'000'000;
    std::string said;
    // After a win, a jackpot starts again from its lowest amount. So several wins may pay less than `times` times the
    // row's amount.
    const auto agrees = [&](const Row& row) {
      said += row.name + " " + row.amount + ", ";
      const std::int64_t coins = CoinsIn(row.amount) * row.times;
      return (row.name.empty() || title == row.name + " JACKPOT") && CoinsIn(paid) > coins - kMaxGrowth * row.times &&
             CoinsIn(paid) < (coins + kMaxGrowth) * times;
    };
    EXPECT_TRUE(std::ranges::any_of(rows, agrees)) << title << " paid " << paid << "; the rows said " << said;
    rows.clear();
  }
  // when a sound was last heard; WatchSounds reports a silence that lasts too long
  double heardAt = 0;
  std::set<std::string> heard;                            // sounds of all turns
  std::map<E_FEATURE_GAME, std::set<std::string>> music;  // music while reels turn
  void WatchSounds() {
    constexpr double kMaxSilence = 1.5;
    constexpr float kMinMusicLength = 20;
    bool isHeard = false;
    const bool turns = SlotGame::instance && SlotGame::instance->InSpin;
    const E_FEATURE_GAME state = System<IMachineSystem>()->LocalCurStatus();
    for (const AudioSource* const source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
      for (const AudioSource::Voice& voice : source->Voices()) {
        isHeard = isHeard || source->HeardVolume(voice) > 0;
        heard.insert(voice.clip->name);
        if (turns && voice.loop && source->HeardVolume(voice) > 0) music[state].insert(voice.clip->name);
        EXPECT_TRUE(!voice.loop || voice.clip->length >= kMinMusicLength) << voice.clip->name;
      }
    // Some machines are silent during an anticipation.
    const bool isAnticipation = turns && SlotGame::instance->node->FindDeep("ReelDimmer");
    std::string awaited = turns && !isAnticipation && !IsWithoutSound() ? "reels turn" : "";
    for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children())
      if (Shown::IsJackpotDialog(*panel) && IsOfMachine(*panel, ending)) awaited = panel->name + " stands";
    if (isHeard || awaited.empty() || heardAt > Time::RealNow()) heardAt = Time::RealNow();
    if (Time::RealNow() <= heardAt + kMaxSilence) return;
    ADD_FAILURE() << awaited << " in silence";
    heardAt = Time::RealNow();
  }
  std::string Unheard() const {
    std::istringstream names(ReadFile("tests/themes/theme" + ending.substr(1) + "/sounds.txt").value());
    std::string unheard;
    for (std::string name; std::getline(names, name);) {
      const auto isIt = [&](const std::string& sound) { return fnmatch(name.c_str(), sound.c_str(), 0) == 0; };
      if (std::ranges::none_of(heard, isIt)) unheard += name + " was never heard\n";
    }
    return unheard;
  }
  void ExpectMusicOfTheirOwn(std::initializer_list<E_FEATURE_GAME> features) {
    if (ending == "_10002") return;  // this machine's respins belong to the base game, and keep its music
    for (const E_FEATURE_GAME feature : features)
      for (const std::string& name : music[feature])
        EXPECT_FALSE(music[E_FEATURE_GAME::FeatureMainGame].contains(name)) << name << " in feature " << int(feature);
  }
  // Presses buttons on the machine's panels after a random delay. Presses the board only when nothing moves.
  void Watch() override {
    constexpr double kPatience = 10;
    if (staysToTheEnd)
      rules.Watch(), blocks.Look(), WatchJackpots(), WatchSounds(), sums.Look(), boards.Look(), wheels.Look(),
          sight.Look(), whole.Look();
    const auto& spin = Model<ISlotGameModel>()->SpinResult;
    if (spin && std::exchange(seenAt, *spin->curMill) != *spin->curMill) busyAt = Time::RealNow();
    if (Any(20) != 0) return;
    const Node& popUI = *UIKit::Root().GetTransform(UILevel::PopUI);
    std::vector<Vec2> offered = OfferedBelow(popUI);
    if (offered.empty() && Time::RealNow() > busyAt + kPatience) {
      busyAt = Time::RealNow();
      for (const Node* const layer : popUI.Parent()->Children())
        for (const Vec2 at : OfferedBelow(*layer)) offered.push_back(at);
    }
    if (!offered.empty()) game.TapAt(offered[std::size_t(Any(int(offered.size())))]);
  }

  // Checks the balance and the turn's total. After re-entry to a finished turn, the total may be gone.
  void ExpectTotals(bool mayBeForgotten) {
    const auto slot = Model<ISlotGameModel>();
    constexpr double kShowTime = 30;  // seconds for which a table-wide game may still show what it has paid
    EXPECT_EQ(Coins(), ServerValue());
    game.Until([this] { return game.Text("GoldValue") == CoinsOnScreen(ServerValue()); }, kShowTime);
    if (mayBeForgotten && slot->GetTotalWin() == 0) return;
    EXPECT_EQ(slot->GetTotalWin(), *slot->MainGame->ngWin);
    if (slot->GetTotalWin() > 0) game.Expect("TextTotalWin", CoinsOnScreen(slot->GetTotalWin()));
  }

  // Waits until all bars and meters show the right values, because they may need some seconds to count up.
  void ExpectRest() {
    constexpr double kTimeout = 15, kPause = 0.2;
    const auto look = [] {
      const std::string wrong = MachineRules::WrongAtRest();
      return wrong.empty() ? MachineBlocks::WrongAtRest() : wrong;
    };
    std::string wrong = look();
    for (double waited = 0; !wrong.empty() && waited < kTimeout; waited += kPause) game.Wait(kPause), wrong = look();
    EXPECT_EQ(wrong, "");
  }

  // Plays each turn of turns.txt. `play` runs after the press on SPIN and may interrupt the turn, which is then
  // finished.
  template <class Play>
  void PlayEach(Play play, bool mayBeForgotten = false) {
    for (const std::string& turn : Turns()) {
      SCOPED_TRACE(turn);
      Wish(turn);
      const double began = busyAt = Time::RealNow();
      while (std::filesystem::exists(folder + "/next_spins.txt")) {  // the gateway hasn't read the wish yet
        sums.Forget();
        wheels.Compare();
        game.Tap("ButtonSpin");
        play();
        ASSERT_NO_FATAL_FAILURE(FinishTurn(false));
      }
      // Waits until SPIN can be pressed again. This may take minutes if a table-wide game begins.
      constexpr double kTableGameTimeout = 600;
      const auto isFree = [&] { return CanBePressed(game.Find("ButtonSpin")); };
      do {
        game.Until([&] { return isFree() || (PressOn(), Watch(), false); }, kTableGameTimeout);
        constexpr double kCountTime = 1.5;  // seconds in which the last win may still be counted up
        const double counted = Time::RealNow() + kCountTime;
        game.Until([&] { return Watch(), Time::RealNow() >= counted; });
      } while (!isFree());
      ExpectTotals(mayBeForgotten);
      if (staysToTheEnd) ExpectRest();
      if (isTalkative) std::fprintf(stderr, "%5.1f s: %s\n", Time::RealNow() - began, turn.c_str());
    }
    wheels.Compare();
  }
};
INSTANTIATE_TEST_SUITE_P(, EachMachine, testing::ValuesIn(AllMachines()),
                         [](const auto& row) { return FolderNumber(row.param); });

TEST_P(EachMachine, BetsOpenTheJackpotsThatTheyCanWin) {
  const auto* const bar = UIKit::Root().node->GetBelow<JackpotBar>();
  const auto* const lock = UIKit::Root().node->GetBelow<BetLock>();
  if (!bar && !lock) return;
  const auto rules =
      SlotMachine::Load(Folders::Content() + "/../gateway/machines/theme" + ending.substr(1) + "/rules.json");
  ExpectRest();
  System<IBetSystem>()->RefreshBetList(rules->bets, 1);  // allows all bets, as at a high level
  constexpr double kTipEntryTime = 0.8, kFirstTipTime = 3;
  game.Wait(kFirstTipTime);  // a tip about a closed meter may open on entering
  for (const std::int64_t bet : {rules->bets.front(), rules->bets.back(), rules->bets.front()}) {
    const MachineBlocks::Open before;
    System<IBetSystem>()->SetCurBet(bet, false);
    game.Wait(kTipEntryTime);
    EXPECT_EQ(MachineBlocks::WrongAtRest(), "") << bet;
    EXPECT_EQ(before.WrongInTips(), "") << bet;
    if (lock) EXPECT_EQ(lock->IsLocked(), bet == rules->bets.front()) << bet;
  }
  if (!bar) return;
  const std::size_t rows = std::min(rules->jackpots.size(), bar->Locked().size());
  const std::vector jackpots(rules->jackpots.end() - std::ptrdiff_t(rows), rules->jackpots.end());
  std::vector lowestFirst(jackpots);
  std::ranges::sort(lowestFirst, {}, [](const auto& jackpot) { return std::pair(jackpot.multiple, !jackpot.isFixed); });
  const auto shown = [&] {
    std::vector<std::int64_t> coins;
    for (const SlotJPScoreChange* const row : bar->node->GetAllBelow<SlotJPScoreChange>(Inactive::Include))
      coins.push_back(CoinsIn(row->node->Get<Text>()->GetText()));
    std::ranges::sort(coins);
    return coins;
  };
  for (const std::int64_t bet : rules->bets) {
    System<IBetSystem>()->SetCurBet(bet, false);
    std::vector<bool> locked;
    for (const SlotMachine::Jackpot& jackpot : jackpots) locked.push_back(bet < jackpot.unlockBet);
    EXPECT_EQ(bar->Locked(), locked) << bet;
    // in seconds; enough for each jackpot to grow on the screen
    constexpr double kGrowTime = 20;
    constexpr std::int64_t kUnit = 1000;
    const std::vector<std::int64_t> before = shown();
    game.Wait(kGrowTime);
    const std::vector<std::int64_t> after = shown();
    for (std::size_t i = 0; i < rows; ++i) {
      const SlotMachine::Jackpot& jackpot = lowestFirst[i];
      // Fixed jackpots of machine 10020 may be higher than usual. So only their lower limit is checked.
      const bool isRaised = ending == "_10020" && jackpot.isFixed;
      const std::int64_t least = bet * jackpot.multiple * kUnit, most = isRaised ? after[i] : least / 5 * 6;
      EXPECT_EQ(after[i] > before[i], bet >= jackpot.unlockBet && !jackpot.isFixed) << after[i] << " at " << bet;
      EXPECT_TRUE(after[i] >= least && after[i] <= most) << after[i] << " at " << bet << " for " << least;
    }
  }
}

TEST_P(EachMachine, LeavesTheTopBarsBadgeAndTickerTheirPlace) {
  const auto* const bar = UIKit::Root().node->GetBelow<JackpotBar>();
  if (!bar) return;
  const Node& top = *UIKit::Root().node->FindDeep("UITop_Normal");
  for (const char* const name : {"nMask", "nDouble"}) {
    const Rect place = top.FindDeep(name)->WorldRect();
    for (const Image* const plate : bar->node->GetAllBelow<Image>())
      if (plate->node->name.starts_with("Plate"))
        EXPECT_FALSE(place.Overlaps(plate->node->WorldRect())) << name << " and " << plate->node->name;
  }
}

TEST_P(EachMachine, PaysWhatItShows) {
  staysToTheEnd = true;
  // Some sounds and pictures only come by chance. Turns are repeated until none is missing, at most kRounds times.
  constexpr int kRounds = 20;
  constexpr double kTipTime = 8;
  std::string missed = "all";
  for (int round = 0; round < kRounds && !missed.empty(); ++round) {
    PlayEach([] {});
    if (auto* const lock = UIKit::Root().node->GetBelow<BetLock>(); lock && !Unheard().empty()) {
      // Opens the bet lock's tip, and waits until it closes by itself. Only then, its closing sound is heard.
      lock->ShowTip();
      const double end = Time::RealNow() + kTipTime;
      game.Until([&] { return WatchSounds(), Time::RealNow() >= end; });
    }
    missed = Unheard() + whole.Unseen();
    if (isTalkative) std::fprintf(stderr, "missed in round %d:\n%s", round, missed.c_str());
  }
  // waits until the music has stopped, some time after the last spin
  game.Until([] { return AudioKit::MusicName().empty(); }, 15);
  ExpectMusicOfTheirOwn({E_FEATURE_GAME::FeatureFreeGame, E_FEATURE_GAME::FeatureBonusGame});
  sums.Forget();
  EXPECT_EQ(missed, "");
}

TEST_P(EachMachine, FallsSilentAfterEachTurn) {
  PlayEach([&] {
    FinishTurn(false);
    AdvanceUntil([&] { return Watch(), AudioKit::MusicName().empty(); });
  });
}

// Each feature comes during automatic play, which goes on once the player has pressed what the feature asks for.
TEST_P(EachMachine, GoesOnWithAutomaticPlay) {
  constexpr int kTimeout = 900;  // seconds until automatic play must have finished the feature
  const auto slot = Model<ISlotGameModel>();
  const auto played = [] { return System<IAutoSpinSystem>()->AutoSpinTimes(); };
  PlayByItself();
  for (const int speed : {0, 2}) {
    System<ISlotGameSystem>()->SetSelectSpinIndex(speed);
    for (const std::string& turn : Turns()) {
      // Finishes features that have come by chance.
      AdvanceUntil([&] { return Watch(), !slot->HasFreeGame && !slot->HasBonusGame; }, kTimeout);
      Wish(turn);
      int wanted = played() + 3;
      bool hadTableGame = false;
      for (int second = 0; second < kTimeout && played() < wanted; ++second) {
        game.Until([&, next = Time::RealNow() + 1] { return PressOn(), Watch(), Time::RealNow() >= next; });
        hadTableGame = hadTableGame || slot->WaitingSocial;
        if (!hadTableGame || slot->IsAutoSpin()) continue;
        // A table-wide game may have ended automatic play. Finishes the turn, and starts automatic play again.
        ASSERT_NO_FATAL_FAILURE(FinishTurn(false));
        PlayByItself();
        wanted = played() + 3;
        hadTableGame = false;
      }
      const Node* const covering = Input::At(ScreenSize() / 2);
      ASSERT_GE(played(), wanted) << turn << (covering ? covering->Parent()->name + "/" + covering->name : "nothing")
                                  << " covers it at speed " << speed;
    }
  }
}

TEST_P(EachMachine, ARestlessPlayerGetsTheSame) {
  for (const double pace : {30, 144}) {
    game.pace = pace;
    PlayEach([&] { FinishTurn(true); });
  }
}

// Leaves the machine again and again during a turn, and each time stays a little longer than before.
TEST_P(EachMachine, ATurnGoesOnWhereItWasLeft) {
  // In seconds:
  //   - kStepTimeout: until the next spin or pick of a bonus
  //   - kReturnTime: until the screen looks the same after re-entry
  constexpr double kStepTimeout = 15, kReturnTime = 25;
  constexpr int kMaxFailures = 2;
  ReentryCheck last(ending);
  engine.At(FrameStep::Picture, [&] { last.Look(); });
  const auto playUntil = [&](double seconds, const auto& comes) {
    const double end = Time::RealNow() + seconds;
    AdvanceUntil([&] { return Watch(), Time::RealNow() >= end || IsIdle() || comes(); });
  };
  const auto leave = [&] {
    int visits = 0, inVain = 0;
    for (double stays = 1; stays < 60; stays += 1.5) {
      playUntil(stays, [] { return false; });
      bool isStep = false;
      if (++visits % 2 == 1 && inVain < kMaxFailures && Model<ISlotGameModel>()->HasBonusGame) {
        last.Await();
        playUntil(kStepTimeout, [&] { return isStep = last.HasBegun(); });
        if (!isStep) last.Forget(), ++inVain;
      }
      if (IsIdle()) return;
      Leave();
      GoIn();
      if (!isStep) continue;
      playUntil(kReturnTime, [&] { return last.IsSeen(); });
      EXPECT_EQ(last.Missing(), "");
    }
  };
  PlayEach(leave, true);
}

static bool IsBehindACurtain() {
  const auto panels = UIKit::Root().GetTransform(UILevel::PopUI)->Children();
  return std::ranges::any_of(panels, [](const Node* panel) { return panel->Active() && panel->Find("Wave"); });
}

// True while any reel of any board turns.
static bool AnyReelTurns() {
  const auto turns = [](const auto& reel) { return reel->Status() != ReelStatus::stop; };
  const auto boards = UIKit::Root().node->GetAllBelow<SlotGame>();
  return std::ranges::any_of(boards, [&](const SlotGame* board) { return std::ranges::any_of(board->Reels, turns); });
}

// Leaves the machine during a feature, and again after the turn. Each time, re-entry must show the same screen.
TEST_P(EachMachine, ReentryShowsTheSameScreen) {
  // In seconds. Some places on the screen show several texts in turn; kTurnTime is enough to see all of them.
  constexpr double kInterval = 0.1, kTimeout = 20, kTurnTime = 25;
  constexpr int kMaxSpins = 5;
  using enum MachineSnapshot::Reels;
  // The free games of these machines look different after re-entry, so they aren't compared.
  constexpr std::string_view kDifferent[] = {"10002", "10024"};
  const bool isAlike = std::ranges::count(kDifferent, ending.substr(1)) == 0;
  // At these machines, the bonus waits for a press after re-entry. At others, it goes on at once.
  constexpr std::string_view kWaitingBonus[] = {"10000", "10002", "10006", "10009", "10010", "10013", "10017",
                                                "10018", "10020", "10021", "10023", "10030", "10034", "10038",
                                                "10039", "10052", "10057", "10058", "10062"};
  const bool isAwaited = std::ranges::count(kWaitingBonus, ending.substr(1)) > 0;
  // At these machines, the music isn't compared, because it may be another one after re-entry.
  constexpr std::string_view kOtherMusic[] = {"10019", "10068"};
  const bool keepsMusic = std::ranges::count(kOtherMusic, ending.substr(1)) == 0;
  const auto slot = Model<ISlotGameModel>();
  const auto isAmid = [&] {
    return slot->HasFreeGame && !slot->HasBonusGame && !slot->HasPickGame && slot->FreeGame->freeSpins > 0 &&
           *slot->FreeGame->freeSpins != *slot->FreeGame->totalFreeSpins;
  };
  const auto onward = [&] { PressOn(), Watch(); };
  const auto compare = [&](const MachineSnapshot& left, MachineSnapshot now, double seconds) {
    std::string least = "nothing was seen";
    for (const double end = Time::RealNow() + seconds; !least.empty() && Time::RealNow() < end; game.Wait(kInterval)) {
      now.Look();
      const std::string differences = now.IsSteady() ? now.Against(left) : least;
      if (now.IsSteady() && (least.starts_with("nothing") || differences.size() < least.size())) least = differences;
    }
    EXPECT_EQ(least, "");
  };
  constexpr double kReturnTime = 4;
  const auto isBonus = [&] {
    const E_FEATURE_GAME now = System<IMachineSystem>()->LocalCurStatus();
    return (slot->HasBonusGame && now == E_FEATURE_GAME::FeatureBonusGame) ||
           (slot->HasPickGame && now == E_FEATURE_GAME::FeaturePickGame);
  };
  const auto comeBackToTheBonus = [&] {
    const double end = Time::RealNow() + 3 + Any(10);
    game.Until([&] { return onward(), !isBonus() || Time::RealNow() > end; }, 600);
    // The screen is only compared while nothing moves on it.
    MachineSnapshot left(ending, OnlyHeld);
    const auto isStill = [&] {
      return left.IsStill() && !AnyReelTurns() && !(SlotGame::instance->cellRows > 0 && SlotGame::instance->InSpin);
    };
    for (const double late = Time::RealNow() + kTimeout; isBonus() && Time::RealNow() < late && !isStill();)
      game.Wait(kInterval), left.Look();
    if (!isBonus() || !isStill() || (!isAwaited && game.Sees("ButtonCollect"))) return;
    // In seconds. A bonus that stands still for longer waits for a press.
    constexpr double kBetweenSpins = 6;
    bool waits = isAwaited;
    for (const double end = Time::RealNow() + kBetweenSpins; waits && Time::RealNow() < end; waits = isStill())
      game.Wait(kInterval), left.Look();
    // Skips the dialog of a jackpot, because after re-entry, the total already includes this jackpot.
    if (!isBonus() || JackpotDialog() || game.Sees("UIPickPageJPDialog" + ending)) return;
    // This dialog starts the bonus with diamonds. After re-entry, the bonus goes on without the dialog.
    if (game.Sees("UIDiamondStartDialog_10018")) return;
    Leave();
    GoIn();
    if (waits) return compare(left, MachineSnapshot(ending, OnlyHeld), kTurnTime);
    std::string lost = "nothing was seen";
    MachineSnapshot now(ending, OnlyHeld);
    // Looks for some time, because re-entry may begin with an earlier part of the turn.
    for (const double late = Time::RealNow() + kTurnTime; !lost.empty() && Time::RealNow() < late; game.Wait(kInterval))
      now.Look(), lost = now.SumsLostSince(left) + (keepsMusic ? now.MusicLostSince(left) : "");
    EXPECT_EQ(lost, "");
  };
  const auto comeBackAmid = [&] {
    const auto isAmidFree = [&] { return isAlike && isAmid() && SlotGame::instance->InSpin; };
    game.Until([&] { return onward(), IsIdle() || isBonus() || isAmidFree(); }, 600);
    if (IsIdle()) return;
    if (isBonus()) return comeBackToTheBonus();
    const Ref<UIBottomNormalNode> bar = UIKit::Root().node->GetBelow<UIBottomNormalNode>();
    bar->SetEnabled(false);  // so that no other spin begins
    MachineSnapshot left(ending, Read);
    const double late = Time::RealNow() + kTimeout;
    const auto isStill = [&] { return SlotGame::instance->AtRest() && left.IsStill() && !IsBehindACurtain(); };
    for (; isAmid() && Time::RealNow() < late && !isStill(); game.Wait(kInterval)) onward(), left.Look();
    if (!isAmid() || !SlotGame::instance->AtRest()) return bar->SetEnabled(true);
    Leave();
    GoIn();
    compare(left, MachineSnapshot(ending, Read), kReturnTime);
  };
  const auto comeBack = [&] {
    comeBackAmid();
    FinishTurn(false);
    if (std::filesystem::exists(folder + "/next_spins.txt")) return;
    for (int i = 0; i < kMaxSpins && (i == 0 || slot->GetTotalWin() > 0); ++i) {
      PlayTurn("nothing");
    }
    game.Wait(3);
    const std::int64_t bet = System<IBetSystem>()->GetCurBet();
    MachineSnapshot left(ending);
    for (; !left.IsSteady(); game.Wait(kInterval)) left.Look();
    Leave();
    GoIn();
    busyAt = Time::RealNow();  // keeps the test from pressing anything on the board before the comparison
    FinishTurn(false);
    ExpectRest();
    // chooses the same bet as before, which re-entry may have lowered to what the player can pay now
    System<IBetSystem>()->SetCurBet(bet, false);
    compare(left, MachineSnapshot(ending), kTurnTime);
  };
  PlayEach(comeBack, true);
}

// Each bet has its own meters. A spin with another bet must not change them.
TEST_P(EachMachine, EachBetKeepsItsOwnMeters) {
  constexpr double kInterval = 0.1,
                   kTurnTime = 25;  // seconds; some texts are shown in turn, and all are seen by then
  constexpr int kMaxSpins = 5;
  // Skips machines in which all bets share a meter, or in which each spin changes the screen.
  constexpr std::string_view kOthers[] = {"10006", "10015", "10019", "10052"};
  if (std::ranges::count(kOthers, ending.substr(1)) > 0) return;
  const auto spin = [&](const std::string& wish) { PlayTurn(wish); };
  // Plays a spin with another bet, and chooses the first bet again. Returns what then looks different than before.
  const auto afterAnotherBet = [&] {
    MachineSnapshot before(ending);
    for (; !before.IsSteady(); game.Wait(kInterval)) before.Look();
    const std::int64_t bet = System<IBetSystem>()->GetCurBet();
    const std::vector<std::int64_t> bets = System<IBetSystem>()->BetList();
    const auto lower = std::ranges::find_if(bets, [&](std::int64_t each) { return each < bet; });
    System<IBetSystem>()->SetCurBet(lower == bets.end() ? bets.back() : *lower, false);
    spin("nothing");
    System<IBetSystem>()->SetCurBet(bet, false);
    MachineSnapshot now(ending);
    std::string least = "nothing was seen";
    for (const double end = Time::RealNow() + kTurnTime; !least.empty() && Time::RealNow() < end;
         game.Wait(kInterval)) {
      now.Look();
      const std::string differences = now.IsSteady() ? now.Against(before) : least;
      if (now.IsSteady() && (least.starts_with("nothing") || differences.size() < least.size())) least = differences;
    }
    return least;
  };
  const auto gather = [&] {
    FinishTurn(false);
    if (std::filesystem::exists(folder + "/next_spins.txt")) return;
    for (int i = 0; i < kMaxSpins && (i == 0 || Model<ISlotGameModel>()->GetTotalWin() > 0); ++i) spin("nothing");
    game.Wait(3);
    // A spin may fill a pot that all bets share, which changes the screen. Then the test tries again.
    constexpr int kTries = 3;
    std::string least = "nothing was seen";
    for (int tries = 0; tries < kTries && !least.empty(); ++tries) least = afterAnotherBet();
    EXPECT_EQ(least, "");
  };
  PlayEach(gather, true);
}

// Breaks the connection at any moment, and at any message of the gateway.
TEST_P(EachMachine, ALostConnectionLosesNothing) {
  InjectNetworkFaults();
  const auto cut = [&] {
    constexpr int kMaxLosses = 2;  // number of disconnects in a row, after which the game would give up
    int cuts = 0, inVain = 0;
    for (double next = Time::RealNow(); !IsIdle(); PressOn(), Watch(), game.Wait(0.1)) {
      if (game.Sees("UINetTip")) {  // the other players of a table-wide game don't wait long
        plan.reset();
        game.Tap("UINetTip/btnSure");
        game.Until("BtnLater");
        game.Tap("BtnLater");
        GoIn();
      }
      const bool isBack = GameSDK::Net().GetCurConnectStatue();
      if (isBack) inVain = 0;
      if (!isBack && inVain >= kMaxLosses) {
        plan.reset();
        continue;
      }
      if (Time::RealNow() < next && (!plan || plan->heard < plan->frame)) continue;
      ASSERT_LT(++cuts, 200) << game.Tree("PopUI") << game.Tree("SystemUI").substr(0, 1000);
      if (!isBack) ++inVain;
      if (Time::RealNow() >= next) link->Close();
      next = Time::RealNow() + 3 + Any(200) / 10.0;
      plan.reset();
      // Cuts only two of three new connections, because the game gives up if none of them lasts.
      if (cuts % 3 > 0) plan = Plan{NetworkFault::Cut, 1 + Any(30)};
    }
    plan.reset();
    game.Wait(5);
  };
  PlayEach(cut, true);
}
