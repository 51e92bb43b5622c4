#include "api/activities.h"
#include "api/lobby.h"
#include "api/panels/sales.h"
#include "api/plat_net.h"
#include "api/remote_config.h"
#include "base/texts.h"
#include "engine/random.h"
#include "engine/ui/markup.h"
#include "features/promotions/lotty_node.h"
#include "features/promotions/panel_ids.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/more_below.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr CLevel kKind = CLevel::Lottery;
constexpr int kMaxNumber = 12, kPicks = LottyNode::kNumbers;
using Numbers = std::vector<std::int32_t>;

std::string TextOfBet(std::int64_t bet) {
  constexpr int kDigits = 3;
  return Coins::TransGoldByType(std::to_string(bet), EGoldShowType::DefaultUP, kDigits);
}
std::string Progress(int done, int needed, const char* unit) {
  return FormatText("<color=#fffc00>{0}</color> / {1}{2}", done, needed, unit);
}

Numbers AnyTicket() {
  Numbers all;
  for (int number = 1; number <= kMaxNumber; ++number) all.push_back(number);
  all = Random::ShuffleList(all);
  all.resize(kPicks);
  return all;
}

}  // namespace

// The lottery. Players win tickets with spins and purchases, and pick three numbers for each ticket.
class UILotty : public PopBackView {
  Elements<Node> label{*this, "label{}", 2};  // two pages: the player's tickets, and the choice of numbers
  Element<Text> timeBack{*this, "timeBack"}, ConfidenceSpin{*this, "ConfidenceSpin"},
      ConfidenceBet{*this, "ConfidenceBet"}, ConfidenceDo{*this, "ConfidenceDo"}, Lotties{*this, "Lotties"},
      LotteriesLeft{*this, "LotteriesLeft"}, Mat2{*this, "Mat2"}, Mat3{*this, "Mat3"};
  Element<Button> InfoBtn{*this, "InfoBtn"}, GoSelect{*this, "GoSelect"}, CloseBtn{*this, "CloseBtn"};
  Element<Button> Any{*this, "Random"}, AnyForAll{*this, "RandomAll"}, Same{*this, "Same"}, SameAll{*this, "SameAll"};
  Elements<Button> numberSelectBtn{*this, "number{}", kMaxNumber, 1};
  Elements<Node> picked{*this, "picked{}", kMaxNumber, 1};
  Element<Node> Tickets{*this, "Tickets"}, lNone{*this, "lNone"};
  Element<Node> TicketList{*this, "TicketList"}, arr{*this, "arr"};
  Prototype<LottyNode> lottyNode{*this, "lottyNode"};

  Numbers numSelects_;
  ButtonRequest sent_{*this, ACTIVE_OF_C_SEND};  // a request to play tickets; ends when its reply has been shown

 public:
  UILotty() { NeedOpenAnim = NeedCloseAnim = BNeedShowSound = true; }

 private:
  static msg::Sub<UserLLotteryData> UserData() {
    const auto userData = GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelInfo<UserLLotteryData>(kKind);
    return userData ? userData : msg::Sub<UserLLotteryData>(UserLLotteryData());
  }
  static msg::Sub<ActiveLLotteryCfg> Cfg() {
    const auto cfg = GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelCfg<ActiveLLotteryCfg>(kKind);
    return cfg ? cfg : msg::Sub<ActiveLLotteryCfg>(ActiveLLotteryCfg());
  }

  void OnInit() override {
    auto* const clock = timeBack->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = GetSystem<ICLevelSystem>()->CLevelEndTime(kKind);
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
    TicketList->GetOrAdd<MoreBelow>()->arrow = arr.Get();
    ShowOwnTickets();
  }

  void OnListenButton() override {
    CloseBtn->Click([this] {
      if (!label[1]->ActiveSelf()) return ClickCloseButton();
      sent_.End();
      ShowOwnTickets();
    });
    InfoBtn->Click([] { LayerManager::OpenPanel(LayerID::UILottyRule); });
    GoSelect->Click([this] { UseMainButton(); });
    for (int i = 0; i < kMaxNumber; ++i) numberSelectBtn[i]->Click([this, i] { Pick(i + 1); });
    Any->Click([this] { Send(AnyTicket(), 1); });
    Same->Click([this] { Send(LastTicket(), 1); });
    SameAll->Click([this] { Send(LastTicket(), TicketsToSend()); });
    AnyForAll->Click([this] {
      Numbers all;
      for (int ticket = 0; ticket < TicketsToSend(); ++ticket) {
        const Numbers one = AnyTicket();
        all.insert(all.end(), one.begin(), one.end());
      }
      Send(all, 1);
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    sent_.lost = [this] {
      if (label[1]->ActiveSelf()) ShowNumbers();
    };
    constexpr double kNoticeDelay = 1;  // seconds from a reply until the page shows the new tickets
    Listen<RspActiveSendEvent>([this](const RspActiveSendEvent&) {
      After(kNoticeDelay, [this] {
        // Keeps the numbers that the player is picking, as this event may be for another activity.
        const bool isPicking = !sent_.End() && !numSelects_.empty();
        if (!label[1]->ActiveSelf()) return ShowOwnTickets();
        if (!isPicking) ShowNumbers();
      });
    });
  }

  // --- The player's tickets ---
  void ShowOwnTickets() {
    label[0]->SetActive(true);
    label[1]->SetActive(false);
    const auto userData = UserData();
    const auto cfg = Cfg();
    ConfidenceSpin->SetText(Tagged(Progress(userData->spin, cfg->freeSpin, "")));
    ConfidenceBet->SetText("(with bet over " + TextOfBet(cfg->bet) + ")");
    ConfidenceDo->SetText(Tagged(Progress(userData->pur, cfg->pur, "$")));
    Lotties->SetText(std::to_string(*userData->ticketNum));
    for (const Ref<Node>& row : std::vector<Ref<Node>>(Tickets->Children().begin(), Tickets->Children().end()))
      if (row.Get() != lottyNode.Original()) row->Destroy();
    lNone->SetActive(userData->ticketData.empty());
    for (const auto& ticket : userData->ticketData)
      lottyNode.Make(Tickets.Get())->SetNum({ticket->ticket.begin(), ticket->ticket.end()});
    GoSelect->SetCaption(userData->ticketNum != 0         ? "PICK NUMBERS"
                         : userData->spin < cfg->freeSpin ? "GO SPIN"
                                                          : "GO GET IT");
  }
  void UseMainButton() {
    const auto userData = UserData();
    if (userData->ticketNum != 0) {
      label[0]->SetActive(false);
      label[1]->SetActive(true);
      return ShowNumbers();
    }
    if (userData->spin >= Cfg()->freeSpin) return NavigateTo([] { LayerManager::OpenPanel(LayerID::UILobbyShop); });
    NavigateTo(
        [lobby = GetSystem<ILobbySystem>()] {
          const auto machines = lobby->GetHallPlayModuleCfg().playResolveLst;
          if (machines && !machines->empty()) lobby->EnterToTheme(machines->front().playID);
        },
        false);
  }

  // --- Picking numbers ---
  void ShowNumbers() {
    constexpr int kDigits = 9;
    const auto userData = UserData();
    Choose({});
    Mat2->SetText(Coins::TransGoldValue(Cfg()->match2Reward, kDigits));
    Mat3->SetText(Coins::TransGoldValue(Cfg()->match3Reward, kDigits));
    LotteriesLeft->SetText(std::to_string(*userData->ticketNum));
    const bool hasTickets = userData->ticketNum != 0, hasLast = !userData->ticketData.empty();
    for (Element<Button>* const way : {&Any, &AnyForAll}) (*way)->SetInteractable(hasTickets);
    for (Element<Button>* const way : {&Same, &SameAll}) (*way)->SetInteractable(hasTickets && hasLast);
  }
  static Numbers LastTicket() {
    const auto userData = UserData();
    if (userData->ticketData.empty()) return {};
    const auto& last = userData->ticketData.back()->ticket;
    return {last.begin(), last.end()};
  }
  void Choose(Numbers numbers) {
    numSelects_ = std::move(numbers);
    for (int i = 0; i < kMaxNumber; ++i) picked[i]->SetActive(std::ranges::count(numSelects_, i + 1) > 0);
  }

  // Picks a number, or removes it. The third number sends the ticket.
  void Pick(int number) {
    if (sent_ || UserData()->ticketNum == 0) return;
    Numbers numbers = numSelects_;
    if (std::erase(numbers, number) == 0) numbers.push_back(number);
    Choose(numbers);
    if (int(numbers.size()) == kPicks) Send(numbers, 1);
  }
  // The number of tickets that can be sent at once.
  static int TicketsToSend() { return std::clamp(*UserData()->ticketNum, 0, 1000); }
  void Send(const Numbers& numbers, int times) {
    if (int(numbers.size()) < kPicks || !sent_.Begin()) return;
    Choose({numbers.end() - kPicks, numbers.end()});
    LuckyLotterySend tickets;
    for (int i = 0; i < times; ++i) tickets.number.insert(tickets.number.end(), numbers.begin(), numbers.end());
    GetNet<IPlatNet>()->ReqActiveSend(int(kKind), msg::Serialize(tickets));
  }
};
template const PanelClass& PanelOf<UILotty>();

class UILottyRule : public SystemView {
  Element<Text> spin{*this, "spin"}, pur{*this, "pur"};
  Element<Button> CloseBtn{*this, "CloseBtn"};

 public:
  UILottyRule() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const auto cfg = GetSystem<ICLevelSystem>()->CLevelCfg<ActiveLLotteryCfg>(kKind);
    if (!cfg) return;
    spin->SetText(Tagged(FormatText("Spin <color=#feff00>{0}</color> times with bet higher than\n{1} to win 1 lottery.",
                                    *cfg->freeSpin, TextOfBet(cfg->bet))));
    pur->SetText(
        Tagged(FormatText("Each <color=#feff00>${0}</color> purchase in store wins 1\nmore lottery.", *cfg->pur)));
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UILottyRule>();
