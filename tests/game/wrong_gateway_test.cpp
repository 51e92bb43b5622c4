// A gateway that sends wrong messages at any time. The game must not crash or freeze.
//
//   SEED=7 SECONDS=300    other random messages, and more time at each machine; TALK=1 prints each step
//   MINUTES=60            repeats the test for 60 minutes; tools/storm runs eight of these at once

#include <execinfo.h>
#include <sys/time.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <ctime>

#include "engine/native_layer.h"
#include "features/clubs/club_net.h"
#include "gateway/player.h"
#include "machines.h"
#include "monkey_player.h"
#include "network_faults.h"
#include "player/plat/plat_handlers.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/SDK_Game.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/entering.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/table_news.msg.h"
#include "protocol/command_ids.h"
#include "protocol/oracle.h"
#include "sanitized.h"
#include "sdk/net/net_msg.h"
#include "wrong_words.h"

namespace {

// A message that the game listens to, with its type.
struct Notice {
  int command;
  const msg::MessageType* type;
  bool isFromTable = false;
};

constexpr Notice kFromTables[] = {{Slot2::CMD_NOTIFY_ERROR_MSG, &Slot2::Rsp_NotifyErrorMsg::kType, true},
                                  {Slot2::CMD_NOTIFY_ENTER_GAME, &Slot2::Rsp_NotifyEnterTheme::kType, true},
                                  {Slot2::CMD_SPIN, &Slot2::Rsp_Spin::kType, true},
                                  {Slot2::CMD_COLLECT_COIN, &Slot2::Rsp_CollectCoin::kType, true},
                                  {Slot2::CMD_DO_PICK, &Slot2::Rsp_DoPick::kType, true},
                                  {Slot2::CMD_ROOM_BROADCAST, &Slot2::Rsp_RoomBroadcast::kType, true},
                                  {Slot2::CMD_NOTIFY_CB_SYNC, &Slot2::Rsp_NotifyCbSync::kType, true},
                                  {Slot2::CMD_NOTIFY_CB_TRIGGER, &Slot2::Rsp_NotifyCbTrigger::kType, true},
                                  {Slot2::CMD_NOTIFY_CB_FINISH, &Slot2::Rsp_NotifyCbEnd::kType, true},
                                  {Slot2::CMD_REFRESH_CB_DATA, &Slot2::Rsp_RefreshCBData::kType, true}};

// Returns the message type that a handler expects. Passes a damaged message, because the handler's error names the
// type.
const msg::MessageType* TypeFor(const PlatHandler& handler) {
  try {
    handler.handle("\xff");
  } catch (const msg::AbsentMessage& refusal) {
    return &refusal.type;
  }
  return nullptr;
}

std::vector<Notice> AllNotices() {
  std::vector<Notice> notices(std::begin(kFromTables), std::end(kFromTables));
  const auto add = [&notices](const PlatHandler& handler) {
    if (const auto* const type = TypeFor(handler)) notices.push_back({handler.cmdId, type});
  };
  constexpr int kMaxSize = 30'000;
  for (int cmdId = 0; cmdId < kMaxSize; ++cmdId)
    if (const PlatHandler* const handler = FindPlatHandler(cmdId)) add(*handler);
  std::ranges::for_each(ClubHandlers(), add);
  return notices;
}

// Returns all wishes, the events that a test can order at the gateway. The gateway's README lists them.
std::vector<std::string> AllWishes() {
  const std::string text = ReadFile(Folders::Content() + "/../gateway/README.md").value();
  std::istringstream lines(text.substr(text.find("    signed ")));
  std::vector<std::string> wishes;
  for (std::string line; std::getline(lines, line) && line.starts_with("    ");)
    // skips lines that are indented further: they only explain the event above
    if (line[4] != ' ') wishes.push_back(line + "\n");
  return wishes;
}

// Prints the stack to the standard error if a press takes `seconds` of processor time.
void WatchPress(int seconds) {
  std::signal(SIGPROF, [](int) {
    void* frames[100];
    backtrace_symbols_fd(frames, backtrace(frames, std::size(frames)), STDERR_FILENO);
  });
  const itimerval after{.it_interval = {}, .it_value = {.tv_sec = seconds, .tv_usec = 0}};
  setitimer(ITIMER_PROF, &after, nullptr);
}

struct WrongGateway : MonkeyPlayer {
  using Clock = std::chrono::steady_clock;
  // Processor time that a press may take, in seconds. It includes the thousands of spins that the gateway simulates
  // when the player enters a machine for the first time.
  static constexpr int kMaxPressTime = kIsSlow ? 300 : 30;
  WrongWords words{unsigned(seed)};
  Oracle oracle;
  const std::vector<std::string> wishes = AllWishes();
  std::vector<Notice> notices;
  std::weak_ptr<BaseUDSocket> ear;
  bool lies = false;
  const int seconds = EnvNumber("SECONDS", 10);  // seconds for which the gateway sends wrong messages at each machine

  struct Link : FaultySocket {
    Link(std::shared_ptr<BaseUDSocket> road, WrongGateway& gateway) : FaultySocket(std::move(road)), gateway(gateway) {}
    void Hear(std::string bytes) override { NetDataRecv(gateway.lies ? gateway.Wrong(bytes) : bytes); }
    WrongGateway& gateway;
  };
  WrongGateway() {
    Player::newcomer.level = EnvNumber("LEVEL", 60);
    oracle.random.seed(unsigned(seed));
    linkHost.makeSocket = [this, make = linkHost.makeSocket] {
      const auto socket = std::make_shared<Link>(make(), *this);
      ear = socket;
      return socket;
    };
  }

  static std::string BytesOf(NetMsg& frame) {
    frame.msgHead.mLen = std::int32_t(MsgHead::protoLen + frame.msgBody.size());
    return frame.msgHead.mLen > NetMsg::MAX_LEN ? "" : frame.ObjectToBytes();
  }
  std::string Wrong(const std::string& bytes) {
    std::string_view rest = bytes;
    NetMsg frame;
    if (words.Any(3) != 0 || frame.BytesToObject(false, rest) != NetMsg::Cut::Whole || !rest.empty()) return bytes;
    if (frame.msgHead.mOption & kOptionGzip) frame.msgBody = UnZip(frame.msgBody, NetMsg::MAX_LEN).value_or("");
    frame.msgHead.mOption = 0;
    for (int changes = 1 + words.Any(3); changes > 0; --changes) frame.msgBody = words.Change(frame.msgBody);
    Note("wrong " + std::to_string(frame.msgHead.mCmd));
    const std::string changed = BytesOf(frame);
    return changed.empty() ? bytes : changed;
  }

  void Say(int command, const msg::Message& message) {
    const auto socket = ear.lock();
    if (!socket || !socket->GetIsConnected()) return;
    NetMsg frame;
    frame.msgHead = {.mType = MSG_TYPE_RSP, .mCmd = command};
    frame.msgBody = msg::Serialize(message);
    socket->NetDataRecv(BytesOf(frame));
  }
  void SayAnything() {
    const Notice notice = Any(notices);
    const auto message = oracle.New(&msg::DescriptorOf(*notice.type));
    oracle.Fill(*message, 4, 0.3 + 0.1 * Any(8), 1 + Any(5), false);
    const std::string body = message->SerializePartialAsString();
    Note("say " + std::string(notice.type->name));
    if (notice.isFromTable)
      Say(vexosdk::CMD_ID_GAME_MESSAGE, vexosdk::Pro_GameMsg{.gameCmdID = notice.command, .paramBytes = body});
    else
      Say(vexosdk::CMD_ID_PRIVATE, vexosdk::GamePrivateMsg{.gameCmdID = notice.command, .paramBytes = body});
  }

  void PlayOn(const std::string& entry) {
    if (Any(3) == 0) SayAnything();
    if (Any(10) == 0) {
      const std::string wish = Any(wishes);
      Note(wish);
      TriggerEvents(wish);
    }
    if (Any(3) == 0 && game.Sees("ButtonSpin") && CanBePressed("ButtonSpin")) return Press(game.Find("ButtonSpin"));
    if (Any(3) == 0 && game.Sees(entry) && CanBePressed(entry)) return Press(game.Find(entry + "/BtnEntry"));
    DoAnything();
  }

  bool LogsInAnew() {
    NativeLayer::Answer("VexoSDK", "action", 123, "out");
    // Also closes the connection. Otherwise the gateway would remember the last login, and wouldn't send everything
    // again.
    if (const auto socket = ear.lock()) socket->Close();
    return GetsToTheLobby();
  }

  // Plays at a machine while the gateway sends wrong messages. Afterwards, the player must be able to spin there.
  void StormAt(const std::string& machine) {
    ASSERT_TRUE(GetsToTheLobby()) << Told();
    lies = true, game.isJudged = false;
    for (const double end = Time::RealNow() + seconds; Time::RealNow() < end;) {
      const std::clock_t began = std::clock();
      WatchPress(kMaxPressTime);
      try {
        PlayOn("GameEntry_" + machine);
      } catch (const DriveFailure&) {  // the button has disappeared, which is allowed
      }
      ASSERT_LT(double(std::clock() - began) / CLOCKS_PER_SEC, kMaxPressTime) << Told();
    }
    WatchPress(0);
    lies = false;
    Note("the truth again");
    // Logs in twice, because the first call may only end a login that isn't finished yet.
    ASSERT_TRUE(LogsInAnew() && LogsInAnew()) << Told();
    // Doesn't check what the screen shows: the game keeps some wrong data, such as an award of -9 coins.
    failures.clear();
    ASSERT_TRUE(SpinsOnceAt("GameEntry_" + machine)) << Told();
  }
};

TEST_F(WrongGateway, NeitherCrashesNorFreezesTheGame) {
  const auto end = Clock::now() + std::chrono::minutes(EnvNumber("MINUTES", 0));
  game.Until("BtnLogin");
  notices = AllNotices();
  do {
    for (const std::string& machine : AllMachines()) {
      StormAt(machine);
      if (HasFailure()) return;
    }
  } while (Clock::now() < end);
}

// A message of many gifts, which has only 600 bytes when it is compressed.
struct ManyGifts : WrongGateway, testing::WithParamInterface<std::size_t> {
  void Say(int command, const msg::Message& message) {
    constexpr double kPatience = 1;  // processor time that the message may take, in seconds
    ASSERT_TRUE(GetsToTheLobby()) << Told();
    const std::clock_t began = std::clock();
    WrongGateway::Say(vexosdk::CMD_ID_PRIVATE,
                      vexosdk::GamePrivateMsg{.gameCmdID = command, .paramBytes = msg::Serialize(message)});
    game.Wait(0.5);
    EXPECT_LT(double(std::clock() - began) / CLOCKS_PER_SEC, kPatience) << command;
    NativeLayer::Answer("VexoSDK", "action", 123, "out");
    game.Until("BtnLater");
  }
};

TEST_P(ManyGifts, DontFreezeTheGame) {
  using namespace PlatEvent;
  game.isJudged = false;
  msg::Sub<RewardInfo> stamps, goods, props;
  Rsp_NewNotifyRushInit rush;
  for (std::size_t i = 0; i < GetParam(); ++i) {
    stamps.ensure().stamp.ensure().stampList.push_back(StampInfo{});
    goods.ensure().rewardGoods.push_back(Pro_GoodsInfo{});
    props.ensure().propInfo.push_back(PropExpireInfo{});
    rush.levelRushInfo.ensure().tasks.push_back(LevelRushTask{});
  }
  for (const auto& reward : {stamps, goods, props}) {
    Say(EXCHANGE_STAR_HOUSE, Rsp_ExchangeStarHouse{.reward = reward});
    Say(OPEN_PASS_TREASURE_CHEST, Rsp_OpenPassTreasureChest{.rewards = reward});
  }
  Say(NOTIFY_NEW_LEVEL_RUSH_INIT, rush);
}
INSTANTIATE_TEST_SUITE_P(, ManyGifts, testing::Values(19'000, 60'000), testing::PrintToStringParamName());

}  // namespace
