// Panels of the pipe game: a level's prize, the list of levels, help, the choice of another pipe, and an invitation.

#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/report.h"
#include "api/sound.h"
#include "engine/frame.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/pipe/pipe_field.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/ui_collect_coin.h"
#include "ui/widgets/ui_common_rule.h"
#include "ui/words.h"

// Shows the prize of a finished level: coins, and in higher levels a pack of stamps.
class UIWaterGetLvAward : public BLevelView {
  Element<Image> lvImg{*this, "lvImg"};
  Element<Text> lLevel{*this, "lLevel"}, awardCoin{*this, "awardCoin"};
  Element<GoodsCell> Stamp{*this, "Stamp"};
  Element<Button> btn_collect{*this, "btn_collect"};
  std::int64_t coins_ = 0;

  void OnOpen() override {
    constexpr int kDigits = 13;
    const auto data = Data<UIWaterGetLvAwardData>();
    lvImg->SetSprite(mResLoader->LoadSync<Sprite>(PipeField::HappyGoal(data->level)));
    PunchScale(*lvImg->node, {0.2F, 0.2F, 0}, 0.8F);
    lLevel->SetText("LEVEL " + std::to_string(data->level) + " IS DONE!");
    const auto& levels = WaterPipeModel::Instance().GameInfo()->lvReward;
    const auto at = std::size_t(data->level - 1);
    if (at < levels.size()) coins_ = levels[at]->coinReward;
    Stamp->node->SetActive(at < levels.size() && !levels[at]->cfg.empty());
    awardCoin->SetText(Coins::TransGoldValue(coins_, kDigits) + (Stamp->node->ActiveSelf() ? "+" : ""));
    if (Stamp->node->ActiveSelf()) BLevelSkin::ShowStamps(*Stamp, *levels[at]->cfg.front());
  }
  void OnListenButton() override {
    btn_collect->Click([this] { Collect(); });
  }
  void Collect() {
    btn_collect->SetInteractable(false);
    const auto& reward = Data<UIWaterGetLvAwardData>()->info;
    UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle, reward, UnseenRewards::StampsOf(reward));
    Coins::ShowCoinFlyAnimation({.btn = btn_collect,
                                 .parent = node,
                                 .startTrans = btn_collect->node,
                                 .type = UICollectCoinType::Coin,
                                 .coins = coins_},
                                *node, [self = Ref(this)] {
                                  if (self) self->ShowStamps();
                                });
  }
  void ShowStamps() {
    constexpr int kFromPipes = 2;
    const auto data = Data<UIWaterGetLvAwardData>();
    CloseSelf();
    GetSystem<INotifySystem>()->ShowStampCollectAward(data->info, data->callback, kFromPipes);
  }
};
template const PanelClass& PanelOf<UIWaterGetLvAward>();

class UIWaterLvChoose : public BLevelView {
  static constexpr int kFinal = PipeBoard::kLevels;
  Elements<Node> lv{*this, "Level{}", kFinal + 1, 1};  // the levels, and the final prize
  Element<Button> btn_close{*this, "btn_close"};

  void OnInit() override {
    constexpr int kDigits = 13;
    const auto game = WaterPipeModel::Instance().GameInfo();
    const int now = game ? game->curLv - Data<UIWaterLvChooseData>()->showAnim : 0;
    for (int i = 0; game && i < lv.Count(); ++i) {
      const auto& rewards = game->lvReward;
      const auto place = i == kFinal ? rewards.size() - 1 : std::size_t(i);
      if (place >= rewards.size()) continue;
      const auto& goods = rewards[place]->cfg;
      if (!goods.empty()) {
        lv[i]->Find("Stamps")->SetActive(true);
        BLevelSkin::ShowStamps(*lv[i]->Find("Stamps")->GetOrAdd<GoodsCell>(), *goods.front());
      }
      lv[i]->Find("Coin")->Get<Text>()->SetText(Coins::TransGoldValue(rewards[place]->coinReward, kDigits) +
                                                (goods.empty() ? "" : "+"));
      lv[i]->Find("Done")->SetActive(i + 1 < now);
      lv[i]->Find("Now")->SetActive(i + 1 == now);
    }
  }
  void OnOpen() override {
    if (Data<UIWaterLvChooseData>()->showAnim) StartRoutine(Unlock());
  }
  // Marks the finished level as done, and unlocks the next one. The player presses the new level to close the panel.
  Task<> Unlock() {
    constexpr double kPause = 0.25, kTickTime = 1.25, kOpenTime = 2, kLightTime = 0.5;
    const int now = std::clamp<int>(WaterPipeModel::Instance().GameInfo()->curLv, 2, kFinal);
    Node &last = *lv[now - 2], &next = *lv[now - 1];
    co_await Seconds(kPause);
    FadeIn(*last.Find("Done"), 0.5F);
    co_await Seconds(kTickTime);
    next.GetOrAdd<Button>()->Click([this] { CloseSelf(); });
    co_await Seconds(kOpenTime);
    GetSystem<ISoundSystem>()->PlaySound("waterPipe_unlock");
    PunchScale(next, {0.1F, 0.1F, 0}, 0.6F);
    co_await Seconds(kLightTime);
    last.Find("Now")->SetActive(false);
    FadeIn(*next.Find("Now"), 0.5F);
  }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnClose() override {
    if (const auto goOn = std::exchange(Data<UIWaterLvChooseData>()->callBack, nullptr)) goOn();
  }
};
template const PanelClass& PanelOf<UIWaterLvChoose>();

// Asks whether the player wants to pay boosts for adding a won piece to another pipe, or to keep its pipe.
class UIWaterCheckChange : public BLevelView {
  Element<Button> btn_sure{*this, "btn_sure"}, btn_cancle{*this, "btn_cancle"};
  Element<Image> old{*this, "old"}, ori{*this, "ori"};
  Element<Text> Title{*this, "Title"}, words_{*this, "Words"}, count{*this, "count"};
  Element<Node> Preview{*this, "Preview"};

  void OnInit() override {
    const auto data = Data<UIWaterCheckChangeData>();
    if (data->selectColor == data->originColor) {
      Title->SetText("SAME PIPE?");
      words_->SetText("Keep the piece's own color?");
      Preview->SetActive(false);
      return count->Show(false);
    }
    old->SetColor(PipeField::ColorOf(data->originColor));
    ori->SetColor(PipeField::ColorOf(data->selectColor));
    words_->SetText("This takes " + Words::Count(BLevelSystem::Instance().Multi(), "boost") + ".");
    count->SetText("Boosts: " + std::to_string(BLevelSystem::PropNum(Define::C_Common::GoodsID::MergeProp3)));
  }
  void OnListenButton() override {
    btn_sure->Click([this] { CloseWith(true); });
    btn_cancle->Click([this] { CloseWith(false); });
  }
  void CloseWith(bool isSure) {
    const auto callback = std::exchange(Data<UIWaterCheckChangeData>()->callback, nullptr);
    CloseSelf();
    if (callback) callback(isSure);
  }
};
template const PanelClass& PanelOf<UIWaterCheckChange>();

class UIWaterPipeInfo : public UICommonRule {
  Element<Text> mult_0{*this, "mult_0"};

  void OnInit() override {
    BLevelSkin::Change(*node);
    UICommonRule::OnInit();
    mult_0->SetText(std::to_string(BLevelSystem::Instance().Multi()) + "x");
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::WaterPipeInfo);
  }
};
template const PanelClass& PanelOf<UIWaterPipeInfo>();

class UIWaterPipePop : public PopBackView {
  Element<Button> btn{*this, "btn"}, btn_close{*this, "btn_close"};

  void OnInit() override { BLevelSkin::Change(*node); }
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    btn->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::WaterPipeLoginPopClick);
      NavigateTo([] { BLevelSystem::Instance().OpenGame(); });
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIWaterPipePop>();
