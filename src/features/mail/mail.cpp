#include "api/lobby_modules.h"
#include "api/panels/game.h"
#include "features/mail/mail_model.h"
#include "features/mail/mail_net.h"
#include "features/mail/mail_system.h"
#include "features/mail/messages.h"
#include "features/mail/panel_ids.h"
#include "slot/tools/theme_tool_item.h"
#include "ui/feature_registry.h"
#include "ui/panels/layer_manager.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIEmail, PanelOf<class UIEmail>},
    {LayerID::UIEmailCollect, PanelOf<class UIEmailCollect>},
    {LayerID::UIEmailDelete, PanelOf<class UIEmailDelete>},
};

// The inbox's button beside the reels.
struct ToolEmail : ThemeToolItem {
  void InitUI() override {}
};

namespace Mail {

void Add(FeatureRegistry& registry) {
  registry.System<IMailSystem, MailSystem>();
  registry.Model<MailModel>();
  registry.Net<MailNet>();
  registry.Panels(kPanels);
  registry.Handlers(MailAnswers());
  registry.Button({.id = LobbyButton::Id::Email,
                   .name = "INBOX",
                   .badgeCount = [] { return MailSystem::Instance().BadgeCount(); },
                   .gate = LobbyButton::Gate::Open,
                   .open = [](const Node*) { LayerManager::OpenPanel(LayerID::UIEmail); }});
  registry.Tool<ToolEmail>({.id = LobbyButton::Id::Email,
                            .name = "ToolEmail",
                            .place = 21,
                            .open = [] { LayerManager::OpenPanel(LayerID::UIEmail); },
                            .isThere = Always});
}

}  // namespace Mail
