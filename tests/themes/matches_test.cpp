// Twelve tiles hide jackpots. The player opens tiles, and wins the jackpot that appears three times.

#include "engine/input.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_fixture.h"

struct MatchCase {
  std::string machine, wish, jackpot, amounts;  // `amounts`: name of the texts with the jackpots' worth
  friend void PrintTo(const MatchCase& match, std::ostream* out) { *out << match.machine << " " << match.wish; }
};

struct JackpotMatches : MachineFixture, testing::WithParamInterface<MatchCase> {
  static constexpr int kTiles = 12, kAlike = 3;
  static constexpr double kLampsFollow = 0.4;  // seconds from opening a tile until its jackpot's lamp is lit
  int tapped = 0;                              // number of tiles that were open before the game showed all others
  int seen = 0;
  double lampsAt = 0;
  std::string won, title, paid, promised;

  JackpotMatches() : MachineFixture(GetParam().machine) {}
  // True if the tiles also hide the jackpot DOUBLE. A new player may get tiles with or without this jackpot.
  bool HasDouble() const { return game.Sees("SuperJackpots"); }
  // Returns the jackpots in the order of their rows of lamps.
  std::vector<std::string> Jackpots() const {
    if (HasDouble()) return {"MINOR", "MAJOR", "GRAND", "DOUBLE"};
    return {"MINI", "MINOR", "MAJOR", "GRAND"};
  }
  static std::string TextOn(const Node& page, const std::string& name) {
    return page.FindDeep(name)->Get<Text>()->GetText();
  }
  static std::string PictureOn(const Node& open) {
    for (const Node* const face : open.Children())
      if (face->name.starts_with("Face") && face->ActiveSelf()) return face->Get<Image>()->sprite->name;
    return "";
  }
  void Watch() override {
    if (!game.Sees("MatchGame") || !game.Sees("MatchMarks")) return;
    if (machine == "1006") EXPECT_NE(HasDouble(), game.Sees("JpNode")) << "one row of jackpots";
    std::vector<std::string> open;
    std::vector<const Node*> closed;
    for (int i = 0; i < kTiles; ++i) {
      const Node& tile = *game.Find("MatchGame").FindDeep("Tile" + std::to_string(i));
      if (const Node* const shown = tile.FindDeep("Open"); shown->ActiveSelf())
        open.push_back(PictureOn(*shown));
      else
        closed.push_back(&tile);
    }
    if (std::exchange(seen, int(open.size())) != int(open.size())) lampsAt = Time::Now() + kLampsFollow;
    if (Time::Now() < lampsAt) return;
    if (open.size() < kTiles) ReadLamps(open);
    for (const Node* const panel : UIKit::Root().GetTransform(UILevel::PopUI)->Children())
      if (panel->name.starts_with("UIJPDialog")) ReadDialog(*panel);
    if (!closed.empty() && Any(20) == 0) Tap(*closed[std::size_t(Any(int(closed.size())))]);
  }
  // Taps a tile, unless something else covers it.
  void Tap(const Node& tile) {
    const Vec2 at = Input::WorldToScreen(tile.WorldRect().Center());
    if (const Node* const hit = Input::At(at); hit && (hit == &tile || hit->IsBelow(&tile))) game.TapAt(at);
  }
  void ReadLamps(const std::vector<std::string>& open) {
    const Node& marks = game.Find("MatchMarks");
    if (int(open.size()) == tapped) return;
    tapped = int(open.size());
    const std::vector<std::string> jackpots = Jackpots();
    for (int row = 0; row < int(jackpots.size()); ++row) {
      const std::string& jackpot = jackpots[std::size_t(row)];
      const auto alike = std::ranges::count(open, "coin_" + jackpot) + std::ranges::count(open, "symbol_1001");
      int lit = 0;
      for (int i = 0; i < kAlike; ++i) lit += marks.FindDeep("Mark" + std::to_string(row * kAlike + i))->ActiveSelf();
      EXPECT_EQ(lit, alike) << jackpot << " with " << tapped << " open tiles";
    }
  }
  void ReadDialog(const Node& dialog) {
    const std::vector<std::string> jackpots = Jackpots();
    const auto row = std::ranges::find(jackpots, GetParam().jackpot) - jackpots.begin();
    if (promised.empty())
      promised = TextOn(*UIKit::Root().node, (HasDouble() ? "textJp1" : GetParam().amounts) + std::to_string(row));
    title = TextOn(dialog, "Title"), paid = TextOn(dialog, "Reward");
    won.clear();
    for (std::size_t i = 0; i < jackpots.size(); ++i)
      if (game.Find("MatchMarks").FindDeep("MatchWon" + std::to_string(i))->ActiveSelf()) won += jackpots[i];
  }
};
INSTANTIATE_TEST_SUITE_P(, JackpotMatches,
                         testing::Values(MatchCase{"1006", "match 1", "MINOR", "textJp"},
                                         MatchCase{"1006", "super match 1", "MINOR", "textJp1"},
                                         MatchCase{"1006", "super match 4", "DOUBLE", "textJp1"},
                                         MatchCase{"1008", "match 0", "MINI", "MatchAmount"},
                                         MatchCase{"1008", "super match 2", "MAJOR", "MatchAmount"}),
                         [](const auto& row) {
                           return FolderNumber(row.param.machine) + "_" + std::to_string(row.index);
                         });

TEST_P(JackpotMatches, LampsCountTheOpenTilesUntilThreeAlikeWin) {
  PlayTurn(GetParam().wish);
  const std::string& jackpot = GetParam().jackpot;
  EXPECT_EQ(won, jackpot);
  EXPECT_TRUE(title.starts_with(jackpot)) << title;
  EXPECT_EQ(paid, promised);
}
