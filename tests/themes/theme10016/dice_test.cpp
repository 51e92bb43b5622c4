// Respins in which a full board wins GRAND, and a board game that all players at the machine play together.

#include "api/slot.h"
#include "engine/input.h"
#include "engine/ui.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"
#include "heard.h"
#include "machine_fixture.h"
#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/hold_spins.h"
#include "rules/theme10016/dice_board.h"
#include "shown.h"
#include "slot/board/line_anim.h"
#include "slot/board/slot_game.h"
#include "slot/events/table.h"
#include "slot/machine/boards.h"
#include "slot/machine/machine_view.h"

struct DiceRespins_10016 : MachineFixture {
  std::string first;  // the first jackpot that was shown
  std::string after;  // the music after a jackpot's dialog
  bool isTold = false;

  DiceRespins_10016() : MachineFixture("1016") {}
  void Watch() override {
    const bool wasTold = std::exchange(isTold, game.Sees("UIJPDialog_10016/Title"));
    if (first.empty() && isTold) first = game.Text("UIJPDialog_10016/Title");
    if (wasTold && !isTold) after = AudioKit::MusicName();
  }
};

TEST_F(DiceRespins_10016, GrandNeedsAFullBoard) {
  // The respins start with five of 20 cells filled. `open`: number of empty cells at the end.
  for (const auto& [wish, open] : {std::pair("respin 14", 1), std::pair("respin 15", 0)}) {
    SCOPED_TRACE(wish);
    first.clear();
    PlayTurn(wish);
    game.Wait(3);
    const auto own = OwnMessage<Slot2::TRichManBonusGame>(Model<ISlotGameModel>()->BonusGame);
    ASSERT_EQ(EmptyCells(GridsOf(own->themeReSpin).back()), open);
    EXPECT_EQ(first == "GRAND JACKPOT", open == 0) << first;
  }
  EXPECT_EQ(after, "th10016_respin");
}

struct DiceReels_10016 : MachineFixture {
  int covered = 0;  // the largest number of cells that a symbol covers

  DiceReels_10016() : MachineFixture("1016") {}
  void Watch() override {
    const SlotGame& board = *SlotGame::instance;
    for (const auto& [at, symbol] : board.LineAnim()->Layer(UILineAnimType::SymbolAfter3).allSymbol) {
      int under = 0;
      for (const Ref<UISGReel>& reel : board.Reels)
        for (int row = 0; symbol && symbol->Active() && row < board.RowCount; ++row) {
          const Vec3 cell = reel->GetCellPos(row);
          under += symbol->WorldRect().Contains({cell.x, cell.y});
        }
      covered = std::max(covered, under);
    }
  }
};

TEST_F(DiceReels_10016, AlikeReelsBecomeOnePicture) {
  for (const int reels : {3, 5}) {
    covered = 0;
    PlayTurn("merge " + std::to_string(reels) + " 1");
    EXPECT_EQ(covered, reels * SlotGame::instance->RowCount);
  }
}

struct DiceTownGame_10016 : MachineFixture {
  // The board game after a turn.
  struct Turn {
    std::string round, roll;  // texts like "ROUND 1 OF 3" and "RED 3 5"
    int square = -1;          // the square that the team has reached
    std::string town;         // what is on each square, such as "r1" for a red house of level 1
    bool hasCard = false;     // true: the team has drawn a card in this turn
    bool operator==(const Turn&) const = default;
    friend void PrintTo(const Turn& turn, std::ostream* out) {
      *out << turn.round << ", " << turn.roll << ", at " << turn.square << (turn.hasCard ? ", card" : "") << turn.town;
    }
  };
  std::vector<Turn> turns;
  std::map<std::string, int> times;  // each team's multiplier
  std::set<std::string> paid;        // multipliers at the end of the game: "X450"
  std::string begins;                // a text like "RED BEGINS"
  std::set<std::string> badges;      // multipliers on squares: "X50"
  msg::Sub<Slot2::TRichManCbPlay> told;
  ExpectSounds sounds;

  DiceTownGame_10016() : MachineFixture("1016") {
    GameApp::Interface().RegisterEvent<PlayerPickEvent>(*UIKit::Root().node, [this](const PlayerPickEvent& event) {
      if (event.pickResult && event.pickResult->cbResult)
        told = msg::Parse<Slot2::TRichManCbPlay>(std::string_view(*event.pickResult->cbResult->cbPlays));
    });
  }

  static std::string TownOn(const Node& page) {
    std::string town;
    for (int i = 0; i < DiceBoard::kSquares; ++i) {
      const Node& square = *page.FindDeep("Square" + std::to_string(i));
      const Color tile = square.FindDeep("Tile")->Get<Image>()->color;
      constexpr float kMinDifference = 0.3F;
      std::string picture = Shown::Picture(square, "Picture");
      if (const auto houses = picture.find("houses"); houses != picture.npos) {
        const std::string owner = tile.r > tile.b + kMinDifference ? "r" : tile.b > tile.r + kMinDifference ? "b" : "?";
        picture = owner + (picture.ends_with("houses") ? "1" : picture.substr(picture.size() - 1));
      }
      town += " " + (picture.empty() ? "." : picture);
    }
    return town;
  }
  static int SquareOf(const Node& page, const Node& car) {
    int nearest = 0;
    const auto way = [&](int i) {
      return (page.FindDeep("Square" + std::to_string(i))->Position() - car.Position()).Length();
    };
    for (int i = 1; i < DiceBoard::kSquares; ++i)
      if (way(i) < way(nearest)) nearest = i;
    return nearest;
  }
  void Read(const Node& page) {
    const std::string words = Shown::Words(page, "Message"), team = words.substr(0, words.find_first_of(" \n'"));
    if (words.ends_with(" BEGINS")) begins = words;
    for (const Text* const text : page.GetAllBelow<Text>())
      if (text->node->name.starts_with("pbBadge") && text->GetText().starts_with('X')) badges.insert(text->GetText());
    if (words.ends_with(" ROLLS") && last_ != words) turns.push_back({.roll = team});
    // The multipliers count up while the message is shown.
    if (last_ != words && !times.empty())
      EXPECT_EQ(Shown::Words(page, "Times0") + Shown::Words(page, "Times1"),
                "X" + std::to_string(times["RED"]) + "X" + std::to_string(times["BLUE"]))
          << last_;
    if (const auto gains = words.find("\n+"); last_ != words && gains != words.npos)
      times[team] += std::atoi(&words[gains + 2]);
    last_ = words;
    isOver_ = isOver_ || words.find("HOTEL") != words.npos;
    if (isOver_) EXPECT_FALSE(Shown::Is(page, "Dice")) << words;
    if (turns.empty() || words.starts_with("ROUND ") || isOver_) return;
    Turn& turn = turns.back();
    const std::string roller = turn.roll.substr(0, turn.roll.find(' '));
    turn = {.round = Shown::Words(page, "TextRound"),
            .roll = roller + " " + Shown::Words(page, "Die0") + " " + Shown::Words(page, "Die1"),
            .square = SquareOf(page, *page.FindDeep(roller == "RED" ? "Car0" : "Car1")),
            .town = TownOn(page),
            .hasCard = turn.hasCard || Shown::Is(page, "Card")};
  }
  void Watch() override {
    for (const char* const button : {"redBtn", "OkBtn", "UICbCollect_10016/ButtonCollect"})
      if (game.frames % 60 == 0 && game.Sees(button))
        return game.TapAt(Input::WorldToScreen(game.Find(button).WorldRect().Center()));
    if (game.Sees("UICbMain_10016/Message")) Read(game.Find("UICbMain_10016"));
    if (!game.Sees("UICbEnd_10016")) return;
    for (const Text* const text : game.Find("UICbEnd_10016").GetAllBelow<Text>()) {
      const std::string& words = text->GetText();  // a text like "30M X 450"
      if (const auto at = words.find(" X "); at != words.npos && std::isdigit(words.back()))
        paid.insert("X" + words.substr(at + 3));
    }
  }

 private:
  std::string last_;
  bool isOver_ = false;  // true: the last turn is over
};

TEST_F(DiceTownGame_10016, EachTurnChangesTheTownAndItsTeamsMultiplier) {
  using namespace DiceBoard;
  Wish("tickets 10 10 10");
  game.Tap("ButtonSpin");
  AdvanceUntil([&] { return Watch(), !paid.empty(); });

  std::vector<Turn> expected;
  const bool redBegins = told->redBeginDicePoint > told->blueBeginDicePoint;
  EXPECT_EQ(begins, redBegins ? "RED BEGINS" : "BLUE BEGINS");
  for (std::size_t i = 0; i < told->totalBuildList.size(); ++i) {
    const bool isRed = (i % kTeams == 0) == redBegins;
    const auto& dice = *(isRed ? told->redDiceList : told->blueDiceList).at(i / kTeams);
    const int square = (isRed ? told->redPosList : told->bluePosList).at(i / kTeams);
    std::string town;
    for (const int code : told->totalBuildList[i]->symbols)
      town += i == 0 && town.empty() ? " start"  // in the first turn, this square still shows the start
              : code == kPlot        ? " ."
              : code == kCardSquare  ? " chance"
              : code == kCoinSquare  ? " coin"
                                     : (OwnerOf(code) == Red ? " r" : " b") + std::to_string(LevelOf(code));
    expected.push_back(
        {.round =
             "ROUND " + std::to_string(i / kTeams + 1) + " OF " + std::to_string(told->totalBuildList.size() / kTeams),
         .roll = std::string(isRed ? "RED " : "BLUE ") + std::to_string(dice.x) + " " + std::to_string(dice.y),
         .square = square,
         .town = town,
         .hasCard = told->totalBuildList[i]->symbols.at(std::size_t(square)) == kCardSquare});
  }
  EXPECT_EQ(turns, expected);
  std::set<std::string> gains;
  Town town = FirstTown();
  for (std::size_t i = 0; i < told->totalBuildList.size(); ++i) {
    const Turn& seen = expected[i];
    const Town after(told->totalBuildList[i]->symbols.begin(), told->totalBuildList[i]->symbols.end());
    // ignores squares with a coin, whose gain is random
    if (!seen.hasCard && after[std::size_t(seen.square)] != kCoinSquare)
      for (const Gain& gain :
           GainsOf(town, {.team = seen.roll.starts_with("RED") ? Red : Blue, .square = seen.square, .after = after}))
        if (gain.times > 0) gains.insert("X" + std::to_string(gain.times));
    town = after;
  }
  for (const std::string& gain : gains) EXPECT_TRUE(badges.contains(gain)) << gain;
  EXPECT_EQ(times["RED"], told->redPersonMulti.front());
  sounds.Expect("th10016_", {"coin_appear", "question_mark", "select_first", "first_confirm", "dice_hit", "dice_round",
                             "dice_number", "select_pig", "pig_move", "round_appear", "fix_road", "wins_add",
                             "reward_payout", "bonus_completed"});
  sounds.Expect({"Bonus Completed", "Jackpot Payout for Red Team", "Jackpot Payout for Blue Team"});
  if (!told->coinCardResult.empty()) sounds.Expect({"th10016_coin_wins", "Coin Bonus"});
  if (!told->redChanceResult.empty() || !told->blueChanceResult.empty())
    sounds.Expect({"th10016_reward_question", "th10016_card_get", "th10016_dice_light", "Chance Card"});
  EXPECT_EQ(times["BLUE"], told->bluePersonMulti.front());
  EXPECT_EQ(paid, (std::set{"X" + std::to_string(times["RED"]), "X" + std::to_string(times["BLUE"])}));
  FinishTurn(false);
}
