#include "api/lobby.h"
#include "api/mail.h"
#include "api/scene.h"
#include "api/tables_model.h"
#include "api/util.h"
#include "engine/frame.h"
#include "features/mail/messages.h"
#include "features/mail/tabs.h"
#include "protocol/PlatData/clubs.msg.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;

namespace {

// A win in a game that all players of a machine play together. The inbox shows the machine's sign for it.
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
    ShowState();
    if (!IsFinished()) Every(*this, 1, [this] { ShowState(); });
  }
  const TriggerWin& Win() const { return *win_; }

 private:
  void ShowState() {
    nProgress->SetActive(!IsFinished());
    lState->SetText(IsFinished() ? "Your win is ready!" : "Your table is still playing.");
  }
  bool IsFinished() const { return GetSystem<ILobbySystem>()->CheckIsSocialFinish(win_->triggerTime); }

  Element<Image> bg{*this, "bg"};
  Element<Text> lState{*this, "lState"};
  Element<Node> nProgress{*this, "nProgress"};
  Element<Button> BtnEntry{*this, "BtnEntry"};
  msg::Sub<TriggerWin> win_;
};

constexpr int kFromInbox = 1;

}  // namespace

void SocialWins::OnListenButton() {
  collectAllSocial->Click([this] {
    if (collecting_.Begin()) ReqCollectSocialWin(-1, 0, kFromInbox);
  });
  tipSociallBtn->Click([this] { tipSocialDialog->SetActive(!tipSocialDialog->ActiveSelf()); });
  BtnView->Click([this] {
    constexpr double kPause = 0.5;
    DelayManager::WaitTime(
        kPause, [lobby = GetSystem<ILobbySystem>(), machine = *chosen_->themeID] { lobby->JumpToTheme(machine); });
    closeInbox();
  });
  BtnCollect->Click([this] {
    tipSocialFinish->SetActive(false);
    if (collecting_.Begin()) ReqCollectSocialWin(chosen_->themeID, chosen_->triggerTime, kFromInbox);
  });
}

void SocialWins::OnListenEvent() {
  Listen<RspCollectSocialWinEvent>([this](const RspCollectSocialWinEvent& event) { Collected(*event.msg); });
  Every(*this, 1, [this] {  // each second, as a game may end while the inbox is open
    ShowCollectAll();
    if (tipSocialProgress->ActiveSelf() && GetSystem<ILobbySystem>()->CheckIsSocialFinish(chosen_->triggerTime))
      HideTips();
  });
}

void SocialWins::Build() {
  HideTips();  // hides the tips, because the rows beside them are replaced now
  for (Node* const item : std::vector(ContentSocial->Children().begin(), ContentSocial->Children().end()))
    item->Destroy();
  for (const auto& win : GetModel<ITablesModel>()->TriggerWinsList())
    if (const auto item = mResLoader->Instantiate<UIEmailItemSocial>("UIEmailItemSocial", ContentSocial.Get()))
      item->Show(win, *this);
  Empty->SetActive(GetModel<ITablesModel>()->TriggerWinsList().empty());
  ShowCollectAll();
}

void SocialWins::ShowCollectAll() {
  const bool canCollect = std::ranges::any_of(GetModel<ITablesModel>()->TriggerWinsList(), [this](const auto& win) {
    return GetSystem<ILobbySystem>()->CheckIsSocialFinish(win->triggerTime);
  });
  collectAllSocial->Show(canCollect);
  collectAllSocialGrey->SetActive(!canCollect);
}

void SocialWins::HideTips() {
  for (const auto& tip : {&tipSocialFinish, &tipSocialProgress, &tipSocialDialog}) (*tip)->SetActive(false);
}

// Opens a tip beside the machine's sign. A second press closes it.
void SocialWins::ShowTip(bool finished, const msg::Sub<TriggerWin>& win, const Node& row) {
  constexpr Vec2 kTipOffset{105, 0};
  const auto& tip = finished ? tipSocialFinish : tipSocialProgress;
  const bool isOpen = tip->ActiveSelf() && chosen_->triggerTime == win->triggerTime;
  chosen_ = win;
  HideTips();
  tip->SetActive(!isOpen);
  tip->SetLocalPosition({tip->Parent()->FromWorld(Vec2(row.Position())) + kTipOffset, 0});
  BtnView->SetInteractable(!GetSystem<ISceneSystem>()->IsInGame());
}

void SocialWins::Collected(const Rsp_CollectSocialWin& answer) {
  constexpr double kFlightTime = 0.8;
  collecting_.End();
  HideTips();
  std::int64_t total = 0;
  for (const auto& win : answer.wins) total += *win->win;
  Ref<Node> from = answer.wins.size() > 1 ? collectAllSocial->node : nullptr;
  for (auto* const item : ContentSocial->GetAllBelow<UIEmailItemSocial>())
    if (answer.wins.size() == 1 && item->Win().triggerTime == answer.wins.front()->triggerTime &&
        item->Win().themeID == answer.wins.front()->themeID)
      from = item->node;
  if (from) Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = from, .coins = total}, *node);
  After(*this, kFlightTime, [this] { Build(); });
}
