#include "themes/theme10001/ui_map.h"

#include "engine/skeleton.h"
#include "themes/theme10001/cfg.h"
#include "themes/theme10001/piggy.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

namespace Theme10001 {

namespace {

void Write(const Node& step, std::string_view name, const std::string& text) {
  if (Node* const part = step.FindDeep(name)) part->GetOrAdd<Text>()->SetText(text);
}

}  // namespace

class UIMap_10001 : public StageMap {
 public:
  UIMap_10001() : StageMap(kMapSteps, {"th10001_", "map_open", "map_close", "piggy_move"}) {}

 private:
  Element<Skeleton> spBigOpen{*this, "spBigOpen"};

  int Reached() override { return Stage(); }
  int Next() override { return Map()->stage; }  // unlike Stage(), this is never 0 at the last step

  void ShowStep(Node& step, int number, int reached) override {
    if (BuildingAt(number)) return ShowBuilding(step, number, reached);
    StageMap::ShowStep(step, number, reached);
  }
  void ShowBuilding(const Node& building, int number, int reached);
  Task<> OpenStep(Node& step, int number) override;

  // Returns where the piggy stands at a step.
  Vec3 FigureAt(int step) override {
    // height above the step's picture: for a box, and for each of the four buildings
    constexpr float kHeights[] = {120, 120, 140, 160, 180};
    if (step < 1) return {-30, 419};
    return mapItems[step - 1]->LocalPosition() + Vec3(0, kHeights[BuildingAt(step)]);
  }
  float DrawnDown(int step) override {
    constexpr float kDown[kMapSteps] = {0,    0,    454,  454,  869,  869,  1041, 1241, 1441,
                                        1761, 1861, 1877, 2167, 2167, 2367, 2684, 2910, 2990};
    return kDown[std::max(step, 1) - 1];
  }
};

// Writes on a building what its free games offer: the pay of each piggy symbol, and the number of boosters (extras).
void UIMap_10001::ShowBuilding(const Node& building, int number, int reached) {
  // The second booster lets piggies pay more.
  constexpr int kLargerPiggiesBooster = 2;
  const msg::Sub<Slot2::TPiggyMapInfo> map = Map();
  const int before = BuildingAt(number) > 1 ? kBuildings[BuildingAt(number) - 2] : 0;
  // The box that the piggy is about to open counts already.
  const int boxes = Data<StageMapData>()->advances ? Next() : reached;
  const int boosters = std::clamp(boxes - before, 0, number - before - 1);
  const int larger = boosters >= kLargerPiggiesBooster ? *map->piggyWinMulti : 0;
  const MapNodeInfo* const info = ThemeLocalCfg::Instance().NodeAt(number);
  const int coin = info ? info->coin : 0;
  Write(building, "label_piggy_value", Coins::TransSymbolValue(map->avgBet * (coin + larger), 3));
  Write(building, "label_get", std::to_string(boosters));
  const auto isWon = BoostersOf(*map);
  for (int i = 0; i < kBoosters; ++i) {
    const std::string name = std::to_string(i + 1);
    ShowPart(building, "booster" + name, boosters > i);
    ShowPart(building, "right" + name, boosters > i && isWon[std::size_t(i)]);
    ShowPart(building, "wrong" + name, boosters > i && !isWon[std::size_t(i)]);
  }
  const bool isReached = number <= reached;
  ShowPart(building, "booster_table_node", !isReached);
  ShowPart(building, "piggy_value_info", !isReached);
  constexpr Color kDark{0.3F, 0.3F, 0.3F, 1};
  if (Node* const picture = building.Find("build_ani/Image"))
    picture->GetOrAdd<Image>()->color = isReached ? kDark : Color{};
}

Task<> UIMap_10001::OpenStep(Node& step, int number) {
  const bool isBox = !BuildingAt(number);
  Skeleton& opening = isBox ? *spOpen : *spBigOpen;
  opening.node->SetParent(&step, Keep::Local);
  opening.node->SetLocalPosition({});
  opening.Stop();
  opening.Show(true);
  opening.Set(0, "play", false);
  if (isBox) ShowPart(step, "state0", false);
  PlaySound(isBox ? "box_open" : "building");
  constexpr float kBoxOpenTime = 1.45F, kBuildingOpenTime = 0.9F, kContinueDelay = 2.8F;
  const float opens = isBox ? kBoxOpenTime : kBuildingOpenTime;
  co_await DelayManager::WaitTimeAsync(opens);
  FadeOver(step);
  opening.Show(false);
  ShowStep(step, number, number);
  co_await DelayManager::WaitTimeAsync(kContinueDelay - opens);
}

Ref<StageMap> OpenMap(StageMapData data) { return UIKit::OpenPanel<UIMap_10001>(UILevel::PopUI, std::move(data)); }

}  // namespace Theme10001
