#pragma once
// Pop-ups that take part in the series of some moments: rows that each feature brings (ui/feature.h).

#include <span>
#include <string_view>

#include "api/game_app.h"

enum class PopScene;

// The server names it by its key. Whether it is shown at that moment, its feature says: before it answers yes, it has
// opened it, through LayerManager::OpenPanel.
struct PopUp {
  int key;
  int panel;  // its id in the panel table
  bool (*show)(PopScene at);
  std::string_view other = {};  // the panel that some players get in place of it
};

void AddPopUps(std::span<const PopUp> rows);
const PopUp* FindPopUp(int key);  // none for an unknown one

// For a row: a member of that system answers.
template <class System>
System& OwnerOf(bool (System::*show)(PopScene at));
template <class Interface, auto kShow>
bool AskedOf(PopScene at) {
  using System = std::remove_reference_t<decltype(OwnerOf(kShow))>;
  const Ref<Interface> system = GameApp::Interface().GetSystem<Interface>();
  auto* const owner = system ? dynamic_cast<System*>(system.Get()) : nullptr;
  return owner && (owner->*kShow)(at);
}
