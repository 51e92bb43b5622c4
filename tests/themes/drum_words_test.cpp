// Which drums swell, and what they count up: first the coins on the reels, then one prize after the other.

#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/Theme1059.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"

struct DrumRow {
  const char* wish;
  std::set<int> drums;
  bool hasCoins, hasGold;
  friend void PrintTo(const DrumRow& row, std::ostream* out) { *out << row.wish; }
};
struct DrumWords : Spins, testing::WithParamInterface<DrumRow> {
  DrumWords() : Spins("1059") {}
};
INSTANTIATE_TEST_SUITE_P(, DrumWords,
                         testing::Values(DrumRow{"drums 1", {0}, false, false}, DrumRow{"drums 4", {0, 1}, false, true},
                                         DrumRow{"drums 5", {0}, true, true}, DrumRow{"drums 6", {1}, true, true}));

TEST_P(DrumWords, CountWhatTheServerNames) {
  const auto& [wish, drums, hasCoins, hasGold] = GetParam();
  Wish(wish);
  game.Tap("ButtonSpin");
  std::set<int> glowing;
  std::vector<std::string> counted;
  std::string gold;
  game.Until(
      [&] {
        PressOn();
        for (int drum = 0; drum < 3; ++drum)
          if (const std::string name = "Drum" + std::to_string(drum); game.Sees(name + "/Glow")) glowing.insert(drum);
        if (game.Sees("ThunderText") && (counted.empty() || counted.back() != game.Text("ThunderText")))
          counted.push_back(game.Text("ThunderText"));
        if (game.Sees("GoldDrumText")) gold = game.Text("GoldDrumText");
        return IsIdle() || game.Sees("FGDrumText");
      },
      120);
  EXPECT_EQ(glowing, drums);
  const auto slot = Model<ISlotGameModel>();
  const auto own = Own<Slot2::TVuduvidAzuduBonusGame>(slot->BonusGame);
  std::int64_t tenths = 0;
  for (const auto& reel : slot->MainGame->wheel->reels)
    for (const int symbol : reel->symbols) tenths += hasCoins && symbol > 2000 ? symbol - 2000 : 0;
  std::vector<std::string> told = {Written(slot->BonusGame->bet * tenths / 10)};
  for (const auto& prizes : {own->thunderPrizeMultiFirst, own->thunderPrizeMultiSecond})
    for (const int prize : prizes) told.push_back(Written(slot->BonusGame->bet * (tenths += prize) / 10));
  EXPECT_EQ(counted, told);
  EXPECT_EQ(gold, hasGold ? told.back() : "");
}
