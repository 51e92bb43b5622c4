#pragma once
// A fixture that opens the challenge from the lobby. `Challenge` opens the merge game, `Pipes` the pipe game.

#include "api/challenge.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/user.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "game_fixture.h"
#include "games_as_told.h"
#include "gateway/player.h"
#include "protocol/PlatData/challenge.msg.h"
#include "rules/merge_board.h"

struct Challenge : GameFixture {
  Challenge() { Player::newcomer.diamonds = 100; }
  void LogIn(const std::string& events) {
    GameFixture::LogIn(events);
    game.Until("Challenge_Merge", 60);
    game.Wait(3);
  }
  void OpenBoard() {
    game.Tap("Challenge_Merge/BtnItem");
    game.Until("UIMergeMain");
    game.Wait(1);
  }
  // Buys the pass, collects its coins, and closes the thank-you page.
  void BuyPass(const std::string& button) {
    game.Tap(button);
    CollectAward();
    game.Until("UIPassBuyPlusCollect");
    game.Wait(1);
    game.Tap("UIPassBuyPlusCollect/check");
    game.Gone("UIPassBuyPlusCollect");
  }
  static std::int64_t Diamonds() { return GameApp::Interface().GetModel<IUserModel>()->Diamond(); }
  static int Tokens() { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(20001); }
  static auto& Wheel() { return *GameApp::Interface().GetModel<BLevelModel>()->WheelData(); }
  // Drags the item in the cell `from` onto the cell `to`.
  void Drag(int from, int to) {
    constexpr Vec2 kCell{111.5F, 112.5F};
    game.Drag("Item" + std::to_string(from), kCell * Vec2{float(to % 6 - from % 6), float(from / 6 - to / 6)});
    game.Wait(1);
  }
  // Returns two cells of the merge board that have the same item, or {-1, -1} if there are none.
  static std::pair<int, int> Pair() {
    for (const int one : Taken())
      for (const int other : Taken())
        if (one < other && Wheel().pos[std::size_t(one)] == Wheel().pos[std::size_t(other)]) return {one, other};
    return {-1, -1};
  }
  static std::vector<int> Taken() {
    std::vector<int> cells;
    for (int cell = 0; cell < MergeBoard::kCells; ++cell)
      if (Wheel().pos[std::size_t(cell)] != 0) cells.push_back(cell);
    return cells;
  }
};

struct Pipes : Challenge {
  static constexpr std::int64_t kGuided = 3 << 12;
  Pipes() { Player::newcomer.clientSt |= kGuided; }
  void Open(const std::string& events) {
    LogIn(events);
    if (game.Sees("UIWaterPipePop")) game.Tap("UIWaterPipePop/btn_close");
    game.Gone("UIWaterPipePop");
    game.Tap("Challenge_Merge/BtnItem");
    game.Until("UIWaterPipeMain");
    game.Wait(1);
  }
  void CollectLevel() {
    game.Until("UIWaterGetLvAward");
    game.Wait(1);
    game.Tap("btn_collect");
    game.Gone("UIWaterGetLvAward");
  }
  static auto& Game() { return *GameApp::Interface().GetModel<WaterPipeModel>()->GameInfo(); }
  static int Laid(int pipe) {
    return Game().levelInfo[std::size_t(Game().curLv) - 1]->onePipeInfo[std::size_t(pipe) - 1]->moveStep;
  }
};
