#pragma once
// Base class of tests with a player at the gateway's machines, who connects through the game's SDK.

#include "../base/files/temp_folder.h"
#include "../sdk/sdk_fixture.h"
#include "base/time_units.h"
#include "gateway/conversation.h"
#include "gateway/play/slot_machine.h"
#include "gateway/tables.h"
#include "gateway/timed_bonuses.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/SDK_User.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "sdk/modules/gfw_table.h"
#include "sdk/modules/gfw_user.h"

using namespace Slot2;

struct TablesTest : SdkWorld {
  // Receives the gateway's messages about a machine, as the game does.
  struct Machine : BaseGame {
    explicit Machine(TablesTest& test) : test(test) {}
    void OnGameMessage(std::int32_t command, std::string_view body) override {
      // `heard` is the latest reply. Messages about other players aren't replies.
      if (command != CMD_NOTIFY_TUSER_PROP_USES) heard = command;
      all.emplace_back(command, body);
      if (command == CMD_NOTIFY_ENTER_GAME) entered = msg::Parse<Rsp_NotifyEnterTheme>(body);
      if (command == CMD_COLLECT_COIN) collected = msg::Parse<Rsp_CollectCoin>(body);
      if (command == CMD_NOTIFY_ERROR_MSG) error = msg::Parse<Rsp_NotifyErrorMsg>(body)->errCode;
      if (command != CMD_SPIN) return;
      spin = msg::Parse<Rsp_Spin>(body);
      // In free games, the reply's balance doesn't include the base game's win, although this win is already paid.
      const std::int64_t paid = spin->curFeature == 2 ? *spin->themeInfo->ngWin : 0;
      EXPECT_EQ(*spin->coin + paid, test.Coins());
    }
    TablesTest& test;
    std::int32_t heard = 0, error = 0;
    std::vector<std::pair<std::int32_t, std::string>> all;
    msg::Sub<Rsp_NotifyEnterTheme> entered;
    msg::Sub<Rsp_Spin> spin;
    msg::Sub<Rsp_CollectCoin> collected;
  };

  TablesTest() {
    StartGateway();
    Module<GFW_User>().AddListenerEvent(GFW_User::EVENT_USER_CHG,
                                        [this](const auto& change) { changes += change->chgcoin; });
    Module<GFW_Table>().AddListenerEvent(GFW_Table::EVENT_ENTER_TABLE, [this](const auto&) { ++tablesEntered; });
    Enter();
  }
  ~TablesTest() override { inside.reset(); }  // must end before `now`, which the gateway reads
  void StartGateway() {
    inside.emplace();
    Gateway& gateway = **inside;
    players = &gateway.Add<Players>(gateway, folder / "players.db");
    gateway.Add<TimedBonuses>(gateway, *players, 1);
    tables = &gateway.Add<Tables>(gateway, *players, seed++);
    tables->AddFolder("gateway/machines");
    gateway.Add<Conversation>(gateway, "gateway/conversations/platform.txt");
    gateway.nowMillis = [this] { return now * 1000; };
  }
  void Enter(std::int32_t scene = 1000) {
    Reconnect();
    SitDown(scene);
  }
  void Reconnect() {
    Net().Close();
    RunFor(0.1);
    Module<GFW_Login>().SetHasLogin(false);
    Login();
    EXPECT_EQ(LoginResult(), "login 0");
  }
  void SitDown(std::int32_t scene = 1000) {
    machine.emplace(*this);
    const int before = tablesEntered;
    Module<GFW_Table>().ReqEnterTable(scene, true, -1, -1, -1, 0, "");
    EXPECT_TRUE(
        // takes some frames, because simulated players play at a new machine first
        Until([&] { return tablesEntered > before; }));
    machine->Register();
    RunFor(0.1);
  }
  void Sleep() {  // leaves the machine, and waits for the next day
    Module<GFW_Table>().ReqLeaveTable(true);
    RunFor(0.1);
    now += kDaySeconds;
  }
  // Sends a request, and returns the reply's command.
  std::int32_t Ask(std::int32_t command, const msg::Message& request) {
    machine->heard = machine->error = 0;
    Module<GFW_Table>().SendGameMessage(command, request);
    Until([&] { return machine->heard != 0; });
    Frame();
    return machine->heard;
  }
  const Rsp_Spin& Spin(std::int64_t bet) {
    EXPECT_EQ(Ask(CMD_SPIN, Req_Spin{.betCoin = bet}), CMD_SPIN) << machine->error;
    return *machine->spin;
  }
  std::int32_t Refusal(std::int32_t command, const msg::Message& request) {
    return Ask(command, request) == CMD_NOTIFY_ERROR_MSG ? machine->error : 0;
  }
  void Want(const char* wish) { tables->Want(wish); }
  std::int64_t Coins() { return Module<GFW_User>().Bean(); }
  // The gateway's data about the player.
  Player& ServerPlayer() { return *players->Of(*(*inside)->Clients().back()); }

  std::int64_t now = 1'700'000'000;
  // Seed of the gateway's random numbers. It changes with each start, or each start would repeat the same spins.
  std::uint64_t seed = 5;
  TempFolder folder;
  Players* players = nullptr;
  Tables* tables = nullptr;
  std::optional<Machine> machine;
  int tablesEntered = 0;
  std::int64_t changes = 0;  // sum of all changes of the balance that the gateway has announced
};

// Returns the sum of all wins on paylines. Checks that each winning payline shows its symbol.
template <class Game>
std::int64_t LineWins(const SlotMachine& rules, std::int32_t wheel, const Game& game, std::int64_t bet) {
  std::int64_t win = 0;
  const auto& lines = rules.lines.at(wheel);
  for (const auto& line : game.winLines) {
    const auto& cells = lines.at(std::size_t(line->lineId - 1));
    for (std::size_t reel = 0; reel < std::size_t(*line->count); ++reel) {
      const std::int32_t shown = game.wheel->reels[reel]->symbols.at(std::size_t(cells[reel].y));
      EXPECT_TRUE(shown == line->symbol || rules.IsWild(shown)) << "line " << *line->lineId;
    }
    constexpr int kFewest = 3;
    win += bet * rules.pays.at(line->symbol).at(std::size_t(line->count - kFewest)) / std::int64_t(lines.size());
  }
  return win;
}
