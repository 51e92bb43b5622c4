#include "engine/tone.h"

#include <gtest/gtest.h>

namespace {

int Loudest(const std::vector<std::int16_t>& samples) {
  int loudest = 0;
  for (const int sample : samples) loudest = std::max(loudest, std::abs(sample));
  return loudest;
}

}  // namespace

// Whatever is played by rule can be heard and isn't distorted, also where a tune's end runs into its beginning.
TEST(Tone, EveryKindOfSoundIsHeardAndClean) {
  constexpr int kQuiet = 3000, kDistorted = 32000;
  for (const char* name : {"lobby_bgm",
                           "th1_base_bgm",
                           "th1_free_bgm",
                           "th1_map_bgm",
                           "common_winbgm",
                           "common_winbgmend",
                           "th1_click_btn",
                           "th1_jp_unlock",
                           "th1_jp_lock",
                           "th1_coinsmart_stop",
                           "reel_stop",
                           "common_bell",
                           "th1_building",
                           "th1_jp_dialog",
                           "th1_wheel_celebration",
                           "th1_coin_fly",
                           "th1_piggy_move",
                           "th1_wheel_spin",
                           "th1_anticipation",
                           "spin",
                           "th1_box_open",
                           "th1_map_close",
                           "th1_win1",
                           "th1_win1end",
                           "th1_coin_collect",
                           "x",
                           ""}) {
    const int loudest = Loudest(Render(TuneOf(name)));
    EXPECT_GT(loudest, kQuiet) << name;
    EXPECT_LT(loudest, kDistorted) << name;
  }
}

// The parts of a name count, not only the whole: what opens doesn't sound like what closes, and a machine's free games
// have a quicker tune than its map.
TEST(Tone, SoundsAreLikeTheWordsInTheirNames) {
  const auto firstSlide = [](const char* name) {
    const Tune tune = TuneOf(name);
    return tune.notes.back().hertz - tune.notes.front().hertz;
  };
  EXPECT_GT(firstSlide("th1_jp_unlock"), 0);
  EXPECT_LT(firstSlide("th1_map_close"), 0);
  EXPECT_LT(TuneOf("th1_free_bgm").length, TuneOf("th1_map_bgm").length);
  EXPECT_NE(TuneOf("th1_base_bgm").notes.front().hertz, TuneOf("th1_free_bgm").notes.front().hertz);
}
