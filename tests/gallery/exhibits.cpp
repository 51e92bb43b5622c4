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
};
// clang-format on

std::span<const Exhibit> Exhibits() { return kExhibits; }
