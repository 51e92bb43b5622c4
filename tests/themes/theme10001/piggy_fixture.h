#pragma once
// Base class for tests of the piggy machine's parts, without the whole game. Say() sets the server's last reply.

#include "api/json.h"
#include "api/slot.h"
#include "api/slot_kinds.h"
#include "engine/folders.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/board_fixture.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/piggy.h"

using namespace Theme10001;
using enum E_FEATURE_GAME;

struct PiggyAnswer {
  Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();

  PiggyAnswer() {
    const auto text = ReadFile("content/resources/themes/theme10001/FirstGame.json");
    AbstractSlotLocalCfg::Make<ThemeLocalCfg>()->Take(
        *GameApp::Interface().GetUtility<IJson>()->Decode<FirstGame>(*text));
  }
  void Say(const Slot2::TPiggyMapInfo& map) { slot->MapInfo = Slot2::TMapInfo{.msgBytes = msg::Serialize(map)}; }
  void Say(const Slot2::TPiggyFreeGame& free) { slot->FreeGame = Slot2::TFreeGame{.msgBytes = msg::Serialize(free)}; }
};
