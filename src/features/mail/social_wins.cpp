#include "api/lobby.h"
#include "api/mail.h"
#include "api/plat.h"
#include "api/scene.h"
#include "api/util.h"
#include "engine/frame.h"
#include "features/mail/messages.h"
#include "features/mail/tabs.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;

namespace {

// One of them: the machine's sign.
class UIEmailItemSocial : public AbstractMonoController {
 public:
  void Show(const msg::Sub<TriggerWin>& win, SocialWins& list) {
    win_ = win;
    GetSystem<IUtilSystem>()->ShowThemeIcon(
        win_->themeID, false,
        [self = Ref(this)](const AssetRef<Sprite>& sign) {
          if (self && sign) self->bg->SetSprite(sign);
        },
        false);
    BtnEntry->Click([this, &list] { list.ShowTip(IsFinished(), win_, *node); });
    nProgress->SetActive(!IsFinished());
    if (!IsFinished()) Every(*this, 1, [this] { nProgress->SetActive(!IsFinished()); });
  }
  const TriggerWin& Win() const { return *win_; }

 private:
  bool IsFinished() { return GetSystem<ILobbySystem>()->CheckIsSocialFinish(win_->triggerTime); }

  Element<Image> bg{*this, "bg"};
  Element<Node> nProgress{*this, "nProgress"};
  Element<Button> BtnEntry{*this, "BtnEntry"};
  msg::Sub<TriggerWin> win_;
};

constexpr int kFromInbox = 1;

}  // namespace

void SocialWins::OnListenButton() {
  collectAllSocial->Click([] { ReqCollectSocialWin(-1, 0, kFromInbox); });
  tipSociallBtn->Click([this] { tipSocialDialog->SetActive(!tipSocialDialog->ActiveSelf()); });
  BtnView->Click([this] {
    constexpr double kPause = 0.5;
    DelayManager::WaitTime(
        kPause, [lobby = GetSystem<ILobbySystem>(), machine = *chosen_->themeID] { lobby->JumpToTheme(machine); });
    closeInbox();
  });
  BtnCollect->Click([this] {
    tipSocialFinish->SetActive(false);
    ReqCollectSocialWin(chosen_->themeID, chosen_->triggerTime, kFromInbox);
  });
}

void SocialWins::OnListenEvent() {
  Listen<RspCollectSocialWinEvent>([this](const RspCollectSocialWinEvent& event) { Collected(*event.msg); });
}

void SocialWins::Build() {
  for (Node* const item : std::vector(ContentSocial->Children().begin(), ContentSocial->Children().end()))
    item->Destroy();
  for (const auto& win : GetModel<IPlatModel>()->TriggerWinsList())
    if (const auto item = mResLoader->Instantiate<UIEmailItemSocial>("UIEmailItemSocial", ContentSocial.Get()))
      item->Show(win, *this);
  Empty->SetActive(GetModel<IPlatModel>()->TriggerWinsList().empty());
  const bool canCollect = GetModel<IMailModel>()->SocialFinishNum > 0;
  collectAllSocial->Show(canCollect);
  collectAllSocialGrey->SetActive(!canCollect);
}

void SocialWins::ShowTip(bool finished, const msg::Sub<TriggerWin>& win, const Node& above) {
  constexpr Vec2 kAbove{0, 125}, kBeside{160, 152};
  chosen_ = win;
  tipSocialFinish->SetActive(finished);
  tipSocialProgress->SetActive(!finished);
  const auto& tip = finished ? tipSocialFinish : tipSocialProgress;
  tip->SetLocalPosition({tip->Parent()->FromWorld(Vec2(above.Position())) + (finished ? kAbove : kBeside), 0});
  BtnView->SetInteractable(!GetSystem<ISceneSystem>()->IsInGame());
}

void SocialWins::Collected(const Rsp_CollectSocialWin& answer) {
  constexpr double kFlight = 0.8;
  std::int64_t total = 0;
  for (const auto& win : answer.wins) total += *win->win;
  Ref<Node> from = answer.wins.size() > 1 ? collectAllSocial->node : nullptr;
  for (auto* const item : ContentSocial->GetAllBelow<UIEmailItemSocial>())
    if (answer.wins.size() == 1 && item->Win().triggerTime == answer.wins.front()->triggerTime &&
        item->Win().themeID == answer.wins.front()->themeID)
      from = item->node;
  if (from) Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = from, .coins = total}, *node);
  After(*this, kFlight, [this] { Build(); });
}
