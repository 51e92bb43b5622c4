// A reel that is late sounds like what it may bring, and the music waits for it.

#include "engine/audio.h"
#include "framework/audio_kit.h"
#include "machines.h"
#include "slot/board/slot_game.h"
#include "spins_fixture.h"

struct LateReel {
  std::string machine, wish, sound;
  friend void PrintTo(const LateReel& reel, std::ostream* out) { *out << reel.machine << " " << reel.wish; }
};
constexpr const char* kMayBringEither[] = {"th10002_reel_notify",  "th10002_reel_notify2",  "th10005_speed_up",
                                           "th10005_speed_up2",    "th10006_land_round",    "th10006_scatter_round",
                                           "th10001_anticipation", "th10001_symbol_jackpot"};

struct LateReels : Spins, testing::WithParamInterface<LateReel> {
  LateReels() : Spins(GetParam().machine) {}
  void Watch() override { PressThere("UIPickDialog_10005/book0"); }
  static std::string Heard() {
    std::string heard;
    for (const AudioSource* const source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
      for (const AudioSource::Voice& voice : source->Voices())
        if (std::ranges::count(kMayBringEither, voice.clip->name) > 0) heard += voice.clip->name;
    return heard;
  }
};
INSTANTIATE_TEST_SUITE_P(, LateReels,
                         testing::Values(LateReel{"1001", "coins 7", "th10001_anticipation"},
                                         LateReel{"1002", "free game", "th10002_reel_notify"},
                                         LateReel{"1005", "link 1", "th10005_speed_up2"},
                                         LateReel{"1005", "free game", "th10005_speed_up"},
                                         LateReel{"1006", "respin 0", "th10006_land_round"},
                                         LateReel{"1006", "free game", "th10006_scatter_round"}),
                         [](const auto& row) {
                           return FolderNumber(row.param.machine) + "_" + std::to_string(row.index);
                         });

TEST_P(LateReels, SoundLikeWhatTheyMayBring) {
  constexpr int kSpins = 5;  // more may come than he has wished for, and be heard instead
  std::string heard;
  bool hopes = false;
  for (int spin = 0; spin < kSpins && heard != GetParam().sound; ++spin) {
    FinishTurn(false);
    heard.clear(), hopes = false;
    Wish(GetParam().wish);
    game.Tap("ButtonSpin");
    game.Until([&] {
      heard = heard.empty() ? Heard() : heard;
      for (const auto* const landed : SlotGame::instance->node->GetAllBelow<AbstractSlotSymbolAnim>())
        hopes = hopes || (!Heard().empty() && landed->CurAniName == "expect");
      if (!Heard().empty()) EXPECT_EQ(AudioKit::MusicPlayer()->volume, 0);
      return !SlotGame::instance->InSpin;
    });
  }
  EXPECT_EQ(heard, GetParam().sound);
  if (machine != "1001") EXPECT_TRUE(hopes) << "what has landed waits with him";  // its coins move in their own way
  game.Wait(0.1);
  EXPECT_EQ(Heard(), "") << "after all have landed";
  EXPECT_TRUE(AudioKit::MusicPlayer()->volume > 0 || AudioKit::MusicName().empty());
}

struct NiceWins : Spins {};
TEST_F(NiceWins, GiveTheMusicBackAsTheyClose) {
  Wish("win 4");
  game.Tap("ButtonSpin");
  game.Until("UIBigWin", 20);
  game.Wait(1);
  const float behindIt = AudioKit::MusicPlayer()->volume;
  game.Gone("UIBigWin");
  game.Wait(1);
  EXPECT_GT(AudioKit::MusicPlayer()->volume, 2 * behindIt);
}

struct GreatWin {
  std::string machine, display;
  friend void PrintTo(const GreatWin& win, std::ostream* out) { *out << win.machine; }
};
struct GreatWins : Spins, testing::WithParamInterface<GreatWin> {
  GreatWins() : Spins(GetParam().machine) {}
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
