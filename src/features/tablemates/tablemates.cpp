#include "engine/templates.h"
#include "features/tablemates/chat_system.h"
#include "features/tablemates/panel_ids.h"
#include "features/tablemates/player_model.h"
#include "features/tablemates/ui_theme_user.h"
#include "ui/feature_registry.h"

static constexpr PanelRow kPanels[] = {{Define::C_Layer::LayerID::UIChat, PanelOf<class UIChat>}};

namespace Tablemates {

void Add(FeatureRegistry& registry) {
  registry.System<IChatSystem, ChatSystem>();
  registry.Model<IPlayerModel, PlayerModel>();
  registry.Panels(kPanels);
  Templates::Add<UIThemeUser>("UIThemeUser");
}

}  // namespace Tablemates
