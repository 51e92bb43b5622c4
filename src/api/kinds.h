#pragma once
// Small kinds that events carry.

#include <string>

#include "base/reflection/members.h"

// The moments at which pop-ups may follow one another.
enum class PopScene {
  None,
  Login,
  LevelUp,
  Bankruptcy,
  BackToLobby,
  CloseShop,
  CloseGuide,
  ShopPayBack,
  InLobbyBack,
  SpinFinish,
  EnterTheme,
  Max
};
EnumNames<PopScene::None, PopScene::Login, PopScene::LevelUp, PopScene::Bankruptcy, PopScene::BackToLobby,
          PopScene::CloseShop, PopScene::CloseGuide, PopScene::ShopPayBack, PopScene::InLobbyBack, PopScene::SpinFinish,
          PopScene::EnterTheme, PopScene::Max>
    NamesOf(PopScene);

// The lines of the ticker under the level button.
enum class ShowType {
  NULL_,
  DOUBLE_XP,
  DOUBLE_XP_TIME,
  DOUBLE_BURST,
  DOUBLE_BURST_TIME,
  LEVEL_RUSH,
  LEVEL_RUSH_TIME,
  X5_XP,
  X5_XP_TIME,
  X5_COIN,
  X5_COIN_TIME,
  NEW_LEVEL_RUSH,
  NEW_LEVEL_RUSH_TIME
};

// What the top bar inside a machine shows beside the player.
enum class EnumUserLabel { User, Rank, GroupRank, Pyramid, Max };

// The native layer's answer to binding an account.
struct RspBindState {
  int bindState = 0;
  std::string msg;
};
