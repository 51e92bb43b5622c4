#pragma once
// The list of pop-ups that may open by themselves. Features add their rows.

#include <span>
#include <string_view>

#include "api/game_app.h"

enum class PopScene;

// A pop-up that may open by itself. If it is due, `show` opens it and returns true.
struct PopUp {
  int key;    // the server's number for the pop-up
  int panel;  // the panel's ID
  bool (*show)(PopScene at);
  std::string_view other = {};  // another panel that some players get instead
};

void AddPopUps(std::span<const PopUp> rows);
const PopUp* FindPopUp(int key);  // returns null if there is no pop-up with this number

// Lets PopUp::show call a function of a system: ShowBySystem<IQuestSystem, &QuestSystem::ShowInvitation>.
template <class System>
System& OwnerOf(bool (System::*show)(PopScene at));
template <class Interface, auto kShow>
bool ShowBySystem(PopScene at) {
  using System = std::remove_reference_t<decltype(OwnerOf(kShow))>;
  const Ref<Interface> system = GameApp::Interface().GetSystem<Interface>();
  auto* const owner = system ? dynamic_cast<System*>(system.Get()) : nullptr;
  return owner && (owner->*kShow)(at);
}
