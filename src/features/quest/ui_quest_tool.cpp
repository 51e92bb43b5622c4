#include "features/quest/ui_quest_tool.h"

#include "api/goods.h"
#include "api/level.h"
#include "api/mission.h"
#include "api/panel_ids.h"
#include "api/plat.h"
#include "api/rank.h"
#include "api/slot.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "player/config/sprite_atlas_manager.h"
#include "slot/events.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/drag/drag_control.h"

using namespace PlatEvent;
namespace GoodsID = Define::C_Common::GoodsID;
namespace LayerID = Define::C_Layer::LayerID;

void UIQuestTool::OnInit() {
  auto* const drag = Entry->GetOrAdd<DragControl>();
  drag->control = Root.Get();
  drag->backType = BackType::Vertical;
  drag->SetBack([this] { Toggle(!isOpen_); });
  Tool->SetActive(false);
  Tool->scale = {0, 0, 1};
  Refresh();
}

void UIQuestTool::OnListenButton() {
  Btn->Click([this] { Toggle(false); });
  Prop->Click([] { LayerManager::OpenPanel(LayerID::UIQuestShop); });
  Wheel->GetOrAdd<Button>()->Click([] { LayerManager::OpenPanel(LayerID::UIQuestWheel); });
}

void UIQuestTool::OnListenEvent() {
  Listen<IslandMissionRefreshEvent>([this](const IslandMissionRefreshEvent&) { Refresh(); });
  Listen<RspGetAllPropInfoEvent>([this](const RspGetAllPropInfoEvent&) { Refresh(); });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { Toggle(false); });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
    node->GetOrAdd<CanvasGroup>()->Set(event.State <= E_FEATURE_GAME::FeatureFreeGame);
  });
}

void UIQuestTool::Toggle(bool open) {
  constexpr float kMoves = 0.25F;
  constexpr double kStays = 8;
  Cancel(closing_);
  if (open) closing_ = After(kStays, [this] { Toggle(false); });
  if (std::exchange(isOpen_, open) == open) return;
  Tweens::Kill(static_cast<const Object*>(Tool.Get()));
  Tool->SetActive(true);
  ScaleTo(*Tool, open ? 1 : 0, kMoves)->SetTarget(*Tool)->OnComplete([this] { Tool->SetActive(isOpen_); });
}

// --- Missions ---

static std::int64_t CountIn(const std::vector<std::string>& counts) {
  return counts.empty() ? 0 : ParseNumber<std::int64_t>(counts[0]).value_or(0);
}
static float PartOf(const MissionInfo& mission) {
  if (mission.status != MissionStatus::kRunning) return 1;
  const std::int64_t target = CountIn(mission.target);
  return target > 0 ? std::min(1.F, float(double(CountIn(mission.progress)) / double(target))) : 0;
}

void UIQuestTool::Refresh() {
  constexpr float kGrows = 0.5F;
  const auto missions = Journey().CurMissions();
  int done = 0;
  for (int i = 0; i < kRows; ++i) {
    const bool isThere = std::size_t(i) < missions.size();
    rows_[i]->SetActive(isThere);
    if (!isThere) continue;
    ShowRow(*rows_[i], *missions[std::size_t(i)]);
    done += missions[std::size_t(i)]->status != MissionStatus::kRunning;
  }
  FillTo(*Fill, missions.empty() ? 0 : float(done) / float(missions.size()), kGrows);
  Count->SetText(FormatText("{0}/{1}", done, missions.size()));
  Tickets->SetText(std::to_string(GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::Skip)));
  Prop->Show(FindPanelClass(LayerID::UIQuestShop) && !JourneyGuide().CheckIsNew());
  ShowWheel();
  constexpr float kHead = 86, kRow = 110, kFoot = 96;
  const bool hasFoot = Prop->node->ActiveSelf() || Wheel->ActiveSelf();
  Tool->SetHeight(kHead + kRow * float(missions.size()) + (hasFoot ? kFoot : 0));
}

void UIQuestTool::ShowRow(Node& row, const MissionInfo& mission) {
  const bool isDone = mission.status != MissionStatus::kRunning;
  const float part = PartOf(mission);
  row.Find("Icon")->Get<Image>()->SetSprite(SpriteAtlasManager::Instance().GetSprite(
      "UIQuest", "mission_" + std::to_string(QuestModel::IconOf(mission.eventID))));
  row.Find("TipsTxt")->Get<Text>()->SetText(GetSystem<IMissionSystem>()->GetConfidtionStr(mission, MissionText::Quest));
  row.Find("Stars")->Get<Text>()->SetText("+" + std::to_string(*mission.point));
  row.Find("Bar")->SetActive(!isDone);
  row.Find("Bar/Fill")->Get<Image>()->SetFill(part);
  row.Find("Bar/Value")->Get<Text>()->SetText(std::to_string(int(part * 100)) + "%");
  row.Find("done")->SetActive(isDone);
  Button& skip = *row.Find("Skip")->Get<Button>();
  skip.Show(!isDone && !JourneyGuide().CheckIsNew() &&
            (GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::Skip) >= mission.point ||
             FindPanelClass(LayerID::UIQuestShop)));
  row.Find("Skip/SkipTxt")->Get<Text>()->SetText(std::to_string(*mission.point));
  skip.Click([this, mission = msg::Sub<MissionInfo>(msg::Clone(mission))] { Skip(*mission); });
}

// With too few tickets he is led to where they are sold.
void UIQuestTool::Skip(const MissionInfo& mission) {
  if (GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::Skip) < mission.point)
    LayerManager::OpenPanel(LayerID::UIQuestShop);
  else
    LayerManager::OpenPanel(LayerID::UIQuestBuyPropDialog,
                            UIQuestBuyPropDialogData{.skipNum = *mission.point, .missionID = *mission.missionID});
}

void UIQuestTool::ShowWheel() {
  const auto island = Journey().OpenIsland();
  const bool isOpen = island && Journey().IsIslandPlayed() && FindPanelClass(LayerID::UIQuestWheel);
  Wheel->SetActive(isOpen);
  dot->SetActive(isOpen && JourneyGuide().GetQuestWheelSpinState() > 0);
}
