#pragma once

#include "base/reflection/members.h"

// Moments at which a series of pop-ups may open.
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
