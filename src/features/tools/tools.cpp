#include "features/tools/theme_tool_system.h"
#include "ui/feature.h"

namespace Tools {

void Add(Feature& feature) { feature.System<IThemeToolSystem, ThemeToolSystem>(); }

}  // namespace Tools
