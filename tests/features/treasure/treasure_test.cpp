#include "api/treasure.h"
#include "api/game_app.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/payments.h"
#include "api/shop.h"
#include "api/storage.h"
#include "api/user.h"
#include "back_in_the_lobby.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "changes.h"
#include "crash_fixture.h"
#include "engine/folders.h"
#include "engine/time.h"
#include "features/shop/store_fixture.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_events.h"
#include "features/treasure/treasure_views.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "heard.h"
#include "network_faults.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/treasure.msg.h"
#include "rules/treasure_keys.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "words_in.h"

namespace {

using namespace TreasureKeys;

TEST(TreasureKeys, TellTheStateOfAChest) {
  const struct {
    std::vector<int> keys;
    Chest state;
  } cases[] = {{{1, 1, 0, -1, -1, -1, -1}, Chest::HasKeys},
               {{1, 1, 1, 1, 1, 1, -1}, Chest::KeyToCome},
               {{1, 2, 3, 3, -1, -1, -1}, Chest::OpenedAndSold},
               {{2, -1, -1, -1, -1, -1, -1}, Chest::Opened},
               {{1, 1, -1, 1, 1, 1, 1}, Chest::NoKeyLeft}};
  for (const auto& c : cases) EXPECT_EQ(StateOf(c.keys), c.state) << int(c.state);
  EXPECT_EQ(DayAt(kDayMillis * 4 - 1, 0), 3);
  EXPECT_EQ(DayAt(-5, 0), 0);
  EXPECT_EQ(DayAt(kDayMillis * 12, 0), 6);
}

struct Treasure : GameFixture {
  void LogIn(const std::string& events, int level = 10) {
    Player::newcomer.level = level;
    TriggerEvents(events);
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
  }
  // Opens the page of the first chest, for which the player has all seven keys.
  void OpenTheFirstChest(int level = 10) {
    std::string events = "signed 2 1 0\ntreasure day 6\n";
    for (int day = 0; day < kDays; ++day) events += "key 0 " + std::to_string(day) + "\n";
    LogIn(events, level);
    ComeBack();
    game.Until("UITreasureMain", 60);
    game.Wait(2);
    game.Tap("c0/BtnUnLock");
  }
  // Tries one key after the other until the chest opens. Meanwhile, calls `look` to check the page.
  void TryKeys(const std::function<void()>& look = [] {}) {
    constexpr double kShown = 30;
    game.Until("UITreasureOpen/word");
    game.Wait(0.5);
    for (int day = 0; day < kDays && !game.Sees("UITreasureRewardSuc"); ++day) {
      look();
      game.Tap("slot" + std::to_string(day) + "/BtnOpen");
      game.Wait(1);
      game.Until(
          [&] {
            look();
            return game.Sees("UITreasureRewardSuc") ||
                   (game.Sees("UITreasureOpen/word") && game.Text("UITreasureOpen/word").starts_with("Which key"));
          },
          kShown);
    }
  }
  // Returns to the lobby, where the page of the chests opens.
  void ComeBack() {
    game.Until("GameEntry_1000");
    game.Wait(2);
    ComeBackToTheLobby();
  }
  // All keys on the panel that shows a new key, day by day. 'k': won, '-': missed, '.': of a later day.
  std::string Week() {
    std::string week;
    for (const Node* const day : game.Find("UITreasureState/Content").Children())
      for (const char* const kind : {"nItem1", "nItem2", "nItem3"}) {
        if (!week.empty() && kind == std::string_view("nItem1")) week += '/';
        const Node& key = *day->Find(kind);
        week += !key.ActiveSelf() ? '.' : key.Find("missed")->ActiveSelf() ? '-' : 'k';
      }
    return week;
  }
  // How a key is shown:
  //   '.'  of a later day      't'  can be won today     'm'  missed              'k'  not tried yet
  //   'x'  didn't fit          '$'  turned into coins    '!'  has opened the chest
  static char LookOf(const Node& key) {
    const auto sees = [&key](const char* part) { return key.Find(part)->Active(); };
    const std::string words = sees("lName") ? key.Find("lName")->Get<Text>()->GetText() : "";
    return sees("spWrong")                 ? 'x'
           : sees("spSold")                ? '$'
           : sees("spRight")               ? '!'
           : words == "MISSED"             ? 'm'
           : words.find(':') != words.npos ? 't'
           : sees("spGuang")               ? 'k'
                                           : '.';
  }
  // Returns a letter for each of the chest's seven keys, as LookOf does. Checks that only untried keys can be pressed.
  std::string Slots() {
    std::string slots;
    for (int day = 0; day < kDays && game.Sees("UITreasureOpen"); ++day) {
      const Node& slot = game.Find("slot" + std::to_string(day));
      slots += LookOf(*slot.Child(0));
      EXPECT_EQ(slot.Find("BtnOpen")->Active(), slots.back() == 'k') << slots;
    }
    return slots;
  }
  // Returns a letter for each day's key of this kind, from Sunday on. LookOf explains the letters.
  std::string Column(int kind) {
    std::string column;
    for (int day = 0; day < kDays; ++day) {
      const Node& key = *game.Find("d" + std::to_string(day) + "/nContent").Child(kind);
      column += LookOf(key);
      EXPECT_EQ(key.Find("spKey")->Get<Image>()->sprite, TreasureViews::Key(kind));
    }
    return column;
  }
};

TEST_F(Treasure, TheWeekShowsItsKeysAndWhenItsChestsOpen) {
  LogIn("signed 2 1 0\nage 8\ntreasure day 3\nkey 0 0\nkey 0 2\nkey 2 3\n");
  game.Until("BtnTreaSure");
  game.Wait(3);
  game.Tap("BtnTreaSure");
  game.Until("UITreasureMain");
  game.Wait(1);
  EXPECT_EQ(Column(0), "kmkt...");
  EXPECT_EQ(Column(1), "mmmt...");
  EXPECT_EQ(Column(2), "mmmk...");
  constexpr const char *kDayNames[] = {"SUN", "MON", "TUE", "WED", "THU", "FRI", "SAT"},
                       *kChests[] = {"SILVER", "GOLD", "PLATINUM"};
  for (int day = 0; day < kDays; ++day) {
    const std::string row = "d" + std::to_string(day);
    EXPECT_EQ(game.Text(row + (day == 3 ? "/lTip2" : "/lTip1")), kDayNames[day]);
    EXPECT_EQ(game.Sees(row + "/qp"), day == 3);
    EXPECT_EQ(game.Sees(row + "/lTip3"), day == 6) << "CHEST DAY";
  }
  for (int kind = 0; kind < kKinds; ++kind) {
    const std::string chest = "c" + std::to_string(kind);
    EXPECT_EQ(game.Text(chest + "/spTip"), kChests[kind]);
    EXPECT_EQ(game.Text(chest + "/BtnTip"), "IN 3 DAYS");
  }
  game.Tap("c1/BtnTip");
  game.Until("nUnLockTip1");

  // Goes on to the last day, and gives the player gold and platinum keys.
  TriggerEvents("treasure day 6\nkey 1 1\nkey 1 4\nkey 2 6\n");
  game.Wait(2);
  game.Tap("UITreasureMain/BtnClose");  // the page requests its data only when it opens
  game.Gone("UITreasureMain");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UITreasureMain, UITreasureMainData{.isBack = true});
  game.Until("c1/BtnUnLock");
  for (const auto& [kind, column, button] :
       {std::tuple{0, "mmmmmmt", "GET KEYS"}, {1, "mkmmkmt", "OPEN"}, {2, "mmmmmmk", "OPEN"}}) {
    EXPECT_EQ(Column(kind), column);
    EXPECT_EQ(game.Text("c" + std::to_string(kind) + "/BtnUnLock"), button);
  }
  game.Tap("c1/BtnUnLock");
  game.Until("UITreasureOpen/word");
  game.Wait(0.5);
  EXPECT_EQ(game.Text("UITreasureOpen/title"), "GOLD CHEST");
  EXPECT_EQ(game.Text("UITreasureOpen/word"), "Which key opens it? Try one!");
  for (int day = 0; day < kDays; ++day) {
    const std::string slot = "slot" + std::to_string(day);
    EXPECT_EQ(game.Text(slot + "/Day"), kDayNames[day]);
    EXPECT_EQ(game.Sees(slot + "/BtnOpen"), day == 1 || day == 4);
  }
  game.Tap("BtnGift");
  game.Until("UITreasureGift");
  EXPECT_EQ(game.Text("lCount"), "+5");
  EXPECT_EQ(game.Text("UITreasureGift/lPrice"), "$4.99");
  game.Wait(0.5);
  game.Tap("UITreasureGift/BtnBuy");
  game.Gone("UITreasureGift");
  game.Until("slot0/BtnOpen");
  EXPECT_FALSE(game.Sees("BtnGift")) << "no key is missing";
}

TEST_F(Treasure, TheFirstKeyOfEachKindIsExplained) {
  const ExpectSounds all{"treasure_key_get", "treasure_key_collection"};
  LogIn("signed 2 1 0\ntreasure day 2\nkey 0 0\nkey 1 1\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  const std::pair<const char*, const char*> kinds[] = {
      {"SILVER", "you log in"}, {"GOLD", "you finish the mission"}, {"PLATINUM", "you buy"}};
  for (int time = 0; time < 2; ++time)
    for (int kind = 0; kind < kKinds; ++kind) {
      GameApp::Interface().SendEvent(RspTreasureOutCorKeyEvent{.keyType = kind});
      bool goesOn = false;
      GameApp::Interface().GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey(kind), [&] { goesOn = true; });
      game.Until("SpKey");
      game.Wait(1);
      EXPECT_FALSE(game.Sees("UITreasureState/Content")) << "the key is shown first";
      game.Wait(1);
      EXPECT_EQ(Week(), "k--/-k-/.../.../.../.../...");
      EXPECT_EQ(game.Find("SpKey").Get<Image>()->sprite, TreasureViews::Key(kind));
      game.Gone("UITreasureState");
      game.Wait(0.5);
      ASSERT_EQ(game.Sees("UITreasureFirstGet"), time == 0);
      if (time == 0) {
        const auto& [name, how] = kinds[kind];
        EXPECT_EQ(game.Text("UITreasureFirstGet/Title"), FormatText("YOUR FIRST {0} KEY", name));
        EXPECT_THAT(game.Text("UITreasureFirstGet/Words"), testing::HasSubstr(how));
        EXPECT_THAT(game.Text("UITreasureFirstGet/Words"), testing::HasSubstr("On Saturday"));
        EXPECT_FALSE(goesOn);
        game.Tap("UITreasureFirstGet/BtnClose");
        game.Gone("UITreasureFirstGet");
      }
      game.Wait(0.1);
      EXPECT_TRUE(goesOn);
      EXPECT_FALSE(game.Sees("UITreasureState")) << "each key is shown once";
    }
}

TEST_F(Treasure, AKeyIsShownAfterAnAwardOfTheSameMoment) {
  LogIn("signed 2 1 0\ntreasure day 2\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  GameApp::Interface().SendEvent(RspTreasureOutCorKeyEvent{.keyType = int(EnumTreasureKey::Shop)});
  GameApp::Interface().GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, {});
  GameApp::Interface().GetSystem<INotifySystem>()->GetAwardByReward(PlatEvent::RewardInfo{.coin = 1'000});
  game.Until("UIAward");
  game.Wait(2);
  EXPECT_FALSE(game.Sees("UITreasureFirstGet"));
  CollectAward();
  game.Until("UITreasureFirstGet");
}

TEST_F(Treasure, EachChestOpensWithOneOfItsKeysAndThoseThatAreLeftAreSold) {
  const ExpectSounds all{"treasure_day",         "common_guide_pop",   "treasure_key_select", "treasure_box_transition",
                         "treasure_key_shining", "treasure_try_again", "treasure_box_open",   "treasure_key_reward",
                         "treasure_key_hit"};
  // The account is 30 days old. A new account would have only one key, which always fits.
  std::string events = "age 30\nsigned 2 1 0\ntreasure day 6\n";
  for (const int kind : {0, 1})
    for (int day = 0; day < kDays; ++day) events += "key " + std::to_string(kind) + " " + std::to_string(day) + "\n";
  LogIn(events);
  ComeBack();
  const std::int64_t before = Coins();
  std::int64_t opened = before;
  const auto treasures = GameApp::Interface().GetModel<ITreasureModel>();
  for (const int kind : {0, 1}) {
    const std::string chest = kind == 0 ? "SILVER" : "GOLD";
    game.Until("UITreasureMain", 60);
    game.Wait(2);
    game.Tap("c" + std::to_string(kind) + "/BtnUnLock");
    game.Until("UITreasureOpen/title");
    EXPECT_EQ(game.Text("UITreasureOpen/title"), chest + " CHEST");
    std::string said, sold;
    TryKeys([&] {
      if (game.Sees("UITreasureOpen/word"))
        if (const std::string word = game.Text("UITreasureOpen/word"); !said.ends_with(word)) said += "|" + word;
      if (game.Sees("lRecycleValue")) sold = game.Text("lRecycleValue");
    });
    constexpr const char* kTries = R"((\|Which key opens it\? Try one!\|That key doesn't fit\.)*)";
    EXPECT_THAT(said, testing::MatchesRegex(kTries + std::string(R"(\|Which key opens it\? Try one!\|It is open!)")));
    EXPECT_EQ(game.Text("lTip1"), FormatText("YOU UNLOCKED YOUR {0} CHEST!", chest));
    game.Expect("DiomondValue", "100");  // the chest's diamonds are added later
    // When the chest is open, the remaining keys become coins. If no keys remain, the page shows no coins for them.
    const bool hasSold = game.Sees("nTotalTip");
    if (hasSold) EXPECT_EQ(game.Text("nAward/Value"), sold);
    EXPECT_EQ(hasSold, !sold.empty());
    EXPECT_EQ(game.Text(hasSold ? "lTotalWin" : "nAward/Value"),
              (hasSold ? "TOTAL=" : "") + ::Coins::TransGoldValue(Coins() - opened, hasSold ? 9 : 3));
    EXPECT_THAT(WordsIn(game, "nAward"), testing::EndsWith(kind == 1 ? ", +20, +3" : ", +2")) << "diamonds and stamps";
    opened = Coins();
    game.Wait(10);
    game.Tap("UITreasureRewardSuc/BtnCollect");
    game.Gone("UITreasureRewardSuc");
  }
  game.Until("UITreasureMain");
  game.Wait(0.5);
  for (int kind = 0; kind < kKinds; ++kind) {
    const std::string chest = "c" + std::to_string(kind), keys = Column(kind);
    const bool isOpen = kind < 2;
    EXPECT_EQ(std::ranges::count(keys, '!'), isOpen) << keys;
    EXPECT_EQ(game.Sees(chest + "/spState"), isOpen);
    EXPECT_EQ(game.Sees(chest + "/BtnUnLock"), !isOpen);
    EXPECT_EQ(game.Find(chest + "/spIcon").Get<Image>()->sprite,
              isOpen ? TreasureViews::OpenChest(kind) : TreasureViews::Chest(kind));
  }
  std::int64_t sold = 0;
  for (const auto& day : treasures->TreasureInfo()->userStatus->keyDayStatus)
    sold += std::ranges::count(day->keyTypeStatus, int(kSold)) * 20'000;
  EXPECT_GE(Coins(), before + 500'000 + sold);
}

TEST_F(Treasure, ClosingWithUntriedKeysAsksButNotWhileAKeyIsTried) {
  LogIn("signed 2 1 0\ntreasure day 6\nkey 0 1\nkey 0 4\n");
  ComeBack();
  game.Until("UITreasureMain", 60);
  game.Wait(2);
  game.Tap("c0/BtnUnLock");
  game.Until("UITreasureOpen");
  game.Wait(10);
  EXPECT_EQ(Slots()[1], 'k') << "no key is tried by itself";
  game.Tap("UITreasureOpen/BtnClose");
  for (const char* const button : {"BtnCancel", "BtnSure"}) {
    game.Until("UITreasureTip");
    game.Wait(0.5);
    game.Tap(std::string("UITreasureTip/") + button);
    game.Gone("UITreasureTip");
    game.Wait(1);
    const bool stays = button == std::string_view("BtnCancel");
    EXPECT_EQ(game.Sees("UITreasureOpen"), stays) << "CANCEL keeps the page open";
    EXPECT_EQ(game.Sees("UITreasureMain"), !stays);
    if (stays) game.Tap("UITreasureOpen/BtnClose");
  }
  game.Tap("c0/BtnUnLock");
  game.Tap("slot4/BtnOpen");
  game.Wait(1);
  game.Tap("UITreasureOpen/BtnClose");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("UITreasureTip"));
  EXPECT_TRUE(game.Sees("UITreasureOpen"));
  const auto info = GameApp::Interface().GetModel<ITreasureModel>()->TreasureInfo();
  EXPECT_NE(info->userStatus->keyDayStatus[4]->keyTypeStatus[0], int(kUntried));
}

TEST_F(Treasure, AFingerPointsAtTheFirstChestWithAKey) {
  LogIn("signed 2 1 0\ntreasure day 6\nkey 1 4\nkey 2 0\n");
  game.Until("GameEntry_1000");
  // marks the guide as seen: it would be shown instead of the finger
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById("TreasureMainGuide", 1);
  ComeBack();
  game.Until("nFinger", 60);
  EXPECT_TRUE(game.Find("c1/BtnUnLock").WorldRect().Contains(game.Find("nFinger").Position()));
}

TEST_F(Treasure, ATipExplainsHowToGetAPlatinumKey) {
  LogIn("signed 2 1 0\ntreasure day 2\n");
  game.Until("BtnTreaSure");
  game.Wait(3);
  game.Tap("BtnTreaSure");
  game.Until("UITreasureMain");
  game.Wait(1);
  Changes page(game, "UITreasureMain");
  game.Wait(2);
  EXPECT_EQ(page.ReadNew(), "tip: there, Any shop pack wins a platinum key, from $1.99\n");
  game.Wait(5);
  EXPECT_EQ(page.ReadNew(), "tip: gone\n");
}

// The player's only key doesn't fit. After the try, the page shows the right key, which the player has missed.
TEST_F(Treasure, AChestWhoseKeyWasMissedPaysAConsolation) {
  LogIn("age 30\nsigned 2 1 0\ntreasure day 6\nkey 1 6\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  game.Gone("MissionUnlockTip");
  const Ref<ITreasureModel> treasures = GameApp::Interface().GetModel<ITreasureModel>();
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UITreasureOpen, TreasureKindData{.kind = 1});
  game.Until("BtnGift");
  PlatEvent::Rsp_OpenCorTreasureChest answer{.returnType = 2, .keySellCoin = 0};
  answer.chestReward = PlatEvent::RewardInfo{.coin = 300'000};
  const auto& days = treasures->TreasureInfo()->userStatus->keyDayStatus;
  days[2]->keyTypeStatus[1] = kRightLost, days[6]->keyTypeStatus[1] = kWrong;
  treasures->TreasureInfo()->userStatus->productInfo[1]->needShow = 0;
  GameApp::Interface().SendEvent(
      RspOpenCorTreasureChestEvent{msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest>(std::move(answer))});
  game.Wait(1);
  game.Tap("BtnGift");  // does nothing, as the last key is being tried
  game.Wait(4.5);
  EXPECT_FALSE(game.Sees("UITreasureGift"));
  EXPECT_FALSE(game.Sees("BtnGift")) << "the missed keys are no longer for sale";
  EXPECT_EQ(Slots()[2], 'm');
  game.Wait(1);
  EXPECT_EQ(Slots()[2], '!');
  game.Wait(1.5);
  EXPECT_FALSE(game.Sees("UITreasureRewardFail"));
  Changes page(game, "UITreasureRewardFail");
  game.Until("UITreasureRewardFail", 1);
  game.Wait(1);
  EXPECT_EQ(
      page.ReadNew(),
      "UITreasureRewardFail: there, TOO BAD The chest stays closed: you missed its key. Here's something for your "
      "trouble: 300M COLLECT\n");
  EXPECT_EQ(game.Find("UITreasureRewardFail/chest").Get<Image>()->sprite, TreasureViews::Chest(1));
}

// The close button adds the chest's coins to the balance at once, and opens no other page.
TEST_F(Treasure, ARewardCanBeClosed) {
  OpenTheFirstChest();
  TryKeys();
  game.Wait(0.5);
  const auto shown = [] { return GameApp::Interface().GetModel<IUserModel>()->VisibleGold(); };
  EXPECT_LT(shown(), Coins());
  game.Tap("UITreasureRewardSuc/BtnClose");
  game.Wait(1);
  EXPECT_EQ(shown(), Coins());
  for (const char* const other : {"UITreasureRewardSuc", "UITreasureOpen", "UITreasureMain"})
    EXPECT_FALSE(game.Sees(other)) << other;
}

TEST_F(Treasure, StampsAreShownAfterARewardIsClosed) {
  constexpr int kStampLevel = 14;
  OpenTheFirstChest(kStampLevel);
  TryKeys();
  game.Wait(0.5);
  game.Tap("UITreasureRewardSuc/BtnClose");
  game.Until("UIStampCollectAward");
}

// The player may close the week's page just when the guide opens over it. The guide must then close, too.
TEST_F(Treasure, TheGuideClosesWithTheWeeksPage) {
  LogIn("signed 2 1 0\ntreasure day 6\nkey 0 0\n");
  ComeBack();
  game.Until("UITreasureMainGuide", 60);
  LayerManager::FindPanel("UITreasureMain")->CloseSelf();
  game.Gone("UITreasureMainGuide");
}

TEST_F(Treasure, ALogoutClosesTheKeysPanel) {
  LogIn("signed 2 1 0\ntreasure day 2\n");
  game.Until("GameEntry_1000");
  game.Wait(2);
  GameApp::Interface().SendEvent(RspTreasureOutCorKeyEvent{.keyType = int(EnumTreasureKey::Mission)});
  GameApp::Interface().GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Mission, {});
  game.Until("UITreasureFirstGet");
  LogOut();
  game.Gone("UITreasureFirstGet");
}

TEST_F(Treasure, AFirstKeyPendingAtLogoutIsExplainedWithTheNextOne) {
  LogIn("signed 2 1 0\ntreasure day 2\n");
  const auto bring = [this] {
    game.Until("GameEntry_1000");
    game.Wait(2);
    GameApp::Interface().SendEvent(RspTreasureOutCorKeyEvent{.keyType = int(EnumTreasureKey::Shop)});
    GameApp::Interface().GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, {});
  };
  bring();
  GameApp::Interface().GetSystem<INotifySystem>()->GetAwardByReward(PlatEvent::RewardInfo{.coin = 1'000});
  game.Until("UIAward");
  LogOut();
  game.Tap("BtnLater");
  bring();
  game.Until("UITreasureFirstGet");
}

// Gives the player today's keys, one kind after the other. A tip must lead to the chest of each key.
TEST_F(Treasure, OnTheLastDayANewKeyLeadsToItsChest) {
  LogIn("signed 2 1 0\ntreasure day 6\n");
  game.Until("BtnTreaSure");
  game.Wait(2);
  for (const int kind : {0, 1, 2}) {
    TriggerEvents(FormatText("key {0} 6\n", kind));
    game.Wait(2.5);
    ASSERT_EQ(game.Sees("MissionUnlockTip"), kind > 0) << kind;
    if (kind == 0) continue;
    EXPECT_EQ(game.Text("lobbyTb"), "Got key, try to\nunlock box now.");
    game.Tap("MissionUnlockTip/mask");
    game.Gone("MissionUnlockTip");
  }
}

TEST_F(Treasure, ANewKeyLeadsToItsChestInAMachineToo) {
  Player::newcomer.level = 10;
  EnterAMachine("treasure day 6\n");
  TriggerEvents("key 1 6\n");
  game.Until("TreasureTips", 20);
  game.Wait(0.5);
  game.Tap("TreasureTips/BtnEnter");
  game.Until("UITreasureMain");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("TreasureTips"));
}

TEST_F(Treasure, KeysPaidAfterTheirPageIsClosedAreShown) {
  LogIn("age 30\nsigned 2 1 0\ntreasure day 6\n");
  game.Until("BtnTreaSure");
  game.Wait(3);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UITreasureGift, TreasureKindData{.kind = 0});
  ReplaceFile(Folders::Persistent() + "/next_payments.txt", "paid 3\n");
  game.Tap("UITreasureGift/BtnBuy");
  game.Tap("UITreasureGift/BtnClose");
  CollectAward();
  game.Tap("UITreasureFirstGet/BtnClose");  // the purchase also brings today's own key, which is explained here
  game.Until("UITreasureMain");
  game.Wait(1);
  EXPECT_EQ(Column(0), "kkkkkkk");
  game.Gone("UITreasureMain");
}

// A purchase at a chest may bring a new VIP tier.
TEST_F(Treasure, ANewVipTierLeadsToItsPageAndToTheStoreAlsoFromAChest) {
  using namespace Define::C_Layer;
  LogIn("signed 2 1 0\ntreasure day 6\n");
  game.Until("BtnTreaSure");
  LayerManager::OpenPanel(LayerID::UITreasureOpen, TreasureKindData{.kind = 0});
  LayerManager::OpenPanel(LayerID::UIVipLvUp);
  game.Wait(1.5);
  game.Tap("UIVipLvUp/Button");
  game.Gone("UIVipLvUp");
  game.Tap("UINewVipInfo/BtnRecharge");  // can only be pressed if nothing covers it
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
}

// The panel that sells missed keys is open at midnight, when the treasure week ends. This panel must then close.
TEST_F(Treasure, WhenTheWeekEndsNothingOfItIsForSale) {
  constexpr int kToSaturday = 2;
  Time::SetWallMillis(Time::WallMillis() + kToSaturday * kDayMillis);
  LogIn("age 30\nsigned 2 1 0\nmidnight 40\n");
  game.Until("BtnTreaSure");
  game.Wait(3);
  game.Tap("BtnTreaSure");
  game.Until("UITreasureMain");
  game.Wait(2);
  game.Tap("c0/BtnUnLock");
  game.Until("UITreasureOpen");
  game.Wait(0.5);
  game.Tap("UITreasureOpen/BtnGift");
  game.Until("UITreasureGift");
  game.Gone("UITreasureGift", 60);
  game.Until("UITreasureMain");
  game.Wait(1);
  EXPECT_EQ(Column(1), "t......") << "the next week has begun";
}

TEST_F(Treasure, TheWeeksEndClosesAnOpenChestAndShowsTheNextWeek) {
  constexpr int kToSaturday = 2;
  Time::SetWallMillis(Time::WallMillis() + kToSaturday * kDayMillis);
  std::string events = "age 30\nsigned 2 1 0\nmidnight 17\n";
  for (int day = 0; day < kDays; ++day) events += "key 0 " + std::to_string(day) + "\n";
  LogIn(events);
  game.Until("BtnTreaSure");
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UITreasureOpen, TreasureKindData{.kind = 0});
  game.Until("UITreasureMain", 20);
}

TEST_F(Treasure, TheFirstKeyOfSigningInIsExplained) {
  const ExpectSounds all{"treasure_key_fly"};
  LogIn("age 8\ntreasure day 2\n");
  CollectAward();
  game.Until("UITreasureFirstGet", 20);
  EXPECT_TRUE(game.Sees("UISigned_Normal"));
  game.Wait(0.5);
  game.Tap("UITreasureFirstGet/BtnClose");
  game.Gone("UITreasureFirstGet");
}

TEST_F(Buyer, SeesInTheStoreThatAPurchaseBringsAKeyOnceADay) {
  constexpr int kPack = 341;
  Player::newcomer.level = 10;
  LogIn("vip 4 8000\ntreasure day 2\n");
  OpenStore();
  EXPECT_EQ(game.Find("UITreasureAddShop/Key").Get<Image>()->sprite, TreasureViews::Key(2));
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(kPack), "Store", 1);
  Collect();
  game.Wait(5);
  EXPECT_FALSE(game.Sees("UITreasureAddShop"));
  game.Tap("UILobbyShop/btn_close");
  game.Gone("UILobbyShop");
  OpenStore();
  EXPECT_FALSE(game.Sees("UITreasureAddShop"));
}
struct KilledBuyer : CrashFixture, Buyer {};
TEST_F(KilledBuyer, SeesTheKeyOfThePurchaseAfterTheRestart) {
  constexpr int kPack = 341;
  if (isFirst) {
    Player::newcomer.level = 10;
    LogIn("vip 4 8000\ntreasure day 2\n");
    System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(kPack), "Store", 1);
    game.Until("UIAward");
    game.Wait(1);
    Die();
  }
  ASSERT_TRUE(wasKilled);
  game.Tap("BtnLater");
  game.Until("UIAward");
  game.Wait(1);
  game.Tap("UIAward/BtnCollect");
  game.Until("UITreasureFirstGet");
}
TEST_F(Buyer, SeesNoOfferOfASecondKeyAfterADisconnect) {
  constexpr int kPack = 341;
  Player::newcomer.level = 10;
  InjectNetworkFaults();
  LogIn("vip 4 8000\ntreasure day 2\n");
  OpenStore();
  EXPECT_TRUE(game.Sees("UITreasureAddShop"));
  plan = {.trouble = NetworkFault::Dead, .frame = 1};
  System<IPayments>()->BuyShopItem(System<IShopSystem>()->GetShopInfo(kPack), "Store", 1);
  game.Until("UIAward", 60);
  EXPECT_FALSE(game.Sees("UITreasureAddShop"));
}

}  // namespace
