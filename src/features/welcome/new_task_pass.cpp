#include "features/welcome/new_task_pass.h"

#include "api/connection.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/passes.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "engine/tween.h"
#include "features/welcome/new_task_system.h"
#include "features/welcome/panel_ids.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/goods_cell.h"

using namespace PlatEvent;
using msg::Sub;
static constexpr int kType = int(CPassInfo::NewTask);

void NewTaskPass::OnInit() {
  AbstractMonoController::OnInit();
  pbLevel.Original()->SetActive(false);
  gift_.lost = [this] { UpdateUI(); };
  UpdateUI();
}
// Along the bar; the last one is the largest.
void NewTaskPass::PlaceChests(int all) {
  constexpr float kFit = 6, kLast = 1.25F;
  while (int(chests_.size()) < all) {
    const int level = int(chests_.size()) + 1;
    Button* const chest = pbLevel.Make();
    chest->node->name = "level" + std::to_string(level);
    chest->Click([this, level] { Press(level); });
    AddRedPoint(
        *chest->node, [this, level] { return int(IsWaiting(level)); }, {34, 34}, RedPointTips::PointType::NoNum);
    chests_.push_back(chest);
  }
  const Node& bar = *FillValueEx->node->Parent();
  for (int level = 1; level <= int(chests_.size()); ++level) {
    Node& chest = *chests_[std::size_t(level) - 1]->node;
    chest.SetActive(level <= all);
    chest.sizeDelta = pbLevel.Original()->sizeDelta * (level == all ? kLast : 1);
    chest.anchoredPosition.x = bar.anchoredPosition.x + bar.Size().x * (float(level) / float(all) - 0.5F);
    Tweens::Kill(&chest);
    const float size = std::min(1.F, kFit / float(all));
    chest.scale = {size, size, 1};
  }
}

std::vector<Sub<PassLevelCfg>> NewTaskPass::Levels() const {
  const auto cfg = GetSystem<IPlatSystem>()->GetPassInfoCfg(CPassInfo::NewTask);
  return cfg ? cfg->levelCfgs : std::vector<Sub<PassLevelCfg>>();
}
bool NewTaskPass::IsLast(int level) const { return level + 1 == int(Levels().size()); }

bool NewTaskPass::IsWaiting(int level) const {
  const auto his = GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::NewTask);
  const auto rows = Levels();
  return his && std::size_t(level) < rows.size() && his->exp >= rows[std::size_t(level)]->exp &&
         !IMissionSystem::IsLevelReceive(IMissionSystem::UpdatePassStatus(*his).free, level);
}

bool NewTaskPass::HasGifts() const {
  return std::ranges::any_of(std::views::iota(1, int(chests_.size()) + 1),
                             [this](int level) { return IsWaiting(level); });
}
void NewTaskPass::CollectAll() {
  constexpr int kAll = -1;
  if (!gift_.Begin()) return;
  _bLastReward = IsWaiting(int(Levels().size()) - 1);
  GetNet<IPlatNet>()->RsqCollectPass(kAll, 0, kType);
}

void NewTaskPass::UpdateUI() {
  constexpr float kGrows = 0.8F;
  const auto his = GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::NewTask);
  const auto rows = Levels();
  node->SetActive(his && rows.size() > 1);
  if (!node->ActiveSelf()) return;
  const PassStatus status = IMissionSystem::UpdatePassStatus(*his);
  const int all = int(rows.size()) - 1;
  PlaceChests(all);
  float filled = 0;
  for (int level = 1; level <= all; ++level) {
    Node& view = *chests_[std::size_t(level) - 1]->node;
    const int from = rows[std::size_t(level) - 1]->exp, to = rows[std::size_t(level)]->exp;
    if (to > from) filled += std::clamp(float(his->exp - from) / float(to - from), 0.F, 1.F);
    const bool isDone = IMissionSystem::IsLevelReceive(status.free, level);
    view.Find("Goal")->Get<Text>()->SetText(std::to_string(to));
    view.Find("Finshed")->SetActive(isDone);
    view.Find("State")->SetActive(!isDone);
    view.Find("lihe")->SetActive(isDone);
    view.Get<Button>()->SetInteractable(true);
    if (IsWaiting(level)) ScaleTo(view, 1.1F * view.scale.x, kGrows)->SetLoops(-1, Loop::Yoyo);
  }
  FillValueEx->SetFill(filled / float(all));
}

// One that is not reached yet tells what it holds.
void NewTaskPass::Press(int level) {
  const auto his = GetSystem<IPlatSystem>()->GetUserPassInfo(CPassInfo::NewTask);
  const auto rows = Levels();
  if (!his || std::size_t(level) >= rows.size()) return;
  if (IMissionSystem::IsLevelReceive(IMissionSystem::UpdatePassStatus(*his).free, level)) return;
  if (his->exp < rows[std::size_t(level)]->exp) return ShowGift(level);
  if (!gift_.Begin()) return;
  chests_[std::size_t(level) - 1]->SetInteractable(false);  // until all are shown anew
  _bLastReward = IsLast(level);
  GetNet<IPlatNet>()->RsqCollectPass(rows[std::size_t(level)]->lv, 0, kType);
}

void NewTaskPass::ShowGift(int level) {
  constexpr double kRead = 2;
  const auto& tracks = Levels()[std::size_t(level)]->allRewardCfg;
  const Ref<Node> tip = chests_[std::size_t(level) - 1]->node->Find("AwardTip");
  if (tracks.empty() || tracks[0]->goodsCfg.empty() || tip->ActiveSelf()) return;
  tip->Find("Cell")->GetOrAdd<GoodsCell>()->Show(*tracks[0]->goodsCfg.front());
  tip->SetActive(true);
  chests_[std::size_t(level) - 1]->node->SetAsLastSibling();
  After(*this, kRead, [tip] { tip->SetActive(false); });
}

void NewTaskPass::OnListenEvent() {
  Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
    if (event.Msg->type != kType) return;
    gift_.End();
    UpdateUI();
    if (!_bLastReward || Levels().empty() || Levels().back()->allRewardCfg.empty())
      return GetSystem<INotifySystem>()->GetAwardByReward(event.Msg->rewards);
    LayerManager::OpenPanel(
        Define::C_Layer::LayerID::UINewTaskAward,
        UINewTaskAwardData{.msg = event.Msg, .goodsCfgs = Levels().back()->allRewardCfg[0]->goodsCfg});
  });
  Listen<RspNotifyUserPassInfoEvent>([this](const RspNotifyUserPassInfoEvent& event) {
    if (event.msg->type == kType) UpdateUI();
  });
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { UpdateUI(); });
}

// The great prize.
class UINewTaskAward : public SystemView {
  Element<Button> BtnCollect{*this, "BtnCollect"};
  Elements<GoodsCell> nAward{*this, "Gold{}", 2};

 public:
  UINewTaskAward() { BNeedShowSound = true; }

 private:
  void OnInit() override { GoodsCell::Fill(nAward, Data<UINewTaskAwardData>()->goodsCfgs); }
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
