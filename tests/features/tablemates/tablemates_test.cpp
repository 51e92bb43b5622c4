#include "api/chat.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/profile_model.h"
#include "engine/folders.h"
#include "features/tablemates/chat_system.h"
#include "features/tablemates/player_model.h"
#include "game_fixture.h"
#include "shown.h"
#include "slot/board/slot_game.h"
#include "slot/events/table.h"
#include "ui/panels/layer_manager.h"

namespace {

struct AtATable : GameFixture {
  static PlayerModel& Table() { return PlayerModel::Instance(); }
  static std::shared_ptr<PlayerInfo> Someone(std::int64_t userID, int seatID) {
    PlayerInfo player;
    player.userID = userID;
    player.seatID = seatID;
    return std::make_shared<PlayerInfo>(player);
  }
};

TEST_F(AtATable, ThePlayerSitsFirstAndTheOthersFollowRoundTheTable) {
  EnterAMachine("");
  Table().ResetData();
  Table().OnPlayerEnter(Someone(9, 1), false);  // gets no place, as the player's own seat isn't known yet
  Table().OnPlayerEnter(Someone(1, 2), true);
  for (const int seat : {0, 1, 3, 4}) Table().OnPlayerEnter(Someone(10 + seat, seat), false);
  Table().OnPlayerEnter(Someone(13, 3), false);  // the same player again, who must appear only once
  std::vector<std::int64_t> places;
  for (int view = 0; view < 5; ++view) places.push_back(Table().GetPlayerInfoByViewID(view)->userID);
  EXPECT_EQ(places, (std::vector<std::int64_t>{1, 11, 10, 14, 13}));
  EXPECT_EQ(Table().PlayersInfo().size(), 5U);
  Table().OnPlayerLeave(14, false);
  EXPECT_EQ(Table().GetViewIDByUserID(14), -1);
  EXPECT_EQ(Table().GetViewIDByUserID(13), 4);
}

TEST_F(AtATable, ATableForSixShowsAllItsSeats) {
  EnterAMachine("");
  EXPECT_FALSE(game.Sees("Seat5"));
  Table().TotalPlayer = 6;
  GameApp::Interface().SendEvent(OnPlayerEnterEvent{});
  game.Wait(0.1);
  const Rect row = game.Find("UIBottomNormalNode").WorldRect(), last = game.Find("Seat5").WorldRect();
  EXPECT_LE(last.x + last.width, row.x + row.width);
}

// There are three other players. The seat beside the player is free.
TEST_F(AtATable, EachSeatShowsWhoIsThere) {
  EnterAMachine("");
  game.Wait(1);
  const struct {
    const char *name, *level, *country, *flag, *head;
  } others[] = {{"Dario", "LV  31", "France", "FR", "head_14"},
                {"Cleo", "LV  24", "Germany", "DE", "head_13"},
                {"Bruno", "LV  17", "United Kingdom", "GB", "head_12"}};
  EXPECT_EQ(game.Text("Seat0/Name"), "Guest");
  EXPECT_TRUE(game.Sees("Seat1/nInvite"));
  int seat = 2;
  for (const auto& other : others) {
    const std::string place = "Seat" + std::to_string(seat++);
    SCOPED_TRACE(place);
    EXPECT_EQ(game.Text(place + "/Name"), other.name);
    EXPECT_FALSE(game.Sees(place + "/nInvite"));
    EXPECT_EQ(Shown::Picture(game.Find(place), "Flag"), other.flag);
    EXPECT_EQ(Shown::Picture(game.Find(place), "spHead"), other.head);
    game.Tap(place + "/BtnHead");
    game.Until("nUserDetail");
    game.Wait(0.7);
    EXPECT_EQ(game.Text("nUserDetail/lName"), other.name);
    EXPECT_EQ(game.Text("nUserDetail/lLevel"), other.level);
    EXPECT_EQ(game.Text("nUserDetail/lCountry"), other.country);
    EXPECT_EQ(Shown::Picture(game.Find("nUserDetail"), "spCountry"), other.flag);
    game.Tap("BtnView");
    game.Until("UILobbyUserInfo");
    game.Wait(1);
    EXPECT_EQ(game.Text("UILobbyUserInfo/NameText"), other.name);
    EXPECT_EQ(Shown::Picture(game.Find("UILobbyUserInfo"), "spHead"), other.head);
    LayerManager::FindPanel("UILobbyUserInfo")->CloseSelf();
    game.Gone("UILobbyUserInfo");
  }
  game.Tap("Seat1/BtnHead");
  game.Wait(0.7);
  EXPECT_FALSE(game.Sees("nUserDetail")) << "nobody sits there";
}

TEST_F(AtATable, AChosenCountryIsShownAtOnce) {
  EnterAMachine("");
  GameApp::Interface().GetModel<IProfileModel>()->Country("FR");
  GameApp::Interface().SendEvent(Rsp_ChangeUserIpInfoEvent{});
  EXPECT_EQ(Shown::Picture(game.Find("Seat0"), "Flag"), "FR");
}

TEST_F(AtATable, ALikeFliesFromSeatToSeat) {
  EnterAMachine("");
  game.Wait(1);
  TriggerEvents("neighbour likes\n");
  game.Until("pbHeart");
  const float from = game.Find("pbHeart").Position().x;
  game.Wait(1.7);
  EXPECT_NEAR(game.Find("pbHeart").Position().x, game.Find("Seat0/Head").WorldRect().Center().x, 1);
  EXPECT_GT(from, game.Find("Seat1").WorldRect().x) << "the heart starts at a neighbour's seat";
  game.Gone("pbHeart", 2);
}

TEST_F(AtATable, PlayersWhoComeAndGoAreShown) {
  EnterAMachine("");
  std::vector<std::size_t> counts;
  for (int look = 0; look < 60; ++look) {
    game.Wait(5);
    if (counts.empty() || counts.back() != Table().PlayersInfo().size()) counts.push_back(Table().PlayersInfo().size());
    for (int seat = 0; seat < 5; ++seat) {
      const PlayerDataRef player = Table().GetPlayerInfoByViewID(seat);
      const Node& place = game.Find("Seat" + std::to_string(seat));
      EXPECT_EQ(Shown::Words(place, "Name"), player ? player->nickName : "") << seat;
      EXPECT_EQ(Shown::Is(place, "nInvite"), !player) << seat;
    }
  }
  EXPECT_GE(counts.size(), 3U) << "at least one player comes, and one goes";
}

TEST_F(AtATable, AMessageIsShownOnceToItsSender) {
  EnterAMachine("");
  std::vector<std::string> own;
  int others = 0;
  GameApp::Interface().RegisterEvent<OnChatMsgEvent>(game.Find("BtnChat"), [&](const OnChatMsgEvent& event) {
    if (event.data.viewSeatID == 0) return own.push_back(event.data.sContent);
    EXPECT_EQ(event.data.fromName, Table().GetPlayerInfoByViewID(event.data.viewSeatID)->nickName);
    EXPECT_NE(event.data.sContent, event.data.fromName);
    ++others;
  });
  game.Tap("BtnChat");
  game.Until("UIChat");
  game.Wait(1);
  EXPECT_FALSE(game.Sees("nTextBox"));
  game.Tap("ToggleText");
  EXPECT_FALSE(game.Sees("nEmojiBox"));
  game.Tap("nTextBox/WOW!");
  game.Gone("UIChat");
  EXPECT_EQ(game.Text("Seat0/Chat/Words"), "WOW!");
  game.Tap("BtnChat");
  game.Until("UIChat");
  game.Wait(1);
  game.TapAt({20, 20});  // a press beside the panel closes the panel
  game.Gone("UIChat");
  game.Wait(6);  // the server sends the message to all players, and one of them replies
  EXPECT_EQ(own, std::vector<std::string>{"WOW!"});
  EXPECT_GE(others, 1);
  for (const std::size_t face : {std::size_t(0), std::size(kChatEmotes) - 1}) {
    game.Tap("BtnChat");
    game.Until("UIChat");
    game.Wait(1);
    game.Tap("Emoji" + std::to_string(face));
    game.Until("Seat0/Chat");
    EXPECT_EQ(Shown::Picture(game.Find("Seat0/Chat"), "Picture"), kChatEmotes[face]);
    game.Wait(5);  // the chat takes a new message only every few seconds
  }
}

TEST_F(AtATable, TheLargestWinsDimTheOtherPlayers) {
  EnterAMachine("");
  const auto isTold = [this](const char* words) {
    for (const char* const seat : {"Seat1", "Seat2", "Seat3", "Seat4"})
      if (Shown::Words(game.Find(seat), "News/Words") == words) return true;
    return false;
  };
  const auto pale = [this] {
    int heads = 0;
    for (const char* const seat : {"Seat1", "Seat2", "Seat3", "Seat4"}) {
      const auto* const group = game.Find(seat).FindDeep("Head")->Get<CanvasGroup>();
      heads += group && group->node->Active() && group->alpha < 1;
    }
    return heads;
  };
  TriggerEvents("neighbour wins 20\nneighbour wins 60\n");
  game.Until([&] { return isTold("SUPER WIN"); });
  EXPECT_EQ(pale(), 0);
  game.Wait(3);
  EXPECT_TRUE(isTold("SUPER WIN")) << "the second message waits";
  game.Until([&] { return isTold("UNLIMITED"); }, 5);
  EXPECT_EQ(pale(), 2) << "all heads except the winner's";
  game.Wait(5);
  EXPECT_EQ(pale(), 0);
}

TEST_F(AtATable, TheReelsAreFreeWhenTheyTurn) {
  EnterAMachine("");
  game.Tap("Seat2/BtnHead");
  game.Until("nUserDetail");
  game.Tap("ButtonSpin");
  game.Until("ButtonStop");
  EXPECT_FALSE(game.Sees("nUserDetail"));
}

TEST_F(AtATable, ANeighboursCardStaysOpenDuringAutomaticPlay) {
  EnterAMachine("");
  PlayByItself();
  game.Tap("Seat2/BtnHead");
  game.Until("nUserDetail");
  for (const bool isInSpin : {false, true}) game.Until([=] { return SlotGame::instance->InSpin == isInSpin; }, 30);
  EXPECT_TRUE(game.Sees("nUserDetail"));
}

TEST_F(AtATable, ANeighbourCanBeLikedOnceADay) {
  EnterAMachine("");
  game.Wait(1);
  const auto likes = [this] {
    game.Tap("Seat2/BtnHead");
    game.Until("nUserDetail");
    game.Wait(1);
    return std::stoi(game.Text("nUserDetail/Box/lZan"));
  };
  const int before = likes();
  for (int time = 0; time < 2; ++time) {
    game.Tap("BtnZan");
    game.Wait(0.5);
    EXPECT_FALSE(game.Sees("nUserDetail"));
    EXPECT_EQ(likes(), before + 1);
  }
}

}  // namespace
