#pragma once
// A feature's button in the lobby: its name, who sees it, and what a press does. The feature adds it
// (ui/feature_registry.h), and the lobby gives it a place.

#include <cstdint>

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

class Node;
class UILobbyButton;

struct LobbyButton {
  using Id = Define::C_UILobby::LobbyBtnIDEnum;
  enum class Gate { Checked, Open };  // Checked: opens only if the player's level and the feature's module allow it

  Id id{};
  std::string_view name;
  int (*badgeCount)() = nullptr;     // the number on its red point
  bool isDot = false;                // a dot instead of the number
  std::int64_t (*news)() = nullptr;  // ID of the latest news: shows a dot until the player has looked; 0: no news
  Gate gate = Gate::Checked;
  // `pressed`: the button, at which a bubble may point; none if something else opens the feature.
  void (*open)(const Node* pressed) = nullptr;
  bool (*isShown)() = nullptr;  // none: the button is always shown
  // The level from which on all players have the button. None, or -1: it depends on the road for new players.
  int (*level)() = nullptr;
  bool (*isLocked)() = nullptr;                // none: locked below that level
  void (*decorate)(UILobbyButton&) = nullptr;  // sets the button's picture and other contents
};

void AddLobbyButton(const LobbyButton& button);
const LobbyButton* FindLobbyButton(LobbyButton::Id id);  // none: no feature has it
// True if players below its level see a lock on the button. Without the new-player guide, most buttons have none.
bool HasLock(const LobbyButton& button);
int WaitingAt(LobbyButton::Id id);  // the number on its red point; 0 while it is locked
bool HasNews(LobbyButton::Id id);
void MarkNewsSeen(LobbyButton::Id id);  // removes the dot

std::int64_t NewsOfToday();  // an ID for news that return each day
