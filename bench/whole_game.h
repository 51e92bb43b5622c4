#pragma once
// The whole game with its pictures, and how long each frame takes.

#include <benchmark/benchmark.h>

#include <chrono>

#include "engine/driver.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/picture.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "game/start_game.h"
#include "gateway/players.h"

struct DrawnGame : Driver {
  static constexpr double kFrame = 1.0 / 60;
  Engine engine;
  Picture picture{720, 1560};
  int late = 0;  // frames, also of those that are not measured
  double longest = 0;

  // A program can start the game once. The player knows it already, so that he begins in the lobby.
  DrawnGame() {
    SetLogLevel(LogLevel::Off);
    constexpr std::int64_t kNews = 1 << 11;  // of the VIP club
    Players::newcomer.totalSpin = 100, Players::newcomer.paid = 199, Players::newcomer.clientSt = kNews;
    ReplaceFile(Folders::Persistent() + "/next_events.txt", "signed 2 1 0\n");  // nothing greets him
    UseStandIns();
    StartGame({});
    Until("BtnLogin");
    Tap("BtnLogin");
    Until("GameEntry_1000");
    Wait(3);
  }
  void Frame() override {
    Web::Settle();
    const auto begin = std::chrono::steady_clock::now();
    Driver::Frame();
    picture.Draw();
    Count(std::chrono::steady_clock::now() - begin);
  }
  void Count(std::chrono::duration<double> took) {
    longest = std::max(longest, took.count() * 1000);
    late += took.count() > kFrame;
  }

  void MeasuredFrame(benchmark::State& state) {
    const auto begin = std::chrono::steady_clock::now();
    engine.RunFrame(kFrame);
    picture.Draw();
    const std::chrono::duration<double> took = std::chrono::steady_clock::now() - begin;
    benchmark::Counter& longest = state.counters["longest ms"];
    longest = std::max<double>(longest, took.count() * 1000);
    state.counters["late frames"] += took.count() > kFrame;
  }
};
