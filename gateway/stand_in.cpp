#include "gateway/stand_in.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "base/files/file_util.h"
#include "base/numbers.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/time.h"
#include "gateway/conversation.h"
#include "gateway/download_site.h"
#include "gateway/embedded_gateway.h"
#include "gateway/events.h"
#include "gateway/features/features.h"
#include "gateway/phone_store.h"
#include "gateway/play/wishes.h"
#include "gateway/players.h"
#include "gateway/switches.h"
#include "gateway/tables.h"
#include "gateway/timed_bonuses.h"
#include "gateway/web_services.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "startup/base_config_manager.h"

using nlohmann::ordered_json;

namespace {

std::string Sources() { return Folders::Content() + "/../gateway"; }

// Returns the text files with the gateway's fixed replies (conversation.h): first the one for the whole game, then
// those of the features.
std::vector<std::string> Conversations() {
  std::vector<std::string> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Sources() + "/features"))
    if (entry.path().extension() == ".txt") files.push_back(entry.path());
  std::ranges::sort(files);
  files.insert(files.begin(), Sources() + "/conversations/platform.txt");
  return files;
}

template <class Socket>
struct Redirected : Socket {
  Redirected(std::string host, std::int32_t port) : host(std::move(host)), port(port) {}
  bool Connect(const std::string&, std::int32_t) override { return Socket::Connect(host, port); }
  const std::string host;
  const std::int32_t port;
};

// Delays messages about the lobby and the tables until the player has logged in.
class Doorkeeper : public GatewayPart {
 public:
  Doorkeeper(Gateway& gateway, Players& players) : gateway_(gateway), players_(players) {}

 private:
  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    constexpr double kLoginIsAnswered = 0.01;
    if (message.id != MessageId{vexosdk::CMD_ID_LOGIN}) return;
    client.After(kLoginIsAnswered, [this, &client] {
      for (const GatewayMessage& waiting : std::exchange(waiting_[&client], {})) gateway_.Answer(client, waiting);
    });
  }
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    constexpr std::size_t kMost = 100;
    if (message.id.inner == 0 || players_.Of(client)) return false;
    std::vector<GatewayMessage>& waiting = waiting_[&client];
    if (waiting.size() < kMost) waiting.push_back(message);
    return true;
  }
  void Left(GatewayClient& client) override { waiting_.erase(&client); }

  Gateway& gateway_;
  Players& players_;
  std::map<const GatewayClient*, std::vector<GatewayMessage>> waiting_;
};

// Sends replies again that were lost with the connection. So a repeated request isn't carried out twice.
class Repeater : public GatewayPart {
 public:
  Repeater(Gateway& gateway, Players& players) : gateway_(gateway), players_(players) {
    gateway.onSaid = [this](const GatewayClient& client, MessageId id, std::string_view body) {
      const Player* const player = players_.Of(client);
      if (!player) return;
      auto& replies = last_[player->userID];
      if (IsOneOf(kSeasonEnds, id) || id == kFullBook) replies[id] = {.client = &client};
      const auto last = replies.find(id);
      if (last != replies.end() && !last->second.said)
        last->second.said = body, last->second.saidAt = gateway_.nowMillis();
    };
  }

 private:
  // Requests that must not be carried out twice. If the game repeats one after a reconnect, it gets the old reply.
  static constexpr std::int32_t kResend[] = {PlatEvent::COLLECT_PASS_AWARD,
                                             PlatEvent::COLLECT_NEW_ISLAND_REWARD,
                                             PlatEvent::ACTIVE_OF_C_SEND,
                                             PlatEvent::PIPE_GAME_START_TURN,
                                             PlatEvent::OPEN_BOOK_NORMAL_BOX,
                                             PlatEvent::OPEN_BOOK_WILD_BOX,
                                             PlatEvent::COLLECT_BOOK_RANDOM_BOX,
                                             PlatEvent::COLLECT_BOOK_FREE_AWARD,
                                             PlatEvent::HOLIDAY_MARBLE_GET_MUL,
                                             PlatEvent::HOLIDAY_MARBLE_SPIN,
                                             PlatEvent::COLLECT_HOLIDAY_MARBLE_SPIN_REWARD};
  static constexpr std::int32_t kSeasonEnds[] = {PlatEvent::RANK_END, PlatEvent::RANK_COMMON_END};
  static constexpr MessageId kFullBook = Lobby(PlatEvent::NOTIFY_ALBUM_COLLECT);
  static bool IsOneOf(std::span<const std::int32_t> commands, MessageId id) {
    return id == Lobby(id.inner) && std::ranges::count(commands, id.inner) != 0;
  }

  struct Last {
    const GatewayClient* client = nullptr;  // null after a disconnect
    std::string asked;
    std::optional<std::string> said;  // none until there is a reply; a reply can be empty
    std::int64_t saidAt = 0;
  };

  void Overheard(GatewayClient& client, const GatewayMessage& message) override {
    constexpr std::int64_t kOnItsWay = 1000;  // milliseconds in which a reply may still be on its way to the game
    const Player* const player = players_.Of(client);
    if (!player) return;
    auto& replies = last_[player->userID];
    // Removes replies that have surely arrived: the same client has sent a message more than a second later.
    std::erase_if(replies, [&](const auto& each) {
      return each.second.client == &client && gateway_.nowMillis() - each.second.saidAt > kOnItsWay;
    });
    // After a login, the game first repeats unanswered requests, and then sends its version. From then on, older
    // replies aren't needed.
    if (message.id != Lobby(PlatEvent::VERSION_UPDATE_NOTICE)) return;
    std::vector<std::pair<MessageId, std::string>> ends;
    std::erase_if(replies, [&](const auto& each) {
      const auto& [id, last] = each;
      if (last.client == &client) return false;
      if (IsOneOf(kSeasonEnds, id) || id == kFullBook) ends.emplace_back(id, last.said.value_or(""));
      return true;
    });
    for (const auto& [id, end] : ends) client.Send(id, end);
  }
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    const Player* const player = players_.Of(client);
    if (!player || !IsOneOf(kResend, message.id)) return false;
    auto& replies = last_[player->userID];
    Last& last = replies[message.id];
    const Last before = std::exchange(last, {.client = &client, .asked = message.body});
    if (before.client == &client || !before.said || before.asked != message.body) return false;
    // The game shows a completed book of stamps together with this reply's stamps. So the notice about the book comes
    // first.
    if (const auto book = replies.find(kFullBook); book != replies.end() && book->second.client != &client)
      client.Send(kFullBook, std::string(*book->second.said));
    client.Send(message.id, *before.said);
    return true;
  }
  void Left(GatewayClient& client) override {
    for (auto& [player, replies] : last_)
      for (auto& [id, last] : replies)
        if (last.client == &client) last.client = nullptr;
  }
  void Undone() override { last_.clear(); }

  Gateway& gateway_;
  Players& players_;
  // the last request and reply of each kind, for each player's ID
  std::map<std::int64_t, std::map<MessageId, Last>> last_;
};

// The test event "refuse 20119" makes the server refuse the next request with this command. Requests outside of the
// lobby get an empty reply instead.
class Refuser : public GatewayPart {
 public:
  explicit Refuser(Events& events) {
    events.On("refuse", [this](GatewayClient&, const Wish& wish) { refused_.insert(std::int32_t(wish.Number())); });
  }

 private:
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    constexpr std::int32_t kNotNow = 2;
    const bool isOfPlatform = message.id == Lobby(message.id.inner);
    const std::int32_t command = isOfPlatform ? message.id.inner : message.id.command;
    const auto refused = refused_.find(command);
    if (refused == refused_.end()) return false;
    refused_.erase(refused);
    if (isOfPlatform)
      client.Send(Lobby(PlatEvent::NOTIFY_EXCEPTION), PlatEvent::Rsp_Exception{.cmd = command, .code = kNotNow});
    else
      client.Send(message.id, "");
    return true;
  }

  std::multiset<std::int32_t> refused_;
};

// Returns all settings. The file switches.json beside players.db can replace the built-in ones.
ordered_json AllSwitches(const ordered_json& switches) {
  const auto with = [&switches](const ordered_json& own) {
    ordered_json all = switches;
    all.update(own);
    if (own.contains("offers")) OfferOnly(all, own.at("offers")), all.erase("offers");
    ShowNewMachines(all, Time::WallMillis());
    TakeTurns(all, Time::WallMillis());
    return all;
  };
  const std::string file = Folders::Persistent() + "/switches.json";
  if (const auto own = ReadFile(file)) try {
      return with(ordered_json::parse(*own));
    } catch (const std::exception& error) {
      LogWarning(file + " is left out: " + error.what());
    }
  return with(ordered_json::object());
}

void ServeWeb() {
  const auto web = std::make_shared<std::optional<WebServices>>(std::in_place);
  // Makes the settings anew for each request, because every few weeks another machine is marked as new.
  (*web)->SetAnswer("/switches",
                    [switches = Switches(Sources())] { return WebAnswer{.body = AllSwitches(switches).dump()}; });
  (*web)->ServeTheGame();
  Engine::Current().At(FrameStep::Quit, [web] { web->reset(); });
}

}  // namespace

StandIn AddStandIn(Gateway& gateway, const std::string& playersFile, std::uint64_t seed) {
  const std::filesystem::path files = std::filesystem::path(playersFile).parent_path();
  auto& events = gateway.Add<Events>(files / "next_events.txt");
  auto& players = gateway.Add<Players>(gateway, playersFile);
  auto& goods = gateway.Add<Goods>(gateway, players);
  auto& store = gateway.Add<Store>(gateway, players, goods);
  gateway.Add<TimedBonuses>(gateway, players, seed);
  auto& tables = gateway.Add<Tables>(gateway, players, seed);
  tables.AddFolder(Sources() + "/machines");
  tables.WatchWishes(files / "next_spins.txt");
  AddFeatures({gateway, players, events, tables, goods, store, seed});
  for (const std::string& file : Conversations()) gateway.Add<Conversation>(gateway, file);
  gateway.Add<Refuser>(events);
  gateway.Add<Repeater>(gateway, players);
  gateway.Add<Doorkeeper>(gateway, players);
  return {players, store};
}

void OfferModules(const std::string& folder) {
  // The file list in the folder of downloaded bundles. If it exists, the game reads it instead of the shipped list.
  const std::string list = Folders::Persistent() + "/AssetBundles/Android/localServerCacheFiles.txt";
  if (!FileUtil::DirectoryIsExit(folder)) return FileUtil::DeleteFile(list);
  DownloadSite site(Folders::Data() + "/offered");
  site.AddFolder(folder);
  Files::MakeFolderOf(list);
  Files::Write(list, site.List());

  const auto server = std::make_shared<std::optional<WebServer>>(
      std::in_place, [site = std::move(site)](const WebCall& call) { return site.Answer(call); });
  BaseConfigManager::Instance().OnInit();
  BaseConfigManager::Instance().XzPath = (*server)->Address();
  Engine::Current().At(FrameStep::Quit, [server] { server->reset(); });
}

void UseEmbeddedGateway() {
  ServeWeb();
  OfferModules(Sources() + "/modules");
  const auto inside = std::make_shared<std::optional<EmbeddedGateway>>(std::in_place);
  Gateway& gateway = ***inside;
  const StandIn parts =
      AddStandIn(gateway, Folders::Persistent() + "/players.db", std::uint64_t(Random::Int(0, INT_MAX)));
  const auto phone = std::make_shared<std::optional<PhoneStore>>(std::in_place, parts.store,
                                                                 Folders::Persistent() + "/next_payments.txt");
  Engine::Current().At(FrameStep::Quit, [inside, phone] {
    phone->reset();
    inside->reset();
  });
}

void UseGatewayAt(const std::string& address) {
  if (address.starts_with("ws://") || address.starts_with("wss://")) {
    linkHost.makeSocket = [address] { return std::make_shared<Redirected<UDWebSocket>>(address, 0); };
  } else {
    const std::size_t colon = address.rfind(':');
    const auto port = colon == address.npos ? std::nullopt : ParseNumber<std::uint16_t>(address.substr(colon + 1));
    if (!port || colon == 0) throw std::invalid_argument("no HOST:PORT and no ws:// or wss:// address: " + address);
    linkHost.makeSocket = [host = address.substr(0, colon), port = *port] {
      return std::make_shared<Redirected<UDSocket>>(host, port);
    };
  }
  ServeWeb();
}
