#include "exhibits.h"

static constexpr Exhibit kExhibits[] = {
    {"Toasts", ShowToasts},   {"Tips", ShowTips},   {"Timers", ShowTimers},         {"Buttons", ShowButtons},
    {"Flights", ShowFlights}, {"Texts", ShowTexts}, {"Collecting", ShowCollecting}, {"Awards", ShowAwards},
};

std::span<const Exhibit> Exhibits() { return kExhibits; }
