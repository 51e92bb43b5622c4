#pragma once
// The list of pop-ups for the series of PopSceneManager. Features add their rows (ui/feature_registry.h).

#include <span>
#include <string_view>

#include "api/game_app.h"

enum class PopScene;

// A pop-up that may open by itself. `show` is called at a moment such as a login. If the pop-up is due, `show` opens it
// by LayerManager::OpenPanel and returns true.
struct PopUp {
  int key;    // the server's number for the pop-up
  int panel;  // the panel's ID
  bool (*show)(PopScene at);
  std::string_view other = {};  // name of another panel, which some players get instead of `panel`
};

void AddPopUps(std::span<const PopUp> rows);
const PopUp* FindPopUp(int key);  // null: there is no pop-up with this number

// A function for PopUp::show that calls a member function of a system: ShowBySystem<IQuestSystem,
// &QuestSystem::ShowInvitation>.
template <class System>
System& OwnerOf(bool (System::*show)(PopScene at));
template <class Interface, auto kShow>
bool ShowBySystem(PopScene at) {
  using System = std::remove_reference_t<decltype(OwnerOf(kShow))>;
  const Ref<Interface> system = GameApp::Interface().GetSystem<Interface>();
  auto* const owner = system ? dynamic_cast<System*>(system.Get()) : nullptr;
  return owner && (owner->*kShow)(at);
}
