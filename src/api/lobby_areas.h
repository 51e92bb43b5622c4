#pragma once
// The areas of the lobby in which machines are shown, and the labels of their tiles.

namespace Define::C_UILobby {

enum class LobbyEntryLabelEnum1 { Normal, Fix, Coming, Suo };
enum class LobbyEntryAreaEnum {
  High_New = 1,
  High_Hot,
  Mid_Theme,
  New_Theme,
  Normal,
  New_Normal,
  Quest_Entry,
  Halloween_Entry
};

}  // namespace Define::C_UILobby
