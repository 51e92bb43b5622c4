#include "slot/machine/turning_tips.h"

#include "engine/frame.h"
#include "engine/ui.h"

void CycleTips(Node& tips, float seen, float fades) {
  for (int i = 1; i < tips.ChildCount(); ++i) FadeTo(*tips.Child(i), 0, 0);
  Every(tips, seen, [&tips, fades, shown = 0]() mutable {
    FadeTo(*tips.Child(shown), 0, fades);
    shown = (shown + 1) % tips.ChildCount();
    FadeTo(*tips.Child(shown), 1, fades)->SetDelay(fades);  // waits until the previous tip has faded
  });
}
