// The page of the newer level rush, which rewards players who reach certain levels in time.

#include "api/activities.h"
#include "api/client_state.h"
#include "api/level.h"
#include "api/notify.h"
#include "api/report.h"
#include "api/seasonal.h"
#include "api/sound.h"
#include "base/numbers.h"
#include "features/levels/level_system.h"
#include "features/levels/panel_ids.h"
#include "features/levels/rush_data.h"
#include "features/levels/rush_views.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/ui_common_rule.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;
namespace Click = Define::C_Report::ClickAction;

static msg::Sub<UserNewLevelRushInfo> Rush() {
  return GameApp::Interface().GetSystem<ICLevelSystem>()->GetNewLevelRushInfo();
}

class UINewSprintLevel : public RushMain {
  Element<Button> BtnSkip{*this, "BtnSkip"};
  Element<Text> jp{*this, "jp"};
  Element<Node> Coin{*this, "Coin"};  // the bingo machine's picture
  Ref<Tween> sequence_;
  std::vector<Ref<Node>> flying_;
  int reachIndex_ = -1;
  bool isPlaying_ = false, isShowAward_ = false;

  int Rules() const override { return LayerID::UINewSprintLevelRule; }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    tipTime_ = 3, aim_ = "REACH LV.", showsOpenBoxes_ = false;
    const auto data = Data<UINewSprintLevelData>();
    GetSystem<ISoundSystem>()->PlaySound("level_razovo_pop");
    BtnSkip->Show(false);
    GetSystem<IReportSystem>()->ReportClickAction(data->from == 1   ? Click::LevelRushClickLvEntry
                                                  : data->from == 2 ? Click::LevelRushAuto
                                                                    : Click::LevelRushClickEntry);
    const auto rush = Rush();
    if (!rush) return;
    constexpr float kStartShare = 0.9F, kRollTime = 3;
    const std::int64_t prize = rush->finishAwards;
    Coins::ShowCoinAnimation(*jp, BoundedAmount(double(prize) * kStartShare), prize, {}, EGoldShowType::Default, 12, -1,
                             kRollTime);
    const int level = data->msg ? int(data->msg->reachLevel) : 0;
    ShowTasks(rush->tasks, level);
    reachIndex_ = std::min(LastReached(rush->tasks, level), kBoxes - 1);
    NameAims(reachIndex_ + 1);
    CountDown(rush->expireTime, [this] {
      lEndTime->SetText("Ends In 00:00:00");
      GetModel<IClientState>()->ClearLevelRushInfo();
    });
  }
  void OnListenButton() override {
    RushMain::OnListenButton();
    BtnSkip->Click([this] { CloseGuide(); });
  }
  void OnOpen() override {
    if (!Rush()) return;
    Data<UINewSprintLevelData>()->bPlayAnim ? PlayBox() : ShowClosedBoxes();
  }

  void NameAims(int last) {
    for (int i = 0; i < kBoxes; ++i) boxes_[i]->Find("lLevel")->SetActive(i <= last);
  }

  // At the beginning of a rush, shows the first box. Later, shows how the box of a reached level opens.
  void PlayBox() {
    constexpr float kPopDelay = 1.2F, kTurnTime = 1, kFirstBoxTime = 4.6F, kOpenedBoxTime = 5.3F;
    isPlaying_ = true;
    BtnSkip->Show(true);
    // During the animation, the player can't close the panel.
    BtnClose->SetInteractable(false);
    sequence_ = Sequence(*this);
    // Adds the callback for the animation's end first. Even if a later step fails, the player can then close the panel.
    sequence_->InsertCallback(reachIndex_ < 0 ? kFirstBoxTime : kOpenedBoxTime, [this] { CloseGuide(); });
    const auto sound = [this](float at, const char* name) {
      sequence_->InsertCallback(at, [this, name] { GetSystem<ISoundSystem>()->PlaySound(name); });
    };
    const auto turn = [this](float at, int box) {
      sequence_->Insert(at, PunchScale(*boxes_[box], {0.15F, 0.15F, 0}, kTurnTime));
    };
    if (reachIndex_ < 0) {
      constexpr float kFlightTime = 1.7F, kLandDelay = 3.1F, kTipTime = 0.5F;
      sound(kPopDelay, "level_reach_pop");
      turn(kPopDelay, 0);
      sound(kFlightTime, "level_reach_fly");
      sound(kLandDelay, "level_box_collection");
      sequence_->InsertCallback(kLandDelay, [this] { ShowContents(0, 0, kTipTime); });
      return;
    }
    constexpr float kShakeDelay = 2.3F, kFlyOutDelay = 3.3F, kOpenDelay = 3.6F;
    OpenBox(reachIndex_, false);
    NameAims(reachIndex_);  // shows the levels' numbers only up to the box that opens now
    sound(kPopDelay, "level_box_fly");
    sound(kShakeDelay, "level_box_shake");
    turn(kShakeDelay, reachIndex_);
    sequence_->InsertCallback(kFlyOutDelay, [this] { FlyOut(*boxes_[reachIndex_]); });
    sound(kOpenDelay, "level_box_open");
    sequence_->InsertCallback(kOpenDelay, [this] { OpenBox(reachIndex_, true); });
  }
  // Shows the box's rewards above it, until they fly to the player.
  void FlyOut(const Node& box) {
    constexpr float kFlightTime = 0.35F, kHeight = 190, kDistance = 100;
    std::vector<const Node*> goods;
    for (const Node* const each : box.Find("Tip/Goods")->Children())
      if (each->ActiveSelf()) goods.push_back(each);
    float x = -kDistance / 2 * float(std::ssize(goods) - 1);
    for (const Node* const each : goods) {
      flying_.push_back(each->Copy(box.Find("spBox")->Parent()));
      Node& thing = *flying_.back();
      thing.anchorMin = thing.anchorMax = {0.5F, 0.5F};
      thing.anchoredPosition = {};
      thing.scale = {0, 0, 1};
      AnchorMoveTo(thing, {std::exchange(x, x + kDistance), kHeight}, kFlightTime);
      ScaleTo(thing, 1, kFlightTime);
    }
  }
  void CloseGuide() {
    if (!std::exchange(isPlaying_, false)) return;
    if (sequence_) sequence_->Kill();
    for (const Ref<Node>& thing : std::exchange(flying_, {})) thing->Destroy();
    BtnSkip->Show(false);
    BtnClose->SetInteractable(true);
    if (reachIndex_ < 0) return;
    OpenBox(reachIndex_, true);
    NameAims(reachIndex_ + 1);
    ShowAwardBox();
  }
  void ShowAwardBox() {
    const auto msg = Data<UINewSprintLevelData>()->msg;
    if (!msg || !msg->rewardInfo || std::exchange(isShowAward_, true)) return;
    GetSystem<INotifySystem>()->GetAwardByReward(
        msg->rewardInfo,
        [self = Ref(this), msg] {
          UnseenRewards::MarkSeen(LevelSystem::kUnseenTitle, msg->rewardInfo);
          if (!self) return;
          if (msg->down == 1) self->PlayCard(std::abs(*msg->curBingoIndex));
        },
        true);
  }
  void PlayCard(int index) {
    constexpr double kEntryTime = 3.2;
    constexpr float kGrowTime = 1.2F, kGrowth = 2;
    BtnClose->SetInteractable(false);
    GetSystem<ISoundSystem>()->PlaySound("level_razovo_appears");
    for (const Element<Node>& box : boxes_) FadeOut(*box);
    ScaleTo(*Coin, kGrowth, kGrowTime)->SetEase(Ease::OutBack);
    After(kEntryTime, [this, index] {
      BtnClose->SetInteractable(true);
      NavigateTo([index] { GameApp::Interface().GetSystem<IRazovoSystem>()->GetRazovoInfo(index); });
    });
  }
  void OnClose() override {
    // Another notice, for a box reached since this page opened, still has to be shown.
    auto& notice = PlayerLevels().newNotifyRushReward;
    if (notice.get() == Data<UINewSprintLevelData>()->msg.get()) notice = nullptr;
  }
};
template const PanelClass& PanelOf<UINewSprintLevel>();

class UINewSprintLevelInit : public RushBanner {
  Element<Node> nAnim{*this, "nAnim"}, nTarget{*this, "nTarget"}, Shade{*this, "Shade"};
  bool isShown_ = false;

  void OnInit() override {
    root->Show(false);
    const auto rush = Rush();
    if (!rush) return;
    lLevel->SetText("REACH LEVEL " + std::to_string(*rush->tasks.front()->reachLevel));
    ShowGoods(rush->tasks.front()->awards);
  }
  void OnPress() override { PlayerLevels().ShowNewSprintLevelMain(0, false); }
  void OnOpen() override {
    constexpr float kShadeTime = 1.6F, kShowTime = 2, kFlightTime = 0.7F, kEndScale = 0.2F;
    After(kShadeTime, [this] { FadeOut(*Shade); });
    GetSystem<ISoundSystem>()->PlaySound("level_bingo_get");
    Sequence(*this)
        ->AppendInterval(kShowTime)
        ->AppendCallback([this] { GetSystem<ISoundSystem>()->PlaySound("level_bingo_fly"); })
        ->Append(AnchorMoveTo(*nAnim, AtLevelBar(*nTarget), kFlightTime))
        ->Join(ScaleTo(*nAnim, kEndScale, kFlightTime))
        ->OnComplete([this] {
          Land();
          if (!PlayerLevels().GetIsSprintLevelFirst(Data<UINewSprintLevelInitData>()->first)) return Slide();
          PlayerLevels().ShowNewSprintLevelMain(2, true);
          CloseSelf();
        });
  }
  void Land() {
    if (std::exchange(isShown_, true)) return;
    nAnim->SetActive(false);
    FadeOut(*Shade);
    GetModel<IClientState>()->BShowNewLevelRush(true);
    SendCommand<UpdateDoubleCommand>(ShowType::LEVEL_RUSH);
    NeedStopSpin = false;
  }
  void OnSlidOut() override { Land(); }
};
template const PanelClass& PanelOf<UINewSprintLevelInit>();

class UINewSprintLevelReward : public RushBanner {
  void OnInit() override {
    const auto data = Data<UINewSprintLevelRewardData>();
    NeedStopSpin = data->rewardInfo && data->rewardInfo->stamp;
    if (Rush()) ShowReached(Rush()->tasks, data->reachLevel, data->rewardInfo);
    SendCommand<UpdateDoubleShowCommand>(ShowType::LEVEL_RUSH);
  }
  void OnPress() override { PlayerLevels().ShowNewSprintLevelMain(0, false); }
  void OnSlidIn() override {
    const auto data = Data<UINewSprintLevelRewardData>();
    FlyCoins(data->rewardInfo);
    if (data->rewardInfo && data->rewardInfo->stamp)
      GetSystem<INotifySystem>()->ShowStampCollectAward(data->rewardInfo, {}, 1);
  }
};
template const PanelClass& PanelOf<UINewSprintLevelReward>();

// Shown after the last level of the rush, which brings a bingo card. The player can start the card from here.
class UINewSprintLevelFinalReward : public RushBanner {
  void OnInit() override {
    NeedStopSpin = false;
    lLevel->SetText("BINGO CARD!");
    ShowGoods({});
  }
  void OnPress() override {
    GetSystem<IRazovoSystem>()->GetRazovoInfo(std::abs(Data<UINewSprintLevelFinalRewardData>()->index));
  }
  void OnSlidOut() override { GetModel<IClientState>()->ClearLevelRushInfo(); }
};
template const PanelClass& PanelOf<UINewSprintLevelFinalReward>();

class UINewSprintLevelRule : public UICommonRule {
  void OnOpen() override { GetSystem<IReportSystem>()->ReportClickAction(Click::LevelRushRule); }
};
template const PanelClass& PanelOf<UINewSprintLevelRule>();
