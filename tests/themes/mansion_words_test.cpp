// The light in the mansion stops at the room that the server names, and what he has won of a row stays marked.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/houses.h"
#include "slot/machine/machine_view.h"
#include "spins_fixture.h"
#include "words_in.h"

struct MansionWords : Spins {
  MansionWords() : Spins("1038") {}
  std::set<int> Rooms(const char* part) const {
    std::set<int> rooms;
    for (int room = 0; room < Mansion::kRooms; ++room)
      if (game.Sees(part + std::to_string(room))) rooms.insert(room);
    return rooms;
  }
};

TEST_F(MansionWords, TheLightStopsWhereThePrizeIsAndWonHousesStayMarked) {
  constexpr int kLastOfMajorRow = 17;
  for (const char* const wish : {"house coin", "house major 2"}) {
    SCOPED_TRACE(wish);
    Wish(wish);
    game.Tap("ButtonSpin");
    std::set<int> last;
    game.Until(
        [&] {
          PressOn();
          if (const std::set<int> lit = Rooms("RoomLight"); !lit.empty()) last = lit;
          return IsIdle();
        },
        120);
    const auto own = Own<Slot2::TMansionThemeInfo>(Model<ISlotGameModel>()->MainGame);
    const auto& prizes = own->houseRewardList;
    const auto room = std::ranges::find(prizes, *own->houseRanResult) - prizes.begin();
    EXPECT_EQ(last, std::set{own->houseRanResult == Mansion::MajorRow ? kLastOfMajorRow : int(room)});
    std::set<int> won;
    for (const auto& row : own->haveWinList)
      for (int place = Mansion::kMajorRow; row->bet == System<IBetSystem>()->GetCurBet() && place < Mansion::kRooms;
           ++place)
        if (row->haveWinPos[std::size_t(place)] == 1) won.insert(place);
    EXPECT_EQ(Rooms("RoomWon"), won);
    if (own->houseRanResult == Mansion::MajorRow) EXPECT_TRUE(won.contains(Mansion::kMajorRow + 1));
  }
}

TEST_F(MansionWords, ASignNamesTheGamesThatARoomBrings) {
  const std::pair<const char*, const char*> kCases[] = {
      {"house door", "DOOR GAMES"}, {"house brush", "BRUSH GAMES"}, {"house hammer", "HAMMER GAMES"}};
  for (const auto& [wish, name] : kCases) {
    Wish(wish);
    game.Tap("ButtonSpin");
    game.Until([&] { return PressOn(), game.Sees("GamesPlate"); }, 60);
    EXPECT_NE(WordsIn(game, "GamesPlate").find(name), std::string::npos) << WordsIn(game, "GamesPlate");
    FinishTurn(false);
  }
}
