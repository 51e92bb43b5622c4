#include "api/connection.h"
#include "api/notify.h"
#include "api/plat_net.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/ui/markup.h"
#include "features/stamps/messages.h"
#include "features/stamps/stamp_events.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/board/three_reels.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/button_request.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;

// A small slot machine in the stamp album, on which every spin wins. After SPIN ALL, the player gets the prizes without
// pressing COLLECT.
class UIStampSlots : public SystemView {
  static constexpr int kSymbols = 5;
  static constexpr auto kSymbol = "Symbol_Stamp_100";  // first part of the symbols' names; the symbol's number follows
  static constexpr auto kRewardTitle = "SHINY SPINS";
  Element<Node> Slot{*this, "Slot"}, kuang{*this, "kuang"}, IconCoin{*this, "IconCoin"},
      IconDiamond{*this, "IconDiamond"};
  Element<Button> SpinButton{*this, "SpinButton"}, SpinAllBtn{*this, "SpinAllBtn"},
      CollectButton{*this, "CollectButton"}, CloseBtn{*this, "CloseBtn"};
  Element<Text> RemainTimes{*this, "RemainTimes"}, TipsTxt{*this, "TipsTxt"};
  Ref<SlotGame> board_;
  msg::Sub<RewardInfo> unseen_;  // reward that is in the balance, but not shown yet
  // isRolling_: the reels turn, and don't know yet where to stop; isTurning_: a spin's result is shown
  bool isBusy_ = false, isRolling_ = false, isTurning_ = false, isLeaving_ = false;
  ButtonRequest spin_{*this, SPIN_SHINY}, collect_{*this, COLLECT_SHINY_SPIN};

 public:
  UIStampSlots() { NeedStopSpin = true; }

 private:
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }

  void OnInit() override {
    kuang->SetActive(false);
    TipsTxt->SetText("EACH SPIN WINS!");
    Play("stamp_slot");
    // If the reply is lost, the player can press the buttons again. The prize isn't lost: the server has saved it.
    spin_.lost = collect_.lost = [this] {
      if (isTurning_) return;
      if (isRolling_) Land(0);
      Free();
    };
    ShowSpinsLeft();
    Refresh();
    MakeBoard();
  }
  void MakeBoard() { board_ = ThreeReels::Make(*Node::Create("Board", Slot.Get()), kSymbol, kSymbols, mResLoader); }

  void ShowSpinsLeft() {
    const UserStampInfo& info = StampModel::Instance().UserStampInfo();
    RemainTimes->SetText(Tagged(FormatText("<color=red>{0}</color> SPIN LEFT", *info.shinyCollect)));
  }
  void Refresh() {
    const UserStampInfo& info = StampModel::Instance().UserStampInfo();
    const bool canSpin = !isBusy_ && info.shinyCollect > 0;
    SpinButton->SetInteractable(canSpin);
    SpinAllBtn->SetInteractable(canSpin);
    CollectButton->SetInteractable(!isBusy_ && info.shinyRewardSt > 0);
    CloseBtn->SetInteractable(!isTurning_);
  }
  void Wait(ButtonRequest& answer) {
    isBusy_ = true;
    Refresh();
    answer.Begin();
  }
  void Free() {
    isBusy_ = false;
    if (isLeaving_) return CloseSelf();
    Refresh();
  }

  void OnListenButton() override {
    SpinButton->Click([this] { Spin(0); });
    SpinAllBtn->Click([this] { Spin(1); });
    CollectButton->Click([this] { Collect(); });
    CloseBtn->Click([this] {
      if (isTurning_ || isLeaving_) return;
      if (isBusy_ || StampModel::Instance().UserStampInfo().shinyRewardSt < 1) return CloseSelf();
      isLeaving_ = true;
      Collect();
    });
  }
  void Spin(int all) {
    // The page may have been closed and opened again before the last spin's reply.
    if (isBusy_ || !board_ || GetNet<IPlatNet>()->IsAwaited(SPIN_SHINY)) return;
    Play("stamp_slot_spin");
    if (!board_->InSpin) Roll();
    StampModel::Instance().SpinsBefore = StampModel::Instance().UserStampInfo().shinyCollect;
    StampModel::Instance().SpinsAtOnce = all * StampModel::Instance().SpinsBefore;
    kuang->SetActive(false);
    ShowIcon(kNoPrize);
    TipsTxt->SetText("GOOD LUCK!");
    Wait(spin_);
    ReqShinySpin(all);
  }
  void Roll() {
    isRolling_ = true;
    Play("stamp_slot_turn");
    ThreeReels::Start(*board_);
  }
  void Land(int prize) {  // 0: no prize, and random symbols
    isRolling_ = false;
    ThreeReels::Stop(*board_, {.items = {prize, prize, prize}, .highest = kSymbols - 1});
  }
  void Collect() {
    Play("stamp_slot_spin");
    Wait(collect_);
    ReqShinySpinCollect();
  }

  void OnListenEvent() override {
    Listen<RspShinySpinEvent>([this](const RspShinySpinEvent& event) {
      spin_.End();
      isBusy_ = true;
      if (StampModel::Instance().SpinsAtOnce > 0 && event.msg->reward)
        // Saves the reward, in case the player leaves before the reels have stopped and the reward is shown.
        UnseenRewards::Keep(kRewardTitle, unseen_ = event.msg->reward);
      // If a reply is late, the player may press SPIN again. Two replies then arrive, but the reels turn only once.
      if (!std::exchange(isTurning_, true)) StartRoutine(Turn(event.msg));
    });
    Listen<RspCollectShinySpinEvent>([this](const RspCollectShinySpinEvent& event) {
      collect_.End();
      StampModel::Instance().UserStampInfo().shinyRewardSt = 0;
      unseen_ = event.msg->reward;
      ShowReward();
    });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { CloseSelf(); });
  }

  Task<> Turn(msg::Sub<Rsp_SpinShiny> answer) {
    constexpr double kPause = 0.2, kReadTime = 1;
    const int prize = std::clamp(*answer->type, 0, kSymbols);
    Refresh();
    if (!isRolling_) {  // the reels are still stopping, or have stopped, because the last reply was lost
      co_await Until([this] { return !board_->InSpin; });
      Roll();
    }
    Land(prize);
    co_await Until([this] { return !board_->InSpin; });
    co_await Seconds(kPause);
    kuang->SetActive(prize > 0);
    GetSystem<ISoundSystem>()->StopSound("stamp_slot_turn");
    Play("stamp_slot_reward");
    co_await Seconds(kPause);
    ShowPrize(prize, answer->reward);
    PunchScale(*TipsTxt->node, {0.2F, 0.2F, 0}, 0.4F);
    co_await Seconds(kReadTime);
    if (prize > 0) co_await FlyToCollect(prize);
    ShowSpinsLeft();
    co_await Seconds(kPause);
    isTurning_ = false;
    unseen_ ? ShowReward() : Free();
  }
  Task<> FlyToCollect(int prize) {
    constexpr float kFlightTime = 0.8F, kEndScale = 0.5F;
    const Ref<Node> flying = mResLoader->Instantiate(kSymbol + std::to_string(prize), node);
    if (!flying) co_return;
    flying->SetPosition(Slot->WorldRect().Center());
    Play("stamp_slot_fly");
    ScaleTo(*flying, kEndScale, kFlightTime);
    co_await MoveTo(*flying, CollectButton->node->WorldRect().Center(), kFlightTime)->Finished();
    flying->Destroy();
    Play("stamp_slot_hit");
  }
  enum AwardType { kNoPrize, kCoins, kDiamonds };  // numbers of the prizes; 3 and 4 are packs of stamps, 5 is the bonus
  void ShowIcon(int prize) {
    IconCoin->SetActive(prize == kCoins);
    IconDiamond->SetActive(prize == kDiamonds);
  }
  // Shows the name of the prize. Coins and diamonds are shown as a number that counts up.
  void ShowPrize(int prize, const msg::Sub<RewardInfo>& reward) {
    constexpr const char* kTexts[] = {"", "", "", "A COMMON STAMP PACK", "A ROYAL STAMP PACK", "SUPER SHINY BONUS"};
    constexpr int kDigits = 12;
    if (!reward || prize > kDiamonds) return void(TipsTxt->SetText(kTexts[prize]));
    ShowIcon(prize);
    if (prize == kCoins)
      Coins::ShowCoinAnimation(*TipsTxt, 0, *reward->coin, {}, EGoldShowType::Default, kDigits);
    else
      Coins::ShowCoinAnimation(*TipsTxt, 0, *reward->gold, {}, EGoldShowType::NotScale, kDigits);
  }

  void ShowReward() {
    const auto reward = std::exchange(unseen_, nullptr);
    if (!reward) return Free();
    GetSystem<INotifySystem>()->GetAwardByReward(reward, [self = Ref(this), reward] {
      UnseenRewards::MarkSeen(kRewardTitle, reward);
      if (!self) return;
      self->ShowSpinsLeft();
      self->Free();
    });
  }
  void OnClose() override {
    if (const auto reward = std::exchange(unseen_, nullptr))
      GetSystem<INotifySystem>()->GetAwardByReward(reward, [reward] { UnseenRewards::MarkSeen(kRewardTitle, reward); });
  }
};
template const PanelClass& PanelOf<UIStampSlots>();
