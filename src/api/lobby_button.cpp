#include "api/lobby_button.h"

static std::map<LobbyButton::Id, LobbyButton>& Buttons() {
  static std::map<LobbyButton::Id, LobbyButton> buttons;
  return buttons;
}

void AddLobbyButton(const LobbyButton& button) { Buttons().insert_or_assign(button.id, button); }

const LobbyButton* FindLobbyButton(LobbyButton::Id id) {
  const auto found = Buttons().find(id);
  return found == Buttons().end() ? nullptr : &found->second;
}

int WaitingAt(LobbyButton::Id id) {
  const LobbyButton* const button = FindLobbyButton(id);
  return button && button->waiting ? button->waiting() : 0;
}
