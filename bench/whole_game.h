#pragma once
// Runs the whole game, and draws it. Measures how long each frame takes.

#include <benchmark/benchmark.h>

#include <chrono>
#include <ctime>

#include "engine/draw/studio.h"
#include "engine/driver.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/picture.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "game/start_game.h"
#include "gateway/players.h"

// Processor time used by this thread, in milliseconds. Unlike the clock, it doesn't count the time that other programs
// take.
inline double WorkedFor() {
  timespec time;
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

struct FrameTimes {
  static constexpr double kFrame = 1000.0 / 60;
  int late = 0, lateByWork = 0;
  double longest = 0, mostWork = 0;  // longest frame by the clock, and longest frame in processor time, in milliseconds

  template <class Frame>
  void Measure(const Frame& frame) {
    const double workedBefore = WorkedFor();
    const auto begin = std::chrono::steady_clock::now();
    frame();
    const std::chrono::duration<double, std::milli> took = std::chrono::steady_clock::now() - begin;
    const double worked = WorkedFor() - workedBefore;
    longest = std::max(longest, took.count()), mostWork = std::max(mostWork, worked);
    late += took.count() > kFrame, lateByWork += worked > kFrame;
  }
  void Show(benchmark::State& state) const {
    state.counters["late"] = late, state.counters["late by work"] = lateByWork;
    state.counters["longest ms"] = longest, state.counters["most work ms"] = mostWork;
  }
};

struct DrawnGame : Driver {
  static constexpr double kFrame = 1.0 / 60;
  Engine engine;
  Picture picture{720, 1560};
  FrameTimes times;  // all frames since the login, including frames outside of the measurement

  // Starts the game with a player who isn't a newcomer, and enters the lobby. A program can have only one DrawnGame,
  // because the game can't start twice.
  DrawnGame() {
    SetLogLevel(LogLevel::Off);
    // Bit of clientSt: the player has seen the notice of the VIP club, so it doesn't open.
    constexpr std::int64_t kNews = 1 << 11;
    Player::newcomer.totalSpin = 100, Player::newcomer.paid = 199, Player::newcomer.clientSt = kNews;
    // The player has signed in today already, so the calendar doesn't open.
    ReplaceFile(Folders::Persistent() + "/next_events.txt", "signed 2 1 0\n");
    UseStandIns();
    StartGame({});
    Until("BtnLogin");
    Wait(0.5);  // time to draw the first picture, which isn't measured
    times = {};
    Tap("BtnLogin");
    Until("GameEntry_1000");
    Wait(3);
  }
  void Frame() override {
    Web::Settle();
    const auto begin = std::chrono::steady_clock::now();
    times.Measure([this] {
      Driver::Frame();
      picture.Draw();
    });
    DrawAheadSince(begin);
  }
  void MeasuredFrame(benchmark::State& state) {
    const auto begin = std::chrono::steady_clock::now();
    times.Measure([this] {
      engine.RunFrame(kFrame);
      picture.Draw();
    });
    state.PauseTiming();
    DrawAheadSince(begin);
    state.ResumeTiming();
  }
  // Lets other threads draw until the next frame is due. The real game does the same.
  static void DrawAheadSince(std::chrono::steady_clock::time_point begin) {
    Studio::The().FinishUntil(begin + std::chrono::microseconds(int(kFrame * 1e6)));
  }
};
