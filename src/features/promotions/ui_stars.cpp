#include "api/activities.h"
#include "api/connection.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/plat_net.h"
#include "api/quest.h"
#include "api/stamp.h"
#include "api/storage.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;

// A reward beside the bar of stars, with the number of stars that it needs.
class RoadReward : public Component {
  Element<Text> Star{*this, "Star"};
  Element<Node> Finish{*this, "Finish"};
  Elements<GoodsCell> goods{*this, "goods_{}", 2};

 public:
  void Show(const ActiveCLevelCfg& level) {
    Star->SetText(std::to_string(*level.exp));
    std::vector<msg::Sub<GoodsCfg>> all;
    for (const auto& each : level.proGoods)
      all.push_back(GameApp::Interface().GetSystem<INotifySystem>()->TransGoodsInfoToGoodsCfg(*each));
    all.insert(all.end(), level.goodsCfg.begin(), level.goodsCfg.end());
    GoodsCell::Fill(goods, all);
  }
  void ShowAsCollected(bool collected) { Finish->SetActive(collected); }
  void PlayReached() { PunchScale(*node, {0.15F, 0.15F, 0}, 0.6F); }
};

// A bar with three rewards, which fills with stars. Reached rewards are collected automatically.
class StarRoad : public PopBackView {
  static constexpr int kRewards = 3;
  Elements<RoadReward> rewards{*this, "Reward{}", kRewards, 1};
  Element<Image> FillValue{*this, "FillValue"};
  Element<Text> TotalStar{*this, "TotalStar"}, Words{*this, "Words"}, time{*this, "time"};
  Element<::Button> Button{*this, "Button"}, CloseBtn{*this, "CloseBtn"};

  const CLevel kind_;
  bool isBusy_ = false;  // true: new stars fill the bar, or a reward is being collected; the page can't be closed then
  TimerId timeOut_;

 public:
  explicit StarRoad(CLevel kind) : kind_(kind) { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 protected:
  virtual void PressButton() { CloseSelf(); }                  // called for a press on the large button
  virtual int StarsAtStart(int /*stars*/) const { return 0; }  // number of stars at which the bar's animation starts

 private:
  msg::Sub<ActiveLvCfg> Road() {
    const auto cfg = GetSystem<ICLevelSystem>()->CLevelCfg<ActiveLvCfg>(kind_);
    return cfg && cfg->lvCfg.size() > kRewards ? cfg : nullptr;
  }
  void OnInit() override {
    auto* const clock = time->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = GetSystem<ICLevelSystem>()->CLevelEndTime(kind_);
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
    if (const auto road = Road())
      for (int i = 0; i < kRewards; ++i) rewards[i]->Show(*road->lvCfg[i + 1]);
  }
  void OnOpen() override {
    const auto userData = GetSystem<ICLevelSystem>()->CLevelInfo<UserActiveData>(kind_);
    FillValue->SetFill(userData ? PlaceOf(StarsAtStart(userData->exp)) : 0);
    Refresh();
  }

  // Returns a reward's position on the bar, from 0 to 1. The bar has three equal parts, and each reward is in the
  // middle of its part.
  static float MarkOf(int reward) { return reward < 1 ? 0 : (float(reward) - 0.5F) / kRewards; }
  float PlaceOf(int stars) {
    const auto road = Road();
    if (!road) return 0;
    for (int i = 1; i <= kRewards; ++i) {
      const int from = i == 1 ? 0 : int(road->lvCfg[i - 1]->exp), to = road->lvCfg[i]->exp;
      const float way = MarkOf(i) - MarkOf(i - 1);
      if (stars < to) return MarkOf(i - 1) + way * float(stars - from) / float(std::max(1, to - from));
    }
    return 1;
  }

  void ShowCollected(const UserActiveData& userData) {
    bool hasAll = true;
    for (int i = 0; i < kRewards; ++i) {
      const bool isCollected = IMissionSystem::IsLevelReceive({*userData.status}, i + 1);
      rewards[i]->ShowAsCollected(isCollected);
      hasAll &= isCollected;
    }
    if (hasAll) Words->SetText("All three rewards are yours!");
  }
  void Refresh() {
    constexpr float kGrowTime = 1;
    constexpr double kPause = 1, kAnswer = 3;
    const auto userData = GetSystem<ICLevelSystem>()->CLevelInfo<UserActiveData>(kind_);
    if (!userData) return;
    TotalStar->SetText(std::to_string(*userData->exp));
    ShowCollected(*userData);
    const float from = FillValue->fillAmount, to = PlaceOf(userData->exp);
    const bool isDue = userData->lv >= 1 && !GetSystem<ICLevelSystem>()->IsCLevelStarCollect(kind_);
    isBusy_ = isDue || from < to;
    Cancel(timeOut_);
    FillTo(*FillValue, to, kGrowTime)->SetEase(Ease::InOutQuint)->OnComplete([this, from, to, isDue] {
      if (!isDue) isBusy_ = false;
      for (int i = 0; i < kRewards; ++i)
        if (const float place = MarkOf(i + 1); from < place && place <= to) rewards[i]->PlayReached();
    });
    if (!isDue) return;
    After(kGrowTime + kPause, [this] {
      GetNet<IPlatNet>()->ReqCLevelAward(int(kind_), -1);
      timeOut_ = After(kAnswer, [this] { isBusy_ = false; });
    });
  }

  void OnListenButton() override {
    CloseBtn->Click([this] {
      if (!isBusy_) ClickCloseButton();
    });
    Button->Click([this] {
      if (!isBusy_) PressButton();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<CLevelAwardEnd>([this](const CLevelAwardEnd&) {
      if (!IsAside()) Refresh();
    });
    // After a reconnect, updates the rewards: the server may have paid a reward although its reply was lost.
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (const auto userData = GetSystem<ICLevelSystem>()->CLevelInfo<UserActiveData>(kind_)) ShowCollected(*userData);
    });
  }
};

class UIStarJounery : public StarRoad {
 public:
  UIStarJounery() : StarRoad(CLevel::Star_Jounery) {}

 private:
  void PressButton() override {
    NavigateTo([this] { GetSystem<IQuestSystem>()->OpenQuestChapter(); });
  }
  // Returns the number of stars at the last visit, or 0 if a new journey has begun since then. Saves `stars` for the
  // next visit.
  int StarsAtStart(int stars) const override {
    constexpr auto kSavedStars = "StarJourneySeen";
    const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
    const int seen = storage->GetDataByIdOr<std::int32_t>(kSavedStars);
    storage->SetDataById(kSavedStars, std::int32_t(stars));
    return seen <= stars ? seen : 0;
  }
};
template const PanelClass& PanelOf<UIStarJounery>();

// The page of the activity in which new stamps bring stars. The stars fill a bar with rewards.
class UIStarStamp : public StarRoad {
 public:
  UIStarStamp() : StarRoad(CLevel::Star_Stamp) {}

 private:
  int StarsAtStart(int stars) const override { return std::max(0, stars - GetModel<IStampModel>()->TakeStampStars()); }
};
template const PanelClass& PanelOf<UIStarStamp>();
