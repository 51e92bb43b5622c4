#pragma once

#include "base/reflection/members.h"

// Moments at which pop-ups may open, one after the other.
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
