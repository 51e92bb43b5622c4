#include "exhibits.h"

// clang-format off
static constexpr Exhibit kExhibits[] = {
    {"Toasts", ShowToasts},
    {"Tips", ShowTips},
    {"Timers", ShowTimers},
    {"Buttons", ShowButtons},
    {"Flights", ShowFlights},
    {"Texts", ShowTexts},
    {"Collecting", ShowCollecting},
    {"Awards", ShowAwards},
    {"Wheel", ShowWheel},
    {"Bubble", ShowBubble},
    {"Tabs", ShowStrips},
    {"Outlines", ShowOutlines},
    {"Lists", ShowLists},
    {"Pages", ShowPages},
    {"Snapping", ShowSnapping},
    {"Rules", ShowRules},
    {"Moving", ShowMoving},
    {"Wins", ShowWins},
    {"IdlePanels", ShowIdlePanels},
    {"ThunderPanels", ShowThunderPanels},
};
// clang-format on

std::span<const Exhibit> Exhibits() { return kExhibits; }
