// A bonus in which the player opens gifts. Only gifts of coins use up a pick.

#include "api/slot.h"
#include "engine/input.h"
#include "machine_fixture.h"
#include "protocol/Theme1029.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "screen_log.h"
#include "shown.h"
#include "slot/machine/machine_view.h"
#include "ui/coins/coins.h"

struct Gifts_10029 : MachineFixture {
  Gifts_10029() : MachineFixture("1029") {}
  void Watch() override {  // opens one gift after the other
    if (game.frames % 20 != 0 || !game.Sees("pickNum")) return;
    const auto boxes = game.Find("giftFather").GetAllBelow<Button>();
    const Node& box = *boxes[std::size_t(game.frames / 20) % boxes.size()]->node;
    game.TapAt(Input::WorldToScreen(box.WorldRect().Center()));
  }
};

TEST_F(Gifts_10029, OnlyCoinsCostAPick) {
  constexpr int kPicks = 8, kFirstToken = 2, kJackpots = 4, kCoins = 3000;
  Wish("pick 1");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return game.Sees("pickNum") && !game.Sees("UIBonusStartDialog_10029"); });
  const std::vector<int> gifts = OwnMessage<Slot2::TChristmasBonusGame>(Model<ISlotGameModel>()->BonusGame)->pickList;
  int picks = kPicks, backs = 0;
  std::array<int, kJackpots> tokens{};
  for (std::size_t i = 0; i < gifts.size(); ++i) {
    SCOPED_TRACE("gift " + std::to_string(i) + ": " + std::to_string(gifts[i]));
    const auto boxes = game.Find("giftFather").GetAllBelow<Button>();
    game.TapAt(Input::WorldToScreen(boxes[i * 7 % boxes.size()]->node->WorldRect().Center()));
    game.Until("giftLook");
    const char* const kTokens[] = {"coin_MINI", "coin_MINOR", "coin_MAJOR", "coin_GRAND"};
    const bool isToken = gifts[i] >= kFirstToken && gifts[i] < kFirstToken + kJackpots;
    const Node& gift = *game.Find("giftLook").Parent();
    EXPECT_EQ(Shown::Picture(gift, "giftLook"), gifts[i] >= kCoins ? "coin"
                                                : isToken          ? kTokens[gifts[i] - kFirstToken]
                                                                   : "pick");
    const std::int64_t bet = Model<ISlotGameModel>()->BonusGame->bet;
    EXPECT_EQ(Shown::Words(gift, "rewardText"), gifts[i] >= kCoins
                                                    ? Coins::TransSymbolValue(bet * (gifts[i] - kCoins) / 10, 3)
                                                : isToken ? ""
                                                          : "+1");
    if (gifts[i] >= kCoins)
      --picks;
    else if (gifts[i] >= kFirstToken && gifts[i] < kFirstToken + kJackpots)
      ++tokens[std::size_t(gifts[i] - kFirstToken)];
    else
      ++backs;
    if (i + 1 == gifts.size()) break;  // the next panel covers the number of picks
    double seen = 0;
    AdvanceUntil([&] { return ++seen > 4 * game.pace && !game.Sees("UIJpDialog_10029"); });
    EXPECT_EQ(game.Text("pickNum"), std::to_string(picks));
    for (int back = 0; back < 3; ++back) EXPECT_EQ(game.Sees("PickBack" + std::to_string(back)), back < backs) << back;
    for (int jackpot = 0; jackpot < kJackpots; ++jackpot)
      for (int mark = 0; mark < 3; ++mark)
        EXPECT_EQ(game.Sees("Mark" + std::to_string(jackpot * 3 + mark)), mark < tokens[std::size_t(jackpot)])
            << jackpot << ' ' << mark;
  }
  EXPECT_EQ(picks, 0);
  EXPECT_GE(tokens[1], 3);
  FinishTurn(false);
}

TEST_F(Gifts_10029, ThreeStarsBringTheGiftsAndGoOut) {
  ScreenLog stars{"Stars/Star{}"};
  const auto play = [this](const std::string& wish) {
    PlayTurn(wish);
    game.Wait(1);
  };
  // Wins the gifts, because this turns off all stars. Some may be lit from the beginning.
  play("pick");
  stars.ReadNew();
  play("level 1"), play("nothing"), play("level 2"), play("pick");
  EXPECT_EQ(stars.ReadNew(), "x..\nxx.\nxxx\n...\n");
}

TEST_F(Gifts_10029, TheChoiceTellsHowManyFreeGamesEachKindHas) {
  for (const char* const side : {"left", "right"}) {
    Wish("free game");
    game.Tap("ButtonSpin");
    game.Until("leftButton", 60);
    // The button is disabled at first, so that a second press on STOP doesn't choose anything.
    EXPECT_FALSE(game.Find("rightButton").Get<Button>()->Usable());
    const auto offer = OwnMessage<Slot2::TChristmasPickGame>(Model<ISlotGameModel>()->PickGame);
    EXPECT_EQ(game.Text("TextLeftSpins"), std::to_string(*offer->norFgSpinTimes));
    EXPECT_EQ(game.Text("TextRightSpins"), std::to_string(*offer->gemFgSpinTimes));
    const std::string spins = game.Text(side == std::string("left") ? "TextLeftSpins" : "TextRightSpins");
    game.Tap(std::string(side) + "Button");
    game.Until("TextFreeGame", 60);
    EXPECT_THAT(game.Text("TextFreeGame"), testing::EndsWith("/ " + spins));
    EXPECT_EQ(game.Sees("FreeProgress"), side == std::string("left"));
    EXPECT_EQ(game.Sees("Free1Progress"), side == std::string("right"));
    FinishTurn(false);
  }
}

TEST_F(Gifts_10029, EachGroupThatBreaksLightsALampUntilARowIsFull) {
  for (const auto& [button, lamps, row] : {std::tuple("leftButton", "FreeProgress/freeCollectProgress{}", 3),
                                           std::tuple("rightButton", "Free1Progress/free1CollectProgress{}", 4)}) {
    SCOPED_TRACE(button);
    Wish("free game\ngroups 2");
    game.Tap("ButtonSpin");
    game.Until(button, 60);
    ScreenLog story{lamps};
    game.Tap(button);
    const auto groups = [&] {
      int count = 0;
      const auto own = OwnMessage<Slot2::TChristmasFreeGame>(Model<ISlotGameModel>()->FreeGame);
      for (const auto& step : own->posNumList) count += int(step->posNum.size());
      return count;
    };
    AdvanceUntil([&] { return groups() > 0; });
    const int broken = groups();
    const auto spin = Model<ISlotGameModel>()->FreeGame;
    AdvanceUntil([&] { return Model<ISlotGameModel>()->FreeGame.get() != spin.get(); });
    std::string told(std::size_t(row), '.');
    told += "\n";
    for (int lit = 1; lit <= broken; ++lit) {
      const int now = (lit - 1) % row + 1;
      told += std::string(std::size_t(now), 'x') + std::string(std::size_t(row - now), '.') + "\n";
      if (now == row) told += std::string(std::size_t(row), '.') + "\n";
    }
    EXPECT_THAT(story.ReadNew(), testing::StartsWith(told)) << broken;
    FinishTurn(false);
  }
}
