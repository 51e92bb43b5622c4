#include "features/welcome/new_task_pass.h"

#include "api/mission.h"
#include "api/notify.h"
#include "api/passes.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "engine/tween.h"
#include "features/welcome/new_task_system.h"
#include "features/welcome/panel_ids.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/great_prize.h"

using namespace PlatEvent;
using msg::Sub;
static constexpr int kType = int(CPassInfo::NewTask);

static void FillPrize(Elements<GoodsCell>& cells, const std::vector<Sub<GoodsCfg>>& goods) {
  constexpr int kDigits = 12, kDigitsOfTwo = 9;
  FillGreatPrize(cells, goods, goods.size() == 1 ? kDigits : kDigitsOfTwo);
}

void NewTaskPass::OnInit() {
  AbstractMonoController::OnInit();
  pbLevel.Original()->SetActive(false);
  request_.lost = [this] { UpdateUI(); };
  UpdateUI();
}
// Places the gifts along the bar, each above its points.
void NewTaskPass::PlaceGifts(int all) {
  constexpr float kFullSizeGifts = 6;
  while (int(gifts_.size()) < all) {
    const int level = int(gifts_.size()) + 1;
    Button* const gift = pbLevel.Make();
    gift->node->name = "level" + std::to_string(level);
    gift->Click([this, level] { Press(level); });
    AddRedPoint(
        *gift->node, [this, level] { return int(IsUnclaimed(level)); }, {34, 34}, RedPointTips::PointType::NoNum);
    gifts_.push_back(gift);
  }
  const Node& bar = *FillValueEx->node->Parent();
  for (int level = 1; level <= int(gifts_.size()); ++level) {
    Node& gift = *gifts_[std::size_t(level) - 1]->node;
    gift.SetActive(level <= all);
    gift.anchoredPosition.x = bar.anchoredPosition.x + bar.Size().x * (float(level) / float(all) - 0.5F);
    Tweens::Kill(&gift);
    const float size = std::min(1.F, kFullSizeGifts / float(all));
    gift.scale = {size, size, 1};
  }
}

std::vector<Sub<PassLevelCfg>> NewTaskPass::Levels() const {
  const auto cfg = GetSystem<IPlatSystem>()->GetPassInfoCfg(CPassInfo::NewTask);
  return cfg ? cfg->levelCfgs : std::vector<Sub<PassLevelCfg>>();
}
bool NewTaskPass::IsLast(int level) const { return level + 1 == int(Levels().size()); }

bool NewTaskPass::IsUnclaimed(int level) const {
  const auto userPass = GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::NewTask);
  const auto rows = Levels();
  return userPass && std::size_t(level) < rows.size() && userPass->exp >= rows[std::size_t(level)]->exp &&
         !IMissionSystem::IsLevelReceive(IMissionSystem::UpdatePassStatus(*userPass).free, level);
}

// A great gift shows two kinds of goods, all others only one.
void NewTaskPass::ShowGift(const Node& gift, const PassLevelCfg& level) {
  if (level.allRewardCfg.empty() || level.allRewardCfg[0]->goodsCfg.empty()) return;
  const auto& goods = level.allRewardCfg[0]->goodsCfg;
  const bool isGreat = level.bigOrSmall == 1 && goods.size() > 1;
  gift.Find("Cell")->SetActive(!isGreat);
  gift.Find("Great")->SetActive(isGreat);
  if (!isGreat) return gift.Find("Cell")->GetOrAdd<GoodsCell>()->Show(*goods.front());
  for (int i = 0; i < gift.Find("Great")->ChildCount(); ++i)
    gift.Find("Great")->Child(i)->GetOrAdd<GoodsCell>()->Show(*goods[std::size_t(i)]);
}

// Returns how far the bar is filled, from 0 to 1. Each level takes the same part of the bar.
float NewTaskPass::Filled() const {
  const auto userPass = GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::NewTask);
  const auto rows = Levels();
  if (!userPass || rows.size() < 2) return 0;
  float levels = 0;
  for (std::size_t level = 1; level < rows.size(); ++level) {
    const int from = rows[level - 1]->exp, to = rows[level]->exp;
    if (to > from) levels += std::clamp(float(userPass->exp - from) / float(to - from), 0.F, 1.F);
  }
  return levels / float(rows.size() - 1);
}
void NewTaskPass::FillBar(std::function<void()> then) {
  constexpr float kFillTime = 0.3F;
  FillTo(*FillValueEx, Filled(), kFillTime)->OnComplete(std::move(then));
}

void NewTaskPass::UpdateUI() {
  constexpr float kGrowTime = 0.8F;
  const auto userPass = GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::NewTask);
  const auto rows = Levels();
  node->SetActive(userPass && rows.size() > 1);
  if (!node->ActiveSelf()) return;
  const PassStatus status = IMissionSystem::UpdatePassStatus(*userPass);
  const int all = int(rows.size()) - 1;
  PlaceGifts(all);
  for (int level = 1; level <= all; ++level) {
    Node& view = *gifts_[std::size_t(level) - 1]->node;
    view.Find("Goal")->Get<Text>()->SetText(std::to_string(*rows[std::size_t(level)]->exp));
    view.Find("Finshed")->SetActive(IMissionSystem::IsLevelReceive(status.free, level));
    ShowGift(view, *rows[std::size_t(level)]);
    view.Get<Button>()->SetInteractable(true);
    if (IsUnclaimed(level)) ScaleTo(view, 1.1F * view.scale.x, kGrowTime)->SetLoops(-1, Loop::Yoyo);
  }
  FillValueEx->SetFill(Filled());
  const bool isWon = IMissionSystem::IsLevelReceive(status.free, all);
  nAward->SetActive(!isWon);
  nFinishAward->SetActive(isWon);
  if (const auto& tracks = rows.back()->allRewardCfg; !tracks.empty()) FillPrize(prize_, tracks[0]->goodsCfg);
}

void NewTaskPass::Press(int level) {
  const auto rows = Levels();
  if (!IsUnclaimed(level) || !request_.Begin()) return;
  // Prevents a second press. UpdateUI() enables the button again.
  gifts_[std::size_t(level) - 1]->SetInteractable(false);
  GetNet<IPlatNet>()->RsqCollectPass(rows[std::size_t(level)]->lv, 0, kType);
}

void NewTaskPass::OnListenEvent() {
  Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
    if (event.Msg->type != kType) return;
    request_.End();
    UpdateUI();
    if (Levels().empty() || !IsLast(GetNet<IPlatNet>()->askedPassLevel) || Levels().back()->allRewardCfg.empty())
      return GetSystem<INotifySystem>()->GetAwardByReward(event.Msg->rewards);
    LayerManager::OpenPanel(
        Define::C_Layer::LayerID::UINewTaskAward,
        UINewTaskAwardData{.msg = event.Msg, .goodsCfgs = Levels().back()->allRewardCfg[0]->goodsCfg});
  });
}

// Shows the prize for the last level of the pass for new players.
class UINewTaskAward : public SystemView {
  Element<Button> BtnCollect{*this, "BtnCollect"};
  Elements<GoodsCell> nAward{*this, "Gold{}", 2};

 public:
  UINewTaskAward() { BNeedShowSound = true; }

 private:
  void OnInit() override { FillPrize(nAward, Data<UINewTaskAwardData>()->goodsCfgs); }
  void OnListenButton() override {
    BtnCollect->Click([this] {
      BtnCollect->SetInteractable(false);
      const auto data = Data<UINewTaskAwardData>();
      const auto close = [self = Ref<UINewTaskAward>(this), closeBack = data->closeBack] {
        if (closeBack) closeBack();
        if (self) self->CloseSelf();
      };
      if (data->msg && data->msg->rewards)
        GetSystem<INotifySystem>()->GetAwardByReward(data->msg->rewards, close);
      else
        close();
    });
  }
};
template const PanelClass& PanelOf<UINewTaskAward>();
