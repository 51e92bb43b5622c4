// The pages of the stamps: what they show, and what their buttons do.

#include "api/game_app.h"
#include "api/goods.h"
#include "api/server_clock.h"
#include "api/user.h"
#include "base/texts.h"
#include "changes.h"
#include "engine/folders.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_system.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "protocol/PlatData/stamps.msg.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "ui/panels/layer_manager.h"

using Strings = std::vector<std::string>;

namespace {

struct StampPages : GameFixture {
  ExpectSounds sounds;
  StampPages() { game.balance.isExact = game.numbers.countsCoins = true; }
  void Open(const std::string& events) {
    Player::newcomer.level = 20;
    LogIn(events);
    game.Until("Stamp/BtnItem", 60);
    game.Wait(1);
    game.Tap("Stamp/BtnItem");
    game.Until("UIStamp");
    game.Wait(1);
  }
  void Tap(const std::string& name, double wait = 0.7) {
    game.Tap(name);
    game.Wait(wait);
  }
  std::string Text(const std::string& name) const { return game.Text(name); }
};

// The player has three full books with three copies of each stamp. In two more books, only the eighth stamp is missing.
TEST_F(StampPages, TheAlbumShowsOwnedStampsAndWhatTheyPay) {
  Open("double stamps 2\nstamp book 4\nstamp book 5\n");
  EXPECT_EQ(Text("ProgressText"), "43/189");
  EXPECT_EQ(Shown::Fill(game.Find("UIStamp"), "Progress"), 23);
  EXPECT_EQ(Text("UIEffectBook/AwardTxt"), "50,000,000,000");
  const std::time_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerTime();
  std::tm today{};
  localtime_r(&now, &today);
  constexpr const char* kQuarters[] = {"{0}/01/01 - {0}/03/31", "{0}/04/01 - {0}/06/30", "{0}/07/01 - {0}/09/30",
                                       "{0}/10/01 - {0}/12/31"};
  EXPECT_EQ(Text("UIStamp/lTime"), FormatText(kQuarters[today.tm_mon / 3], today.tm_year + 1900));
  Changes album(game, "UIStamp");
  Tap("BtnShowRound");
  EXPECT_EQ(album.ReadNew(),
            "nHideRound: gone\n"
            "nShowRound: there, THE FULL ALBUM PAYS ROUND 1 50,000,000K ROUND 2 80,000,000K "
            "ROUND 3+ 120,000,000K CLOSE\n");
  const struct {
    const char *name, *coins;
  } rounds[] = {{"ROUND 1", "50,000,000K"}, {"ROUND 2", "80,000,000K"}, {"ROUND 3+", "120,000,000K"}};
  for (int i = 0; i < 3; ++i) {
    const Node& row = game.Find("nRound" + std::to_string(i));
    EXPECT_EQ(Shown::Words(row, "lRound"), rounds[i].name);
    EXPECT_EQ(Shown::Words(row, "AwardTxt"), rounds[i].coins);
    EXPECT_EQ(Shown::Is(row, "nEffect"), i == 0) << "it is the first one";
    EXPECT_EQ(Shown::Is(row, "Suo"), i > 0);
    EXPECT_FALSE(Shown::Is(row, "Gou"));
  }
  Tap("BtnHideRound");
  EXPECT_EQ(album.ReadNew(), "nShowRound: gone\nnHideRound: there, ROUND 1\n");

  Tap("BtnChallenge");
  EXPECT_EQ(Text("ProgressTxt"), "5/21");
  const std::pair<const char*, const char*> goals[] = {
      {"5", "x3"}, {"9", "x5"}, {"13", "x8"}, {"17", "x12"}, {"21", "x20"}};
  for (int i = 0; i < 5; ++i) {
    const Node& goal = game.Find("Goal" + std::to_string(i));
    EXPECT_EQ(Shown::Words(goal, "CfgTxt"), goals[i].first);
    EXPECT_EQ(Shown::Words(goal, "TimesTxt"), goals[i].second);
    EXPECT_EQ(Shown::Is(goal, "Finished"), i == 0);
  }
  EXPECT_EQ(Shown::Fill(game.Find("UIStampChallenge"), "FillValue"), 20);
  Tap("UIStampChallenge/CloseBtn");

  const auto number = [](int book) { return book < 3 ? "9/9" : book == 4 || book == 5 ? "8/9" : "0/9"; };
  Tap("UIStamp/Menu");
  EXPECT_EQ(album.ReadNew(), "MenuOff: gone\nMenuOn: there, PRIZES PAST SEASONS STAMP LOG RULES CLOSE MENU\n");
  Tap("Prizes");
  EXPECT_EQ(Text("UIStampPrizes/Coin"), "50,000,000,000");
  EXPECT_EQ(Text("UIStampPrizes/LvTxt"), "LV.20");
  const Node& books = game.Find("Contents0");
  ASSERT_EQ(books.ChildCount(), 21);
  for (int book = 0; book < 21; ++book) {
    EXPECT_EQ(Shown::Words(*books.Child(book), "Num"), number(book));
    EXPECT_EQ(Shown::Is(*books.Child(book), "Finish"), book < 3);
  }
  Tap("UIStampPrizes/Right");
  EXPECT_FALSE(game.Sees("Contents0"));
  const Node& prizes = game.Find("Contents1");
  for (int book = 0; book < 21; ++book) {
    EXPECT_EQ(Shown::Words(*prizes.Child(book), "Coin"),
              book < 3 ? "" : GroupedText(500'000'000 + 100'000'000LL * book));
    EXPECT_EQ(Shown::Is(*prizes.Child(book), "Finish"), book < 3);
  }
  Tap("UIStampPrizes/CloseBtn");

  Tap("BtnAlbum");
  for (int book = 0; book < 9; ++book) {
    const Node& cover = game.Find("Book" + std::to_string(book + 1));
    EXPECT_EQ(Shown::Words(cover, "Num"), number(book));
    EXPECT_EQ(Shown::Is(cover, "Finish"), book < 3);
  }
  const Rect window = game.Find("UIStampAlbum/Pages").WorldRect();
  Changes tabs(game, "UIStampAlbum/Tabs");
  for (const int page : {2, 1, 0}) {
    Tap("UIStampAlbum/Tab" + std::to_string(page));
    EXPECT_EQ(tabs.ReadNew(), FormatText("Tab{0}/Light: gone\nTab{1}/Light: there\n", (page + 1) % 3, page));
    for (int book = 0; book < 21; ++book) {
      const float middle = game.Find("UIStampAlbum/Covers").Child(book)->WorldRect().Center().x;
      EXPECT_EQ(middle > window.x && middle < window.Right(), book / 9 == page) << page << " " << book;
    }
  }
  Tap("Book5/BtnItem");
  const auto page = [this] {
    return Text("UIStampBook/Number") + " " + Text("UIStampBook/AwardCoin") + " " +
           (game.Sees("Missing") ? Text("Missing") : "COMPLETE");
  };
  // Returns the stamps of a book as text. Each owned stamp is a "*", followed by its stars and duplicates.
  const auto stamps = [this] {
    std::string all;
    for (const Node* const stamp : game.Find("UIStampBook/Stamps").Children()) {
      int stars = 0;
      for (const Node* const star : stamp->FindDeep("Star")->Children()) stars += star->ActiveSelf();
      all += (Shown::Is(*stamp, "AliveContent") ? "*" : "") + std::to_string(stars) + Shown::Words(*stamp, "PointTxt") +
             " ";
    }
    return all;
  };
  EXPECT_EQ(page(), "5/21 900,000,000 1 STAMP TO GO");
  EXPECT_EQ(stamps(), "*1 *1 *1 *2 *2 *3 *3 4 *5 ");
  Tap("UIStampBook/Left");
  EXPECT_EQ(page(), "4/21 800,000,000 9 STAMPS TO GO");
  EXPECT_EQ(stamps(), "1 1 1 2 2 3 3 4 5 ");
  for (int turn = 0; turn < 3; ++turn) Tap("UIStampBook/Left");
  EXPECT_EQ(page(), "1/21 500,000,000 COMPLETE");
  EXPECT_EQ(stamps(), "*1+2 *1+2 *1+2 *2+2 *2+2 *3+2 *3+2 *4+2 *5+2 ");
  EXPECT_FALSE(game.Find("UIStampBook/Left").Get<Button>()->Usable());
  const std::string name = Shown::Words(game.Find("UIStampBook/Stamp3"), "Name");
  Tap("UIStampBook/Stamp3");
  EXPECT_EQ(Text("UIStampItem/Name"), name);
  EXPECT_EQ(Text("UIStampItem/PointTxt"), "+2");
  Changes item(game, "UIStampItem");
  Tap("Label1");
  EXPECT_EQ(item.ReadNew(),
            "Label0/show: gone\n"
            "Label1/hide: gone\n"
            "Main: gone\n"
            "Label0/hide: there, STAMP\n"
            "Label1/show: there, HOW TO GET\n"
            "HowToGet: there, Spins win stamps, and so do packs from the shop, the login bonus and the star house.\n");
}

// The player has two duplicates of each stamp in three books. They are worth 192 stars.
TEST_F(StampPages, DuplicatesAreTradedInTheStarHouse) {
  Open("double stamps 2\nstamps 56 64 55 55 65\n");
  Changes album(game, "UIStamp");
  Tap("BtnStarHouse");
  EXPECT_EQ(Text("Stars/StarTxt"), "192");
  EXPECT_EQ(Text("DiamondTxt"), "100");
  const struct {
    const char *name, *stars, *diamonds, *picture;
  } wares[] = {
      {"DAILY PACK", "", "", "✉"},      {"COMMON PACK", "20", "", "✉"},        {"2B", "40", "", "💰"},
      {"ROYAL PACK", "80", "", "gold"}, {"DREAM PACK", "150", "20", "purple"}, {"MAGIC STAMP", "160", "", "📮"}};
  for (int i = 0; i < 6; ++i) {
    const Node& ware = game.Find("Ware" + std::to_string(i));
    EXPECT_EQ(Shown::Words(ware, "Name"), wares[i].name);
    EXPECT_EQ(Shown::Words(ware, "Star"), wares[i].stars);
    EXPECT_EQ(Shown::Words(ware, "Diamond"), wares[i].diamonds);
    EXPECT_EQ(Shown::Picture(ware, "Content"), wares[i].picture);
    EXPECT_TRUE(ware.Find("AliveBtn")->Get<Button>()->Usable());
  }
  EXPECT_EQ(Text("Ware0/Time"), "FREE");
  Changes house(game, "UIStampShop");
  Tap("Ware0/AliveBtn");
  game.Until("UIStampCollectAward");
  game.Gone("UIStampCollectAward");
  game.Wait(0.5);
  EXPECT_EQ(house.ReadNew(), "Time: FREE -> \nTimer: there\nWare0/AliveBtn: usable -> off\n");
  EXPECT_THAT(Text("Ware0/Time"), testing::StartsWith("23:59:"));

  Tap("Ware1/AliveBtn");
  const auto state = [this] {
    return Text("FillTxt") + (game.Find("UIStampExChangeDialog/Alive").Get<Button>()->Usable() ? " enough" : "");
  };
  EXPECT_EQ(state(), "20/20 enough");
  Changes choice(game, "UIStampExChangeDialog");
  Tap("Row0/Sub");
  EXPECT_EQ(choice.ReadNew(),
            "Row0/nStamp/StampItem/NormalSide0: gone\n"
            "Row0/nStamp/StampItem/Content: gone\n"
            "Gou: gone\n"
            "Fill: 100% -> 95%\n"
            "FillTxt: 20/20 -> 19/20\n"
            "AliveSide0: there\n"
            "AliveContent: there\n"
            "Row0/Count: 2/2 -> 1/2\n"
            "Row0/Add: off -> usable\n"
            "Alive: usable -> off\n");
  Tap("Row0/Sub");
  EXPECT_EQ(choice.ReadNew(),
            "Fill: 95% -> 90%\n"
            "FillTxt: 19/20 -> 18/20\n"
            "Row0/Sub: usable -> off\n"
            "Row0/Count: 1/2 -> 0/2\n");
  Tap("Row0/Add");
  Tap("Row0/Add");
  Tap("UIStampExChangeDialog/SelectBtn");
  EXPECT_EQ(state(), "0/20");
  Tap("UIStampExChangeDialog/SelectBtn");
  Tap("UIStampExChangeDialog/Alive");
  game.Until("UIStampCollectAward");
  game.Gone("UIStampCollectAward");
  game.Wait(0.5);
  EXPECT_EQ(house.ReadNew(), "Stars/StarTxt: 192 -> 173\n") << "one of the new stamps is a duplicate";
  Tap("UIStampShop/CloseBtn");
  EXPECT_EQ(album.ReadNew(),
            "RedTips: gone\n"
            "Progress: 14% -> 16%\n"
            "ProgressText: 27/189 -> 31/189\n");
  Tap("BtnAlbum");
  for (int book = 1; book <= 9; ++book)
    EXPECT_EQ(Shown::Is(game.Find("Book" + std::to_string(book)), "NewEffect"), book == 7 || book == 8) << book;
  Tap("UIStampAlbum/BtnBack");

  Tap("UIStamp/Menu");
  Tap("History", 1);
  const auto rows = Shown::Rows(game.Find("AlbumPrize/Content"));
  ASSERT_EQ(rows.size(), 4U);
  EXPECT_FALSE(game.Sees("UIStampHistory/Empty"));
  for (int i = 0; i < 4; ++i)
    EXPECT_EQ(Shown::Words(*rows[i], "PointTxt"), i == 1 ? "+1" : "") << "the latest is first";
  for (const Node* const row : rows) EXPECT_EQ(Shown::Words(*row, "Source"), "FROM STAR HOUSE");
  Tap("UIStampHistory/CloseBtn");
  game.Gone("UIStampHistory");
  for (int source = 1; const auto& entry : StampModel::Instance().HistoryStamps) entry->source = source++;
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStampHistory);
  game.Until("UIStampHistory");
  game.Wait(1);
  Strings sources;
  for (const Node* const row : Shown::Rows(game.Find("AlbumPrize/Content")))
    sources.push_back(Shown::Words(*row, "Source"));
  EXPECT_EQ(sources, (Strings{"FROM SHINY SPIN", "FROM MISSION WEEKLY", "FROM MISSION PASS", "FROM SPIN"}));
  sounds.Expect({"awesome_bag", "awesome_open", "stamps_get"});
}

// The least valuable duplicates are traded in first. The player may pay a little too much: 81 stars for a pack that
// costs 80.
TEST_F(StampPages, TheStarHouseSellsPacksOfEachKind) {
  Open("double stamps 5\nstamps 28 29 30 31 32 33 37 38 39\n");
  Tap("BtnStarHouse");
  Changes house(game, "UIStampShop");
  for (const auto& [ware, kind, paid] : {std::tuple("Ware1", 0, "Stars/StarTxt: 480 -> 460\n"),
                                         {"Ware3", 1, "Stars/StarTxt: 460 -> 379\n"},
                                         {"Ware4", 2, "Stars/StarTxt: 379 -> 229\nDiamondTxt: 100 -> 80\n"}}) {
    SCOPED_TRACE(ware);
    Tap(std::string(ware) + "/AliveBtn");
    Tap("UIStampExChangeDialog/Alive", 0);
    game.Until("UIStampCollectAward/Pack");
    for (int each = 0; each < 3; ++each)
      EXPECT_EQ(game.Sees("UIStampCollectAward/Pack" + std::to_string(each)), each == kind);
    game.Wait(0.7);
    Changes show(game, "UIStampCollectAward");
    game.Wait(2.8);
    EXPECT_THAT(show.ReadNew(), testing::MatchesRegex("Pack: gone\nRoot: there,( [A-Za-z' -]+ NEW){3}\n"));
    const auto cards = game.Find("UIStampCollectAward/Root").Children();
    ASSERT_EQ(cards.size(), 3U);
    for (int i = 0; i < 3; ++i)
      EXPECT_NEAR(cards[std::size_t(i)]->Position().x - game.Find("UIStampCollectAward").Position().x, 210 * (i - 1),
                  30);
    game.Gone("UIStampCollectAward");
    game.Wait(0.5);
    EXPECT_EQ(house.ReadNew(), paid);
  }
}

// Each step of the guide opens the part of the album that it explains.
TEST_F(StampPages, TheGuideExplainsTheAlbumStepByStep) {
  Open("stamp book 0\n");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStampGuide1);
  game.Until("UIStampGuide1");
  game.Wait(0.7);
  game.TapAt({20, 1500});
  game.Wait(0.5);
  EXPECT_TRUE(game.Sees("UIStampGuide1")) << "only a press on the explained button leads on";
  for (const auto& [guide, word, seen] : {std::tuple("UIStampGuide1", "new album", "UIStamp"),
                                          {"UIStampGuide2", "in each round", "UIStamp/nRound0"},
                                          {"UIStampGuide3", "last seasons", "UIStamp/Collection"}}) {
    game.Until(guide);
    game.Wait(0.7);
    EXPECT_THAT(Text(std::string(guide) + "/Words"), testing::HasSubstr(word));
    EXPECT_TRUE(game.Sees(seen)) << seen;
    Tap(std::string(guide) + "/Button");
    EXPECT_FALSE(game.Sees(guide));
  }
  EXPECT_FALSE(game.Sees("UIStamp/nRound0")) << "they have gone again";
  Tap("UIStampCollection/BtnClose");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStampGuide);
  game.Wait(0.7);
  Tap("UIStampGuide/Button");
  EXPECT_FALSE(game.Sees("UIStampGuide"));
  EXPECT_TRUE(game.Sees("UIStampBook"));
  sounds.Expect({"common_guide_pop"});
}

// A magic stamp can become any missing stamp. A mystic stamp, as in this test, can only become a common one.
TEST_F(StampPages, TheDialogOffersWhatAMagicStampCanBecome) {
  Open("stamp book 0\nstamp book 1\nmagic stamp 8\n");
  game.Until("UIStampMagicSelectDialog");
  game.Wait(0.7);
  Changes album(game, "UIStamp");
  const auto offered = [this] { return Shown::Rows(game.Find("UIStampMagicSelectDialog/Stamps")).size(); };
  EXPECT_EQ(Text("UIStampMagicSelectDialog/Title"), "MYSTIC STAMP");
  EXPECT_EQ(Text("UIStampMagicSelectDialog/Number"), "3/21") << "the first two lack a royal one each";
  EXPECT_EQ(offered(), 6U);
  EXPECT_TRUE(game.Sees("UIStampMagicSelectDialog/Gou")) << "only missing stamps";
  EXPECT_FALSE(game.Sees("UIStampMagicSelectDialog/AllThere"));
  Tap("UIStampMagicSelectDialog/LeftBtn");
  EXPECT_EQ(Text("UIStampMagicSelectDialog/Number"), "21/21");
  Tap("UIStampMagicSelectDialog/RightBtn");
  EXPECT_EQ(Text("UIStampMagicSelectDialog/Number"), "3/21");
  Tap("UIStampMagicSelectDialog/SelectBtn");
  EXPECT_FALSE(game.Sees("UIStampMagicSelectDialog/Gou"));
  Tap("UIStampMagicSelectDialog/LeftBtn");
  EXPECT_EQ(Text("UIStampMagicSelectDialog/Number"), "2/21") << "now with the owned stamps";
  EXPECT_EQ(offered(), 6U);
  Tap("UIStampMagicSelectDialog/SelectBtn");
  EXPECT_EQ(offered(), 0U);
  EXPECT_TRUE(game.Sees("UIStampMagicSelectDialog/AllThere"));
  Tap("UIStampMagicSelectDialog/SelectBtn");
  EXPECT_EQ(offered(), 6U);
  Changes dialog(game, "UIStampMagicSelectDialog");
  Tap("UIStampMagicSelectDialog/Stamp2");
  const auto canChoose = [this] { return game.Find("UIStampMagicSelectDialog/Alive").Get<Button>()->Usable(); };
  EXPECT_EQ(dialog.ReadNew(), "") << "this stamp is owned already";
  Tap("UIStampMagicSelectDialog/RightBtn");
  dialog.ReadNew();
  Tap("UIStampMagicSelectDialog/Stamp2");
  EXPECT_EQ(dialog.ReadNew(),
            "Stamp2/NormalSide0: gone\n"
            "Stamp2/Content: gone\n"
            "AliveSide0: there\n"
            "AliveContent: there\n"
            "Alive: off -> usable\n");
  const std::string name = Shown::Words(game.Find("UIStampMagicSelectDialog/Stamp2"), "Name");
  EXPECT_TRUE(canChoose());
  Tap("UIStampMagicSelectDialog/Stamp2");
  EXPECT_FALSE(canChoose()) << "pressed twice";
  Tap("UIStampMagicSelectDialog/Stamp2");
  Tap("UIStampMagicSelectDialog/Alive");
  EXPECT_EQ(Text("UIStampMagicExchangeDialog/Name"), name);
  EXPECT_EQ(Text("Tips1"), "STAMP WITH THE MYSTIC STAMP?");
  Tap("TradeBtn");
  game.Until("UIStampCollectAward/StampItem");
  EXPECT_EQ(Text("UIStampCollectAward/Name"), name);
  game.Gone("UIStampCollectAward");
  game.Wait(0.5);
  EXPECT_EQ(album.ReadNew(),
            "Mystic: gone\n"
            "Progress: 8% -> 9%\n"
            "ProgressText: 16/189 -> 17/189\n")
      << "it was the only one";
}

TEST_F(StampPages, AMagicStampFromTheStarHouseCanBeKept) {
  Open("double stamps 2\n");
  EXPECT_FALSE(game.Sees("UIStamp/Magic"));
  Tap("BtnStarHouse");
  Tap("Ware5/AliveBtn");
  Tap("UIStampExChangeDialog/Alive");
  CollectAward();
  game.Until("UIStampMagicSelectDialog");
  game.Wait(0.7);
  EXPECT_EQ(Text("UIStampMagicSelectDialog/Title"), "MAGIC STAMP");
  Tap("UIStampMagicSelectDialog/CloseBtn");
  // The player has about 30 stars left, enough for the first ware only.
  for (const auto& [ware, canPay] :
       {std::pair("Ware1", true), {"Ware2", false}, {"Ware3", false}, {"Ware4", false}, {"Ware5", false}})
    EXPECT_EQ(game.Find(std::string(ware) + "/AliveBtn").Get<Button>()->Usable(), canPay) << ware;
  Tap("UIStampShop/CloseBtn");
  EXPECT_TRUE(game.Sees("UIStamp/Magic"));
}

TEST_F(StampPages, AMissingStampOffersFittingMagicStamps) {
  Open("stamp book 0\nmagic stamp 1\nmagic stamp 8\n");
  game.Until("UIStampMagicSelectDialog");
  game.Wait(0.7);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStampMagicGuide);
  for (const char* const words : {"A magic stamp! Choose one that you are missing.", "But choose in time."}) {
    game.Wait(0.7);
    EXPECT_EQ(Text("UIStampMagicGuide/Words"), words);
    Tap("UIStampMagicGuide/Button");
  }
  EXPECT_FALSE(game.Sees("UIStampMagicGuide"));
  Tap("UIStampMagicSelectDialog/CloseBtn");
  Tap("BtnAlbum");
  const struct {
    const char *book, *stamp;
    bool mystic, magic;
  } cases[] = {{"Book1", "Stamp1", false, false}, {"Book1", "Stamp8", false, true}, {"Book2", "Stamp1", true, true}};
  for (const auto& c : cases) {
    SCOPED_TRACE(std::string(c.book) + " " + c.stamp);
    Tap(std::string(c.book) + "/BtnItem");
    Tap(std::string("UIStampBook/") + c.stamp);
    EXPECT_EQ(game.Sees("UIStampItem/Mystic"), c.mystic);
    EXPECT_EQ(game.Sees("UIStampItem/Magic"), c.magic);
    if (c.magic) {
      Tap("UIStampItem/Magic");
      EXPECT_EQ(Text("UIStampMagicExchangeDialog/Name"), Text("UIStampItem/Name"));
      Tap("UIStampMagicExchangeDialog/CloseBtn");
    }
    Tap("UIStampItem/Back");
    Tap("UIStampBook/Back");
  }
  Tap("Book2/BtnItem");
  Tap("UIStampBook/Stamp1");
  Changes item(game, "UIStampItem"), book(game, "UIStampBook");
  Tap("UIStampItem/Mystic");
  Tap("TradeBtn");
  game.Until("UIStampCollectAward");
  game.Gone("UIStampCollectAward");
  game.Wait(0.5);
  EXPECT_EQ(item.ReadNew(),
            "NormalSide0: gone\n"
            "Content: gone\n"
            "Mystic: gone\n"
            "Magic: gone\n"
            "AliveSide0: there\n"
            "AliveContent: there\n");
  EXPECT_EQ(book.ReadNew(),
            "Stamp1/NormalSide0: gone\n"
            "Stamp1/Content: gone\n"
            "Missing: 9 STAMPS TO GO -> 8 STAMPS TO GO\n"
            "AliveSide0: there\n"
            "AliveContent: there\n"
            "NoMaskEffect: there, NEW\n");
}

// Each new shiny stamp brings three spins of the shiny slot. The fifth one brings six.
TEST_F(StampPages, AShinyStampAddsSpinsToTheShinySlot) {
  Open("stamp book 0\nstamp book 1\nstamp book 2\nstamp book 3\nstamps 45 100\n");
  Tap("BtnStarHouse");
  Tap("Ware0/AliveBtn");
  game.Until("UIStampChallenge");
  EXPECT_EQ(Text("UIStampChallenge/Won"), "+6 SPINS");
  Changes challenge(game, "UIStampChallenge");
  game.Wait(2.5);
  EXPECT_EQ(challenge.ReadNew(),
            "ProgressTxt: 4/21 -> 5/21\n"
            "Finished: there\n"
            "FillValue: 16% -> 20%\n");
  Tap("UIStampChallenge/KeepBtn");
  Tap("UIStampShop/CloseBtn");
  EXPECT_EQ(Text("BtnShiny/RedNum"), "6");
  Tap("BtnShiny", 1);
  EXPECT_EQ(Text("RemainTimes"), "<color=red>6</color> SPIN LEFT");
  Changes slot(game, "UIStampSlots");
  TriggerEvents("shiny prize 2\n");
  game.Wait(1.5);
  Tap("SpinButton");
  EXPECT_EQ(slot.ReadNew(),
            "CloseBtn: usable -> off\n"
            "TipsTxt: EACH SPIN WINS! -> GOOD LUCK!\n"
            "SpinButton: usable -> off\n"
            "SpinAllBtn: usable -> off\n");
  game.Wait(8);
  EXPECT_EQ(slot.ReadNew(),
            "CloseBtn: off -> usable\n"
            "RemainTimes: <color=red>6</color> SPIN LEFT -> <color=red>5</color> SPIN LEFT\n"
            "kuang: there\n"
            "IconDiamond: there\n"
            "TipsTxt: GOOD LUCK! -> 10\n"
            "SpinButton: off -> usable\n"
            "SpinAllBtn: off -> usable\n"
            "CollectButton: off -> usable\n");
  TriggerEvents("shiny prize 1\n");
  game.Wait(1.5);
  Tap("SpinButton", 1);
  game.Until("UIStampSlots/kuang");
  EXPECT_FALSE(game.Find("UIStampSlots/Board").Get<SlotGame>()->InSpin) << "the last reel still turns";
  game.Wait(4);
  EXPECT_EQ(slot.ReadNew(),
            "IconDiamond: gone\n"
            "RemainTimes: <color=red>5</color> SPIN LEFT -> <color=red>4</color> SPIN LEFT\n"
            "IconCoin: there\n"
            "TipsTxt: 10 -> 300,000,000\n");
  sounds.Expect({"stamps_gold", "stamp_slot", "stamp_slot_spin", "stamp_slot_turn", "stamp_slot_reward",
                 "stamp_slot_fly", "stamp_slot_hit"});
  Tap("SpinAllBtn", 1);
  game.Until("UIAward");
  game.Wait(1);
  EXPECT_THAT(slot.ReadNew(), testing::HasSubstr("RemainTimes: <color=red>4</color> SPIN LEFT -> "
                                                 "<color=red>0</color> SPIN LEFT\n"));
}

TEST_F(StampPages, StampsWonBySpinsAreListed) {
  Player::newcomer.level = 20;
  EnterAMachine("stamp spin 18 12\n");
  game.Tap("ButtonSpin");
  game.Until("StampTips");
  EXPECT_TRUE(game.Sees("StampTips/newList"));
  game.Until("UIStampCollectAward", 30);
  game.Until("UIStampCollectAward/StampItem");
  const auto cards = game.Find("UIStampCollectAward/Root").Children();
  EXPECT_TRUE(Shown::Is(*cards.front(), "AliveSide0"));
  EXPECT_TRUE(Shown::Is(*cards.back(), "AliveSide2")) << "the shiny one comes last";
  game.Gone("UIStampCollectAward", 30);
  Tap("UIStampChallenge/KeepBtn");
  const auto listed = [this] {
    LayerManager::OpenPanel(Define::C_Layer::LayerID::UIStampCollectDialog);
    game.Wait(1);
    return Shown::Rows(game.Find("UIStampCollectDialog/Rows")).size();
  };
  EXPECT_EQ(listed(), 2U);
  EXPECT_TRUE(game.Sees("UIStampCollectDialog/MaskEffect")) << "both are new";
  Tap("CheckBtn");
  EXPECT_FALSE(game.Sees("UIStampCollectDialog/Gou"));
  Tap("UIStampCollectDialog/CloseBtn");
  TriggerEvents("stamp spin 12\n");
  game.Gone("StampTips");
  game.Wait(1.5);
  game.Tap("ButtonSpin");
  game.Until("StampTips");
  EXPECT_FALSE(game.Sees("StampTips/newList")) << "this stamp is owned already";
  game.Wait(6);
  EXPECT_FALSE(game.Sees("UIStampCollectAward")) << "the player has turned them off";
  EXPECT_EQ(listed(), 3U);
  Tap("UIStampCollectDialog/Alive");
  EXPECT_EQ(listed(), 0U);
  EXPECT_TRUE(game.Sees("UIStampCollectDialog/Empty"));
}

}  // namespace
