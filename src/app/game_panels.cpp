#include "app/define/panels.h"
#include "app/panels/panel_classes.h"

using namespace Define::C_Layer;

// All panels whose class is there. Whoever opens another one is told that it is being prepared.
static constexpr std::initializer_list<PanelRow> kPanels = {};

std::span<const PanelRow> GamePanels() { return {kPanels.begin(), kPanels.size()}; }
