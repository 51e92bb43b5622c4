#pragma once
// The list of pop-ups for the series of PopSceneManager. Features add their rows (ui/feature_registry.h).

#include <span>
#include <string_view>

#include "api/game_app.h"

enum class PopScene;

// `show` decides whether the pop-up is due at a moment. If so, it opens the pop-up by LayerManager::OpenPanel and
// returns true.
struct PopUp {
  int key;    // the server's number for the pop-up
  int panel;  // the panel's ID
  bool (*show)(PopScene at);
  std::string_view other = {};  // name of another panel, which some players get instead
};

void AddPopUps(std::span<const PopUp> rows);
const PopUp* FindPopUp(int key);  // null: unknown

// For `show`: calls a member function of a system, as in ShowBySystem<IQuestSystem, &QuestSystem::ShowInvitation>.
template <class System>
System& OwnerOf(bool (System::*show)(PopScene at));
template <class Interface, auto kShow>
bool ShowBySystem(PopScene at) {
  using System = std::remove_reference_t<decltype(OwnerOf(kShow))>;
  const Ref<Interface> system = GameApp::Interface().GetSystem<Interface>();
  auto* const owner = system ? dynamic_cast<System*>(system.Get()) : nullptr;
  return owner && (owner->*kShow)(at);
}
