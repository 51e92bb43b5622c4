// What the link to the gateway costs a small message, beside the parse that it needs anyway.

#include <benchmark/benchmark.h>

#include "engine/frame.h"
#include "engine/log.h"
#include "gateway/server.h"
#include "protocol/SDK_User.msg.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"
#include "sdk/net/tcp_client.h"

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

// Hands over the bytes on the spot, as a connection's thread does after a read.
struct Feed : BaseUDSocket {
  bool Connect(const std::string&, std::int32_t) override { return true; }
  void Close() override {}
  bool SendMsg(std::string_view) override { return true; }
  bool GetIsConnected() const override { return true; }
};

void ParseOnly(benchmark::State& state) {
  for (auto _ : state) {
    std::int64_t coins = 0;
    for (const std::string& body : Bodies()) coins += Read(body);
    benchmark::DoNotOptimize(coins);
  }
  state.SetItemsProcessed(state.iterations() * kMessages);
}

// From the bytes of a read to the parsed message, all on one core.
void LinkAndParse(benchmark::State& state) {
  std::string bytes;
  for (const std::string& body : Bodies()) {
    NetMsg frame;
    frame.msgHead = {.mLen = std::int32_t(body.size()) + 16, .mType = 2, .mCmd = 126};
    frame.msgBody = body;
    bytes += frame.ObjectToBytes();
  }
  Engine engine;
  const auto feed = std::make_shared<Feed>();
  linkHost.makeSocket = [&] { return feed; };
  TCPClient link(std::make_unique<HeartBeat>());
  link.Connect("", 0);
  constexpr std::size_t kRead = 100'000;
  for (auto _ : state) {
    std::int64_t coins = 0;
    for (std::string_view rest = bytes; !rest.empty(); rest.remove_prefix(std::min(kRead, rest.size()))) {
      feed->NetDataRecv(rest.substr(0, kRead));
      while (const auto message = link.DequeueMessage()) coins += Read(message->msgBody);
    }
    benchmark::DoNotOptimize(coins);
  }
  linkHost.makeSocket = nullptr;
  state.SetItemsProcessed(state.iterations() * kMessages);
}

// The same through a real connection, with the gateway on a thread of its own.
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
    server.Do([](Gateway& gateway) {
      std::string bytes;
      for (const std::string& body : Bodies()) {
        NetMsg frame;
        frame.msgHead = {.mLen = std::int32_t(body.size()) + 16, .mType = 2, .mCmd = 126};
        frame.msgBody = body;
        bytes += frame.ObjectToBytes();
      }
      gateway.Clients()[0]->SendBytes(bytes);
    });
    std::int64_t coins = 0;
    for (int read = 0; read < kMessages; engine.RunFrame(0.001))
      while (const auto message = link.DequeueMessage()) ++read, coins += Read(message->msgBody);
    benchmark::DoNotOptimize(coins);
  }
  state.SetItemsProcessed(state.iterations() * kMessages);
}

BENCHMARK(ParseOnly)->Unit(benchmark::kMillisecond);
BENCHMARK(LinkAndParse)->Unit(benchmark::kMillisecond);
BENCHMARK(Loopback)->Arg(1)->Arg(2)->ArgName("socketType")->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
