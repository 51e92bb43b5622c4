// During an anticipation, the music stops, and the sound of the possible feature is heard.

#include "engine/audio.h"
#include "engine/time.h"
#include "framework/audio_kit.h"
#include "machine_fixture.h"
#include "machines.h"
#include "slot/board/slot_game.h"

struct Anticipated {
  std::string machine, wish, sound;
  friend void PrintTo(const Anticipated& each, std::ostream* out) { *out << each.machine << " " << each.wish; }
};
constexpr const char* kAllSounds[] = {"th10002_reel_notify",  "th10002_reel_notify2",  "th10005_speed_up",
                                      "th10005_speed_up2",    "th10006_land_round",    "th10006_scatter_round",
                                      "th10001_anticipation", "th10001_symbol_jackpot"};

struct AnticipationSounds : MachineFixture, testing::WithParamInterface<Anticipated> {
  AnticipationSounds() : MachineFixture(GetParam().machine) {}
  void Watch() override { PressThere("UIPickDialog_10005/book0"); }
  static std::string Heard() {
    std::string heard;
    for (const AudioSource* const source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
      for (const AudioSource::Voice& voice : source->Voices())
        if (std::ranges::count(kAllSounds, voice.clip->name) > 0) heard += voice.clip->name;
    return heard;
  }
};
INSTANTIATE_TEST_SUITE_P(, AnticipationSounds,
                         testing::Values(Anticipated{"1001", "coins 7", "th10001_anticipation"},
                                         Anticipated{"1002", "free game", "th10002_reel_notify"},
                                         Anticipated{"1005", "link 1", "th10005_speed_up2"},
                                         Anticipated{"1005", "free game", "th10005_speed_up"},
                                         Anticipated{"1006", "respin 0", "th10006_land_round"},
                                         Anticipated{"1006", "free game", "th10006_scatter_round"}),
                         [](const auto& row) {
                           return FolderNumber(row.param.machine) + "_" + std::to_string(row.index);
                         });

TEST_P(AnticipationSounds, BelongToThePossibleFeature) {
  // Number of tries. By chance, a spin may bring another feature, which has another sound.
  constexpr int kSpins = 5;
  std::string heard;
  for (int spin = 0; spin < kSpins && heard != GetParam().sound; ++spin) {
    FinishTurn(false);
    heard.clear();
    Wish(GetParam().wish);
    game.Tap("ButtonSpin");
    game.Until([&] {
      heard = heard.empty() ? Heard() : heard;
      if (!Heard().empty()) EXPECT_LE(AudioKit::MusicPlayer()->volume, 0.1F);
      return !SlotGame::instance->InSpin;
    });
  }
  EXPECT_EQ(heard, GetParam().sound);
  game.Wait(0.1);
  EXPECT_EQ(Heard(), "") << "after all have landed";
  EXPECT_TRUE(AudioKit::MusicPlayer()->volume > 0 || AudioKit::MusicName().empty());
}

// During an anticipation, symbols that have landed may move.
struct MovingSymbols {
  std::string machine, wish;
  // seconds from the start of the anticipation until the symbols move, or none if they don't move
  std::optional<double> after;
  friend void PrintTo(const MovingSymbols& row, std::ostream* out) { *out << row.machine << " " << row.wish; }
};
// A special value of `after`: the symbols move as soon as the first of them has landed.
constexpr double kFromFirst = -1;

struct Landed : MachineFixture, testing::WithParamInterface<MovingSymbols> {
  Landed() : MachineFixture(GetParam().machine) {}
  static bool DoAnyMove() {
    const auto all = SlotGame::instance->node->GetAllBelow<AbstractSlotSymbolAnim>();
    return std::ranges::any_of(all, [](const auto* landed) { return landed->CurAniName == "expect"; });
  }
};
INSTANTIATE_TEST_SUITE_P(, Landed,
                         testing::Values(MovingSymbols{"1006", "free game", {}}, MovingSymbols{"1018", "free game", 0},
                                         MovingSymbols{"1029", "free game", 0.77},
                                         MovingSymbols{"1035", "free game", 0.6},
                                         MovingSymbols{"1053", "free game", 0.22},
                                         MovingSymbols{"1032", "free game", kFromFirst}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(Landed, MovesFromItsTimeUntilTheLastReelLands) {
  constexpr int kSpins = 8;
  constexpr double kTolerance = 0.06;
  std::optional<double> lit, moves;
  for (int spin = 0; spin < kSpins && !lit; ++spin) {
    FinishTurn(false);
    moves = {};
    Wish(GetParam().wish);
    game.Tap("ButtonSpin");
    game.Until([&] {
      if (!lit && SlotGame::instance->LineAnim()->node->FindDeep("ReelDimmer")) lit = Time::Now();
      if (!moves && DoAnyMove()) moves = Time::Now();
      return !SlotGame::instance->InSpin;
    });
  }
  ASSERT_TRUE(lit) << "no anticipation";
  EXPECT_FALSE(DoAnyMove()) << "after all have landed";
  ASSERT_EQ(moves.has_value(), GetParam().after.has_value());
  constexpr double kFromLight = 0.77;
  if (GetParam().after == kFromFirst)
    EXPECT_LT(*moves - *lit, kFromLight - 2 * kTolerance);
  else if (moves)
    EXPECT_NEAR(*moves - *lit, *GetParam().after, kTolerance);
}

struct NiceWins : MachineFixture {};
TEST_F(NiceWins, LetTheMusicGoOnOnceTheyClose) {
  Wish("win 4");
  game.Tap("ButtonSpin");
  game.Until("UIBigWin", 20);
  game.Wait(1);
  const float behindIt = AudioKit::MusicPlayer()->volume;
  game.Gone("UIBigWin");
  game.Wait(1);
  EXPECT_GT(AudioKit::MusicPlayer()->volume, 2 * behindIt);
}

static void ExpectQuietMusic(float normal) {
  const float now = AudioKit::MusicPlayer()->volume;
  EXPECT_TRUE(now > 0 && now < normal / 2) << now << " of " << normal;
}

// A jackpot's dialog mutes the music, and brings it back while the celebration already counts.
struct Jackpots : MachineFixture {
  Jackpots() : MachineFixture("1000") {}
};
TEST_F(Jackpots, LeaveTheMusicQuietUntilTheyAreCounted) {
  Wish("jackpot 1");
  game.Tap("ButtonSpin");
  const float normal = AudioKit::MusicPlayer()->volume;
  game.Until("UIJPDialog_10000/ButtonCollect", 20);
  game.Wait(1);
  game.Tap("UIJPDialog_10000/ButtonCollect");
  game.Until("UIBigWin");
  game.Wait(3);
  ExpectQuietMusic(normal);
}

// The machine's own effect mutes the music, which is back while the win is counted.
struct LargeWins : MachineFixture, testing::WithParamInterface<std::string> {
  LargeWins() : MachineFixture(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(, LargeWins, testing::Values("1053", "1080"),
                         [](const auto& machine) { return FolderNumber(machine.param); });

TEST_P(LargeWins, AreCountedWithQuietMusic) {
  Wish("win 12");
  game.Tap("ButtonSpin");
  const float normal = AudioKit::MusicPlayer()->volume;
  game.Until("UIBigWin", 20);
  game.Wait(3);
  ExpectQuietMusic(normal);
}

struct GreatWin {
  std::string machine, display;
  friend void PrintTo(const GreatWin& win, std::ostream* out) { *out << win.machine; }
};
struct GreatWins : MachineFixture, testing::WithParamInterface<GreatWin> {
  GreatWins() : MachineFixture(GetParam().machine) {}
};
INSTANTIATE_TEST_SUITE_P(, GreatWins,
                         testing::Values(GreatWin{"1002", "UIBigWin"}, GreatWin{"1011", "UIBigwin_10011"},
                                         GreatWin{"1017", "UIBigWin_10017"}),
                         [](const auto& row) { return FolderNumber(row.param.machine); });

TEST_P(GreatWins, SilenceTheMusicUntilTheyClose) {
  Wish("win 20");
  game.Tap("ButtonSpin");
  game.Until(GetParam().display, 20);
  game.Wait(1);
  EXPECT_EQ(AudioKit::MusicPlayer()->volume, 0);
  game.Gone(GetParam().display);
  game.Wait(1);
  EXPECT_GT(AudioKit::MusicPlayer()->volume, 0);
}
