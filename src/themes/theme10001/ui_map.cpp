#include "themes/theme10001/ui_map.h"

#include "engine/skeleton.h"
#include "slot/sound/slot_sound.h"
#include "ui/coins/coins.h"
#include "ui/panels/abstract_view.h"

namespace Theme10001 {

namespace {

// These belong to the screen's layout. For each step: how far down the map is drawn, so that the step and the next one
// are seen.
constexpr float kDrawnDown[kMapSteps] = {0,    0,    454,  454,  869,  869,  1041, 1241, 1441,
                                         1761, 1861, 1877, 2167, 2167, 2367, 2684, 2910, 2990};
constexpr float kHeights[] = {120, 120, 140, 160, 180};  // of the piggy above a box, and above each building
constexpr Vec3 kFoot{-30, 419};
constexpr float kDesignedShape = 720.F / 1560, kWidening = 0.4F;

constexpr float kSlide = 0.3F;  // seconds

void ShowPart(const Node& step, std::string_view name, bool shown) {
  if (Node* const part = step.FindDeep(name)) part->SetActive(shown);
}
void Write(const Node& step, std::string_view name, const std::string& text) {
  if (Node* const part = step.FindDeep(name)) part->GetOrAdd<Text>()->SetText(text);
}

}  // namespace

class UIMap_10001 : public AbstractView {
  Element<ScrollView> ObjectAni{*this, "ObjectAni"};
  Element<Node> MapNode{*this, "MapNode"}, user_node{*this, "user_node"};
  Elements<Node> mapItems{*this, "map_item{}", kMapSteps, 1};
  Element<Skeleton> spOpen{*this, "spOpen"}, spBigOpen{*this, "spBigOpen"};
  Element<Button> BackButton{*this, "BackButton"};

  void OnInit() override { NeedStopSpin = true; }
  void OnListenButton() override {
    BackButton->Click([this] { ClickCloseButton(); });
  }
  void OnOpen() override;
  void CloseButton() override { HideSelf(); }
  void OnClose() override {
    GetModel<ISlotGameModel>()->IsPauseAutoSpin = false;
    if (const Ref<IThemeModel> model = GetModel<IThemeModel>()) model->BShowMap = false;
  }

  void FitScreen();
  Tween* SlideTo(float y) {
    Tweens::Kill(ObjectAni->node);
    return LocalMoveTo(*ObjectAni->node, {0, y}, kSlide);
  }
  void HideSelf() {
    SlotSound::Instance().PlaySound("th10001_map_close");
    BackButton->Show(false);
    SlideTo(node->Size().y)->OnComplete([this] { CloseSelf(); });
  }

  // --- The way up to a step has been gone; 0: none of it ---
  void ShowSteps(int reached);
  void ShowBuilding(const MapNodeInfo& info, bool isReached, int boosters);
  Vec3 PiggyAt(int step);
  Vec2 ContentAt(int step);
  void StandAt(int step) {
    user_node->SetLocalPosition(PiggyAt(step));
    ObjectAni->Stop();
    ObjectAni->content->anchoredPosition = ContentAt(step);
  }

  // --- The piggy moves on ---
  void Advance(int step);
  void Jump(int step);
  void OpenStep(int step);
};

void UIMap_10001::OnOpen() {
  const std::shared_ptr<UIMap_10001Data> data = Data<UIMap_10001Data>();
  if (data->closeBack) OnClosed(std::exchange(data->closeBack, nullptr));
  const Ref<IThemeModel> model = GetModel<IThemeModel>();
  if (std::exchange(model->BShowMap, true) && !data->showAnim) return HideSelf();
  GetModel<ISlotGameModel>()->IsPauseAutoSpin = true;
  Tweens::Kill(node);
  BackButton->Show(false);  // it doesn't slide, and would lie over the machine
  ObjectAni->vertical = !data->showAnim;
  FitScreen();
  if (data->showAnim) {
    // Also to the last step, after which all begins anew.
    Advance(std::clamp<int>(model->MapInfo->stage, 0, kMapSteps));
  } else {
    const int reached = std::clamp(GetSystem<IThemeSystem>()->Stage(), 0, kMapSteps);
    ShowSteps(reached);
    StandAt(reached);
  }
  SlotSound::Instance().PlaySound("th10001_map_open");
  ObjectAni->node->SetLocalPosition({0, node->Size().y});
  SlideTo(0)->OnComplete([this, canGoBack = !data->showAnim] { BackButton->Show(canGoBack); });
}

// The way leads upwards. On a wide screen it is larger.
void UIMap_10001::FitScreen() {
  const Vec2 screen = node->Size();
  const float scale = 1 + std::max(0.F, screen.x / screen.y - kDesignedShape) / kWidening;
  MapNode->scale = {scale, scale, 1};
  Node& content = *ObjectAni->content;
  content.anchorMin = {0, 0}, content.anchorMax = {1, 0}, content.pivot = {0.5F, 0};
  content.SetHeight(MapNode->Size().y * scale);
}

Vec3 UIMap_10001::PiggyAt(int step) {
  if (step < 1) return kFoot;
  return mapItems[step - 1]->LocalPosition() + Vec3(0, kHeights[BuildingAt(step)]);
}

// A wide screen shows less of the way: the piggy stands lower on it, so that the next step is seen.
Vec2 UIMap_10001::ContentAt(int step) {
  const float most = ObjectAni->content->Size().y - ObjectAni->node->Size().y;
  const float piggy = PiggyAt(step).y, scale = MapNode->scale.y;
  const float down = piggy * scale - (piggy - kDrawnDown[std::max(step, 1) - 1]) / scale;
  return {0, -std::min(most, down)};
}

void UIMap_10001::ShowSteps(int reached) {
  int boosters = 0;  // found since the last building
  for (const MapNodeInfo& info : GetModel<IThemeModel>()->LocalThemeCfg->MapNodeInfo) {
    if (info.step < 1 || info.step > kMapSteps) continue;
    const bool isReached = info.step <= reached;
    if (BuildingAt(info.step)) {
      ShowBuilding(info, isReached, std::exchange(boosters, 0));
      continue;
    }
    boosters += isReached;
    ShowPart(*mapItems[info.step - 1], "state0", !isReached);
    ShowPart(*mapItems[info.step - 1], "state1", isReached);
  }
}

void UIMap_10001::ShowBuilding(const MapNodeInfo& info, bool isReached, int boosters) {
  constexpr int kForLargerPiggies = 2;  // the second box brings them
  const Node& building = *mapItems[info.step - 1];
  const msg::Sub<Slot2::TPiggyMapInfo> map = GetModel<IThemeModel>()->MapInfo;
  const int larger = boosters >= kForLargerPiggies ? *map->piggyWinMulti : 0;
  Write(building, "label_piggy_value", Coins::TransSymbolValue(map->avgBet * (info.coin + larger), 3));
  Write(building, "label_get", std::to_string(boosters));
  const auto isWon = GetModel<IThemeModel>()->Boosters();
  for (int i = 0; i < kBoosters; ++i) {
    const std::string number = std::to_string(i + 1);
    ShowPart(building, "booster" + number, boosters > i);
    ShowPart(building, "right" + number, boosters > i && isWon[std::size_t(i)]);
    ShowPart(building, "wrong" + number, boosters > i && !isWon[std::size_t(i)]);
  }
  ShowPart(building, "booster_table_node", !isReached);
  ShowPart(building, "piggy_value_info", !isReached);
  constexpr Color kDark{0.3F, 0.3F, 0.3F, 1};
  if (Node* const picture = building.Find("build_ani/Image"))
    picture->GetOrAdd<Image>()->color = isReached ? kDark : Color{};
}

// Jump and scroll run beside the timeline, which closes the map.
void UIMap_10001::Advance(int step) {
  ShowSteps(step - 1);
  StandAt(step - 1);
  Sequence(*node)
      ->InsertCallback(1, [this, step] { Jump(step); })
      ->InsertCallback(1.2F,
                       [this, step] {
                         if (step > 1) AnchorMoveTo(*ObjectAni->content, ContentAt(step), 0.5F);
                       })
      ->InsertCallback(1.86F, [this, step] { OpenStep(step); })
      ->InsertCallback(4.66F, [this] { HideSelf(); });
}

void UIMap_10001::Jump(int step) {
  if (step > 0) {
    SlotSound::Instance().PlaySound("th10001_piggy_move");
    JumpTo(*user_node, PiggyAt(step), 100, 1, 0.5F);
  }
  GetArchitecture().SendEvent(CollectProgressEvent{});
}

void UIMap_10001::OpenStep(int step) {
  if (step < 1) return;
  const bool isBox = !BuildingAt(step);
  Node& item = *mapItems[step - 1];
  Skeleton& opening = isBox ? *spOpen : *spBigOpen;
  opening.node->SetParent(&item, Keep::Local);
  opening.node->SetLocalPosition({});
  opening.Stop();
  opening.Show(true);
  opening.Set(0, "play", false);
  if (isBox) ShowPart(item, "state0", false);
  SlotSound::Instance().PlaySound(isBox ? "th10001_box_open" : "th10001_building");
  After(isBox ? 1.45 : 0.9, [this, &opening, step] {
    opening.Show(false);
    ShowSteps(step);
  });
}

void OpenMap(UIMap_10001Data data) { UIKit::OpenPanel<UIMap_10001>(UILevel::PopUI, std::move(data)); }

}  // namespace Theme10001
