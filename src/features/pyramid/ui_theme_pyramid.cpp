// The pyramid's label in a machine, with the progress to the next level, and the gifts of reached levels.

#include "api/activities.h"
#include "api/bets.h"
#include "api/goods.h"
#include "api/level.h"
#include "api/mission.h"
#include "api/panels/sales.h"
#include "api/passes.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/report.h"
#include "api/sound.h"
#include "api/top_labels.h"
#include "api/user.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/templates.h"
#include "features/pyramid/messages.h"
#include "features/pyramid/pyramid_pass.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/events/wins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;

class UIThemePyramid : public AbstractMonoController {
  static constexpr int kGiftsPerRow = 5;
  static constexpr float kRewardFlightTime = 0.3F;
  Element<Button> BtnEntry{*this, "BtnEntry"};
  Element<Image> spPro{*this, "spPro"};
  Element<Text> StarValue{*this, "StarValue"}, lMul{*this, "lMul"}, TimeText{*this, "TimeText"};
  Element<Node> award{*this, "UIThemePyramidAward"}, nLock{*this, "nLock"}, nStart{*this, "nStart"},
      nItemAward{*this, "nItemAward"}, Effect{*this, "Effect"}, Finish{*this, "Finish"}, row_{*this, "Goods"};
  Element<Image> ContentIcon{*this, "ContentIcon"};
  Elements<GoodsCell> goods_{*this, "Good{}", kGiftsPerRow};

  bool bRecvPointNotify_ = false;
  // Prevents a second request if the next spin ends before the reply.
  ButtonRequest request_{*this, COLLECT_PASS_AWARD};
  std::vector<PyramidPass::Gift> rewards_;  // collected gifts that the player hasn't seen yet
  msg::Sub<RewardInfo> paid_;  // the gifts of `rewards_`; their coins are added to the shown balance at the end
  int levelPoints_ = 0;        // points that the shown level needs; the text beside the filling bar shows them
  bool isShowing_ = false, isOver_ = false;
  bool hasNewPoints_ = false;        // points have arrived while gifts were requested or shown
  std::optional<QueuedPopUp> turn_;  // makes other pop-ups and the balance wait until all gifts have been shown

  void OnInit() override {
    AbstractMonoController::OnInit();
    award->SetActive(false);
    nStart->SetActive(false);
    // The countdown belongs to this node and not to its text, because a countdown stops while its node is hidden.
    node->GetOrAdd<TimeLeftUpdate>()->InitData(
        GetSystem<ICLevelSystem>()->CLevelEndTime(CLevel::Pyramid),
        [this](const std::string& text, std::chrono::seconds) { TimeText->SetText("Ends in: " + text); },
        [this] {
          isOver_ = true;
          if (!isShowing_) Leave();
        },
        true);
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
    // Shows a spin's points once the pop-ups after the spin have closed.
    Listen<PopUIFinishEvent>([this](const PopUIFinishEvent& event) {
      if (event.popScene == PopScene::SpinFinish && std::exchange(bRecvPointNotify_, false)) ShowPoints();
    });
    Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
      if (event.Msg->type != int(CPassInfo::Pyramid) || !request_.End()) return;
      if (event.Msg->rewards) paid_ = event.Msg->rewards;
      ShowRewards();
    });
  }

  void UpdateMul() {
    const PyramidPass pass = PyramidPass::Now();
    const bool isBetHighEnough = pass && GetSystem<IBetSystem>()->GetCurBet() >= pass.cfg->betShow;
    lMul->SetText("x" + TextOf(PyramidPass::Multiplier()));
    lMul->Show(isBetHighEnough);
    nLock->SetActive(!isBetHighEnough);
  }
  void UpdateUI(bool isSeen) {
    constexpr float kFillTime = 0.2F;
    const PyramidPass pass = PyramidPass::Now();
    if (!pass) return;
    StarValue->SetText(pass.ProgressText());
    isSeen ? void(FillTo(*spPro, pass.Progress(), kFillTime)) : spPro->SetFill(pass.Progress());
    if (const auto goods = PyramidPass::RewardOf(pass.Next(), PyramidPass::kFree); !goods.empty())
      ShowNextReward(*goods.front());
    ContentIcon->SetAlpha(pass.IsAtEnd() ? 0.5F : 1);
    Finish->SetActive(pass.IsAtEnd());
    Effect->SetActive(!pass.IsAtEnd() && pass.Next().bigOrSmall == 1);
    UpdateMul();
  }
  void ShowNextReward(const GoodsCfg& goods) {
    const float place = nItemAward->Size().x;
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(goods, {.image = ContentIcon});
    FitPicture(*ContentIcon, place, 1);
  }

  // Flies points into the label. Then fills its bar, or shows the gifts of reached levels.
  void ShowPoints() {
    constexpr int kPoints = 5;
    constexpr float kTimePerGift = 1.1F, kPointsTime = 4, kStartDelay = 0.1F, kInterval = 0.3F,
                    kPauseBeforeGifts = 0.2F;
    const PyramidPass pass = PyramidPass::Now();
    if (!pass) return;
    const auto waiting = pass.Unclaimed();
    GetArchitecture().SendEvent(NotifyTopTurnEvent{.playTime = kTimePerGift * float(waiting.size()) + kPointsTime,
                                                   .label = EnumUserLabel::Pyramid,
                                                   .bForce = true});
    Tween* const points = Sequence(*this)->AppendInterval(kStartDelay);
    for (int i = 0; i < kPoints; ++i) points->AppendCallback([this] { FlyPoint(); })->AppendInterval(kInterval);
    points->AppendInterval(kPauseBeforeGifts)->AppendCallback([this] { Collect(); });
  }
  void FlyPoint() {
    constexpr float kFlightTime = 0.35F;
    Node* const point = nStart->Copy(nStart->Parent());
    point->SetActive(true);
    GetSystem<ISoundSystem>()->PlaySound("pyramid_fly");
    AnchorMoveTo(*point, {}, kFlightTime)->SetEase(Ease::InQuad)->OnComplete([this, point = Ref(point)] {
      if (point) point->Destroy();
      GetSystem<ISoundSystem>()->PlaySound("pyramid_hit");
    });
  }
  void Collect() {
    const PyramidPass pass = PyramidPass::Now();
    if (!pass) return;
    hasNewPoints_ = isShowing_;
    if (isShowing_) return;
    const auto waiting = pass.Unclaimed();
    if (waiting.empty()) return UpdateUI(true);
    hasNewPoints_ = !request_.Begin();
    if (hasNewPoints_) return;
    rewards_ = waiting;
    GetNet<IPlatNet>()->RsqCollectPass(-1, pass.player->plusFlag, int(CPassInfo::Pyramid));
  }

  // Shows the gifts in rows of five. For each gift, the bar fills up first.
  void ShowRewards() {
    constexpr float kFadeTime = 0.5F, kFillTime = 0.3F, kPause = 0.3F, kRiseTime = 0.3F, kHeight = 30;
    isShowing_ = !rewards_.empty();
    if (!isShowing_) {
      turn_.reset();
      award->SetActive(false);
      const auto paid = std::exchange(paid_, nullptr);
      UnseenRewards::MarkSeen(PyramidPass::kRewardTitle, paid);
      GetModel<IUserModel>()->RevealCoins(paid ? *paid->coin : 0);
      if (isOver_) return Leave();
      if (hasNewPoints_) Collect();
      return;
    }
    if (!turn_) turn_.emplace(PopUpPriority::LevelRush, *this);
    const auto end = rewards_.begin() + std::min<std::ptrdiff_t>(kGiftsPerRow, std::ssize(rewards_));
    const std::vector<PyramidPass::Gift> now(rewards_.begin(), end);
    rewards_.erase(rewards_.begin(), end);
    std::vector<PyramidPass::Goods> goods;
    for (const PyramidPass::Gift& gift : now) goods.push_back(gift.goods);
    GoodsCell::Fill(goods_, goods);
    Tween* const story = Sequence(*this);
    auto* const group = award->GetOrAdd<CanvasGroup>();
    if (!award->ActiveSelf()) {
      award->SetActive(true);
      group->alpha = 0;
      FadeTo(*group, 1, kFadeTime);
    }
    const float home = row_->anchoredPosition.y;
    for (int i = 0; i < int(now.size()); ++i) {
      goods_[i]->node->scale = {};
      story->AppendCallback([this, gift = now[std::size_t(i)]] { BeginLevel(gift); })
          ->Append(FillTo(*spPro, 1, kFillTime)->OnUpdate([this] { ShowFilledPoints(); }))
          ->AppendCallback([this, i] { FlyReward(*goods_[i]->node); })
          ->AppendInterval(kRewardFlightTime + kPause);
    }
    story->Append(AnchorMoveTo(*row_, row_->anchoredPosition + Vec2{0, kHeight}, kRiseTime));
    if (rewards_.empty()) story->AppendCallback([this] { UpdateUI(true); })->Append(FadeTo(*group, 0, kFadeTime));
    story->OnComplete([this, home] {
      row_->anchoredPosition.y = home;
      ShowRewards();
    });
  }
  // Flies a reward from the bar to its place in the row.
  void FlyReward(Node& cell) {
    GetSystem<ISoundSystem>()->PlaySound("pyramid_fly");
    cell.scale = {1, 1, 1};
    Node* const flying = cell.Copy(award.Get());
    cell.scale = {};
    flying->SetPosition(nItemAward->Position());
    MoveTo(*flying, cell.Position(), kRewardFlightTime)
        ->SetEase(Ease::Linear)
        ->OnComplete([flying = Ref(flying), cell = Ref(&cell)] {
          if (flying) flying->Destroy();
          if (cell) cell->scale = {1, 1, 1};
        });
  }
  // Prepares the bar for the next gift. After several new levels, the bar fills up for each level.
  void BeginLevel(const PyramidPass::Gift& gift) {
    const PyramidPass pass = PyramidPass::Now();
    if (!pass) return;
    if (spPro->fillAmount >= 1) spPro->SetFill(0);
    const auto& levels = pass.cfg->passCfg->levelCfgs;
    const auto level = std::size_t(std::clamp(gift.level, 1, int(levels.size()) - 1));
    levelPoints_ = levels[level]->exp - levels[level - 1]->exp;
    ShowNextReward(*gift.goods);
    Effect->SetActive(false);
  }
  void ShowFilledPoints() {
    StarValue->SetText(FormatText("{0}/{1}", int(spPro->fillAmount * float(levelPoints_)), levelPoints_));
  }
};

void AddPyramidLabel() { Templates::Add<UIThemePyramid>("UIThemePyramid"); }
