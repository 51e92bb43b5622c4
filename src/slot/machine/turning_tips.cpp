#include "slot/machine/turning_tips.h"

#include "engine/frame.h"
#include "engine/ui.h"

void TakeTurns(Node& tips) {
  constexpr float kSeen = 5, kFades = 0.3F;
  for (int i = 1; i < tips.ChildCount(); ++i) FadeTo(*tips.Child(i), 0, 0);
  Every(tips, kSeen, [&tips, shown = 0]() mutable {
    FadeTo(*tips.Child(shown), 0, kFades);
    shown = (shown + 1) % tips.ChildCount();
    FadeTo(*tips.Child(shown), 1, kFades)->SetDelay(kFades);  // two at once can't be read
  });
}
