#pragma once
// Characters above the reels, who help in the free games. A character who helps comes forward.

#include "slot/machine/character.h"
#include "themes/theme10070/ui_theme.h"

namespace Theme10070 {

struct CrewAct {
  Crew member{};
  const char* sound = "";
  float actDelay = 0, duration = 0;  // in seconds: when the effect starts, and when the whole act is over
};

class CrewStage : public AbstractMonoController {
 public:
  void ShowBook(int book);  // `book`: kind of free games, from 0 to 3; each has its own group of characters
  Task<> Perform(CrewAct crewAct, std::function<void()> act);

 private:
  Elements<Node> groups{*this, "Crew{}", kCrew};  // groups of characters, of which only one is visible
  Element<Skeleton> actor{*this, "Actor"};

  int book_ = 0;
};

}  // namespace Theme10070
