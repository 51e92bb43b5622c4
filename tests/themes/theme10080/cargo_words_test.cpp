// A bonus in which adjacent train cars join into blocks, and each block pays.

#include "api/bets.h"
#include "api/slot.h"
#include "engine/ui.h"
#include "framework/audio_kit.h"
#include "machine_fixture.h"
#include "protocol/Theme1080.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10080/train_blocks.h"
#include "screen_log.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "slot/board/spin_result.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "text_steps.h"
#include "ui/coins/coins.h"

using namespace TrainBlocks;

struct CargoWords_10080 : MachineFixture {
  CargoWords_10080() : MachineFixture("1080") {}
  using Words = std::multiset<std::string>;
  Words On(const char* board) const {
    Words words;
    if (!game.Sees(board)) return words;
    for (const Text* const text : game.Find(board).GetAllBelow<Text>())
      if (text->node->name == "Worth") words.insert(text->GetText());
    return words;
  }
};

TEST_F(CargoWords_10080, TheMusicIsLowerOnceCarsHaveLanded) {
  Wish("bonus 1");
  game.Tap("ButtonSpin");
  AdvanceUntil([] { return AudioKit::MusicName() == "th10080_respingame_bgm"; });
  const AudioSource& music = *AudioKit::MusicPlayer();
  const float usual = music.volume;
  AdvanceUntil([this] { return game.Sees("TextBonusSpins") && game.Text("TextBonusSpins").starts_with("3"); });
  EXPECT_FLOAT_EQ(music.volume, 0.6F * usual);
}

TEST_F(CargoWords_10080, EachBlockSaysWhatItsTrainHasBrought) {
  Wish("bonus 4");
  game.Tap("ButtonSpin");
  AdvanceUntil("TextBonusSpins");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto own = OwnMessage<Slot2::TZizovozaRarerBonusGame>(bonus);
  const std::vector<CarBlock> blocks = BlocksOf(GridsOf(own->themeRespin).back());
  std::vector<int> kinds;
  for (const auto& train : own->trainInfo) kinds.push_back(train->type);
  const std::vector<int> trains = TrainsFor(blocks, kinds);
  JackpotWins wins(bonus->jpWin);
  const auto unload = [&](int load) {
    return JackpotOf(load) < 0 ? bonus->bet * load / 10 : *wins.Next(JackpotOf(load))->jpWin;
  };
  Words upper, lower;  // the server lists the seven columns of the upper board first
  for (const bool isLower : {true, false})
    for (std::size_t i = 0; i < blocks.size(); ++i) {
      if ((blocks[i].at.x >= 7) != isLower) continue;
      std::int64_t coins = bonus->bet * blocks[i].Bets();
      std::string cars;
      if (trains[i] >= 0) {
        const auto& loads = own->trainInfo[std::size_t(trains[i])]->rewardList;
        for (const int load : loads) coins += unload(load);
        cars = "\n" + std::to_string(loads.size()) + " CARS";
      }
      (isLower ? lower : upper).insert(Coins::TransSymbolValue(coins, 3) + cars);
    }
  TextSteps told;
  Words onUpper, onLower;
  AdvanceUntil(
      [&] {
        if (game.Sees("TextBonusSpins")) Add(told, game.Text("TextBonusSpins"));
        if (Words words = On("Board6"); !words.empty()) onUpper = std::move(words);
        if (Words words = On("Board5"); !words.empty()) onLower = std::move(words);
        return IsIdle();
      },
      600);
  EXPECT_EQ(onUpper, upper);
  EXPECT_EQ(onLower, lower);
  EXPECT_EQ(told, (TextSteps{"A SECOND BOARD!", "TWO MORE COLUMNS!", "5 SPINS LEFT", "4 SPINS LEFT", "3 SPINS LEFT",
                             "2 SPINS LEFT", "1 SPIN LEFT", "LAST SPIN"}));
}

TEST_F(CargoWords_10080, TheChoiceNamesItsGamesAndIsASuperChoiceWithAllLamps) {
  TriggerEvents("levels 30\n");  // unlocks higher bets, as lamps are locked at low bets
  PlayTurn("nothing");
  System<IBetSystem>()->SetCurBet(System<IBetSystem>()->GetMaxBet(), false);
  for (const bool isSuper : {false, true}) {
    SCOPED_TRACE(isSuper);
    PlayTurn(isSuper ? "lamps 6" : "lamps 2");
    Wish("pick");
    game.Tap("ButtonSpin");
    // Number of scatters in front of the reels, where they are shown if they win.
    std::ptrdiff_t forward = 0;
    game.Until(
        [&] {
          forward = std::max(forward,
                             std::ssize(SlotGame::instance->LineAnim()->Layer(UILineAnimType::SymbolAfter2).allSymbol));
          return game.Sees("UIPickDialog_10080/freeButton");
        },
        60);
    std::ptrdiff_t scatters = 0;
    for (const auto& reel : Model<ISlotGameModel>()->MainGame->wheel->reels)
      scatters += std::ranges::count(reel->symbols, kScatter);
    EXPECT_EQ(forward, scatters);
    const std::string promised = game.Text("FreeName");
    EXPECT_EQ(game.Sees("superNode"), isSuper);
    EXPECT_EQ(game.Sees("normalNode"), !isSuper);
    game.Tap("UIPickDialog_10080/freeButton");
    game.Until([] { return Model<ISlotGameModel>()->HasFreeGame && !Model<ISlotGameModel>()->HasPickGame; }, 60);
    EXPECT_EQ(promised, std::to_string(*Model<ISlotGameModel>()->FreeGame->totalFreeSpins) + " FREE\nGAMES");
    FinishTurn(false);
  }
}

TEST_F(CargoWords_10080, ATrainWaitsAboveTheOnlyBoard) {
  for (const char* const time : {"first", "next"}) {
    SCOPED_TRACE(time);
    Wish("bonus 1");
    game.Tap("ButtonSpin");
    AdvanceUntil("TextBonusSpins");
    EXPECT_TRUE(game.Sees("LoopTrain"));
    AdvanceUntil([&] { return !game.Sees("TextBonusSpins"); });
    AdvanceUntil([&] { return !game.Sees("LoopTrain"); }, 30);
    FinishTurn(false);
  }
}

TEST_F(CargoWords_10080, ATrainIsCalledAndUnloadsCarByCar) {
  Wish("full");  // a bonus with a single block, which covers the whole board
  ScreenLog story{"CallTrain", "TextBonusSpins", "Worth"};
  game.Tap("ButtonSpin");
  AdvanceUntil("TextBonusSpins");
  const auto bonus = Model<ISlotGameModel>()->BonusGame;
  const auto train = OwnMessage<Slot2::TZizovozaRarerBonusGame>(bonus)->trainInfo.front();
  std::string told =
      "- | - | -\n"
      "- | 5 SPINS LEFT | -\n"
      "- | 4 SPINS LEFT | -\n"
      "- | - | -\n"
      "CALL THE TRAINS | - | -\n"
      "- | - | -\n";
  std::int64_t coins = 0;
  auto win = bonus->jpWin.begin();
  for (const int load : train->rewardList) {
    coins += JackpotOf(load) < 0 ? bonus->bet * load / 10 : *(*win++)->jpWin;
    told += "- | - | " + Coins::TransSymbolValue(coins, 3) + "\n";
  }
  EXPECT_GT(train->rewardList.size(), 3U);
  told += std::to_string(train->rewardList.size()) + " CARS\n";
  FinishTurn(false);
  game.Wait(1);
  EXPECT_EQ(story.ReadNew(), told + "- | - | -\n");
}
