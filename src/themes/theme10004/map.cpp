#include "themes/theme10004/map.h"

#include "engine/skeleton.h"
#include "themes/theme10004/cfg.h"
#include "ui/delay_manager.h"

namespace Theme10004 {

namespace {

msg::Sub<Slot2::TRirezidoMapInfo> Map() {
  return Own<Slot2::TRirezidoMapInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MapInfo);
}

void ShowPart(const Node& step, std::string_view name, bool shown) {
  if (Node* const part = step.FindDeep(name)) part->SetActive(shown);
}

}  // namespace

int NextStep() { return Map()->stage + 1; }
WildKind WildsNext() { return WildKind(Cfg_10004::NodeAt(NextStep()).type); }

std::string WildsAt(int castle) {
  const MapNodeInfo node = Cfg_10004::NodeAt(castle);
  if (node.type == StayingWilds) return "STICKY WILDS";
  if (node.type != MultiplyingWilds) return "RANDOM WILDS";
  return std::to_string(node.minMult) + "x-" + std::to_string(node.maxMult) + "x WILDS";
}

// --- The meter ---

float TigerMeter::Progress() const {
  const auto map = Map();
  return map->mapNeedCredits > 0 ? std::clamp(float(map->mapCredits) / float(map->mapNeedCredits), 0.F, 1.F) : 0;
}
int TigerMeter::NextPicture() const { return IsBuilding(NextStep()); }

// --- The way ---

class UIMap_10004 : public StageMap {
 public:
  UIMap_10004() : StageMap(kSteps, "th10004_") {}

 private:
  Element<Skeleton> spOpen{*this, "spOpen"};

  int Reached() override { return Map()->stage; }
  int Next() override { return NextStep(); }

  void ShowStep(Node& step, int number, int reached) override {
    ShowPart(step, "state0", number > reached);
    ShowPart(step, "state1", number <= reached);
    if (Node* const wilds = step.FindDeep("wilds")) wilds->Get<Text>()->SetText(WildsAt(number));
  }
  Task<> OpenStep(Node& step, int number) override {
    constexpr float kOpens = 0.8F;
    spOpen->node->SetParent(&step, Keep::Local);
    spOpen->node->SetLocalPosition({});
    spOpen->Show(true);
    spOpen->Set(0, "play", false);
    PlaySound(IsBuilding(number) ? "map_reward" : "map_move");
    co_await DelayManager::WaitTimeAsync(kOpens);
    spOpen->Show(false);
  }
  Vec3 FigureAt(int step) override {
    constexpr float kOnCastle = 120;
    return StageMap::FigureAt(step) + Vec3(0, IsBuilding(step) ? kOnCastle : 0);
  }
};

void TigerMeter::OpenMap(StageMapData data) { UIKit::OpenPanel<UIMap_10004>(UILevel::PopUI, std::move(data)); }

}  // namespace Theme10004
