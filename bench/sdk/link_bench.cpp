// Measures how much time the connection to the gateway needs for small messages, compared with parsing them.

#include <benchmark/benchmark.h>

#include "engine/frame.h"
#include "engine/log.h"
#include "gateway/server.h"
#include "protocol/SDK_User.msg.h"
#include "sdk/modules/base_module.h"
#include "sdk/net/link_host.h"
#include "sdk/net/net_work.h"
#include "sdk/net/sockets.h"
#include "sdk/sdk.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

namespace {

constexpr int kMessages = 100'000;

std::string Body(int i) {
  vexosdk::Ans_UserInfoChg change;
  change.reason = 1;
  change.chgcoin = -30'000;
  change.coin = 970'000 + i;
  return msg::Serialize(change);
}

const std::vector<std::string>& Bodies() {
  static const auto bodies = [] {
    std::vector<std::string> bodies;
    for (int i = 0; i < kMessages; ++i) bodies.push_back(Body(i));
    return bodies;
  }();
  return bodies;
}

std::int64_t Read(std::string_view body) { return msg::Parse<vexosdk::Ans_UserInfoChg>(body)->coin; }

std::string Frames(std::int32_t command) {
  std::string bytes;
  for (const std::string& body : Bodies()) {
    NetMsg frame;
    frame.msgHead = {.mLen = std::int32_t(body.size()) + 16, .mType = 2, .mCmd = command};
    frame.msgBody = body;
    bytes += frame.ObjectToBytes();
  }
  return bytes;
}

// A stand-in for a socket. It passes on bytes at once, as the connection's thread does when it has received some.
struct Feed : BaseUDSocket {
  bool Connect(const std::string&, std::int32_t) override {
    connected = true;
    ConnectServer();
    return true;
  }
  void Close() override {}
  bool SendMsg(std::string_view) override { return true; }
  bool GetIsConnected() const override { return connected; }
  bool connected = false;

  template <class Call>
  void Receive(std::string_view bytes, Call afterEachRead) {
    constexpr std::size_t kRead = 100'000;
    for (; !bytes.empty(); bytes.remove_prefix(std::min(kRead, bytes.size()))) {
      NetDataRecv(bytes.substr(0, kRead));
      afterEachRead();
    }
  }
};

void ParseOnly(benchmark::State& state) {
  for (auto _ : state) {
    std::int64_t coins = 0;
    for (const std::string& body : Bodies()) coins += Read(body);
    benchmark::DoNotOptimize(coins);
  }
  state.SetItemsProcessed(state.iterations() * kMessages);
}

// Measures the time from received bytes to parsed messages. Everything runs on one thread.
void LinkAndParse(benchmark::State& state) {
  const std::string bytes = Frames(126);
  Engine engine;
  const auto feed = std::make_shared<Feed>();
  linkHost.makeSocket = [&] { return feed; };
  TCPClient link(std::make_unique<HeartBeat>());
  link.Connect("", 0);
  for (auto _ : state) {
    std::int64_t coins = 0;
    feed->Receive(bytes, [&] {
      while (const auto message = link.DequeueMessage()) coins += Read(message->msgBody);
    });
    benchmark::DoNotOptimize(coins);
  }
  linkHost.makeSocket = nullptr;
  state.SetItemsProcessed(state.iterations() * kMessages);
}

// Measures the time from received bytes to the module that handles the messages. Seven other modules ignore them.
template <int kNumber>
struct Net : BaseModule {
  void RegisterNetProcess() override {
    if (kNumber == 0) SystemDicProcess = {{601, [this](std::string_view bytes) { coins += Read(bytes); }}};
  }
  std::int64_t coins = 0;
};

void DispatchAndParse(benchmark::State& state) {
  const std::string bytes = Frames(601);
  Engine engine;
  UseSdk({ModuleOf<Net<0>>("0"), ModuleOf<Net<1>>("1"), ModuleOf<Net<2>>("2"), ModuleOf<Net<3>>("3"),
          ModuleOf<Net<4>>("4"), ModuleOf<Net<5>>("5"), ModuleOf<Net<6>>("6"), ModuleOf<Net<7>>("7")});
  const auto feed = std::make_shared<Feed>();
  linkHost.makeSocket = [&] { return feed; };
  GameSDK::Instance().Initialize(R"({"gameId": 7})", false, {});
  engine.RunFor(0.2);
  GameSDK::GamePlat().SetHasLogin(true);
  GameSDK::GamePlat().PlatUserInfo().userId = 1;
  GameSDK::Net().SendMsg(100, "", 0);
  while (!feed->connected) engine.RunFor(0.1);
  auto& net = GameSDK::ModuleMgr().Module<Net<0>>();
  for (auto _ : state) {
    net.coins = 0;
    feed->Receive(bytes, [] { VexoSDK::Instance().onUpdate(0.001f); });
    if (net.coins == 0) state.SkipWithError("nothing came");
  }
  linkHost.makeSocket = nullptr;
  state.SetItemsProcessed(state.iterations() * kMessages);
}

// Measures the time from sent bytes to parsed messages, through a real connection. The gateway runs on its own thread.
void Loopback(benchmark::State& state) {
  Engine engine;
  linkHost.socketType = [&] { return int(state.range(0)); };
  GatewayServer server;
  const int port = server.Listen(state.range(0) == 1 ? Wire::Tcp : Wire::WebSocket);
  TCPClient link(std::make_unique<HeartBeat>());
  link.Connect("127.0.0.1", port);
  for (bool welcome = false; !welcome; engine.RunFrame(0.001))
    server.Do([&](Gateway& gateway) { welcome = !gateway.Clients().empty(); });
  for (auto _ : state) {
    server.Do([](Gateway& gateway) { gateway.Clients()[0]->SendBytes(Frames(126)); });
    std::int64_t coins = 0;
    for (int read = 0; read < kMessages; engine.RunFrame(0.001))
      while (const auto message = link.DequeueMessage()) ++read, coins += Read(message->msgBody);
    benchmark::DoNotOptimize(coins);
  }
  state.SetItemsProcessed(state.iterations() * kMessages);
}

BENCHMARK(ParseOnly)->Unit(benchmark::kMillisecond);
BENCHMARK(LinkAndParse)->Unit(benchmark::kMillisecond);
BENCHMARK(DispatchAndParse)->Iterations(50)->Unit(benchmark::kMillisecond);
BENCHMARK(Loopback)->Arg(1)->Arg(2)->ArgName("socketType")->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
