#pragma once
// Base class for tests of the connection to the gateway. Frames run, but no other part of the game exists.

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <thread>

#include "engine/frame.h"
#include "sdk/net/link_host.h"
#include "sdk/net/tcp_client.h"

class LinkFixture : public testing::Test {
 protected:
  LinkFixture() {
    linkHost.gameId = [] { return 1; };
    linkHost.socketType = [this] { return socketType; };
    engine.At(FrameStep::Input, [] { linkHost.onUpdate(Time::Delta()); });
  }
  ~LinkFixture() override { linkHost = {}; }

  // Runs frames in real time until `holds` returns true. Returns false after ten seconds.
  template <class Condition>
  bool Until(Condition holds) {
    const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!holds()) {
      if (std::chrono::steady_clock::now() > limit) return false;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      engine.RunFrame(0.001);
    }
    return true;
  }

  Engine engine;
  int socketType = 1;
};

// A connection that records what happens to it: "connected failed lost ".
struct TestLink : TCPClient {
  TestLink() : TCPClient(std::make_unique<HeartBeat>()) {
    NetConnEvent.Add([this](bool ret) { events += ret ? "connected " : "failed "; });
    NetDisEvent.Add([this] { events += "lost "; });
  }
  std::string events;
};
