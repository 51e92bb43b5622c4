#include "api/profile.h"
#include "api/game_app.h"
#include "api/level.h"
#include "api/login.h"
#include "api/panels/game.h"
#include "changes.h"
#include "engine/native_layer.h"
#include "features/lobby/profile/forbidden_names.h"
#include "gateway/player.h"
#include "lobby_fixture.h"
#include "protocol/PlatData/players.msg.h"
#include "shown.h"

namespace {

struct Profile : InLobby {
  void Open() {
    game.Tap("AvtBtn");
    game.Until("UILobbyUserInfo/closeBtn");
    game.Wait(1);
  }
  void Rename(const std::string& name) {
    if (!game.Sees("UIUserInfoRename")) game.Tap("RenameButton");
    game.Until("UIUserInfoRename/InputField");
    game.Wait(0.5);
    game.Type("UIUserInfoRename/InputField", name);
    game.Tap("UIUserInfoRename/Save");
    game.Wait(0.5);
  }
  void LogInAgain() {
    GameApp::Interface().GetSystem<ILoginSystem>()->LoginOut();
    game.Tap("BtnLater");
    game.Until("BtnSet");
    game.Wait(3);
  }
};

struct Champion {
  Champion() {
    Player& player = Player::newcomer;
    player.level = 37, player.totalWins = 7'654'321, player.biggestWin = 500'000, player.jpHit = 12,
    player.biggestJp = 400'000;
    player.SkipGuides();
    player.totalSpin = 4'321;
  }
};
struct OwnProfile : Champion, Profile {};

TEST_F(OwnProfile, ShowsThePlayersRecords) {
  Open();
  const std::pair<const char*, const char*> texts[] = {
      {"IdText", "ID: 123456"},           {"LevelText", "LV.37"},       {"CountryText", "United States"},
      {"MneyText", "1,000,000,000"},      {"TotalSpinsValue", "4,321"}, {"TotalWinsValue", "7,654,321,000"},
      {"BiggestWinValue", "500,000,000"}, {"JackpotHitsValue", "12"},   {"BiggestJackpotValue", "400,000,000"}};
  for (const auto& [name, text] : texts) EXPECT_EQ(game.Text(std::string("UILobbyUserInfo/") + name), text) << name;
  game.Tap("btn_copy");
  EXPECT_TRUE(game.Sees("copyTip"));
  game.Tap("UILobbyUserInfo/Vip");
  game.Until("UINewVipInfo");
}

struct RichChampion : Champion {
  RichChampion() { Player::newcomer.totalWins = 2'500'000'000'000, Player::newcomer.biggestWin = 900'000'000'000; }
};
struct RichProfile : RichChampion, Profile {};

TEST_F(RichProfile, AbbreviatesEachAmountByItself) {
  Open();
  EXPECT_EQ(game.Text("UILobbyUserInfo/TotalWinsValue"), "2,500,000,000,000K");
  EXPECT_EQ(game.Text("UILobbyUserInfo/BiggestWinValue"), "900,000,000,000,000");
  EXPECT_EQ(game.Text("UILobbyUserInfo/BiggestJackpotValue"), "400,000,000");
}

TEST_F(Profile, ANewNameAndCountryAreKeptForTheNextLogin) {
  Open();
  EXPECT_EQ(game.Text("UILobbyUserInfo/NameText"), "Guest");
  Changes page(game, "UILobbyUserInfo"), lobby(game, "UILobby");
  Rename("Marlene77");
  game.Gone("UIUserInfoRename");
  game.Tap("BtnCountry");
  game.Until("UILobbyChoiceLocation/SE");
  game.Wait(1);
  Changes countries(game, "UILobbyChoiceLocation");
  game.Tap("UILobbyChoiceLocation/SE");
  EXPECT_EQ(countries.ReadNew(),
            "SE/lName: gone\n"
            "US/spSelect: gone\n"
            "US/lSelectName: gone\n"
            "SE/spSelect: there\n"
            "SE/lSelectName: there, Sweden\n"
            "US/lName: there, United States\n");
  game.Tap("UILobbyChoiceLocation/Change");
  game.Gone("UILobbyChoiceLocation");
  game.Wait(1);
  EXPECT_EQ(page.ReadNew(),
            "NameText: Guest -> Marlen...\n"
            "spCountry: US -> SE\n"
            "CountryText: United States -> Sweden\n");
  EXPECT_EQ(lobby.ReadNew(),
            "spCountry: US -> SE\n"
            "lValue: Guest -> Marlene77\n");
  for (int login = 0; login < 2; ++login) {
    SCOPED_TRACE(login);
    EXPECT_EQ(game.Text("UILobbyUserInfo/NameText"), "Marlen...");
    EXPECT_EQ(game.Text("UILobbyUserInfo/CountryText"), "Sweden");
    game.Tap("UILobbyUserInfo/closeBtn");
    game.Gone("UILobbyUserInfo");
    EXPECT_EQ(game.Text("UILobbyTop/lValue"), login == 0 ? "Marlene77" : "Marlen...");
    if (login == 0) LogInAgain();
    Open();
  }
}

TEST_F(Profile, ARefusedNameLeavesTheOldOne) {
  const struct {
    const char *name, *answer, *tip;  // `answer`: the server's reply; `tip`: the shown message, null: the panel closes
  } cases[] = {
      {"Admin", "", "inappropriate name"},
      {"Rude", R"({"ret": "-1", "msg": "您输入的昵称含有敏感词"})", "inappropriate name"},
      {"Again", R"({"ret": -1, "msg": "超过修改限制"})", "No more tries left today"},
      {"Unlucky", R"({"ret": 0})", nullptr},
  };
  std::string answer;
  NativeLayer::SetAction(1133, [&](const NativeCall& call) {
    NativeLayer::Answer(call.receiver, "action", 2038, answer);
    return "";
  });
  Open();
  for (const auto& c : cases) {
    SCOPED_TRACE(c.name);
    answer = c.answer;
    Rename(c.name);
    EXPECT_EQ(game.Sees("UIUserInfoRename"), c.tip != nullptr);
    if (c.tip) EXPECT_EQ(game.Text("tipText"), c.tip);
    EXPECT_EQ(game.Text("UILobbyUserInfo/NameText"), "Guest");
  }
}

TEST_F(Profile, AnotherPlayersProfileIsReadOnly) {
  using namespace PlatEvent;
  UILobbyUserInfoData data{.type = UILobbyUserInfoType::Other};
  data.extraMsg = UserStatsInfo{.totalSpin = 12'345, .totalWins = "98765", .biggestWin = 5'000};
  data.extraMsg->jpHit = 9, data.extraMsg->biggestJp = 4'000;
  data.extraMsg->userBaseInfo = UserBaseInfo{.nickName = "Walter", .userID = -5, .ipInfo = "JP", .rbUserID = 8123};
  PlatEvent::UserBaseInfo& walter = *data.extraMsg->userBaseInfo;
  walter.lv = 52, walter.vipLv = 7, walter.coin = 3'210, walter.picUrl = "16", walter.frame = 2;
  for (const int machine : {999, 1000, 1000, 1000})
    data.extraMsg->userMultiInfos.push_back(UserMultiInfo{.playID = machine});
  LayerManager::OpenPanel(LayerID::UILobbyUserInfo, std::move(data));
  game.Until("UILobbyUserInfo");
  // The player's own statistics arrive meanwhile. They must not replace those of Walter, whose profile is open.
  UserStatsInfo own;
  own.userBaseInfo = UserBaseInfo{.nickName = "Guest", .userID = 123456};
  GameApp::Interface().SendEvent(RspGetUserStatsInfoEvent{std::move(own)});
  game.Wait(1);
  const std::pair<const char*, const char*> texts[] = {
      {"IdText", "ID: 8123"},           {"NameText", "Walter"},
      {"CountryText", "Japan"},         {"TotalSpinsValue", "12,345"},
      {"TotalWinsValue", "98,765,000"}, {"BiggestWinValue", "5,000,000"},
      {"JackpotHitsValue", "9"},        {"BiggestJackpotValue", "4,000,000"},
      {"LevelText", "LV.52"},           {"MneyText", "3,210,000"}};
  for (const auto& [name, text] : texts) EXPECT_EQ(game.Text(std::string("UILobbyUserInfo/") + name), text) << name;
  const Node& page = game.Find("UILobbyUserInfo");
  EXPECT_EQ(Shown::Picture(page, "spHead") + " " + Shown::Picture(page, "spFrame"), "head_16 frame_2");
  EXPECT_EQ(Shown::Picture(page, "spCountry"), "JP");
  for (const char* name : {"RenameButton", "BtnCountry", "spRename", "spEdit", "favoriteTheme1"})
    EXPECT_FALSE(game.Sees(name)) << name;
  EXPECT_TRUE(game.Sees("favoriteTheme2") && game.Sees("favoriteTheme3"));
  game.Tap("btn_copy");
  EXPECT_EQ(NativeLayer::Calls().back().text, "123456") << "copies the player's own ID";
}

TEST(ForbiddenNames, CountAsWholeWords) {
  const std::vector<std::string> words{"cat"};
  for (const char* name : {"cat", "cat fan", "my cat", "my cat too", "my cat-suit"})
    EXPECT_TRUE(IsForbiddenName(name, words)) << name;
  for (const char* name : {"catalog", "my cats", "Cat", "my Cat", "wildcat"})
    EXPECT_FALSE(IsForbiddenName(name, words)) << name;
  EXPECT_FALSE(IsForbiddenName("cat", {}));
}

}  // namespace
