#include "rules/stamps.h"
#include "api/bets.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/slot.h"
#include "api/stamp.h"
#include "api/user.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/time.h"
#include "features/road/messages.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_system.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"

namespace {

TEST(StampRules, CountSpinsOfTheShinySlot) {
  constexpr int kFirst[] = {1, 1, 2, 2, 3}, kGoals[] = {5, 9, 13}, kSpins[] = {3, 5, 8};
  const struct {
    int copies, stars, spins;
  } cases[] = {{1, 3, 2}, {1, 5, 3}, {2, 5, 7}, {1, 6, 0}, {1, 0, 0}};
  for (const auto& c : cases) EXPECT_EQ(StampRules::SpinsFor(c.copies, c.stars, kFirst, 7), c.spins) << c.stars;
  EXPECT_EQ(StampRules::SpinsForGoals(4, 5, kGoals, kSpins), 3);
  EXPECT_EQ(StampRules::SpinsForGoals(5, 8, kGoals, kSpins), 0);
  EXPECT_EQ(StampRules::SpinsForGoals(4, 13, kGoals, kSpins), 16) << "several at once";
}

TEST(StampRules, ProposeTheStampsThatAreWorthLeast) {
  struct Row {
    int stars, copies, given = 0;
  };
  struct Case {
    int stars;
    std::vector<Row> rows;
    std::vector<int> given;
  };
  for (Case c : {Case{10, {{3, 1}, {3, 1}, {5, 1}}, {1, 1, 1}},
                 {10, {{4, 4}}, {3}},
                 {4, {{1, 2}, {2, 5}, {3, 5}}, {2, 1, 0}},
                 {0, {{1, 2}}, {0}},
                 {10, {{3, 5}, {4, 2, 2}}, {1, 2}}}) {  // the player has chosen both copies of the second stamp
    StampRules::Cover(c.stars, c.rows);
    std::vector<int> given;
    for (const Row& row : c.rows) given.push_back(row.given);
    EXPECT_EQ(given, c.given) << c.stars;
  }
  constexpr int kGoals[] = {5, 10, 20, 40};
  EXPECT_FLOAT_EQ(StampRules::PartOf(15, kGoals), 0.625F);
  EXPECT_FLOAT_EQ(StampRules::PartOf(40, kGoals), 1);
}

struct Stamps : GameFixture {
  ExpectSounds sounds;
  Stamps() {
    Player::newcomer.level = 20;
    Player::newcomer.coins = 10'000'000;
    game.balance.isExact = game.numbers.countsCoins = true;
  }
  void LogIn(const std::string& events) {
    GameFixture::LogIn(events);
    game.Until("Stamp/BtnItem", 60);
    game.Wait(1);
  }
  static std::string Ordinal(int season) {
    constexpr const char* kOrdinals[] = {"1ST", "2ND", "3RD", "4TH", "5TH"};
    return kOrdinals[season - 1];
  }
  // Gives the player an album in each of `seasons` seasons. Then logs in during the next season, and opens a magic
  // stamp.
  void OpenMagicStampAfter(int seasons) {
    constexpr std::int64_t kFebruary2026 = 1'770'000'000'000;
    Time::SetWallMillis(kFebruary2026);
    std::string events;
    for (int i = 0; i < seasons; ++i) events += "double stamps 2\nstamp season\n";
    LogIn(events + "magic stamp 1\n");
    game.Tap("Stamp/BtnItem");
    game.Until("UIStampMagicSelectDialog");
    game.Wait(0.5);
  }
  std::string AlbumTabs() {
    std::string tabs;
    for (int season = 1; season <= 5; ++season)
      if (const std::string tab = "nStampLabel/Season" + std::to_string(season); game.Sees(tab))
        tabs += ReplaceAll(game.Text(tab + "/Txt"), "\n", " ") + ", ";
    return tabs;
  }
  static int Owned() {
    return GameApp::Interface().GetModel<IGoodsModel>()->GetUserStampCount(
        GameApp::Interface().GetModel<IStampModel>()->CurSeason());
  }
};

TEST_F(Stamps, AStampWonByASpinFillsABookThatPays) {
  EnterAMachine("stamp book 0\nstamp spin 8 9 9\n");
  const std::int64_t before = Coins() - GameApp::Interface().GetSystem<IBetSystem>()->GetCurBet();
  game.Tap("ButtonSpin");
  game.Until("UIStampCollectAward", 30);
  game.Wait(0.7);
  Changes show(game, "UIStampCollectAward");
  game.Wait(1.5);
  EXPECT_EQ(show.ReadNew(), "NoMaskEffect: there, NEW\n");
  game.Until("CompleteAward", 30);
  EXPECT_EQ(Owned(), 9);
  game.Wait(0.5);
  EXPECT_EQ(show.ReadNew(),
            "title: gone\n"
            "Root: gone\n"
            "CompleteAward: there, BOOK COMPLETE 9/9 All nine stamps! The book pays 500,000,000 COLLECT\n");
  game.Tap("CompleteAward/Btn");
  game.Gone("UIStampCollectAward");
  game.Wait(3);
  EXPECT_EQ(Coins(), before + 500'000);
  sounds.Expect({"stamps_expand", "stamps_fly", "stamps_hit"});
}

TEST_F(Stamps, StampsOfASpinUnseenAtLogoutAreShownAtTheNextLogin) {
  EnterAMachine("stamp spin 8 9\n");
  game.Tap("ButtonSpin");
  game.Wait(1);
  LogOut();
  game.Tap("BtnLater");
  game.Until("UIAward", 60);
  game.Expect("UIAward/Title", "NEW STAMPS");
  CollectAward();
  game.Until("UIStampCollectAward");
  game.Gone("UIStampCollectAward", 30);
}

// The player comes back after five seasons, when the stamps' album is no longer shown.
TEST_F(Stamps, UnseenStampsOfAnOldAlbumOpenNoEmptyPage) {
  EnterAMachine("stamp spin 8 9\n");
  game.Tap("ButtonSpin");
  game.Wait(1);
  LogOut();
  std::string events;
  for (int season = 0; season < 5; ++season) events += "stamp season\n";
  TriggerEvents(events);
  game.Tap("BtnLater");
  game.Until("Stamp/BtnItem", 60);
  game.Wait(10);
  EXPECT_FALSE(game.Sees("UIAward"));
}

TEST_F(Stamps, TwoPacksThatFillBooksBothTellTheirPrize) {
  EnterAMachine("stamp book 0\nstamp spin 8\n");
  game.Tap("ButtonSpin");
  game.Until("UIStampCollectAward", 30);
  auto& books = StampModel::Instance().FullBooks();
  ASSERT_EQ(books.size(), 1U);
  books.push_back(msg::Clone(*books.front()));
  books.back()->albumList = {1};
  // The server has paid 500,000 coins for both.
  books.front()->coins = {300'000};
  books.back()->coins = {200'000};
  std::vector<std::string> told;
  for (int book = 0; book < 2; ++book) {
    game.Until("CompleteAward/Btn", 30);
    told.push_back(game.Tree("CompleteAward"));
    game.Tap("CompleteAward/Btn");
    game.Wait(3);
  }
  EXPECT_NE(told[0], told[1]);
  game.Gone("UIStampCollectAward");
}

// A spin fills a book of stamps, and the player leaves. The book's prize is paid in the lobby, and the next player must
// not see the prize.
TEST_F(Stamps, ABookFilledByAnAbandonedSpinPaysInTheLobby) {
  EnterAMachine("stamp book 0\nstamp spin 8\n");
  game.Tap("ButtonSpin");
  game.Tap("BtnMenu");
  game.Tap("UITop_Menu/Exit");
  game.Until("CompleteAward", 60);
  SetGuest("777");
  LogOut();
  TriggerEvents("knows the game\nsigned 2 1 0\n");
  game.Tap("BtnLater");
  game.Until("Stamp/BtnItem", 60);
  EXPECT_FALSE(GameApp::Interface().GetModel<IStampModel>()->AlbumCollect());
}

TEST_F(Stamps, ThePageHasItsOwnMusicAndTheMachinesMusicReturnsNoLouder) {
  Player::newcomer.level = 60;
  EnterAMachine("");
  SpinOnce(game, 0.5);
  const std::string machine = AudioKit::MusicName();
  const float volume = AudioKit::MusicPlayer()->volume;
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStamp);
  game.Wait(1);
  EXPECT_NE(AudioKit::MusicName(), machine);
  LayerManager::FindPanel("UIStamp")->CloseSelf();
  game.Wait(1);
  EXPECT_EQ(AudioKit::MusicName(), machine);
  EXPECT_EQ(AudioKit::MusicPlayer()->volume, volume);

  for (const int page : {Define::C_Layer::LayerID::UILoungeMain, Define::C_Layer::LayerID::UIStamp})
    LayerManager::OpenPanel(page);
  game.Wait(1);
  LogOut();
  EXPECT_EQ(AudioKit::MusicName(), "") << "the login has none";
}

TEST_F(Stamps, EachStampIsInItsBook) {
  LogIn("stamp book 10\n");
  game.Tap("Stamp/BtnItem");
  game.Until("UIStamp");
  game.Expect("ProgressText", "8/189");
  game.Tap("BtnAlbum");
  game.Until("UIStampAlbum");
  game.Wait(0.5);
  game.Drag("Book2", {-300, 0});
  game.Wait(0.5);
  game.Expect("Book11/Num", "8/9");
  game.Tap("Book11/BtnItem");
  game.Until("UIStampBook");
  game.Wait(0.5);
  game.Expect("Missing", "1 STAMP TO GO");
  game.Tap("UIStampBook/Back");
  game.Gone("UIStampBook");
  game.Tap("UIStampAlbum/BtnClose");
  game.Gone("UIStamp");
}

// The close button of a past album leads back to the list of seasons.
TEST_F(Stamps, OldAlbumsCanBeSeenAgain) {
  LogIn("stamp album\nstamp season\n");
  const int season = GameApp::Interface().GetModel<IStampModel>()->CurSeason();
  const auto openOldAlbum = [&] {
    game.Tap("Stamp/BtnItem");
    game.Until("UIStamp");
    game.Wait(1);
    Changes page(game, "UIStamp");
    game.Tap("UIStamp/Menu");
    game.Tap("Collection");
    game.Wait(1);
    game.Tap("Season" + std::to_string(season > 1 ? season - 1 : 4));
    game.Gone("UIStamp/lTime");
    game.Wait(1);
    EXPECT_EQ(page.ReadNew(), FormatText("lTime: gone\n"
                                         "nDown: gone\n"
                                         "nRound: gone\n"
                                         "Menu: gone\n"
                                         "Progress: 0% -> 99%\n"
                                         "ProgressText: 0/189 -> 188/189\n"
                                         "Des: COMPLETE THE {0} ALBUM TO WIN -> COMPLETE THE {1} ALBUM TO WIN\n",
                                         Ordinal(season), Ordinal(season > 1 ? season - 1 : 4)));
  };
  openOldAlbum();
  game.Tap("UIStamp/BtnAlbum");
  game.Until("UIStampAlbum");
  game.Wait(1);
  game.Tap("UIStampAlbum/Tab2");
  game.Wait(0.5);
  game.Tap("Book21/BtnItem");
  game.Until("UIStampBook");
  game.Wait(1);
  EXPECT_EQ(game.Text("UIStampBook/Number"), "21/21");
  EXPECT_FALSE(game.Find("UIStampBook/Right").Get<Button>()->Usable());
  EXPECT_EQ(game.Text("Missing"), "1 STAMP TO GO");
  for (int stamp = 1; stamp <= 9; ++stamp)
    EXPECT_EQ(game.Sees("UIStampBook/Stamp" + std::to_string(stamp) + "/AliveContent"), stamp != 8) << stamp;
  game.Tap("UIStampBook/Back");
  game.Gone("UIStampBook");
  game.Tap("UIStampAlbum/BtnClose");
  game.Gone("UIStamp");

  openOldAlbum();
  UIKit::ClosePanel("UIStampCollection");
  game.Wait(1);
  game.Tap("UIStamp/BtnClose");
  game.Gone("UIStamp");

  openOldAlbum();
  game.Tap("UIStamp/BtnClose");
  game.Wait(1);
  game.Tap("UIStampCollection/BtnClose");
  game.Until("UIStamp/lTime");
  EXPECT_EQ(game.Text("ProgressText"), "0/189");
  EXPECT_TRUE(game.Sees("UIStamp/Menu"));
}

// The star house takes duplicates from the albums of all seasons.
TEST_F(Stamps, DuplicatesOfAllSeasonsAreTradedForCoins) {
  LogIn("double stamps 3\nstamp season\nstamp season\nstamp season\n");
  constexpr int kSeasons = 4;
  // The number of the season three seasons ago. Numbers go from 1 to 4, so the next season has the same one.
  const int season = GameApp::Interface().GetModel<IStampModel>()->CurSeason() % kSeasons + 1;
  const std::int64_t before = Coins();
  game.Tap("Stamp/BtnItem");
  game.Tap("BtnStarHouse");
  game.Until("UIStampShop");
  game.Wait(0.5);
  game.Expect("Stars/StarTxt", "288");
  game.Tap("Ware2/AliveBtn");
  game.Until("UIStampExChangeDialog");
  game.Wait(0.5);
  game.Expect("FillTxt", "41/40");
  game.Tap("UIStampExChangeDialog/Alive");
  CollectAward();
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 2'000'000);
  game.Expect("Stars/StarTxt", "247");
  EXPECT_EQ(GameApp::Interface().GetModel<IGoodsModel>()->GetUserStampCount(season), 27) << "one of each stays";
  game.Tap("Ware5/AliveBtn");
  game.Until("UIStampExChangeDialog");
  game.Wait(0.5);
  game.Tap("UIStampExChangeDialog/Alive");
  game.Until("UIStampMagicSelectDialog");  // the trade has brought a magic stamp, and its panel opens at once
}

TEST_F(Stamps, MagicStampsFillAllAlbumsOfTheYear) {
  OpenMagicStampAfter(3);
  EXPECT_EQ(AlbumTabs(), "2026 1ST, 2026 2ND, 2026 3RD, 2026 4TH, ");
  game.Tap("UIStampMagicSelectDialog/Stamp1/Content");
  Changes dialog(game, "UIStampMagicSelectDialog");
  game.Tap("nStampLabel/Season2");
  game.Wait(0.5);
  EXPECT_THAT(dialog.ReadNew(), testing::HasSubstr("Alive: usable -> off\n"))
      << "the chosen stamp is in the other album";
}

TEST_F(Stamps, MagicStampsDoNotFillLastYearsAlbums) {
  OpenMagicStampAfter(4);
  EXPECT_EQ(AlbumTabs(), "2027 1ST, ");
}

TEST_F(Stamps, ANewSeasonReplacesTheOpenAlbum) {
  constexpr std::int64_t kNewYear = 1'798'761'600'000, kBefore = 30'000;
  Time::SetWallMillis(kNewYear - kBefore);
  LogIn("age 100\n");
  constexpr std::int64_t kAlbumGuide = std::int64_t(1) << 25;
  auto& seen = GameApp::Interface().GetModel<IPlatModel>()->Section<PlatEvent::UserIndepInfo>()->clientSt;
  seen = seen | kAlbumGuide;  // marks the album's guide as seen, until the next season's data replace this value
  const int season = GameApp::Interface().GetModel<IStampModel>()->CurSeason();
  game.Tap("Stamp/BtnItem");
  game.Until("UIStamp/Des");
  EXPECT_EQ(game.Text("UIStamp/Des"), "COMPLETE THE " + Ordinal(season) + " ALBUM TO WIN");
  game.Tap("BtnAlbum");
  game.Tap("Book2/BtnItem");
  game.Until("UIStampBook");
  game.Gone("UIStampBook", 40);
  EXPECT_FALSE(game.Sees("UIStampAlbum"));
  EXPECT_EQ(game.Text("UIStamp/Des"), "COMPLETE THE " + Ordinal(season % 4 + 1) + " ALBUM TO WIN");
  EXPECT_EQ(game.Text("UIStamp/lTime"), "2027/01/01 - 2027/03/31");
  game.Until("UIStampGuide1");
}

// Players who had an album last season see an announcement of the new one, and then a guide to what has changed.
TEST_F(Stamps, ANewSeasonIsAnnounced) {
  AllowOffers({50});
  constexpr std::int64_t kSixthOfJanuary = 1'799'193'600'000;
  Time::SetWallMillis(kSixthOfJanuary);
  Changes news(game, "UIStampTip");
  LogIn("age 100\n");
  game.Until("UIStampTip");
  game.Wait(1);
  EXPECT_EQ(news.ReadNew(),
            "UIStampTip: there, A NEW ALBUM A new season has begun: 189 new stamps wait for you. SHOW ME\n");
  game.Tap("UIStampTip/BtnCollect");
  for (const char* const guide : {"UIStampGuide1", "UIStampGuide2", "UIStampGuide3"}) {
    game.Until(guide);
    game.Wait(0.7);
    game.Tap(std::string(guide) + "/Button");
  }
  game.Until("UIStampCollection");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIStampTip"));
  game.Tap("UIStampCollection/BtnClose");
  game.Gone("UIStampCollection");
  game.Tap("UIStamp/BtnClose");
  game.Gone("UIStamp");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIStampTip"));
}

TEST_F(Stamps, AMagicStampFillsTheAlbumWhichThenRestarts) {
  LogIn("double stamps 1\nstamp album\nmagic stamp 1\n");
  const std::int64_t before = Coins();
  game.Tap("Stamp/BtnItem");
  game.Until("UIStampMagicSelectDialog");
  game.Wait(0.5);
  Changes page(game, "UIStamp");
  game.Tap("UIStampMagicSelectDialog/Stamp8/Content");
  game.Tap("UIStampMagicSelectDialog/Alive");
  game.Until("UIStampMagicExchangeDialog");
  game.Wait(0.5);
  game.Tap("TradeBtn");
  for (const char* const card : {"CompleteAward", "SeasonFinishAward"}) {
    game.Until(card);
    game.Wait(0.5);
    game.Tap(std::string(card) + "/Btn");
    game.Gone(card);
  }
  game.Gone("UIStampCollectAward");
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 2'500'000 + 50'000'000);
  EXPECT_EQ(page.ReadNew(),
            "Des: gone\n"
            "nUnFinish: gone\n"
            "Magic: gone\n"
            "Progress: 99% -> 100%\n"
            "ProgressText: 188/189 -> 189/189\n"
            "nFinish: there\n"
            "nNextRound: there, NEXT ROUND Starts in \n");
  EXPECT_THAT(game.Text("lNextTime"), testing::StartsWith("Starts in 23:59:"));
  game.Tap("BtnNextRound");
  game.Until("UIStampRoundFull");
  game.Wait(0.5);
  game.Tap("UIStampRoundFull/BtnClose");
  game.Gone("UIStampRoundFull");
  game.Tap("BtnNextRound");
  game.Until("UIStampRoundFull");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UIStampRoundFull/ContentValue"), "4.8B");
  const std::int64_t then = Coins();
  game.Tap("UIStampRoundFull/BtnCollect");
  game.Gone("UIStampRoundFull");
  CollectAward();
  EXPECT_EQ(Coins(), then + 4'800'000) << "96 stars in doubles";
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(), FormatText("nFinish: gone\n"
                                       "nNextRound: gone\n"
                                       "Progress: 100% -> 0%\n"
                                       "ProgressText: 189/189 -> 0/189\n"
                                       "Des: there, COMPLETE THE {0} ALBUM TO WIN\n"
                                       "nUnFinish: there\n"
                                       "AwardTxt: 50,000,000,000 -> 80,000,000,000\n"
                                       "lRound: ROUND 1 -> ROUND 2\n",
                                       Ordinal(GameApp::Interface().GetModel<IStampModel>()->CurSeason())));
  game.Tap("BtnShowRound");
  game.Wait(0.5);
  EXPECT_TRUE(game.Sees("nRound0/Gou"));
  EXPECT_TRUE(game.Sees("nRound1/nEffect"));
  EXPECT_FALSE(game.Sees("nRound1/Gou"));
  EXPECT_TRUE(game.Sees("nRound2/Suo"));
}

TEST_F(Stamps, StampsAreExplainedToNewPlayers) {
  Player::newcomer.pbStatus |= 1;  // switches the guides for new players on
  LogIn("double stamps 0\nstamps 30 31\n");
  Changes show(game, "UIStampCollectAward");
  StampModel::Instance().StampGuide = 1;
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStampBook);
  for (const char* const words : {"Nine stamps make a book. Win them with spins and packs.",
                                  "A full book pays coins, and the full album a fortune."}) {
    game.Until("UIStampBookGuide");
    game.Wait(0.7);
    EXPECT_TRUE(game.Sees("UIStampBook"));
    EXPECT_EQ(game.Text("UIStampBookGuide/Words"), words);
    game.Tap("UIStampBookGuide/Button");
  }
  game.Until("UIStampBagGuide");
  game.Wait(0.7);
  EXPECT_EQ(game.Text("UIStampBagGuide/Words"), "Your first stamps! Each has its place in your album.");
  EXPECT_FALSE(game.Sees("UIStampBook"));
  EXPECT_EQ(show.ReadNew(), "UIStampCollectAward: there, YOUR STAMPS COMMON ROYAL DREAM\n");
  game.Tap("UIStampBagGuide/Button");
  game.Until("UIStampCollectAward/btn");
  game.Wait(0.5);
  EXPECT_EQ(game.Find("UIStampCollectAward/List").ChildCount(), 27);
  game.Tap("UIStampCollectAward/btn");
  game.Gone("UIStampCollectAward");
  game.Wait(1);
  game.Tap("Stamp/BtnItem");
  game.Tap("BtnStarHouse");
  game.Tap("Ware0/AliveBtn");
  game.Until("UIStampCollectAward/NoMaskEffect");
  game.Gone("UIStampCollectAward");
}

TEST_F(Stamps, TheRoadsGiftIsAMagicStamp) {
  constexpr int kGift = 12;
  Player::newcomer.level = 16;
  EnterAMachine("");
  ReqCollectNoviceReward(kGift);
  CollectAward();
  game.Until("UIStampMagicGuide");
  EXPECT_TRUE(game.Sees("UIStampMagicSelectDialog"));
}

TEST_F(Stamps, StampsOfATreasureChestAddTheirSpinsAtOnce) {
  constexpr const char* kWaiting = "Stamp/RedNum/Text";
  LogIn("treasure day 6\nkey 0 6\nstamps 9 9\n");
  const int before = std::stoi(game.Text(kWaiting));
  game.Tap("BtnTreaSure");
  game.Until("UITreasureMain");
  game.Wait(2);
  game.Tap("c0/BtnUnLock");
  game.Until("UITreasureOpen");
  game.Tap("slot6/BtnOpen");
  game.Until("UITreasureRewardSuc", 30);
  game.Wait(0.5);
  game.Tap("UITreasureRewardSuc/BtnClose");
  game.Gone("UITreasureRewardSuc");
  game.Wait(1);
  const std::string waiting = game.Text(kWaiting);
  EXPECT_GT(std::stoi(waiting), before);
  LogOut();
  game.Tap("BtnLater");
  game.Until("Stamp/BtnItem", 60);
  game.Wait(1);
  EXPECT_EQ(game.Text(kWaiting), waiting);
}

TEST_F(Stamps, LeavingTheShinySlotCollectsItsPrizes) {
  LogIn("shiny spins 4\nshiny prize 1\n");
  const std::int64_t before = Coins();
  const auto collect = [this](const char* button) {
    game.Tap(button);
    CollectAward();
  };
  game.Tap("Stamp/BtnItem");
  game.Tap("BtnShiny");
  game.Until("UIStampSlots");
  game.Wait(0.5);
  TriggerEvents("refuse 20028\n");
  game.Wait(1.5);
  game.Tap("SpinButton");
  game.Wait(0.5);
  EXPECT_EQ(Refused(PlatEvent::SPIN_SHINY), 1U);
  EXPECT_TRUE(game.Find("UIStampSlots/CloseBtn").Get<Button>()->Interactable());
  game.Tap("SpinButton");
  game.Wait(9);
  game.Expect("RemainTimes", "<color=red>3</color> SPIN LEFT");
  EXPECT_EQ(Coins(), before);
  collect("CollectButton");
  game.Wait(1);
  EXPECT_EQ(Coins(), before + 300'000);
  // spins twice, to check that the reels still turn after the award has covered them
  for (int spin = 0; spin < 2; ++spin) {
    TriggerEvents("shiny prize 2\n");
    game.Wait(2);
    game.Tap("SpinButton");
    game.Wait(9);
  }
  game.Expect("RemainTimes", "<color=red>1</color> SPIN LEFT");
  collect("UIStampSlots/CloseBtn");
  game.Gone("UIStampSlots");
}

TEST_F(Stamps, StampsWonByTheShinySlotAddNewSpins) {
  LogIn("shiny spins 1\nshiny prize 3\nstamps 9 18 27\n");
  game.Tap("Stamp/BtnItem");
  game.Tap("BtnShiny");
  game.Until("UIStampSlots");
  game.Wait(0.5);
  game.Tap("SpinAllBtn");
  game.Until("UIStampChallenge", 30);
  game.Wait(9);
  game.Tap("UIStampChallenge/KeepBtn");
  game.Gone("UIStampChallenge");
  game.Expect("RemainTimes", "<color=red>9</color> SPIN LEFT");
}

}  // namespace
