#pragma once
// Events that show or hide the gifts' buttons.

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

struct NotiffyThemeGameToolChangeEvent {
  bool show = false;
  Define::C_UILobby::LobbyBtnIDEnum type{};
};
struct NotiffyShowSpeedGift {
  bool show = false;
};
struct NotiffyShowFirstPayGift {
  bool show = false;
};
