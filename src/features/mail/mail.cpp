#include "api/panel_ids.h"
#include "features/mail/mail_net.h"
#include "features/mail/mail_system.h"
#include "ui/feature.h"

using namespace Define::C_Layer;

static constexpr PanelRow kPanels[] = {
    {LayerID::UIEmail, PanelOf<class UIEmail>},
    {LayerID::UIEmailCollect, PanelOf<class UIEmailCollect>},
    {LayerID::UIEmailDelete, PanelOf<class UIEmailDelete>},
};

namespace Mail {

void Add(Feature& feature) {
  feature.System<IMailSystem, MailSystem>();
  feature.Model<IMailModel, MailModel>();
  feature.Net<IMailNet, MailNet>();
  feature.Panels(kPanels);
}

}  // namespace Mail
