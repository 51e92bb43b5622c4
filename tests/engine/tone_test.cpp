#include "engine/tone.h"

#include <gtest/gtest.h>

namespace {

struct Heard {
  const char* name;
  bool repeats = false;
  float volume = 1;
};

int Loudest(const std::vector<std::int16_t>& samples) {
  int loudest = 0;
  for (const int sample : samples) loudest = std::max(loudest, std::abs(sample));
  return loudest;
}

// Divides a tune into parts of this length, and returns how loud each part is. Leaves out low tones, because a phone's
// loudspeaker can't play them.
std::vector<double> Loudness(const Heard& heard, double seconds) {
  constexpr double kLowPassFactor = 0.05;  // factor of the filter that finds tones below 350 Hz, which are left out
  const std::vector<std::int16_t> samples = Render(TuneOf(heard.name, heard.repeats));
  const auto part = std::size_t(seconds * kToneRate) * kToneChannels;
  std::vector<double> parts;
  double low = 0, power = 0;
  for (std::size_t i = 0; i < samples.size(); i += kToneChannels) {
    const double value = samples[i] * double(heard.volume);
    low += (value - low) * kLowPassFactor;
    power += (value - low) * (value - low);
    if ((i + kToneChannels) % part == 0) parts.push_back(std::sqrt(std::exchange(power, 0) / seconds / kToneRate));
  }
  return parts;
}

}  // namespace

// Sounds without a file are made by code. They must be loud enough, and not distorted.
TEST(Tone, EveryKindOfSoundIsHeardAndClean) {
  constexpr int kMinPeak = 3000, kMaxPeak = 32000;
  for (const auto& [name, repeats, volume] : {Heard{"lobby_bgm", true},
                                              {"th1_base_bgm", true},
                                              {"th1_free_bgm", true},
                                              {"th1_map_bgm", true},
                                              {"th1_respin", true},
                                              {"common_winbgm"},
                                              {"common_winbgmend"},
                                              {"th1_click_btn"},
                                              {"th1_jp_unlock"},
                                              {"th1_jp_lock"},
                                              {"th1_coinsmart_stop"},
                                              {"reel_stop"},
                                              {"common_bell"},
                                              {"th1_building"},
                                              {"th1_jp_dialog"},
                                              {"th1_wheel_celebration"},
                                              {"th1_coin_fly"},
                                              {"th1_piggy_move"},
                                              {"th1_wheel_spin"},
                                              {"th1_anticipation"},
                                              {"spin"},
                                              {"th1_box_open"},
                                              {"th1_map_close"},
                                              {"th1_win1"},
                                              {"th1_win1end"},
                                              {"th1_coin_collect"},
                                              {"th1_Free games awarded"},
                                              {"th1_26"},
                                              {"x"},
                                              {""}}) {
    const int loudest = Loudest(Render(TuneOf(name, repeats)));
    EXPECT_GT(loudest, kMinPeak) << name;
    EXPECT_LT(loudest, kMaxPeak) << name;
  }
}

// Sounds without a file are made from the words in their names. So each word must change the sound.
TEST(Tone, SoundsAreLikeTheWordsInTheirNames) {
  const auto firstSlide = [](const char* name) {
    const Tune tune = TuneOf(name);
    return tune.notes.back().hertz - tune.notes.front().hertz;
  };
  EXPECT_GT(firstSlide("th1_jp_unlock"), 0);
  EXPECT_LT(firstSlide("th1_map_close"), 0);
  const auto notesASecond = [](const char* name) {
    const Tune tune = TuneOf(name, true);
    return float(tune.notes.size()) / tune.length;
  };
  EXPECT_GT(notesASecond("th1_free_bgm"), notesASecond("th1_map_bgm"));
  EXPECT_GT(TuneOf("th1_scatter3").notes.back().hertz, TuneOf("th1_scatter2").notes.back().hertz);
}

// Sounds that repeat until they are stopped are used as music. So their tunes must be long.
TEST(Tone, RepeatedTunesAreLong) {
  constexpr float kShortestTune = 20;
  for (const char* name : {"lobby_bgm", "th10000_basegame", "th10016_cb", "th10018_wheelgame", "th10024_bgBgm",
                           "th10058_respin_expect", "th10068_mega win_bgm", "newcommon_bigwin"})
    EXPECT_GE(TuneOf(name, true).length, kShortestTune) << name;
}

// These sounds replace the music for a while, for example during an anticipation. They must have no silent gaps.
TEST(Tone, SoundsThatReplaceTheMusicHaveNoGaps) {
  constexpr double kPartLength = 0.25, kMinLoudness = 300;
  const std::pair<std::vector<const char*>, double> moments[] = {
      {{"Regular_slot_speed", "th1_symbol_jackpot", "th2_reel_notify2", "th3_free_anti1", "th4_scatter_speedup",
        "th4_speed_up3", "th6_land_round", "th10_basegame_round", "th16_tingpai", "th24_round_middle", "th25_round_s",
        "th57_s01_draw", "th58_draw"},
       4},
      {{"th10005_secret_choose", "th10029_freegame_select", "th10080_scatter_select"}, 8},
      {{"th1_jp_dialog", "th3_grand_dia", "th5_jackpot_sesult", "th10_jackpot_star", "th30_cash_fire", "th39_rap_end",
        "th51_jackpot_pop", "th52_jp_music", "th55_jp_0", "th57_mg_quick", "th62_jp_trigger", "th68_jackpot_music"},
       7.5}};
  for (const auto& [names, seconds] : moments)
    for (const char* name : names) {
      const std::vector<double> parts = Loudness({name}, kPartLength);
      EXPECT_GE(double(parts.size()) * kPartLength, seconds) << name;
      EXPECT_GT(std::ranges::min(parts), kMinLoudness) << name;
    }
}

// The sound of each win must be louder than that of the next smaller win.
TEST(Tone, WinsRise) {
  constexpr double kPartLength = 5;
  double before = 0;
  const std::pair<Heard, std::size_t> line[] = {{{"th1_basegame", true, 0.6f}, 0},
                                                {{"th1_win"}, 0},
                                                {{"th1_nice_win"}, 0},
                                                {{"common_winbgm"}, 0},
                                                {{"common_winbgm"}, 2},
                                                {{"common_winbgm"}, 4},
                                                {{"th1_jackpot_win", false, 0.5f}, 0}};
  for (const auto& [heard, part] : line) {
    const double loudness = Loudness(heard, kPartLength)[part];
    EXPECT_GT(loudness, before) << heard.name << " after " << kPartLength * double(part);
    before = loudness;
  }
}
