#include "api/activities.h"
#include "api/connection.h"
#include "api/plat_net.h"
#include "features/promotions/lotty_node.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/more_below.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;

// The result of the draw: the player's tickets, the best ticket first, and their wins.
class UILottyCollect : public PopBackView {
  static constexpr CLevel kKind = CLevel::Lottery;
  Elements<Text> awardTxt{*this, "drawn{}", LottyNode::kNumbers};
  Element<Text> timeBack{*this, "timeBack"}, M2{*this, "M2"}, M3{*this, "M3"}, TotalWin{*this, "TotalWin"};
  Element<Node> Fin{*this, "Fin"}, Tickets{*this, "Tickets"};
  Element<Button> Collect{*this, "Collect"}, CloseBtn{*this, "CloseBtn"};
  Element<Node> TicketList{*this, "TicketList"}, arr{*this, "arr"};
  Prototype<LottyNode> lottyNode{*this, "lottyNode"};
  ButtonRequest reward_{*this, COLLECT_ACTIVE_REWARD, {&Collect}};
  bool hasWon_ = false;

 public:
  UILottyCollect() { NeedOpenAnim = NeedCloseAnim = true; }

 private:
  static msg::Sub<UserLLotteryData> UserData() {
    const auto userData = GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelInfo<UserLLotteryData>(kKind);
    return userData ? userData : msg::Sub<UserLLotteryData>(UserLLotteryData());
  }

  void OnInit() override {
    constexpr int kDigits = 9;
    auto* const clock = timeBack->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = GetSystem<ICLevelSystem>()->CLevelEndTime(kKind);
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
    TicketList->GetOrAdd<MoreBelow>()->arrow = arr.Get();

    const auto userData = UserData();
    const auto& drawn = userData->drawnNumbers;
    for (int i = 0; i < awardTxt.Count(); ++i)
      awardTxt[i]->SetText(i < int(drawn.size()) ? std::to_string(drawn[i]) : "?");
    const auto matches = [&drawn](const msg::Sub<LLotteryData>& ticket) {
      return std::ranges::count_if(ticket->ticket, [&](int number) { return std::ranges::count(drawn, number) > 0; });
    };
    std::vector<msg::Sub<LLotteryData>> tickets(userData->ticketData.begin(), userData->ticketData.end());
    std::ranges::stable_sort(tickets, std::greater(), matches);
    std::int64_t total = 0;
    for (const auto& ticket : tickets) {
      total += ticket->ticketWin;
      LottyNode* const row = lottyNode.Make(Tickets.Get());
      row->SetNum({ticket->ticket.begin(), ticket->ticket.end()});
      for (int i = 0; i < std::min(LottyNode::kNumbers, int(ticket->ticket.size())); ++i)
        if (std::ranges::count(drawn, ticket->ticket[i]) > 0) row->Mark(i);
    }
    M2->SetText(std::to_string(std::ranges::count(tickets, 2, matches)));
    M3->SetText(std::to_string(std::ranges::count(tickets, 3, matches)));
    TotalWin->SetText(Coins::TransGoldValue(total, kDigits));
    hasWon_ = total > 0;
    ShowState();
  }
  void ShowState() {
    constexpr int kCollected = 3;
    const bool isCollected = UserData()->progress == kCollected;
    Fin->SetActive(isCollected);
    Collect->Show(hasWon_ && !isCollected);
  }

  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    Collect->Click([this] {
      if (reward_.Begin()) GetNet<IPlatNet>()->ReqCLevelAward(int(kKind), -1, 0);
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { ShowState(); });
    Listen<CLevelAwardEnd>([this](const CLevelAwardEnd&) {
      reward_.End();
      ShowState();
    });
  }
};
template const PanelClass& PanelOf<UILottyCollect>();
