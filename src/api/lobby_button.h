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
  // Its red point, by one rule for all: the number says how much he can collect there. A mere dot says that something
  // is new that he can have, and goes when he has looked.
  int (*waiting)() = nullptr;
  std::int64_t (*news)() = nullptr;  // what is new, by a number of its own; 0: nothing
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
int WaitingAt(LobbyButton::Id id);                       // how much he can collect there; nothing while it is locked
bool HasNews(LobbyButton::Id id);
void SawNews(LobbyButton::Id id);  // he has looked

// News of what he has to play with there: once a day.
std::int64_t NewToday(int amount);
