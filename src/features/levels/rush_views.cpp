#include "features/levels/rush_views.h"

#include "api/goods_ids.h"
#include "api/level_model.h"
#include "api/scene.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;

// --- The pages of both rushes ---

void RushMain::OnListenButton() {
  BtnClose->Click([this] { ClickCloseButton(); });
  BtnRule->Click([this] { LayerManager::OpenPanel(Rules()); });
  for (int i = 0; i < kBoxes; ++i)
    boxes_[i]->Find("BtnTip")->Get<Button>()->Click([this, i] {
      if (showsOpenBoxes_ || IsClosed(i)) ShowContents(i, 0, tipTime_);
    });
}

int RushMain::LastReached(const Tasks& tasks, int level) {
  level = std::max(level, GetModel<ILevelModel>()->PerformLevel());
  return int(std::ranges::count_if(tasks, [level](const auto& task) { return task->reachLevel <= level; })) - 1;
}

void RushMain::ShowTasks(const Tasks& tasks, int level) {
  const int reached = LastReached(tasks, level);
  for (int i = 0; i < kBoxes; ++i) {
    Node& box = *boxes_[i];
    box.SetActive(std::size_t(i) < tasks.size());
    if (!box.ActiveSelf()) continue;
    const auto& task = *tasks[std::size_t(i)];
    box.Find("lLevel")->Get<Text>()->SetText(aim_ + std::to_string(*task.reachLevel));
    for (int place = 0; place < 2; ++place) {
      Node& goods = *box.Find("Tip/Goods/Gold" + std::to_string(place));
      goods.SetActive(std::size_t(place) < task.awards.size());
      if (goods.ActiveSelf()) goods.GetOrAdd<GoodsCell>()->Show(*task.awards[std::size_t(place)]);
    }
    OpenBox(i, i <= reached);
  }
}

void RushMain::OpenBox(int index, bool isOpen) {
  boxes_[index]->Find("spBox")->SetActive(!isOpen);
  boxes_[index]->Find("nFinish")->SetActive(isOpen);
}

void RushMain::ShowClosedBoxes() {
  constexpr float kInterval = 0.5F;
  float after = 0;
  for (int i = 0; i < kBoxes; ++i)
    if (boxes_[i]->ActiveSelf() && IsClosed(i)) ShowContents(i, std::exchange(after, after + kInterval), tipTime_);
}

void RushMain::ShowContents(int index, float after, float showTime) {
  constexpr float kMoveTime = 0.5F;
  Node& tip = *boxes_[index]->Find("Tip");
  if (tip.ActiveSelf()) return;
  tip.SetActive(true);
  tip.scale = {0, 0, 1};
  Sequence(tip)
      ->AppendInterval(after)
      ->Append(ScaleTo(tip, 1, kMoveTime)->SetEase(Ease::OutBack))
      ->AppendInterval(showTime)
      ->Append(ScaleTo(tip, 0, kMoveTime)->SetEase(Ease::InBack))
      ->AppendCallback([&tip] { tip.SetActive(false); });
}

void RushMain::CountDown(std::int64_t end, std::function<void()> over) {
  lEndTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      end, [this](const std::string& text, std::chrono::seconds) { lEndTime->SetText("Ends In " + text); },
      std::move(over), true);
}

// --- The banners ---

// In the lobby, moves the banner to a higher layer, because the lobby covers the normal one.
void RushBanner::OnShow() {
  SystemView::OnShow();
  if (!GetSystem<ISceneSystem>()->IsInGame()) node->SetParent(UIKit::Root().GetTransform(UILevel::System));
}

// Moves `target` to the level bar. In the lobby, the bar is in another place than above a machine.
Vec2 RushBanner::AtLevelBar(Node& target) const {
  const Ref<UIPanel> lobby = GetSystem<ISceneSystem>()->IsInGame() ? nullptr : LayerManager::FindPanel("UILobby");
  if (const Node* const bar = lobby ? lobby->node->FindDeep("LvBtn") : nullptr)
    target.SetPosition(Vec2(bar->WorldRect().Center()));
  return target.anchoredPosition;
}

void RushBanner::OnListenButton() {
  root->Click([this] { OnPress(); });
}

void RushBanner::Slide() {
  constexpr float kEntryTime = 0.6F;
  const Vec2 place = root->node->anchoredPosition;
  root->node->anchoredPosition = place + way_.away;
  root->Show(true);
  Sequence(*this)
      ->Append(AnchorMoveTo(*root->node, place, kEntryTime))
      ->AppendCallback([this] { OnSlidIn(); })
      ->AppendInterval(way_.showTime)
      ->Append(AnchorMoveTo(*root->node, place + way_.away, way_.exitTime))
      ->OnComplete([this] { CloseSelf(); });
}

void RushBanner::ShowGoods(const std::vector<msg::Sub<GoodsCfg>>& goods) { GoodsCell::Fill(gold_, goods); }

// Changes the shown reward to the total that was paid, because one notice can pay several levels.
static void TakeAll(GoodsCfg& goods, const RewardInfo& reward) {
  namespace GoodsCfgType = Define::C_Common::GoodsCfgType;
  if (goods.type == GoodsCfgType::GOLD) goods.num = *reward.coin;
  if (goods.type != GoodsCfgType::Prop) return;
  const auto timed = msg::Parse<PropExpireCfg>(*goods.param);
  if (!timed) return;
  std::int32_t seconds = 0;
  for (const auto& each : reward.propInfo)
    if (each->propID == timed->propID) seconds += *each->time;
  timed->time = seconds;
  goods.param = msg::Serialize(*timed);
}

void RushBanner::ShowReached(const std::vector<msg::Sub<LevelRushTask>>& tasks, int level,
                             const msg::Sub<RewardInfo>& reward) {
  lLevel->SetText("REACH LEVEL " + std::to_string(level));
  const auto task = std::ranges::find(tasks, level, [](const auto& each) { return int(each->reachLevel); });
  if (task == tasks.end()) return ShowGoods({});
  std::vector<msg::Sub<GoodsCfg>> goods;
  for (const auto& each : (*task)->awards) goods.push_back(msg::Clone(*each));
  for (const auto& each : goods)
    if (reward) TakeAll(*each, *reward);
  ShowGoods(goods);
  if (task->get() == tasks.back().get()) lWords->SetText("That was the last one!");
}

void RushBanner::FlyCoins(const msg::Sub<RewardInfo>& reward) {
  if (!reward || reward->coin < 1) return;
  Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = gold_[0]->Picture(), .coins = *reward->coin}, *node);
}

void RushBanner::OnClose() {
  if (!std::exchange(isGone_, true)) OnSlidOut();
}
