#include "api/active.h"
#include "api/mail.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "app/sdk/sdk_action_data.h"
#include "base/json/json.h"
#include "engine/application.h"
#include "features/mail/tabs.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "startup/build_settings.h"
#include "ui/panels/layer_manager.h"

namespace {

struct Page {
  int type;  // the page's number, which is also the number of the reward for the first visit
  // - `app`: opens the page; empty: the game opens a panel instead
  // - `id`, `address`: keys of Config/Build.json
  const char *app, *id, *address;
};
constexpr Page kPages[] = {
    {1, "", "", ""}, {2, "facebook", "facebookId", "facebookPage"}, {3, "instagram", "instagramId", "instagramPage"}};

const Page* PageOf(int type) {
  const auto* const page = std::ranges::find(kPages, type, &Page::type);
  return page == std::end(kPages) ? nullptr : page;
}

}  // namespace

void CommunityPages::Build() {
  const QHModelData::EmailCommunity community = GetModel<IQHModel>()->GetEmailCommunity();
  if (!community.bShow) return;
  for (const QHModelData::CommunityLst& entry : community.CommunityLst) {
    const Page* const page = PageOf(entry.type);
    if (!entry.bShow || !page) continue;
    const Ref<Node> item = mResLoader->Instantiate("UIEmailItemCommunityFB", ContentCommunity.Get());
    if (!item) continue;
    for (const Page& other : kPages) item->Find("type" + std::to_string(other.type))->SetActive(&other == page);
    marks_[page->type] = item->Find("mj");
    marks_[page->type]->SetActive(!GetSystem<IFBInviteSystem>()->GetInviteStatus(page->type));
    item->Find("join")->Get<Button>()->Click([this, type = page->type] { Visit(type); });
  }
}

void CommunityPages::Visit(int type) {
  visited_ = type;
  const Page& page = *PageOf(type);
  if (*page.app)
    return GetSystem<ISDKSystem>()->FBInviteGroup(ToJson(SDKActionData::AppData{
        .appName = page.app, .userId = BuildSetting(page.id), .url = BuildSetting(page.address)}));
  GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::FBGroupEmailClick);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIFBInvitePop);
}

void CommunityPages::OnListenEvent() {
  Application::OnPause(*this, [this](bool paused) {
    if (const int type = paused ? 0 : std::exchange(visited_, 0); type != 0) GetNet<IPlatNet>()->ReqLiftTimeAward(type);
  });
  Listen<RspLiftTimeAwardEvent>([this](const RspLiftTimeAwardEvent& event) {
    const Page* const page = PageOf(event.msg->type);
    if (!page) return;
    PlatEvent::RewardInfo reward{.coin = *event.msg->coin};
    GetSystem<INotifySystem>()->GetAwardByReward(std::move(reward), [self = Ref(this), page] {
      if (!self) return;
      if (page->type == 1) self->GetNet<IPlatNet>()->ReqOperClientStatus(Define::C_Common::ClientStatusType::FBINVITE);
      if (self->marks_[page->type]) self->marks_[page->type]->SetActive(false);
    });
  });
}
