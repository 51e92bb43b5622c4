#pragma once
// The crew in a book's free games. Its members are above the reels; one who acts comes forward.

#include "slot/machine/character.h"
#include "themes/theme10070/ui_theme.h"

namespace Theme10070 {

struct Deed {
  Crew member{};
  const char* sound = "";
  float acts = 0, ends = 0;  // seconds from its beginning
};

class CrewStage : public AbstractMonoController {
 public:
  void Come(int book);
  Task<> Do(Deed deed, std::function<void()> act);

 private:
  Elements<Node> groups{*this, "Crew{}", kCrew};  // of each book
  Element<Skeleton> actor{*this, "Actor"};

  int book_ = 0;
};

}  // namespace Theme10070
