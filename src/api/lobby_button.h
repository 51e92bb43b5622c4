#pragma once
// A feature's button in the lobby: what it is called, who sees it, and what a press does. The feature brings it along
// with its other parts (ui/feature.h); the lobby only gives it a place.

#include <cstdint>

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

class Node;
class UILobbyButton;

struct LobbyButton {
  using Id = Define::C_UILobby::LobbyBtnIDEnum;
  enum class Gate { Checked, Open };  // a checked one asks for the level and for the module first

  Id id{};
  std::string_view name;
  int (*waiting)() = nullptr;        // the number on its red point
  bool isDot = false;                // a mere dot instead, while there is any
  std::int64_t (*news)() = nullptr;  // a dot until he has looked: what is new, by a number of its own; 0: nothing
  Gate gate = Gate::Checked;
  // `pressed` is where a bubble would point at; none when something else than a button asks for the feature.
  void (*open)(const Node* pressed) = nullptr;
  bool (*isShown)() = nullptr;              // none: always
  int (*level)() = nullptr;                 // that opens it for everybody; none, or -1: as the road of new players says
  bool (*isLocked)() = nullptr;             // none: below its level
  void (*dress)(UILobbyButton&) = nullptr;  // all else that it shows, and what changes it
};

void AddLobbyButton(const LobbyButton& button);
const LobbyButton* FindLobbyButton(LobbyButton::Id id);  // none: no feature has it
int WaitingAt(LobbyButton::Id id);                       // the number there; nothing while it is locked
bool HasNews(LobbyButton::Id id);
void SawNews(LobbyButton::Id id);  // he has looked

std::int64_t NewsOfToday();  // news that comes back each day
