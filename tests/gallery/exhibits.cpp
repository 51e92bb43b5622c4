#include "exhibits.h"

static constexpr Exhibit kExhibits[] = {
    {"Toasts", ShowToasts},
    {"Tips", ShowTips},
    {"Timers", ShowTimers},
};

std::span<const Exhibit> Exhibits() { return kExhibits; }
