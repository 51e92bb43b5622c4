#pragma once
// The whole game as a player has it, from an empty folder on. The driver touches it and looks at it.

#include <cstdlib>

#include "balance_check.h"
#include "engine/driver.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "engine/random.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "engine/world.h"
#include "game/start_game.h"
#include "gateway/features/calendar.h"
#include "gateway/players.h"
#include "stage_rules.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"

// Longer runs by hand: SEED=5 SPINS=1000 ... A seed stands for its chance and its date, so that a run can be repeated.
inline int Wanted(const char* name, int otherwise) {
  const char* const wanted = std::getenv(name);
  return wanted ? std::atoi(wanted) : otherwise;
}

struct WholeGame : World {
  struct Player : Driver {
    void Frame() override {
      Web::Settle();  // no frame runs ahead of an answer
      Engine::Current().RunFrame(1 / pace);
      if (!isJudged) return;
      balance.Follow();
      constexpr int kLooks = 30;
      if (++frames % kLooks == 0) balance.Look();
      rules.Watch();
    }
    bool isJudged = true;  // unless its gateway lies
    StageRules rules;
    int frames = 0;
    BalanceCheck balance;
    double pace = 60;  // frames a second
  };
  Player game;

  enum class Who { KnowsTheGame, Newcomer };
  explicit WholeGame(Who player = Who::KnowsTheGame) {
    static bool wasThere = false;
    if (std::exchange(wasThere, true)) {
      std::cerr
          << "A whole game needs a process of its own. ./check starts one for each test; by hand: --gtest_filter\n";
      std::_Exit(2);
    }
    if (player == Who::KnowsTheGame) {
      Players::newcomer.SkipGuides();
      Players::newcomer.paid = 199, Players::newcomer.coins = 1'000'000;
    }
    Calendar::hasHolidays = false;  // whose pop-ups would cover what a test looks for
    constexpr std::int64_t kHour = 3'600'000;
    if (const int seed = Wanted("SEED", 0); seed != 0) {
      constexpr std::int64_t kFirst = 490'000;  // late in 2025
      Random::Seed(std::uint64_t(seed));
      Time::SetWallMillis((kFirst + seed * 29) * kHour);
    } else {  // Early in the gateway's day: some tests play for hours, and the next day's reward would cover the lobby.
      // And always on the first day of the same week: what others have reached in a season grows with the days.
      constexpr std::int64_t kThursday = 20'811, kMorning = 17;  // days since 1970, and an hour in UTC
      Time::SetWallMillis((kThursday * 24 + kMorning) * kHour);
    }
    // Who knows the game has had today's reward.
    const std::string signedToday = player == Who::KnowsTheGame ? "signed 2 1 0\n" : "";
    ReplaceFile(Folders::Persistent() + "/next_events.txt", signedToday);
    UseStandIns();
    // Once it runs, the game takes the log over and reports what fails. What a gateway refuses is no fault of the game.
    constexpr int kReport = 408;
    NativeLayer::SetAction(kReport, [this](const NativeCall& call) {
      if (call.text.find("HandleSpinError") != std::string::npos) return "";
      if (failures.empty()) atFailure = Situation();
      failures.push_back(call.text);
      return "";
    });
    StartGame();
  }

  std::string atFailure;                                // the first one
  virtual std::string Situation() const { return {}; }  // how things stand

  // The lobby's column has room for some buttons; the others stand in the bar behind it.
  void TapLobbyButton(const std::string& button) {
    if (!game.Sees(button)) {
      game.Tap("SliderBar/BtnItem");
      game.Until("UILobbySliderBar");
      game.Wait(1);
    }
    game.Tap(button + "/BtnItem");
  }
  // In a machine; holding SPIN opens the choice of how many.
  void PlayByItself() {
    game.Hold("ButtonSpin", 1.6);
    game.Wait(0.7);
    game.Tap("BottomTimes/Button5");
  }
  // His first purchase has lifted his tier.
  void CloseVipNews() {
    game.Until("UIVipLvUp");
    LayerManager::FindPanel("UIVipLvUp")->CloseSelf();
    game.Gone("UIVipLvUp");
  }
  // Else the next pop-up would lie over the place that the first one leads to.
  void SeesFirst(const std::string& place, const std::string& cross, const char* popUp) {
    game.Until(place);
    game.Wait(5);
    EXPECT_FALSE(IsCovered(LayerManager::FindPanel(place)->node));
    game.Tap(place + "/" + cross);
    game.Gone(place);
    game.Wait(1);
    EXPECT_FALSE(LayerManager::FindPanel(popUp));
  }
  void LogOut() {  // as the phone tells it
    NativeLayer::Answer("VexoSDK", "action", 123, "out");
    game.Until("BtnLater");
  }
  // From the login into the first machine, whose next spins bring nothing.
  void EnterAMachine(const std::string& events) {
    ReplaceFile(Folders::Persistent() + "/next_events.txt", "signed 2 1 0\n" + events);
    ReplaceFile(Folders::Persistent() + "/next_spins.txt", "nothing\nnothing\nnothing\nnothing\n");
    game.Until("BtnLogin");
    game.Tap("BtnLogin");
    game.Until("GameEntry_1000");
    game.Tap("GameEntry_1000/BtnEntry");
    game.Gone("UILoadingTable");
    game.Until("ButtonSpin");
    game.Wait(1);
  }
};
