#include "api/activities.h"
#include "api/panels/sales.h"
#include "api/plat_net.h"
#include "api/sound.h"
#include "engine/tween.h"
#include "features/promotions/promotion_events.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;

namespace {

constexpr CLevel kWheel = CLevel::Clevel_wheel;
// IDs of the sectors' prizes, clockwise from the top.
constexpr int kSectors[] = {10, 11, 12, 3007, 3013, 4001, 3008, 21, 22, 13};

int Spins() {
  const auto info = GameApp::Interface().GetSystem<ICLevelSystem>()->CLevelInfo<UserDwData>(kWheel);
  return info ? *info->wheelFreq : 0;
}

}  // namespace

// The lucky wheel. Each purchase in the store brings a spin. The page can be closed once all spins have been used.
class UIClevel_wheel : public PopBackView {
  static constexpr auto kRewardTitle = "LUCKY WHEEL";
  Element<Node> neiquan{*this, "neiquan"}, lizi{*this, "lizi"}, lay_help{*this, "lay_help"}, Ends{*this, "Ends"},
      ti{*this, "ti"};
  Element<Text> timeTxt{*this, "timeTxt"}, count{*this, "btn_spin/Count/Text"};
  Element<Node> Count{*this, "btn_spin/Count"};
  Element<Button> btn_spin{*this, "btn_spin"}, btn{*this, "btn"}, btn_help{*this, "btn_help"},
      btn_closeHelp{*this, "btn_closeHelp"}, btn_close{*this, "btn_close"};

  bool isSpinning_ = false;  // true from the press on SPIN until the prize has been shown
  bool hasSpun_ = false;
  msg::Sub<RewardInfo> unseen_;  // the last spin's prize, until the player has seen it
  ButtonRequest spin_{*this, COLLECT_ACTIVE_REWARD, {&btn_spin}};

 public:
  UIClevel_wheel() { NeedOpenAnim = NeedCloseAnim = true; }

 private:
  void OnInit() override {
    ShowSpins();
    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    ShowWaysOut(Spins() < 1);
    auto* const clock = timeTxt->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = activities->CLevelEndTime(kWheel);
    clock->callback = [this] { Ends->SetActive(false); };
    clock->UpdateDay();
  }
  void ShowWaysOut(bool shown) {
    btn->Show(shown);
    btn_close->Show(shown);
    ti->SetActive(shown);
    Ends->SetActive(shown && GetSystem<ICLevelSystem>()->IsActiveOpen(kWheel));
  }
  void ShowSpins() {
    Count->SetActive(Spins() > 0);
    count->SetText(std::to_string(Spins()));
  }

  void OnListenButton() override {
    btn_help->Click([this] { lay_help->SetActive(true); });
    btn_closeHelp->Click([this] { lay_help->SetActive(false); });
    btn->Click([this] { OpenShop(); });
    btn_spin->Click([this] { Spin(); });
    btn_close->Click([this] {
      if (!isSpinning_) ClickCloseButton();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OpenShop() {
    if (!isSpinning_) NavigateTo([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); });
  }

  void OnListenEvent() override {
    spin_.lost = [this] {
      AllowNextSpin();
      ShowWaysOut(true);
    };
    Listen<CLevelUserInfo>([this](const CLevelUserInfo&) { ShowSpins(); });
    Listen<CLevelAwardEnd>([this](const CLevelAwardEnd&) {
      if (IsAside()) return;
      UnseenRewards::MarkSeen(kRewardTitle, std::exchange(unseen_, nullptr));
      if (hasSpun_ && Spins() < 1) CloseSelf();
    });
    Listen<CLevelAward2OpenOther>([this](const CLevelAward2OpenOther& event) {
      if (event.award->type != int(kWheel) || IsAside()) return;
      spin_.End();
      isSpinning_ = hasSpun_ = true;
      btn_spin->SetInteractable(false);
      StartRoutine(Turn(event.award, event.call));
    });
  }

  void Spin() {
    if (isSpinning_) return;
    if (Spins() < 1) return OpenShop();
    isSpinning_ = spin_.Begin();
    GetNet<IPlatNet>()->ReqCLevelAward(int(kWheel), -1, 0);
  }
  void AllowNextSpin() {
    isSpinning_ = false;
    btn_spin->SetInteractable(true);
    ShowSpins();
  }

  Task<> Turn(msg::Sub<Rsp_CollectActiveAward> award, UICloseBack show) {
    constexpr float kTurnAngle = 15 * 360, kTurnTime = 6;
    // Seconds for which the wheel stays visible after the last spin, before the prize closes this page.
    constexpr double kLastPause = 1.5;
    UnseenRewards::Keep(kRewardTitle, unseen_ = award->rewards);
    const auto prize = msg::Parse<DreamWheelCollectReward>(*award->data);
    const auto* const sector = std::ranges::find(kSectors, prize ? *prize->stuffID : 0);
    const auto place = sector == std::end(kSectors) ? 0 : int(sector - kSectors);
    constexpr float kSector = 360.F / float(std::size(kSectors));
    neiquan->rotation = {};
    lizi->SetActive(false);
    GetSystem<ISoundSystem>()->PlaySound("clevel_wheel_dream");
    co_await RotateTo(*neiquan, {0, 0, kSector * float(place) - kTurnAngle}, kTurnTime)
        ->SetEase(Ease::OutCubic)
        ->Finished();
    GetSystem<ISoundSystem>()->StopSound("clevel_wheel_dream");
    GetSystem<ISoundSystem>()->PlaySound("clevel_wheel_stop");
    lizi->SetActive(true);
    if (Spins() < 1) co_await Seconds(kLastPause);
    show();
    AllowNextSpin();
  }
};
template const PanelClass& PanelOf<UIClevel_wheel>();
