// The small slot beside its pay table: the row that is marked is what he gets.

#include "api/slot.h"
#include "engine/ui.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "spins_fixture.h"
#include "ui/coins/coins.h"

struct TigerSlot : Spins {
  std::vector<std::string> marked;  // what the rows at the mark say

  TigerSlot() : Spins("1004") {}
  void Watch() override {
    constexpr float kNear = 0.01F;
    if (!game.Sees("UITigerTheme_10004/nWinLine")) return;
    const Node& page = game.Find("UITigerTheme_10004");
    marked.clear();
    for (int i = 0; const Node* const row = page.FindDeep("row" + std::to_string(i)); ++i)
      if (std::abs(row->Position().y - page.FindDeep("nWinLine")->Position().y) < kNear)
        marked.push_back(page.FindDeep("prize" + std::to_string(i))->Get<Text>()->GetText());
  }
};

TEST_F(TigerSlot, PaysTheRowThatIsMarked) {
  for (const char* const wish : {"slot 22", "slot 24", "slot 26"}) {
    SCOPED_TRACE(wish);
    marked.clear();
    Wish(wish);
    game.Tap("ButtonSpin");
    FinishTurn(false);
    game.Wait(3);
    EXPECT_EQ(marked, std::vector{Coins::Written(Model<ISlotGameModel>()->BonusGame->bonusWin, 3)});
  }
}
