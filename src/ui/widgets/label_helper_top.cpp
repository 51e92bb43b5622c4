#include "ui/widgets/label_helper_top.h"

#include "api/activities.h"
#include "api/level_model.h"
#include "api/rank.h"
#include "api/server_clock.h"
#include "api/sound.h"
#include "engine/log.h"
#include "protocol/PlatData/promotions.msg.h"

namespace {

constexpr int kGroupRankTab = 2;

void Dim(const Ref<Node>& arrow, bool dim) {
  if (arrow) arrow->GetOrAdd<CanvasGroup>()->SetAlpha(dim ? 0.5f : 1);
}

}  // namespace

void LabelHelper_Top::InitEntity() {
  LabelStrip::InitEntity();
  if (const Node* const dots = node->Find("point"))
    for (Node* dot : dots->Children()) alivePoint.push_back(dot);
  btn_up = node->Find("up"), btn_down = node->Find("down");
  for (const auto& [arrow, way] : {std::pair(btn_up, 0), std::pair(btn_down, 1)})
    if (arrow) arrow->GetOrAdd<Button>()->Click(*this, [this, way] { BtnClick(way); });
  ShowTabs(GroupRankOpen(Level::Counts));
}

bool LabelHelper_Top::GroupRankOpen(Level level) {
  const IArchitecture& game = GameApp::Interface();
  const auto activities = game.GetSystem<ICLevelSystem>();
  if (!activities->IsActiveOpen(CLevel::GroupRank)) return false;
  const auto cfg = activities->CLevelCfg<PlatEvent::ActiveCTeamMatchCfg>(CLevel::GroupRank);
  if (level == Level::Counts && game.GetModel<ILevelModel>()->PerformLevel() < (cfg ? int(cfg->teamMatchLockLv) : 0))
    return false;
  constexpr std::int64_t kMillis = 1000;
  const auto match = activities->CLevelInfo<PlatEvent::TeamMatchData>(CLevel::GroupRank);
  return !match || match->coolDown >= game.GetSystem<IServerClock>()->GetServerMillTime() ||
         activities->IsActiveInTime(CLevel::GroupRank, cfg ? cfg->specialTime / kMillis : 0);
}

void LabelHelper_Top::FlushState() { ShowTabs(GroupRankOpen(Level::Ignored)); }

void LabelHelper_Top::ShowTabs(bool groupRank) {
  _maxIndex = groupRank ? kGroupRankTab : kGroupRankTab - 1;
  if (Node* const tab = TabAt(kGroupRankTab); tab && groupRank) tab->SetActive(true);
  for (int i = 0; i <= _maxIndex; ++i) ShowDot(i, true);
}

void LabelHelper_Top::ShowDot(int index, bool shown) {
  if (index >= 0 && index < int(alivePoint.size()) && alivePoint[index]) alivePoint[index]->SetActive(shown);
}

void LabelHelper_Top::PickLabel(int index) {
  _index = index;
  for (int i = 0; i < TabCount(); ++i)
    if (Node* const tab = TabAt(i)) tab->SetActive(i == index);
  for (int i = 0; i < int(alivePoint.size()); ++i)
    if (Node* const lit = alivePoint[i] ? alivePoint[i]->Child(0) : nullptr) lit->SetActive(i == index);
  Dim(btn_up, _index == 0);
  Dim(btn_down, _index != 0 && _index == _maxIndex);
  GetSystem<ISoundSystem>()->PlaySound("common_choose");
  SendCommand<Publish<LabelHelperPickLabelEvent>>(index);
  Choose(index);
}

void LabelHelper_Top::BtnClick(int index) {
  PickLabel(index == 0 ? std::max(_index - 1, 0) : std::min(_index + 1, _maxIndex));
}

void LabelHelper_Top::HideLabel(int index) {
  if (Node* const tab = TabAt(index)) tab->SetActive(false);
  --_maxIndex;
  PickLabel(0);
  ShowDot(index, false);
}

void LabelHelper_Top::ControlLabel(int index, bool active) {
  if (Node* const tab = TabAt(index); tab && !tab->Active()) tab->SetActive(active);
}
