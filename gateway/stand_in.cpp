#include "gateway/stand_in.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "base/files/file_util.h"
#include "base/numbers.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/random.h"
#include "gateway/conversation.h"
#include "gateway/download_site.h"
#include "gateway/features/features.h"
#include "gateway/inside.h"
#include "gateway/phone_store.h"
#include "gateway/players.h"
#include "gateway/switches.h"
#include "gateway/tables.h"
#include "gateway/timed_bonuses.h"
#include "gateway/web_services.h"
#include "protocol/command_ids.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "startup/base_config_manager.h"

using nlohmann::ordered_json;

namespace {

std::string Sources() { return Folders::Content() + "/../gateway"; }

// What the gateway inside says: first what every player hears, then what belongs to each feature.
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

// Lobby and tables belong to a player: who asks for them before his login is answered after it.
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

// What stands in a file beside the players' goes before all others. One that can't be read changes nothing.
ordered_json AllSwitches() {
  const auto with = [switches = Switches(Sources())](const ordered_json& own) {
    ordered_json all = switches;
    all.update(own);
    ShowNewMachines(all);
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
  (*web)->SetAnswer("/switches", AllSwitches());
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
  gateway.Add<Doorkeeper>(gateway, players);
  return {players, store};
}

void OfferModules(const std::string& folder) {
  // Where the stand-in product has its bundles. This list goes before the shipped one.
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

void UseGatewayInside() {
  ServeWeb();
  OfferModules(Sources() + "/modules");
  const auto inside = std::make_shared<std::optional<InsideGateway>>(std::in_place);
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
