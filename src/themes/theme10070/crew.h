#pragma once
// The crew: characters above the reels, who help the player in the free games. These games are won by a full book of
// cards, and each book has other characters. A character who acts comes forward.

#include "slot/machine/character.h"
#include "themes/theme10070/ui_theme.h"

namespace Theme10070 {

struct CrewAct {
  Crew member{};
  const char* sound = "";
  float actDelay = 0, duration = 0;  // seconds until the member's effect, and until the member is back in its place
};

class CrewStage : public AbstractMonoController {
 public:
  void ShowBook(int book);  // shows the characters that help in the free games of a book of cards; `book`: 0 to 3
  Task<> Perform(CrewAct crewAct, std::function<void()> act);

 private:
  Elements<Node> groups{*this, "Crew{}", kCrew};  // a group of characters for each book of cards
  Element<Skeleton> actor{*this, "Actor"};

  int book_ = 0;
};

}  // namespace Theme10070
