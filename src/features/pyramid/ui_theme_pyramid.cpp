// The pyramid in a machine: how far the next level is. What he reaches is collected by itself, and flies out.

#include "api/kinds.h"
#include "api/level.h"
#include "api/machines.h"
#include "api/mission.h"
#include "api/panel_ids.h"
#include "api/plat.h"
#include "api/rank.h"
#include "api/report.h"
#include "api/shop.h"
#include "api/slot.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/templates.h"
#include "features/pyramid/pyramid_pass.h"
#include "slot/events.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;

class UIThemePyramid : public AbstractMonoController {
  static constexpr int kAtOnce = 5;
  Element<Button> BtnEntry{*this, "BtnEntry"};
  Element<Image> spPro{*this, "spPro"};
  Element<Text> StarValue{*this, "StarValue"}, lMul{*this, "lMul"}, TimeText{*this, "TimeText"};
  Element<Node> award{*this, "UIThemePyramidAward"};
  Elements<GoodsCell> goods_{*this, "Good{}", kAtOnce};

  bool bRecvPointNotify_ = false;
  std::vector<PyramidPass::Goods> rewards_;  // that were asked for and are to be shown
  bool isShowing_ = false, isOver_ = false;

  void OnInit() override {
    AbstractMonoController::OnInit();
    award->SetActive(false);
    TimeText->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::Pyramid),
        [this](const std::string& text, std::chrono::seconds) { TimeText->SetText(text); },
        [this] {
          isOver_ = true;
          if (!isShowing_) Leave();
        });
    UpdateUI(false);
  }
  void Leave() { GetArchitecture().SendEvent(NotifyTopLabbelEvent{.bActive = false, .label = EnumUserLabel::Pyramid}); }
  void OnListenButton() override {
    BtnEntry->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ThemePyramid);
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIPyramidMain);
    });
  }
  void OnListenEvent() override {
    Listen<BetChangeEvent>([this](const BetChangeEvent&) { UpdateMul(); });
    Listen<RspPyramidAddPointEvent>([this](const RspPyramidAddPointEvent&) { bRecvPointNotify_ = true; });
    // Pop-ups after a spin come first.
    Listen<PopUIFinishEvent>([this](const PopUIFinishEvent& event) {
      if (event.popScene == PopScene::SpinFinish && std::exchange(bRecvPointNotify_, false)) ShowPoints();
    });
    Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent& event) {
      if (event.msg->type == int(CPassInfo::Pyramid) && !rewards_.empty() && !isShowing_) ShowRewards();
    });
  }

  void UpdateMul() {
    const PyramidPass pass = PyramidPass::Now();
    const bool counts = pass && GetSystem<IBetSystem>()->GetCurBet() >= pass.cfg->betShow;
    lMul->SetText("x" + TextOf(counts ? PyramidPass::Times() : 1.0));
  }
  void UpdateUI(bool isSeen) {
    constexpr float kFills = 0.2F;
    const PyramidPass pass = PyramidPass::Now();
    if (!pass) return;
    StarValue->SetText(pass.Text());
    isSeen ? void(FillTo(*spPro, pass.Part(), kFills)) : spPro->SetFill(pass.Part());
    UpdateMul();
  }

  void ShowPoints() {
    constexpr float kEach = 1.1F, kPoints = 2;
    const PyramidPass pass = PyramidPass::Now();
    if (!pass) return;
    const auto waiting = pass.Waiting();
    GetArchitecture().SendEvent(NotifyTopTurnEvent{.playTime = kEach * float(waiting.size()) + kPoints,
                                                   .label = EnumUserLabel::Pyramid,
                                                   .bForce = !waiting.empty()});
    GetSystem<ISoundSystem>()->PlaySound("pyramid_hit");
    PunchScale(*StarValue->node, {0.3F, 0.3F, 0}, 0.4F);
    UpdateUI(true);
    if (waiting.empty() || isShowing_) return;
    rewards_ = waiting;
    GetNet<IPlatNet>()->RsqCollectPass(-1, pass.player->plusFlag, int(CPassInfo::Pyramid));
  }

  // Five at a time.
  void ShowRewards() {
    constexpr float kComes = 0.3F, kSeen = 1.8F;
    isShowing_ = !rewards_.empty();
    award->SetActive(isShowing_);
    if (!isShowing_) {
      UpdateUI(true);
      if (isOver_) Leave();
      return;
    }
    const auto now = std::min<std::ptrdiff_t>(kAtOnce, std::ssize(rewards_));
    GoodsCell::Fill(goods_, {rewards_.begin(), rewards_.begin() + now});
    rewards_.erase(rewards_.begin(), rewards_.begin() + now);
    GetSystem<ISoundSystem>()->PlaySound("pyramid_fly");
    award->scale = {};
    Sequence(*this)
        ->Append(ScaleTo(*award, 1, kComes)->SetEase(Ease::OutBack))
        ->AppendInterval(kSeen)
        ->Append(ScaleTo(*award, 0, kComes))
        ->OnComplete([this] { ShowRewards(); });
  }
};

void AddPyramidLabel() { Templates::Add<UIThemePyramid>("UIThemePyramid"); }
