#include "app/sound/sound_system.h"

#include "../ui/panel_fixture.h"
#include "api/constants.h"
#include "engine/preferences.h"
#include "framework/audio_kit.h"
#include "framework/kit_adapters.h"
#include "player/plat/plat_system.h"

namespace {

struct Sounds : PanelFixture {
  SoundSystem& sound = *new SoundSystem;
  Sounds() {
    AudioKitWithResKitInit::Init();
    GameApp::Interface().RegisterSystem<ISoundSystem>(&sound);
    Run(0.1);  // until the mixers are loaded
  }
  static const AudioMixer& Mixer() { return *AudioKit::MusicPlayer()->group.mixer; }
  int Playing(const std::string& clip) {
    int playing = 0;
    for (AudioSource* source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
      playing += source->Playing() && source->clip && source->clip->name == clip;
    return playing;
  }
};

TEST_F(Sounds, VolumesBecomeDecibels) {
  const struct {
    float min, max, volume, decibels;
  } cases[] = {{-15, 6, 0, -80}, {-15, 6, 0.5f, -4.5f}, {-15, 6, 1, 6}, {-20, 0, 0.005f, -80}, {-20, 0, 0.5f, -10}};
  for (const auto& c : cases) {
    sound.SetVolumeRange(c.min, c.max);
    sound.MusicVolume(c.volume);
    EXPECT_FLOAT_EQ(Mixer().Level("Music"), c.decibels) << c.volume;
  }
  sound.IsMusicOn(false);
  EXPECT_EQ(Mixer().Level("Master"), -80);
  EXPECT_FLOAT_EQ(Mixer().Level("Music"), -10) << "the volume stays";
  sound.IsMusicOn(true);
  EXPECT_EQ(Mixer().Level("Master"), 0);
  EXPECT_EQ(Preferences::GetText("KEY_AUDIO_MANAGER_MUSIC_VOLUME"), "0.5");
}

// Counters and flying coins request the same sound many times a second. Only some of these requests may be played, even
// while the game's time stands still (the second case).
TEST_F(Sounds, ASoundIsNotRepeatedTooSoon) {
  for (const auto& [name, scale] : {std::pair("coin", 1.F), std::pair("bell", 0.F)}) {
    Time::SetScale(scale);
    std::string played;
    for (int frame = 0; frame < 30; ++frame) {
      AudioKit::StopAllSound();
      sound.PlaySoundWithInterval(name, 0.2f, false, -1);
      if (Playing(name)) played += std::to_string(frame) + " ";
      Run(0.025);
    }
    EXPECT_EQ(played, "0 8 16 24 ") << name;
  }
  Time::SetScale(1);
}

TEST_F(Sounds, TheLobbysMusicFollowsTheSeason) {
  struct Seasons : PlatSystem {
    int season = 0;
    int GetHallSpecialActive() override { return season; }
  };
  auto& seasons = *new Seasons;
  GameApp::Interface().RegisterSystem<IPlatSystem>(&seasons);
  const std::pair<int, const char*> cases[] = {{2, "lobby_bgm_chris"},
                                               {43001, "lobby_bgm_hallowen"},
                                               {3, "lobby_bgm_chunjie"},
                                               {0, "lobby_bgm"},
                                               {17, "lobby_bgm"}};
  for (const auto& [season, track] : cases) {
    seasons.season = season;
    sound.PlayHallBgMusic(false);
    EXPECT_EQ(AudioKit::MusicName(), track);
  }
  sound.PlayMusicView("quest_bgm", true, 1);
  sound.PlayHallBgMusic(true);
  EXPECT_EQ(AudioKit::MusicName(), "quest_bgm") << "a feature's own music goes on";
  sound.PlayLastMusic(true, 1);
  EXPECT_EQ(AudioKit::MusicName(), "lobby_bgm");
}

TEST_F(Sounds, MachinesLowerTheirMusic) {
  sound.PlayMusic("tune", true, 1);
  const struct {
    float volume;
    bool on;
    float heard;
  } cases[] = {{0.5f, true, 0.5f}, {1.2f, true, 0.5f}, {-0.1f, true, 0.5f}, {0.2f, false, 0.5f}, {0, true, 0}};
  for (const auto& c : cases) {
    sound.IsMusicOn(c.on);
    AudioKit::MusicPlayer()->volume = 0.5f;
    sound.VolumeGroupAudio(c.volume);
    EXPECT_EQ(AudioKit::MusicPlayer()->volume, c.heard) << c.volume;
  }
}

// During an anticipation, a machine lowers its music. The sounds of stopping reels must not raise the volume again.
TEST_F(Sounds, LoweredMusicStaysLowWhileSoundsPlay) {
  sound.PlayMusic("tune", true, 1);
  sound.VolumeGroupAudio(0);
  sound.PlaySound("reel_stop", false, false, 1);
  EXPECT_EQ(Playing("reel_stop"), 1);
  EXPECT_EQ(AudioKit::MusicPlayer()->volume, 0);

  const AudioSource& music = *AudioKit::MusicPlayer();
  sound.MusicVolume(0.5f);
  EXPECT_EQ(music.HeardVolume(music.Voices()[0]), 0) << "the slider doesn't let it out";
  sound.VolumeGroupAudio(1);
  EXPECT_NEAR(music.HeardVolume(music.Voices()[0]), std::pow(10.f, -10.5f / 20), 1e-3) << "as the slider says, once";
}

// A table-wide game pauses all sounds of the machine. Its own sounds must be audible.
TEST_F(Sounds, TheTableWideGameIsHeard) {
  Define::C_Common::IsEnterSocial = true;
  Audio::SetPaused(true);
  sound.PlaySound("cheer", false, false, -1);
  sound.PlayMusic("tune", true, 1);
  EXPECT_EQ(Playing("cheer") + Playing("tune"), 2);
  for (AudioSource* source : AudioKit::MusicPlayer()->node->Parent()->GetAllBelow<AudioSource>())
    EXPECT_TRUE(source->ignorePause);
  Audio::SetPaused(false);
}

}  // namespace
