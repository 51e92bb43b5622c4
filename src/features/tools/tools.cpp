#include "features/tools/theme_tool_system.h"
#include "ui/feature_registry.h"

namespace Tools {

void Add(FeatureRegistry& registry) { registry.System<IThemeToolSystem, ThemeToolSystem>(); }

}  // namespace Tools
