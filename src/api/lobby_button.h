#pragma once
// A feature's button in the lobby. Features add their buttons by ui/feature_registry.h.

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
  int (*badgeCount)() = nullptr;  // returns the number in the button's red point
  bool isDot = false;             // true: the red point has no number
  // returns the ID of the latest news, or 0 without news; the button has a dot until the player has seen them
  std::int64_t (*news)() = nullptr;
  Gate gate = Gate::Checked;
  // Opens the feature. `pressed` is the pressed button, to which a bubble can point; null if no button was pressed.
  void (*open)(const Node* pressed) = nullptr;
  bool (*isShown)() = nullptr;  // if null, the button is always shown
  // Returns the level from which all players have the button. If this is null or returns -1, the guide for new players
  // (guide.h) decides when the button appears.
  int (*level)() = nullptr;
  bool (*isLocked)() = nullptr;  // if null, the button is locked while the player's level is below `level`
  void (*decorate)(UILobbyButton&) = nullptr;  // sets the button's picture and other contents
};

void AddLobbyButton(const LobbyButton& button);
const LobbyButton* FindLobbyButton(LobbyButton::Id id);  // returns null if no feature has a button with this ID
// Returns true if players whose level is too low see the button with a lock.
bool HasLock(const LobbyButton& button);
int WaitingAt(LobbyButton::Id id);  // the number in the button's red point; 0 while the button is locked
bool HasNews(LobbyButton::Id id);
void MarkNewsSeen(LobbyButton::Id id);  // removes the dot for unseen news

std::int64_t NewsOfToday();  // an ID that changes every day, for a button with news each day
