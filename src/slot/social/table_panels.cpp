#include "slot/social/table_panels.h"

#include "api/account.h"
#include "api/constants.h"
#include "api/panels/game.h"
#include "api/tips.h"
#include "api/util.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/net/slot_game_net.h"
#include "slot/social/social_system.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/views/pop_motion.h"
#include "slot/views/slot_collect_score.h"
#include "ui/coins/coins.h"
#include "ui/panels/abstract_view.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/ui_collect_coin.h"

namespace {

constexpr int kClosingState = 11;

struct TableResultData : UIPanelData {
  msg::Sub<Slot2::TCbResult> result;
  bool mayWatch = false;
  std::shared_ptr<Promised<bool>> closed;
};

// Base class of the ranking, and of the panel with the player's win.
class TablePanel : public AbstractView {
 protected:
  Element<Animator> root{*this, "root"};

  TablePanel() { BShowMask = true; }
  void BeforeInit() override {
    AbstractView::BeforeInit();
    GivePopMotion(*root, kClosingState);
    GetSystem<IUtilSystem>()->ChangeToUnscaled(*node);
  }
  void Close(bool answer) {
    constexpr float kCloseTime = 0.4F;
    if (std::exchange(BClosing, true)) return;
    root->SetInteger("IntState", kClosingState);
    canvasGroup->listens = canvasGroup->blocksRays = false;
    CloseUIMask();
    After(kCloseTime, [this, answer] {
      const auto closed = Data<TableResultData>()->closed;
      CloseSelf();
      closed->Set(answer);
    });
  }
  void ShowHead(const Slot2::TCbUser& user, Image* head) { ShowTableUser(user, head); }
  bool IsSelf(const Slot2::TCbUser& user) const { return user.userID == GetModel<IAccountModel>()->UserID(); }
};

class UISocialFinalRank : public TablePanel {
  Elements<Node> places{*this, "Place{}", 3};
  Element<Node> rows{*this, "Rows"};
  Prototype<Node> pbUserItem{*this, "pbUserItem"};
  Element<Button> ok{*this, "ButtonCollect"};

  void OnListenButton() override {
    ok->Click([this] { Close(true); });
  }
  void OnOpen() override {
    constexpr float kTopFirst = 1.2F;
    SlotSound::Instance().StopAllLoopMusic();
    SlotSound::Instance().PlaySound("social_ranking_in");
    root->SetInteger("IntState", 1);
    auto users = Data<TableResultData>()->result->usersWin;
    std::ranges::stable_sort(users, std::greater(),
                             [](const auto& user) { return std::pair(*user->mult, *user->win); });
    for (int i = 0; i < places.Count(); ++i) {
      places[i]->SetActive(std::size_t(i) < users.size());
      if (std::size_t(i) < users.size()) Fill(*places[i], *users[std::size_t(i)], i);
    }
    After(kTopFirst, [this, users] {
      for (int i = places.Count(); i < int(users.size()); ++i) {
        Node* const row = pbUserItem.Make(rows.Get());
        Fill(*row, *users[std::size_t(i)], i);
        PunchScale(*row, {0.05F, 0.1F, 0}, 0.3F, 1);
      }
    });
  }
  void Fill(const Node& place, const Slot2::TCbUser& user, int number) {
    const int digits = number < places.Count() ? 9 : 12;
    const auto write = [&](const char* name, const std::string& text) {
      if (Node* const found = place.FindDeep(name)) found->Get<Text>()->SetText(text);
    };
    write("rank", std::to_string(number + 1));
    write("score", Coins::TransGoldValue(user.win, digits));
    write("mult", "X" + std::to_string(*user.mult));
    GetSystem<IUtilSystem>()->SetName(*place.FindDeep("name")->Get<Text>(), IsSelf(user) ? "YOU" : *user.nickName);
    if (Node* const mark = place.FindDeep("ImgYou")) mark->SetActive(IsSelf(user));
    ShowHead(user, place.FindDeep("head")->Get<Image>());
  }
};

class UISocialReplay : public TablePanel {
  Element<Button> ButtonCollect{*this, "ButtonCollect"}, ButtonReplay{*this, "ButtonReplay"};
  Element<Text> TextTotalWin{*this, "TextTotalWin"};
  Element<Image> userHead{*this, "UserHead"};
  std::int64_t win_ = 0;
  bool isAsked_ = false, isPaid_ = false;
  Ref<Node> sign_;  // shown while the reply takes long

  void OnListenButton() override {
    ButtonCollect->Click([this] { Collect(); });
    ButtonReplay->Click([this] {
      if (!isAsked_) Close(true);
    });
  }
  void OnListenEvent() override {
    Listen<CollectSocialWinEvent>([this](const CollectSocialWinEvent& event) { Paid(event.totalWin); });
    Listen<NotifyThemeErrorEvent>([this](const NotifyThemeErrorEvent&) { Close(false); });
  }
  void OnOpen() override {
    SlotSound::Instance().StopAllLoopMusic();
    root->SetInteger("IntState", 1);
    const auto data = Data<TableResultData>();
    win_ = SocialSystem::Current().GetSocailTotalWin(*data->result);
    node->GetOrAdd<SlotCollectScore>()->ShowCoinCollect(
        {.parent = node, .textTotalWin = TextTotalWin.Get(), .totalWin = win_});
    const auto user = GetModel<IAccountModel>();
    ShowTableUser(Slot2::TCbUser{.picUrl = user->PicUrl(), .picUrl2 = user->PicUrl2()}, userHead.Get());
    if (win_ == 0) {
      node->FindDeep("Caption")->Get<Text>()->SetText("NO LUCK THIS TIME");
      ButtonCollect->node->FindDeep("Text")->Get<Text>()->SetText("OK");
    }
    ButtonReplay->Show(data->mayWatch);
    if (!data->mayWatch) ButtonCollect->node->anchoredPosition.x = 0;
  }
  // Requests the payment. Without a reply in 10 seconds, the button can be pressed again.
  void Collect() {
    constexpr float kAnswerTime = 10;
    constexpr int kInMachine = 1, kInTheGame = 2;
    if (std::exchange(isAsked_, true) || BClosing) return;
    ButtonCollect->SetInteractable(false);
    ButtonReplay->SetInteractable(false);  // stays off: during a replay, the payment would arrive unseen
    sign_ = WaitSign(*node);
    node->Get<SlotCollectScore>()->QuickStop([this] {
      SlotGameNet::Instance->ReqCbCollectCoin(Data<TableResultData>()->result->triggerTime,
                                              Define::C_Common::IsEnterSocial ? kInTheGame : kInMachine);
    });
    After(kAnswerTime, [this] {
      if (isPaid_) return;
      isAsked_ = false;
      ButtonCollect->SetInteractable(true);
      sign_->Destroy();
    });
  }
  void Paid(std::int64_t coins) {
    if (BClosing || isPaid_) return;
    isAsked_ = isPaid_ = true;
    if (sign_) sign_->Destroy();
    GetModel<ISocialModel>()->CBPlay.clear();
    GetModel<ISocialModel>()->CBPlay_Replay.clear();
    if (coins <= 0) return Close(false);
    const CollectObjParams flight{
        .btn = ButtonCollect.Get(), .parent = node, .startTrans = ButtonCollect->node, .coins = coins};
    Coins::ShowCoinFlyAnimation(flight, *node, [this] { Close(false); });
  }
};

template <class Panel>
Task<bool> Shown(std::string name, msg::Sub<Slot2::TCbResult> result, bool mayWatch) {
  TableResultData data;
  data.result = std::move(result);
  data.mayWatch = mayWatch;
  data.closed = std::make_shared<Promised<bool>>(*SlotGameNet::Instance);
  const auto closed = data.closed;
  UIKit::OpenPanel<Panel>(UILevel::SocialUI, std::move(data), {}, std::move(name));
  co_return co_await *closed;
}

}  // namespace

void AskToLeaveReplay(std::function<void()> leave) {
  UITipData tip;
  tip.context = "Do you want to exit the replay?";
  tip.sureTip = "STAY", tip.cancelTip = "EXIT";
  tip.cancleClose = std::move(leave);
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UITip, std::move(tip));
}
Task<> ShowTableRanks(std::string panel, msg::Sub<Slot2::TCbResult> result) {
  co_await Shown<UISocialFinalRank>(std::move(panel), std::move(result), false);
}
Task<> ShowTableWin(std::string panel, msg::Sub<Slot2::TCbResult> result) {
  co_await Shown<UISocialReplay>(std::move(panel), std::move(result), false);
}
Task<bool> ShowMissedWin(std::string panel, msg::Sub<Slot2::TCbResult> result) {
  return Shown<UISocialReplay>(std::move(panel), std::move(result), true);
}
