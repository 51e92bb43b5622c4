#include "features/quest/ui_quest_tool.h"

#include "api/constants.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/level.h"
#include "api/machine.h"
#include "api/mission.h"
#include "api/mission_progress.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/server_clock.h"
#include "api/slot_kinds.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/ui/markup.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/missions.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "ui/panels/layer_manager.h"

using namespace PlatEvent;
namespace GoodsID = Define::C_Common::GoodsID;
namespace LayerID = Define::C_Layer::LayerID;

void UIQuestTool::OnInit() {
  constexpr double kReadTime = 8;
  StartRoutine(TurnProps());
  Refresh();
  Entry->SetActive(false);
  StartRoutine(MoveTips(true));
  tips_ = After(kReadTime, [this] { StartRoutine(MoveTips(false)); });
  // Closes this panel at the season's end. A player who then leaves the machine comes to the lobby, not to the island.
  const std::int64_t end = GetModel<IRankModel>()->GetRankEndTime(int(Define::C_Common::RankType::QuestRank)) / 1000;
  if (end > GetSystem<IServerClock>()->GetServerTime() && !JourneyGuide().CheckIsNew())
    Every(1, [this, end] {
      if (GetSystem<IServerClock>()->GetServerTime() < end) return;
      Journey().QuestEndBack = true;
      CloseSelf();
    });
}

void UIQuestTool::OnListenButton() {
  Entry->GetOrAdd<Button>()->Click([this] { Toggle(true); });
  MakeDraggable(*Tool, nullptr);
  MakeDraggable(*Btn, [this] { Toggle(false); });
  MakeDraggable(*Prop, [] { LayerManager::OpenPanel(LayerID::UIQuestShop); });
  MakeDraggable(*Wheel, [] {
    if (!Journey().IsWheelDone()) LayerManager::OpenPanel(LayerID::UIQuestWheel);
  });
  for (Element<Node>& row : rows_)
    MakeDraggable(*row, [this] {
      Cancel(tips_);
      StartRoutine(MoveTips(!areTipsOut_));
    });
}

// Makes a part of the tool clickable. The player can also drag the whole tool with this part.
void UIQuestTool::MakeDraggable(Node& part, std::function<void()> click) {
  auto* const drag = part.GetOrAdd<DragControl>();
  drag->control = Tool.Get();
  drag->backType = BackType::Vertical;
  drag->rangeObj = {bars_[0].Get(), bars_[1].Get()};
  drag->SetBack(std::move(click));
  drag->ResetData();
  drags_.emplace_back(drag);
}

void UIQuestTool::OnListenEvent() {
  Listen<IslandMissionRefreshEvent>([this](const IslandMissionRefreshEvent&) { Refresh(); });
  Listen<RspGetAllPropInfoEvent>([this](const RspGetAllPropInfoEvent&) { Refresh(); });
  Listen<NotiffyFlushWheelEvent>([this](const NotiffyFlushWheelEvent&) { Refresh(); });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { SetInteractive(false); });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) { SetInteractive(true); });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent&) {
    // On re-entry, the machine has heard this event before, and may already be in a bonus. So the event's own state is
    // too old.
    const E_FEATURE_GAME state = GetSystem<IMachineSystem>()->LocalCurStatus();
    node->GetOrAdd<CanvasGroup>()->Set(state <= E_FEATURE_GAME::FeatureFreeGame);
    SetInteractive(true);
  });
}

// Blocks the tool's buttons during a spin, and unblocks them afterwards. Their look doesn't change.
void UIQuestTool::SetInteractive(bool listens) {
  node->GetOrAdd<CanvasGroup>()->listens = listens;
  for (const Ref<DragControl>& drag : drags_) drag->canControl = drag->canClick = listens;
}

void UIQuestTool::Toggle(bool open) {
  constexpr float kOpenTime = 0.5F, kCloseTime = 0.4F;
  if (std::exchange(isOpen_, open) == open) return;
  Tweens::Kill(static_cast<const Object*>(Tool.Get()));
  Tool->SetActive(true);
  Entry->SetActive(!open);
  ScaleTo(*Tool, open ? 1 : 0, open ? kOpenTime : kCloseTime)->SetTarget(*Tool)->OnComplete([this] {
    Tool->SetActive(isOpen_);
  });
}

// Slides the missions' texts out or in, one row after the other.
Task<> UIQuestTool::MoveTips(bool out) {
  constexpr float kMoveTime = 0.2F;
  if (tipsMove_ || areTipsOut_ == out) co_return;
  tipsMove_ = true, areTipsOut_ = out;
  for (Element<Node>& row : rows_) {
    if (!row->ActiveSelf() || row->Find("done")->ActiveSelf()) continue;
    Node& tips = *row->Find("Tips");
    if (out) tips.scale = {0, 0, 1};
    tips.SetActive(true);
    ScaleTo(tips, out ? 1 : 0, kMoveTime)->SetTarget(tips)->OnComplete([&tips, out] { tips.SetActive(out); });
    co_await Seconds(kMoveTime);
  }
  tipsMove_ = false;
}

// --- Missions ---

static int PercentOf(const MissionInfo& mission) {
  return mission.status == MissionStatus::kRunning ? PercentDone(mission) : 100;
}

void UIQuestTool::Refresh() {
  constexpr float kGrowTime = 0.5F;
  const auto missions = Journey().CurMissions();
  int done = 0;
  for (int i = 0; i < kRows; ++i) {
    const bool isThere = std::size_t(i) < missions.size();
    rows_[i]->SetActive(isThere);
    if (!isThere) continue;
    ShowRow(*rows_[i], *missions[std::size_t(i)]);
    done += missions[std::size_t(i)]->status != MissionStatus::kRunning;
  }
  FillTo(*Fill, missions.empty() ? 0 : float(done) / float(missions.size()), kGrowTime);
  Count->SetText(FormatText("{0}/{1}", done, missions.size()));
  ShowProps();
  Prop->SetActive(FindPanelClass(LayerID::UIQuestShop) && !JourneyGuide().CheckIsNew());
  ShowWheel();
  constexpr float kMargins = 16;
  const float more = PreferredSize(*Item).y + kMargins - Tool->Size().y;
  Tool->SetHeight(Tool->Size().y + more);
  // moves the center down, so that the top edge stays in place
  Tool->SetLocalPosition(Tool->LocalPosition() - Vec3{0, more / 2, 0});
  for (const Ref<DragControl>& drag : drags_) drag->ResetData();
}

void UIQuestTool::ShowRow(Node& row, const MissionInfo& mission) {
  const bool isDone = mission.status != MissionStatus::kRunning;
  const int percent = PercentOf(mission);
  row.Find("Icon")->Get<Image>()->SetSprite(SpriteAtlasManager::Instance().GetSprite(
      "UIQuest", "mission_" + std::to_string(QuestModel::IconOf(mission.eventID))));
  row.Find("Tips/TipsTxt")
      ->Get<Text>()
      ->SetText(Tagged(GetSystem<IMissionSystem>()->GetConfidtionStr(mission, MissionText::Quest)));
  row.Find("Tips/Stars")->Get<Text>()->SetText("+" + std::to_string(*mission.point));
  row.Find("Bar")->SetActive(!isDone);
  row.Find("Bar/Fill")->Get<Image>()->SetFill(float(percent) / 100);
  row.Find("Bar/Value")->Get<Text>()->SetText(std::to_string(percent) + "%");
  row.Find("done")->SetActive(isDone);
  if (isDone) row.Find("Tips")->SetActive(false);
  Button& skip = *row.Find("Tips/Skip")->Get<Button>();
  skip.Show(!isDone && !JourneyGuide().CheckIsNew() &&
            (GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::Skip) >= mission.point ||
             FindPanelClass(LayerID::UIQuestShop)));
  Text& price = *row.Find("Tips/Skip/SkipTxt")->Get<Text>();
  price.SetText(std::to_string(*mission.point));
  constexpr Color kTooDear{1, 0.45F, 0.45F, 1}, kHeld{1, 1, 1, 1};
  price.SetColor(GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::Skip) < mission.point ? kTooDear : kHeld);
  skip.Click([this, mission = msg::Sub<MissionInfo>(msg::Clone(mission))] { Skip(*mission); });
}

// The button shows two numbers in turn: tickets that skip a mission, and spins that count twice for missions.
void UIQuestTool::ShowProps() {
  const Ref<IGoodsModel> goods = GetModel<IGoodsModel>();
  const auto write = [&goods](Text& text, int prop, const char* unit) {
    const int held = goods->GetNormalPropNum(prop);
    text.SetText(held > 0 ? std::to_string(held) + unit : "BUY");
  };
  write(*Tickets, GoodsID::Skip, "");
  write(*Doubles, GoodsID::DoubleSpin, " SPINS");
  for (int i = 0; i < faces_.Count(); ++i) faces_[i]->SetActive(i == face_);
}

Task<> UIQuestTool::TurnProps() {
  constexpr double kReadTime = 4.6;
  constexpr float kExitTime = 0.4F, kFadeInTime = 0.6F;
  while (true) {
    co_await Seconds(kReadTime);
    co_await FadeTo(*Prop, 0, kExitTime)->Finished();
    face_ = 1 - face_;
    ShowProps();
    FadeTo(*Prop, 1, kFadeInTime);
  }
}

// Asks whether to finish a mission for tickets. If the player has too few tickets, opens the shop.
void UIQuestTool::Skip(const MissionInfo& mission) {
  if (GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::Skip) < mission.point)
    LayerManager::OpenPanel(LayerID::UIQuestShop);
  else if (!GetNet<IPlatNet>()->IsAwaited(SKIP_NEW_ISLAND_MISSION))  // else the last mission's tickets still count
    LayerManager::OpenPanel(LayerID::UIQuestBuyPropDialog,
                            UIQuestBuyPropDialogData{.skipNum = *mission.point, .missionID = *mission.missionID});
}

// Shows the island's wheel from its last city on. The first star there unlocks the wheel.
void UIQuestTool::ShowWheel() {
  const auto& cities = Journey().CurCityInfo();
  const bool isThere = Journey().OpenIsland() && !cities.empty() && cities.back()->cityStatus != QuestStatus::kLocked &&
                       FindPanelClass(LayerID::UIQuestWheel);
  const bool isOpen = isThere && Journey().IsIslandPlayed();
  Wheel->SetActive(isThere);
  dot->SetActive(isOpen && JourneyGuide().GetQuestWheelSpinState() > 0);
  const int percent = isOpen ? Journey().WayToWheelSpin().percent : 0;
  lWheel->SetText(isOpen && Journey().IsWheelDone() ? "DONE!" : std::to_string(percent) + "%");
}
