#pragma once
// Base class for tests that need the whole SDK. The test decides what the web services and the gateway reply.

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "../engine/world.h"
#include "engine/web.h"
#include "gateway/conversation.h"
#include "gateway/embedded_gateway.h"
#include "gateway/server.h"
#include "gateway/web_services.h"
#include "sdk/modules/gfw_login.h"
#include "sdk/net/net_work.h"
#include "sdk/sdk.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/game_sdk.h"
#include "startup/sdk/sdk_parts.h"

enum class Transport { Inside, Tcp, WebSocket };
inline void PrintTo(Transport transport, std::ostream* out) {
  *out << (transport == Transport::Inside ? "Inside" : transport == Transport::Tcp ? "Tcp" : "WebSocket");
}

struct SdkWorld : World {
  // Records all messages that the gateway gets. If there are several Ears, only the latest one records.
  struct Ear : GatewayPart {
    explicit Ear(SdkWorld& world) : world(world) { world.ear = this; }
    bool Received(GatewayClient&, const GatewayMessage& message) override {
      constexpr std::int32_t kHeartBeat = 105;
      if (world.ear == this && message.id.command != kHeartBeat) world.heard.push_back(message);
      return false;
    }
    SdkWorld& world;
  };

  explicit SdkWorld(Transport transport = Transport::Inside, std::vector<ModuleClass> nets = {})
      : transport(transport) {
    web.ServeTheGame();
    UseSdk(std::move(nets));
    if (transport == Transport::Inside) {
      inside.emplace();
    } else {
      const Wire wire = transport == Transport::Tcp ? Wire::Tcp : Wire::WebSocket;
      web.SetGateways({{"127.0.0.1", server.emplace().Listen(wire)}});
    }
    Do([this](Gateway& gateway) {
      gateway.Add<Conversation>(gateway, "gateway/conversations/login.txt");
      gateway.Add<Ear>(*this);
    });
    GameSDK::Instance().Initialize(R"({"gameId": 7, "gameVersion": "100", "appId": "1"})", false, Teller("started"));
    Until([] { return !told.empty(); });
    TakeLog();
    ConfigManager::Instance().SocketType = transport == Transport::WebSocket ? 2 : 1;
    GameSDK::ModuleMgr();
  }

  ~SdkWorld() override { Net().Close(); }

  // Calls `call` on the thread on which the gateway runs.
  void Do(const std::function<void(Gateway&)>& call) {
    if (inside)
      call(**inside);
    else
      server->Do(call);
  }
  void Play(const std::string& script) {
    Do([&](Gateway& gateway) {
      gateway.Add<Conversation>(gateway, script, "script");
      gateway.Add<Ear>(*this);
    });
  }
  std::vector<GatewayMessage> Messages() {
    std::vector<GatewayMessage> messages;
    Do([&](Gateway&) { messages.swap(heard); });
    return messages;
  }
  std::string Heard() {  // returns the commands that the gateway has got since the last call: "100 501 "
    std::string story;
    for (const GatewayMessage& message : Messages()) story += TextOf(message.id) + ' ';
    return story;
  }

  void Frame(double seconds = 1.0 / 60) {
    Web::Settle();
    engine.RunFrame(seconds);
  }
  void RunFor(double seconds) {
    for (const double end = Time::RealNow() + seconds; Time::RealNow() < end;) Frame();
  }
  // Runs frames until `holds` returns true. Returns false after ten seconds.
  template <class Condition>
  bool Until(Condition holds) {
    for (const double end = Time::RealNow() + 10; !holds();) {
      if (Time::RealNow() > end) return false;
      if (server) std::this_thread::sleep_for(std::chrono::milliseconds(2));
      Frame(server ? 0.002 : 1.0 / 60);
    }
    return true;
  }

  template <class T>
  T& Module() {
    return GameSDK::ModuleMgr().Module<T>();
  }
  NetWork& Net() { return GameSDK::Net(); }

  // Logs in. The result is added to the test's log: "login 0".
  void Login() {
    Module<GFW_Login>().Login([](bool ret, const UserInfo&, bool, const std::string& msg, std::int32_t code) {
      Tell((ret ? "login " : "no login ") + std::to_string(code) + (msg.empty() ? "" : " " + msg));
    });
  }
  std::string LoginResult() {
    Until([] { return !told.empty(); });
    const auto all = TakeLog();
    return all.empty() ? "nothing" : all[0];
  }

  const Transport transport;
  WebServices web;
  std::optional<EmbeddedGateway> inside;
  std::optional<GatewayServer> server;

 private:
  Ear* ear = nullptr;
  std::vector<GatewayMessage> heard;  // messages that the gateway has got; used only on the gateway's thread
};
