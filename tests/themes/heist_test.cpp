// The key that a safe holds is for the jackpot that is paid, whichever he tries; the others are for the others.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "spins_fixture.h"

struct HeistKeys : Spins {
  std::set<std::string> keys;  // all that he has seen, as their coins name them
  std::string fits;

  HeistKeys() : Spins("1003") {}
  void Watch() override {
    if (game.Sees("UIPickPageJPDialog_10003")) Read(game.Find("UIPickPageJPDialog_10003"));
    if (Any(20) != 0) return;
    if (const char* const place = "UIPickSelectDialog_10003/ButtonSelect2"; game.Sees(place))
      return game.TapAt(Input::WorldToScreen(game.Find(place).WorldRect().Center()));
    std::vector<Vec2> tiles;
    for (const Button* const button : UIKit::Root().GetTransform(UILevel::PopUI)->GetAllBelow<Button>())
      if (button->node->name.starts_with("Tile"))
        tiles.push_back(Input::WorldToScreen(button->node->WorldRect().Center()));
    if (!tiles.empty()) game.TapAt(tiles[std::size_t(Any(int(tiles.size())))]);
  }
  void Read(const Node& dialog) {
    std::set<std::string> now;
    for (const Node* const tile : dialog.FindDeep("Keys")->Children())
      for (const Image* const face : tile->FindDeep("Open")->GetAllBelow<Image>()) {
        now.insert(face->sprite->name);
        if (tile->FindDeep("Glow")->ActiveSelf()) fits = face->sprite->name;
      }
    if (now.size() >= keys.size()) keys = now;
  }
};

TEST_F(HeistKeys, TheOneThatFitsIsForTheJackpotThatIsPaid) {
  const std::vector<std::string> coins{"coin_MINI", "coin_MINOR", "coin_MAJOR", "coin_GRAND"};
  for (std::size_t jackpot = 0; jackpot < coins.size(); ++jackpot) {
    keys.clear(), fits.clear();
    Wish("bonus 30000 " + std::to_string(11 + jackpot) + " 0 0");
    game.Tap("ButtonSpin");
    FinishTurn(false);
    EXPECT_EQ(std::size_t(*Model<ISlotGameModel>()->BonusGame->jpWin.front()->jpId), jackpot);
    EXPECT_EQ(fits, coins[jackpot]);
    EXPECT_EQ(keys, std::set(coins.begin(), coins.end()));
  }
}
