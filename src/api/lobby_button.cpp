#include "api/lobby_button.h"

#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/remote_config.h"
#include "api/service_locator.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "engine/log.h"

static std::map<LobbyButton::Id, LobbyButton>& Buttons() {
  static std::map<LobbyButton::Id, LobbyButton> buttons;
  return buttons;
}

void AddLobbyButton(const LobbyButton& button) {
  const auto known = Buttons().find(button.id);
  if (known != Buttons().end() && known->second.open != button.open)
    LogError("two features have the lobby button " + std::to_string(int(button.id)));
  Buttons().insert_or_assign(button.id, button);
}

const LobbyButton* FindLobbyButton(LobbyButton::Id id) {
  const auto found = Buttons().find(id);
  return found == Buttons().end() ? nullptr : &found->second;
}

bool HasLock(const LobbyButton& button) {
  using enum LobbyButton::Id;
  constexpr LobbyButton::Id kAlwaysLocked[] = {Club, Rank, Lounge, BuildDream};
  return Model<IQHModel>()->GetNewPlayerGuideShow() || std::ranges::count(kAlwaysLocked, button.id) > 0;
}

// --- The button's red point ---

static bool IsOpen(const LobbyButton& button) {
  return !HasLock(button) || !System<ILobbySystem>()->GetIsLock(button.id);
}

int WaitingAt(LobbyButton::Id id) {
  const LobbyButton* const button = FindLobbyButton(id);
  return button && button->badgeCount && IsOpen(*button) ? button->badgeCount() : 0;
}

// Storage key for the ID of the latest news that the player has seen.
static std::string KeyOf(LobbyButton::Id id) { return "News_" + std::to_string(int(id)); }

bool HasNews(LobbyButton::Id id) {
  const LobbyButton* const button = FindLobbyButton(id);
  const std::int64_t news = button && button->news && IsOpen(*button) ? button->news() : 0;
  return news != 0 && System<IStorageSystem>()->GetDataByIdOr<std::int64_t>(KeyOf(id)) != news;
}

void MarkNewsSeen(LobbyButton::Id id) {
  const LobbyButton* const button = FindLobbyButton(id);
  if (const std::int64_t news = button && button->news ? button->news() : 0; news != 0)
    System<IStorageSystem>()->SetDataById(KeyOf(id), news);
}

std::int64_t NewsOfToday() {
  return floor<std::chrono::days>(ISignedSystem::GetCurServerTime()).time_since_epoch().count();
}
