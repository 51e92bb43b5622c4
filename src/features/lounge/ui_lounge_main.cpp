#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby_panels.h"
#include "api/panels/features.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/report.h"
#include "api/seasonal.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "features/lounge/lounge_events.h"
#include "features/lounge/lounge_system.h"
#include "features/lounge/messages.h"
#include "features/lounge/panel_ids.h"
#include "protocol/PlatData/lounge.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kTown = 5;
constexpr const char* kBenefits[] = {
    "Bigger Coin Packages in STORE.", "Spin in High Roller\nBet more, Win more!",
    "50% bigger Bonuses, including UNLIMITED WHEEL, SUPER SLOT BONUS, HUGE BONUS, and BIG BONUS.",
    "Free STAMP PACK daily in your INBOX", "Faster Level-up"};

}  // namespace

// The lounge's page: the progress to the player's next pass, the time left of the current pass, and its benefits.
class UILoungeMain : public SystemView {
  Element<Button> btn_close{*this, "btn_close"}, btn_rule{*this, "btn_rule"}, btn_getpoint{*this, "btn_getpoint"},
      btn_closeTip{*this, "btn_closeTip"};
  Elements<Button> benefits_{*this, "benefit_{}", kTown + 1};
  Element<Text> fillTx{*this, "fillTx"}, cardtime{*this, "cardtime"}, secondTx{*this, "secondTx"},
      TipTx{*this, "LockTip/TipTx"};
  Element<Image> fill{*this, "fill"};
  Element<Node> card_0{*this, "card_0"}, card_1{*this, "card_1"}, lock{*this, "Effect_suo"},
      timeNode{*this, "timeNode"}, comingNode{*this, "town/comingNode"}, LockTip{*this, "LockTip"};
  Ref<Tween> tip_;
  bool isTownAsked_ = false;  // true: a press on this page has requested the dream town's data

 public:
  UILoungeMain() {
    needShowBgm = true;
    BGMSound = "Loungebgm";
  }

 private:
  void OpenTown() {
    isTownAsked_ = true;
    GetSystem<IBuildDreamSystem>()->ReqGetDreamTownData();
  }

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn_rule->Click([] { LayerManager::OpenPanel(LayerID::UILoungeInfoPop); });
    btn_getpoint->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::LoungeGetPointClick);
      LayerManager::OpenPanel(LayerID::UILoungeGetPoint);
    });
    btn_closeTip->Click([this] { HideTip(); });
    for (int i = 0; i < benefits_.Count(); ++i) benefits_[i]->Click([this, i] { ShowTip(i); });
  }
  void OnListenEvent() override {
    Listen<NotifyGetUserLoungeInfo>([this](const NotifyGetUserLoungeInfo&) { Refresh(); });
    Listen<Rsp_GetDreamTownDataEvent>([this](const Rsp_GetDreamTownDataEvent&) {
      if (std::exchange(isTownAsked_, false)) LayerManager::OpenPanel(LayerID::UIBuildDreamMain);
    });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    HideTip();
    Refresh();
  }
  void OnOpen() override {
    constexpr double kPause = 1;
    if (!Data<UILoungeMainData>()->openBuildDream) return;
    if (!LoungePass()) return ShowTip(kTown);
    canvasGroup->listens = false;  // a press could close the page before the town opens
    After(kPause, [this] {
      canvasGroup->listens = true;
      OpenTown();
    });
  }

  // --- The player's progress ---

  void Refresh() {
    constexpr float kShortFrom = 0.08F, kLeastFill = 20 / 270.F;  // the bar is never empty
    const auto loungeCfg = GetModel<IPlatConfig>()->Section<PlatEvent::LoungeCfg>();
    const auto loungeInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserLoungeInfo>();
    const int points = GetModel<IGoodsModel>()->GetNormalPropNum(Define::C_Common::GoodsID::LoungePoint);
    const int needed = loungeCfg ? *loungeCfg->cardPt : 0;
    fillTx->SetText(FormatText("{0}/{1}", points, needed));
    const float part = needed > 0 ? std::min(1.F, float(points) / float(needed)) : 0;
    fill->SetFill(part < kShortFrom ? kLeastFill : part);

    const auto pass = LoungePass();
    lock->SetActive(!pass);
    comingNode->SetActive(!pass);
    timeNode->SetActive(bool(pass));
    card_0->SetActive(bool(pass));
    const std::int64_t nextCard = pass && loungeInfo ? *loungeInfo->canGetMill / 1000 : 0;
    const bool hasSecond = nextCard > GetSystem<IServerClock>()->GetServerTime();
    card_1->SetActive(hasSecond);
    if (!pass) return;
    GetModel<ILoungeModel>()->IsShowLounge(true);
    CountDown(*cardtime, *pass->expireTime, [this] { GetModel<ILoungeModel>()->IsShowLounge(false); });
    if (hasSecond) CountDown(*secondTx, nextCard, {});
  }

  void CountDown(Text& label, std::int64_t end, std::function<void()> finished) {
    label.node->GetOrAdd<TimeLeftUpdate>()->InitData(
        end, [&label](const std::string& left, std::chrono::seconds) { label.SetText(left); },
        [this, finished = std::move(finished)] {
          ReqGetUserLoungeInfo();
          if (finished) finished();
          Refresh();  // the reply may get lost
        });
  }

  // --- Benefits ---

  void HideTip() {
    if (const Ref<Tween> running = std::exchange(tip_, nullptr)) running->Kill();
    LockTip->SetActive(false);
    btn_closeTip->Show(false);
  }
  void ShowTip(int benefit) {
    constexpr float kReadTime = 3;
    constexpr Vec2 kTipOffset{0, 205};
    HideTip();
    const bool isMember = bool(LoungePass());
    if (isMember && benefit == kTown) return OpenTown();
    TipTx->SetText(isMember           ? kBenefits[benefit]
                   : benefit == kTown ? "ACTIVATE BILLIONAIRE LOUNGE TO PLAY"
                                      : "LOUNGE MEMBER BENEFITS.");
    const Vec2 place = LockTip->Parent()->FromWorld(Vec2(benefits_[benefit]->node->Position()));
    LockTip->SetLocalPosition({Vec2{0, place.y} + kTipOffset, 0});
    LockTip->SetActive(true);
    btn_closeTip->Show(true);
    tip_ = Sequence(*LockTip)->AppendInterval(kReadTime)->OnComplete([this] { HideTip(); });
  }
};
template const PanelClass& PanelOf<UILoungeMain>();
