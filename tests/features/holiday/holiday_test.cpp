#include "api/bets.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat_net.h"
#include "api/seasonal.h"
#include "api/user.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/holiday/panel_ids.h"
#include "features/mail/mail_model.h"
#include "game_fixture.h"
#include "gateway/features/holiday/holiday_rank.h"
#include "gateway/player.h"
#include "heard.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "shown.h"
#include "spin_once.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

using namespace PlatEvent;

namespace {

struct Holiday : GameFixture {
  static constexpr std::int64_t kFree = 90'000;  // coins on the free track, for each level
  // Coins on the pass's gold track for its first level. Players of level 10 get three times as many as beginners.
  static constexpr std::int64_t kGold = 3 * 200'000;

  void LogIn(const std::string& events) {
    Player::newcomer.level = 10;
    GameFixture::LogIn(events);
    game.Until("GameEntry_1000", 60);
    game.Wait(2);
    TapLobbyButton("Halloween");
    game.Until("UIHalloweenMain");
    game.Wait(1);
  }
  void OpenPass(const std::string& events) {
    LogIn("holiday 1\n" + events);
    game.Tap("Tile1");
    game.Until("UIHalloweenPassInfo");
    game.Wait(1);
  }
  void Collect(const std::string& panel, const std::string& button) {
    game.Tap("CollectBtn");
    game.Until(panel);
    game.Wait(1);
    game.Tap(panel + "/" + button);
    game.Gone(panel);
    CollectAward();
    game.Wait(1);
  }
  static UserPassInfo& Pass() { return *GameApp::Interface().GetSystem<IHalloweenSystem>()->GetUserPassInfo(); }
  void BuyPass(const std::string& button) {
    game.Tap("UIHalloweenPassBuy/" + button);
    CollectAward();
    // Closes the other panels that a first purchase opens.
    game.Until([] {
      for (const char* const other : {"UIVipLvUp", "UITreasureFirstGet"})
        if (const Ref<UIPanel> panel = LayerManager::FindPanel(other)) panel->CloseSelf();
      return bool(LayerManager::FindPanel("UIHalloweenPassBuyCollect"));
    });
    game.Wait(1);
  }
};

TEST(HolidayRanking, PaysEachPlaceWhatItsListSays) {
  constexpr std::int64_t kWorth = 3;
  const RankHolidayCfg shown = HolidayRank::Config(kWorth);
  std::int64_t last = std::numeric_limits<std::int64_t>::max();
  for (int place = 1; place <= 121; ++place) {
    const RankHolidayPointsCfg* own = nullptr;
    for (const auto& band : shown.pointsCfg)
      if (place >= band->rankLimit.front() && (band->rankLimit.size() == 1 || place <= band->rankLimit[1]))
        own = band.get();
    const RewardInfo prize = HolidayRank::PrizeOf(place, kWorth);
    EXPECT_EQ(prize.coin, *own->reward[0]->num) << place;
    EXPECT_EQ(prize.gold, *own->reward[1]->num) << place;
    EXPECT_LE(prize.coin, last) << place;
    last = prize.coin;
  }
}

// A player with the same points as others is placed after them.
TEST(HolidayRanking, SortsThePlayerByPoints) {
  const Holidays::Dates dates{100 * kDayMillis, 114 * kDayMillis};
  Player player;
  player.userID = 7;
  const auto pointsOfTheFirst = [&](std::int64_t now) {
    return std::int64_t(HolidayRank::List(player, 0, dates, now).rankInfoList.front()->score);
  };
  EXPECT_LT(pointsOfTheFirst(dates.start), 10) << "all players start without points";
  EXPECT_GT(pointsOfTheFirst(dates.end), 2 * pointsOfTheFirst(dates.start + 5 * kDayMillis));
  for (const std::int64_t now : {dates.start + kDayMillis, dates.end})
    for (const std::int64_t points : {0, 1, 40, 300, 1000, 5000}) {
      const Rsp_GetRankList list = HolidayRank::List(player, points, dates, now);
      int better = 0, listed = 0;
      for (std::size_t i = 0; i + 1 < list.rankInfoList.size(); ++i) {
        const UserRankPointsInfo& each = *list.rankInfoList[i];
        if (i > 0) EXPECT_LE(each.score, list.rankInfoList[i - 1]->score) << i;
        each.userID == 7 ? ++listed : better += each.score >= points;
      }
      EXPECT_EQ(list.rankInfoList.back()->userID, 7) << "the player's own entry is repeated at the end";
      if (listed == 0) continue;
      EXPECT_EQ(listed, 1);
      EXPECT_EQ(list.userRankInfo->rank, better + 1) << points;
      EXPECT_EQ(list.rankInfoList[std::size_t(better)]->userID, 7);
    }
}

// The piggy sale lasts from day 2 to day 4, the store's sale from day 4 to day 6.
TEST_F(Holiday, EachSaleHasItsDays) {
  struct Day {
    int day;
    const char *pigs, *store;
  };
  for (const auto& [day, pigs, store] :
       {Day{1, "nLock ", "nLock "}, {4, "nUnLock ", "nUnLock "}, {5, "nLock ", "nUnLock "}, {7, "nLock ", "nLock "}}) {
    if (day == 1) {
      LogIn("holiday 1\n");
    } else {
      game.Tap("UIHalloweenMain/BtnClose");
      game.Gone("UIHalloweenMain");
      TriggerEvents("holiday " + std::to_string(day) + "\n");
      game.Wait(2);
      GameApp::Interface().GetNet<IPlatNet>()->ReqGetPlatInfo();
      game.Wait(1);
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMain);
      game.Until("UIHalloweenMain");
      game.Wait(1);
    }
    const Node &ofPigs = game.Find("UIHalloweenMain/Tile3"), &ofStore = game.Find("UIHalloweenMain/Tile4");
    EXPECT_EQ(Shown::Marks(ofPigs, {"nLock", "nUnLock"}), pigs) << day;
    EXPECT_EQ(Shown::Marks(ofStore, {"nLock", "nUnLock"}), store) << day;
    if (day > 4) EXPECT_EQ(Shown::Words(ofPigs, "nLock/timeBg/Text"), "Finished");
    if (day > 6) EXPECT_EQ(Shown::Words(ofStore, "nLock/timeBg/Text"), "Finished");
    if (day > 6) {
      game.Tap("Tile4");
      game.Until("nUnLockTip");
      EXPECT_EQ(game.Text("nUnLockTip"), "The event has ended.");
    }
    if (day == 4) {
      EXPECT_EQ(game.Text("lEndTime"), "Ends In 10 Days");
      for (const auto& [tile, page, clock, end] : {std::tuple("Tile1", "UIHalloweenPassInfo", "TimeText", "10 Days"),
                                                   {"Tile2", "UIHalloweenRank", "lTime", "10 Days"},
                                                   {"Tile3", "UIHalloweenPromotePig", "lEndTime", "23:"},
                                                   {"Tile4", "UIHalloweenPromoteShop", "lEndTime", "2 Days"},
                                                   {"Tile5", "UIHalloweenEXShop", "timeLabel", "10 Days"}}) {
        Changes seen(game, page);
        game.Tap(tile);
        game.Until(page);
        game.Wait(1);
        EXPECT_THAT(game.Text(std::string(page) + "/" + clock), testing::HasSubstr(end)) << page;
        for (const auto& [sale, shelf, words] :
             {std::tuple("Tile3", "Piggy", "PIGGY SALE 80% more coins in your piggy bank Ends In  GO TO SHOP"),
              {"Tile4", "Store", "SHOP SALE 2x the coins with each pack from the shop Ends In 2 Days GO TO SHOP"}}) {
          if (tile != std::string_view(sale)) continue;
          EXPECT_EQ(seen.ReadNew(), FormatText("{0}: there, {1}\n", page, words));
          game.Tap(std::string(page) + "/BtnGo");
          game.Until(std::string("UILobbyShop/") + shelf);
          game.Wait(1);
          game.Tap("UILobbyShop/btn_close");
          game.Gone("UILobbyShop");
          game.Wait(1);
        }
        LayerManager::FindPanel(page)->CloseSelf();
        game.Gone(page);
      }
    }
    for (const std::string always : {"Tile1", "Tile2", "Tile5", "Tile6"})
      EXPECT_EQ(Shown::Marks(game.Find("UIHalloweenMain/" + always), {"nLock", "nUnLock"}), "nUnLock ") << always;
  }
}

TEST_F(Holiday, ASaleStartsWhileThePageIsOpen) {
  LogIn("holiday 1\n");
  Time::SetWallMillis(Time::WallMillis() + kDayMillis);
  game.Wait(2);
  EXPECT_EQ(Shown::Marks(game.Find("UIHalloweenMain/Tile3"), {"nLock", "nUnLock"}), "nUnLock ");
}

// The player has 130 points. Each level needs 40 points, so three levels are reached.
TEST_F(Holiday, EachLevelOfThePassShowsItsGiftsAndTheirState) {
  OpenPass("holiday points 130\n");
  const auto expectLevels = [this](int taken) {
    for (int level = 1; level <= 31; ++level) {
      const Node& row = game.Find("UIHalloweenPassInfo/level" + std::to_string(level));
      const bool isReached = level <= 3;
      std::string marks = isReached ? "Level/reached " : "";
      if (isReached) marks += level <= taken ? "track0/done " : "track0/due ";
      marks += "track1/lock track2/lock ";
      if (level == 31) marks += "nLimit ";
      EXPECT_EQ(Shown::Marks(row, {"Level/reached", "track0/done", "track0/due", "track0/lock", "track1/done",
                                   "track1/due", "track1/lock", "track2/done", "track2/due", "track2/lock", "nLimit"}),
                marks)
          << "level " << level;
      EXPECT_EQ(Shown::Words(row, "Level/Number"), std::to_string(level));
      EXPECT_EQ(Shown::Words(row, "Points/lExp"), std::to_string(level < 31 ? 40 * level : 1260));
    }
  };
  expectLevels(0);
  EXPECT_EQ(Shown::Marks(game.Find("UIHalloweenPassInfo/level31"), {"track0/Goods", "track1/Goods", "track2/Goods"}),
            "track1/Goods track2/Goods ");
  const char* const gifts[][3] = {{"90M", "600M", "1.2B"}, {"90M", "1.2B", "2.4B"}, {"90M", "5", "3.6B"},
                                  {"90M", "2.4B", "4.8B"}, {"2", "5", "20"},        {"90M", "5", "7.2B"}};
  for (int level = 1; const auto& tracks : gifts) {
    const Node& row = game.Find("UIHalloweenPassInfo/level" + std::to_string(level++));
    for (int track = 0; track < 3; ++track)
      EXPECT_EQ(Shown::Words(row, "track" + std::to_string(track) + "/Goods/Info"), tracks[track])
          << level << "," << track;
  }
  Collect("UIPassCollect", "collectButton");
  expectLevels(3);
  EXPECT_EQ(game.Text("BuyBtn_gold"), "GOLD\n$9.99");
  EXPECT_EQ(game.Text("BuyBtn_diamond"), "DIAMOND\n$19.99");
  Changes page(game, "UIHalloweenPassInfo");
  game.Tap("UIHalloweenPassInfo/BuyBtn_diamond");
  game.Until("UIHalloweenPassBuy");
  game.Wait(1);
  for (const auto& [text, price] :
       {std::pair("goldPrice", "$9.99"), {"diamondPrice", "$19.99"}, {"lGoldWorth", "$31"}, {"lDiamondWorth", "$103"}})
    EXPECT_EQ(game.Text(text), price) << text;
  BuyPass("BuyBtn_diamond");
  EXPECT_TRUE(game.Sees("tv_diamond"));
  EXPECT_FALSE(game.Sees("tv_gold"));
  game.Tap("check");
  game.Gone("UIHalloweenPassBuyCollect");
  std::string bought =
      "UITreasureAddShop: gone\n"
      "BuyBtn_diamond: gone\n";
  for (int level = 7; level > 0; --level) bought += FormatText("level{0}/track2/lock: gone\n", level);
  bought += "nDiamond: there, DIAMOND\n";
  for (int level = 3; level > 0; --level) bought += FormatText("level{0}/track2/due: there\n", level);
  EXPECT_EQ(page.ReadNew(), bought + "CollectBtn: off -> usable\n");
  EXPECT_EQ(
      Shown::Marks(game.Find("UIHalloweenPassInfo/level3"), {"track0/due", "track1/lock", "track2/lock", "track2/due"}),
      "track1/lock track2/due ");
  EXPECT_TRUE(game.Sees("UIHalloweenPassInfo/nDiamond"));
  EXPECT_FALSE(game.Sees("UIHalloweenPassInfo/nGold"));
  CloseVipNews();
  game.Tap("CollectBtn");
  game.Until("UIPassCollect");
  game.Wait(1);
  EXPECT_EQ(WordsIn(game, "UIPassCollect"),
            "YOUR GIFTS, Collect these now, 1.2B, 2.4B, 3.6B, COLLECT, Unlock Event Pass to get these extra "
            "rewards, 1.2B, 600M, 5, UNLOCK GOLD PASS")
      << "the gold track isn't bought";
  const std::int64_t before = Coins();
  game.Tap("UIPassCollect/collectButton");
  game.Gone("UIPassCollect");
  CollectAward();
  EXPECT_EQ(Coins(), before + 7'200'000);
  game.Tap("UIHalloweenPassInfo/BuyBtn_gold");
  game.Until("UIHalloweenPassBuy");
  game.Wait(1);
  EXPECT_TRUE(game.Sees("UIHalloweenPassBuy/BuyBtn_gold"));
  EXPECT_FALSE(game.Sees("UIHalloweenPassBuy/BuyBtn_diamond")) << "it is already bought";
  EXPECT_TRUE(game.Sees("bought_diamond"));
}

// One tab lists the players, the other one the prizes. The player's own row stays visible below the list of players.
TEST_F(Holiday, TheRankingListsPlayersAndPrizes) {
  LogIn("holiday 8\nholiday points 50\n");
  game.Tap("Tile2");
  game.Until("UIHalloweenRank");
  game.Wait(1);
  EXPECT_EQ(game.Text("myItem/points"), "50");
  const auto rank = std::stoi(game.Text("myItem/rank"));
  EXPECT_GT(rank, 50);
  for (const char* const place : {"1", "2", "3"}) EXPECT_TRUE(game.Sees(std::string("list/medal") + place)) << place;
  Changes page(game, "UIHalloweenRank");
  game.Find("UIHalloweenRank/list").Get<ScrollView>()->SetVerticalPosition(0);
  game.Wait(0.5);
  EXPECT_THAT(page.ReadNew(), testing::AllOf(testing::HasSubstr("\n99: there, 100 "),
                                             testing::Not(testing::HasSubstr("\n100: there"))));
  game.Tap("btn_rewards");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "btn_rank/show: gone\n"
            "btn_rewards/hide: gone\n"
            "rankArea: gone\n"
            "btn_rank/hide: there, RANKING\n"
            "btn_rewards/show: there, PRIZES\n"
            "rewardsArea: there, 20,000M 12,000M 8,000M 4-10 3,000M 11-50 1,000M 51-100 500M 101+ 300M\n");
  std::string bands;
  for (const Node* const row : Shown::Rows(game.Find("UIHalloweenRank/Rewards")))
    bands += Shown::Marks(*row, {"medal1", "medal2", "medal3"}) + Shown::Words(*row, "rank") + ": " +
             Shown::Words(*row, "coin") + "; ";
  EXPECT_EQ(
      bands,
      "medal1 : 20,000M; medal2 : 12,000M; medal3 : 8,000M; 4-10: 3,000M; 11-50: 1,000M; 51-100: 500M; 101+: 300M; ");

  game.Tap("UIHalloweenRank/btn_close");
  game.Gone("UIHalloweenRank");
  TriggerEvents("holiday points 1950\n");
  game.Wait(2);
  game.Tap("Tile2");
  game.Until("UIHalloweenRank");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UIHalloweenRank/myItem")) << "the player is among the first rows";
  std::vector<std::string> own;
  int above = std::numeric_limits<int>::max();
  for (const Node* const row : Shown::Rows(*game.Find("list/medal1").Parent()->Parent())) {
    std::string text = Shown::Words(*row, "points");
    std::erase(text, ',');
    const int points = std::stoi(text);
    EXPECT_LE(points, above);
    above = points;
    if (Shown::Is(*row, "di")) own.push_back(Shown::Words(*row, "name") + " " + text);
  }
  EXPECT_EQ(own, std::vector<std::string>{"Guest 2000"});
}

TEST_F(Holiday, EachPartHasItsOwnDatesAndAllEndTogether) {
  LogIn("holiday 1\nholiday points 50\nholiday ends 40\n");
  EXPECT_TRUE(game.Sees("Tile3/nLock"));  // the piggy sale begins on the second day
  game.Tap("Tile3");
  game.Until("nUnLockTip");
  EXPECT_EQ(game.Text("nUnLockTip"), "The event has not\nstarted yet!");
  EXPECT_GT(game.Find("nUnLockTip").Position().y, game.Find("Tile3").WorldRect().Center().y + 50) << "above its tile";
  EXPECT_FALSE(game.Sees("UIHalloweenPromotePig"));
  game.Tap("Tile2");
  game.Until("UIHalloweenRank");
  game.Gone("UIHalloweenMain", 60);
  EXPECT_FALSE(game.Sees("UIHalloweenRank"));
  EXPECT_FALSE(GameApp::Interface().GetSystem<IHalloweenSystem>()->CheckIsShow());
  // Three mails: the welcome, the pass's unclaimed rewards, and the ranking's prize.
  game.Until([] { return GameApp::Interface().GetModel<MailModel>()->Mails.Size() == 3; });
  for (const char* const gone : {"UIHalloweenLobbyEntry", "UIHalloweenPromotePig"}) EXPECT_FALSE(game.Sees(gone));
}

TEST_F(Holiday, TheFreeBoxBringsPointsAndLevelsBringGifts) {
  const ExpectSounds all{"lobby_bgm_hallowen", "halloween_box", "halloween_pumpkin_fly", "halloween_pumpkin_hit"};
  OpenPass("holiday points 110\n");  // two levels, as each level needs 40 points
  Changes page(game, "UIHalloweenPassInfo");
  game.Tap("BtnBoxClose");
  game.Until("BtnBoxOpen");
  game.Wait(5);
  EXPECT_EQ(page.ReadNew(),
            "Glow: gone\n"
            "BtnBoxClose: gone\n"
            "lCurNum: 110 -> 120\n"
            "BtnBoxOpen: there\n"
            "level3/Level/reached: there\n"
            "level3/track0/due: there\n");
  const Node& line = game.Find("UIHalloweenPassInfo/FillValue");
  const Rect way = line.WorldRect(), badge = game.Find("level3/Level").WorldRect();
  EXPECT_NEAR(way.y + way.height * line.Get<Image>()->fillAmount, badge.Center().y, badge.height / 2)
      << "the line ends at the level just reached";
  const std::int64_t before = Coins();
  Collect("UIPassCollect", "collectButton");
  EXPECT_EQ(Coins(), before + 3 * kFree);
  EXPECT_EQ(page.ReadNew(),
            "level3/track0/due: gone\n"
            "level2/track0/due: gone\n"
            "level1/track0/due: gone\n"
            "level3/track0/done: there\n"
            "level2/track0/done: there\n"
            "level1/track0/done: there\n"
            "CollectBtn: usable -> off\n");
  game.Tap("BtnBoxOpen");  // too early: the next free box is ready only after some hours, as a tip says
  game.Wait(2);
  EXPECT_EQ(page.ReadNew(), "nUnLockTip: there, The next free box comes in\n\n");
}

TEST_F(Holiday, PointsBeyondTheLastLevelArePaidOnceWithANewTrack) {
  constexpr std::int64_t kEndless = 31 * kGold;
  OpenPass("holiday points 1325\n");  // the last level needs 1,200 points, and pays again after every 60 points
  Collect("UIPassCollect", "collectButton");
  game.Tap("BuyBtn_gold");
  game.Until("UIHalloweenPassBuy");
  game.Wait(1);
  BuyPass("BuyBtn_gold");
  game.Tap("check");
  game.Gone("UIHalloweenPassBuyCollect");
  CloseVipNews();
  EXPECT_EQ(Pass().lv, 31);
  std::int64_t gifts = 2 * kEndless;
  for (int level = 1; level <= 30; ++level)
    if (level % 3 != 0 && level % 5 != 0) gifts += level * kGold;
  const std::int64_t before = Coins();
  Collect("UIPassCollect", "collectButton");
  EXPECT_EQ(Coins(), before + gifts);
  EXPECT_EQ(Pass().lv, 30);
  EXPECT_FALSE(game.Find("CollectBtn").Get<Button>()->Interactable());
}

TEST_F(Holiday, APassPaidAfterTheEventBringsCoinsAndAnExplanation) {
  OpenPass("holiday points 130\nholiday ends 30\n");
  game.Tap("BuyBtn_gold");
  game.Until("UIHalloweenPassBuy");
  game.Wait(1);
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 30\n");
  const std::int64_t before = Coins();
  game.Tap("UIHalloweenPassBuy/BuyBtn_gold");
  game.Until("UIAward", 40);
  CollectAward();
  game.Until([this] {
    if (const Ref<UIPanel> key = LayerManager::FindPanel("UITreasureFirstGet")) key->CloseSelf();
    return game.Sees("UIToast") || game.Sees("UIHalloweenPassBuyCollect");
  });
  EXPECT_THAT(game.Text("UIToast/lTip"), testing::HasSubstr("You got coins instead"));
  EXPECT_GT(Coins(), before);
}

TEST_F(Holiday, AnAwardStaysOpenWhenTheEventEnds) {
  OpenPass("holiday ends 25\n");
  game.Tap("BuyBtn_gold");
  game.Until("UIHalloweenPassBuy");
  game.Wait(1);
  game.Tap("UIHalloweenPassBuy/BuyBtn_gold");
  game.Until("UIAward");
  game.Gone("UIHalloweenMain", 40);
  game.Wait(1);
  CollectAward();
}

// The event's pages stay open for two seconds after the event's end, so the player can still press a price.
TEST_F(Holiday, APriceSaysThatTheEventHasJustEnded) {
  OpenPass("holiday ends 20\n");
  game.Tap("BuyBtn_gold");
  game.Until("UIHalloweenPassBuy");
  const Ref<IHalloweenSystem> holiday = GameApp::Interface().GetSystem<IHalloweenSystem>();
  for (double left = 40; left > 0 && holiday->CheckIsShow(); left -= 0.1) game.Wait(0.1);
  game.Tap("UIHalloweenPassBuy/BuyBtn_gold");
  game.Until("UIToast");
  EXPECT_EQ(game.Text("UIToast/lTip"), "This event has just ended");
}

TEST_F(Holiday, SpinsBringPointsAndMarbles) {
  Player::newcomer.level = 10;
  EnterAMachine("holiday 1\n");
  ForceLosingSpins();
  for (int i = 0; i < 6; ++i) {
    SpinOnce(game);
  }
  // Every fourth spin brings two points, and up to two more for higher bets.
  const Ref<IBetSystem> bets = GameApp::Interface().GetSystem<IBetSystem>();
  EXPECT_EQ(Pass().exp, 2 + std::min(2, bets->GetBetIndex()));
  EXPECT_EQ(
      GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(Define::C_Common::GoodsID::HalloweenSliverMarble),
      1);
}

}  // namespace
