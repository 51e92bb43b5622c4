// In the heist, the player opens safes. If a safe wins a jackpot, the player draws a key, which must show this jackpot.

#include "rules/theme10003/heist.h"
#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1003.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

struct HeistKeys_10003 : MachineFixture {
  std::set<std::string> keys;  // pictures on the keys, one of which wins its jackpot: "coin_MINI"
  std::string fits;
  TextSteps finds;   // contents of the safes, in the order of opening
  TextSteps sums;    // successive sums above the safes
  TextSteps guards;  // successive numbers of guards that the player has found in safes
  std::string place;

  HeistKeys_10003() : MachineFixture("1003") {}
  void Watch() override {
    if (game.Sees("UIPickPageJPDialog_10003")) Read(game.Find("UIPickPageJPDialog_10003"));
    if (game.Sees("UIPickPageDialog_10003")) ReadSafes(game.Find("UIPickPageDialog_10003"));
    if (Any(20) != 0) return;
    if (const char* const place = "UIPickSelectDialog_10003/ButtonSelect2"; game.Sees(place))
      return game.TapAt(Input::WorldToScreen(game.Find(place).WorldRect().Center()));
    std::vector<Vec2> tiles;
    for (const Button* const button : UIKit::Root().GetTransform(UILevel::PopUI)->GetAllBelow<Button>())
      if (button->node->name.starts_with("Tile"))
        tiles.push_back(Input::WorldToScreen(button->node->WorldRect().Center()));
    if (!tiles.empty()) game.TapAt(tiles[std::size_t(Any(int(tiles.size())))]);
  }
  void ReadSafes(const Node& page) {
    Add(sums, Shown::Words(page, "TextTotalWin"));
    Add(guards, std::to_string(Shown::Is(page, "guard0") + Shown::Is(page, "guard1")));
    for (const char* const one : {"Page1", "Page2", "Page3"})
      if (Shown::Is(page, one) && place.find(one) == place.npos) place += one;
    for (Node* const flying : page.FindDeep("flyNode")->Children()) ReadFind(*flying);
    for (int i = 0; i < Heist::kItems; ++i)
      if (Node* const open = page.FindDeep("Tile" + std::to_string(i))->FindDeep("Open"); open->ActiveSelf())
        ReadFind(*open);
  }
  void ReadFind(Node& find) {
    if (std::ranges::count(read_, Ref(&find)) > 0) return;
    read_.emplace_back(&find);
    finds.push_back(Shown::Words(find, "Amount") + (Shown::Is(find, "Guard") ? "guard" : "") +
                    (Shown::Is(find, "Key") ? "key" : ""));
  }
  void Read(const Node& dialog) {
    if (Shown::Is(dialog, "ButtonCollect")) EXPECT_TRUE(Shown::Is(dialog, "Effect_box")) << "the box is open";
    std::set<std::string> now;
    for (const Node* const tile : dialog.FindDeep("Keys")->Children())
      for (const Image* const face : tile->FindDeep("Open")->GetAllBelow<Image>()) {
        now.insert(face->sprite->name);
        if (tile->FindDeep("Glow")->ActiveSelf()) fits = face->sprite->name;
      }
    if (now.size() >= keys.size()) keys = now;
  }

 protected:
  std::vector<Ref<Node>> read_;
};

TEST_F(HeistKeys_10003, TheKeyThatFitsIsForTheJackpotThatIsPaid) {
  const std::vector<std::string> coins{"coin_MINI", "coin_MINOR", "coin_MAJOR", "coin_GRAND"};
  for (std::size_t jackpot = 0; jackpot < coins.size(); ++jackpot) {
    keys.clear(), fits.clear();
    PlayTurn("bonus 30000 " + std::to_string(11 + jackpot) + " 0 0");
    EXPECT_EQ(std::size_t(*Model<ISlotGameModel>()->BonusGame->jpWin.front()->jpId), jackpot);
    EXPECT_EQ(fits, coins[jackpot]);
    EXPECT_EQ(keys, std::set(coins.begin(), coins.end()));
  }
}

TEST_F(HeistKeys_10003, SafesAddUpUntilTheSecondGuard) {
  PlayTurn("bonus 15000 0 12 45000 30000 0");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto told = OwnMessage<Slot2::THeistBonusGame>(bonus)->pickList;
  TextSteps expected, total;
  std::int64_t sum = 0;
  for (const std::int64_t entry : std::span(told).first(std::size_t(Heist::CountOpened(told)))) {
    const Heist::Find find = Heist::FindOf(entry);
    expected.push_back(find.kind == Heist::Find::Coins   ? Coins::TransSymbolValue(find.value, 3)
                       : find.kind == Heist::Find::Guard ? "guard"
                                                         : "key");
    sum += find.kind == Heist::Find::Coins     ? find.value
           : find.kind == Heist::Find::Jackpot ? *bonus->jpWin.front()->jpWin
                                               : 0;
    Add(total, sum == 0 ? "0" : CoinsOnScreen(sum));
  }
  EXPECT_EQ(finds, expected);
  EXPECT_EQ(guards, (TextSteps{"0", "1", "2"}));
  EXPECT_EQ(place, "Page2");
  std::erase_if(sums, [&](const std::string& rolling) { return std::ranges::count(total, rolling) == 0; });
  std::erase(total, "0"), std::erase(sums, "0");
  EXPECT_EQ(sums, total);
}

struct Promises_10003 : MachineFixture {
  Promises_10003() : MachineFixture("1003") {}
};

TEST_F(Promises_10003, EndWithStop) {
  constexpr double kLandTime = 0.5;
  Wish("preview free game");
  game.Tap("ButtonSpin");
  game.Until("preview");
  game.Tap("ButtonStop");
  game.Wait(kLandTime);
  EXPECT_FALSE(SlotGame::instance->InSpin);
  EXPECT_FALSE(game.Sees("preview"));
}

TEST_F(Promises_10003, AreHeardAgainAfterReentry) {
  Wish("free game");
  game.Tap("ButtonSpin");
  AdvanceUntil("UIFreeDialog_10003");
  Leave();
  const ExpectSounds all{"th10003_bell", "th10003_free_dialog"};
  GoIn();
  AdvanceUntil("UIFreeDialog_10003");
}

TEST_F(Promises_10003, ReentryOpensTheChosenPlaceWithoutATap) {
  Wish("bonus 30000 0 0");
  game.Tap("ButtonSpin");
  game.Until("ButtonSelect3", 60);
  game.Tap("ButtonSelect3");
  Leave();
  GoIn();
  game.Until("UIPickSelectDialog_10003/ButtonSelect3");
  game.Until("UIPickPageDialog_10003/Page3");
}
