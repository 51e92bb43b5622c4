#include "features/tools/ui_theme_tool.h"

#include "api/guide.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/machine.h"
#include "api/machine_events.h"
#include "api/plat_system.h"
#include "api/quest.h"
#include "api/report.h"
#include "api/server_clock.h"
#include "api/slot_kinds.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/util.h"
#include "engine/log.h"
#include "engine/ui/screen.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/road.msg.h"
#include "slot/bars/bars.h"
#include "slot/board/slot_game.h"
#include "slot/events/board.h"
#include "slot/events/turn.h"
#include "ui/widgets/drag/abstract_drag_control.h"

namespace {

constexpr float kMoveTime = 0.3F;

class ColumnDrag : public AbstractDragControl {
 public:
  std::function<Vec2()> range;     // returns the lowest and the highest position to which the column can be dragged
  std::function<bool()> isMoving;  // returns true while the column opens or closes; it can't be dragged then
  void OnPointerDown(const PointerEvent& event) override {
    if (!isMoving()) AbstractDragControl::OnPointerDown(event);
  }
  void LimitMoveRange(Vec2& to) override {
    const Vec2 allowed = range();
    to = {OriPos().x, std::clamp(to.y, allowed.x, allowed.y)};
  }
};

}  // namespace

// --- Tools ---

std::vector<ThemeTool> UIThemeTool::AllowedTools() {
  const std::vector<int> listed = GetSystem<ILobbySystem>()->GetAllButtonModuleCfg();
  std::vector<ThemeTool> tools = dynamic_cast<ThemeToolSystem&>(*GetSystem<IThemeToolSystem>()).ThemeToolList();
  std::erase_if(tools, [&](const ThemeTool& tool) {
    return std::ranges::count(listed, int(tool.id)) == 0 && !(tool.isThere && tool.isThere());
  });
  return tools;
}

void UIThemeTool::MakeTools() {
  for (const ThemeTool& module : AllowedTools()) {
    const Ref<Node> made = mResLoader->Instantiate(std::string(module.name), ContentEntry.Get());
    const Ref<ThemeToolItem> tool = made ? made->Get<ThemeToolItem>() : nullptr;
    if (!tool) continue;
    tool->type = module.id;
    items.push_back(tool);
    constexpr Vec2 kCorner{38, 52};
    if (module.badgeCount)
      AddRedPoint(
          *tool->node, [tool, waiting = module.badgeCount] { return tool->IsLocked() ? 0 : waiting(); }, kCorner);
    else
      AddRedPoint(*tool->node, module.id, kCorner);
    tool->node->GetOrAdd<Button>()->Click([this, id = module.id] { GetSystem<IThemeToolSystem>()->GoToGuide(id); });
  }
}

ThemeToolItem* UIThemeTool::Find(ToolID id) const {
  for (const Ref<ThemeToolItem>& tool : items)
    if (tool && tool->type == id && tool->node->ActiveSelf()) return tool.Get();
  return nullptr;
}

ThemeToolItem* UIThemeTool::First() const {
  if (isRoadOnly_) return Find(kRookieTool);
  for (const Node* const child : ContentEntry->Children())
    if (auto* const tool = child->Get<ThemeToolItem>(); tool && child->ActiveSelf()) return tool;
  return nullptr;
}

Node* UIThemeTool::GetItemByID(ToolID id) {
  if (!isoping) return Entry->node;
  const ThemeToolItem* const tool = Find(id) ? Find(id) : First();
  return tool ? tool->node : Entry->node;
}

bool UIThemeTool::GetToolVisible(ToolID id) {
  const ThemeToolItem* const tool = Find(id);
  if (!tool || isHidden_ || !isShown_) return false;
  return isoping ? GetSystem<IUtilSystem>()->IsViewVisible(*tool->node, *Bg->node) : tool == First();
}

void UIThemeTool::HideTips(std::optional<ToolID> except) {
  for (const Node* const each : NodeTip->Children())
    if (auto* const tip = each->Get<ThemeToolTips>(); tip && tip->type != except) tip->HideTip();
}

void UIThemeTool::ResetOrder() {
  scrolledTo_.reset();
  int place = 0;
  for (const ThemeTool& module : AllowedTools())
    for (const Ref<ThemeToolItem>& tool : items)
      if (tool && tool->type == module.id) tool->node->SetSiblingIndex(place++);
  ShowFirst();
}

// --- Opening and closing ---

void UIThemeTool::OnInit() {
  PutUnderBottomBar(*node);
  Board->SetHeight(0);
  Board->GetOrAdd<CanvasGroup>()->Set(false);
  closedX_ = Column->anchoredPosition.x;
  lowestY_ = Column->anchoredPosition.y;
  for (const auto& handle : {&Entry, &Arrow}) LetDrag(*(*handle)->node);
  // In a wide window, the column opens beside the machine.
  constexpr float kMargin = 6;
  const float width = Board->Size().x, outside = (ScreenSize().x / PixelsPerUnit() - Root->Size().x) / 2;
  isBeside_ = outside > width + 2 * kMargin;
  if (isBeside_) Board->anchoredPosition.x = width + kMargin;
  MakeTools();
  ControlShow(true);
}

void UIThemeTool::OnListenButton() {
  Entry->Click([this] {
    if (const ThemeToolItem* const first = First()) GetSystem<IThemeToolSystem>()->GoToGuide(first->type);
  });
  Arrow->Click([this] {
    using namespace Define::C_Report::ClickAction;
    if (moving_) return;
    Toggle();
    GetSystem<IReportSystem>()->ReportClickAction(isoping ? ThemeToolClose : ThemeToolShow);
    SaveChoice();
  });
  Bg->onChange.Add(*this, [this](Vec2) { HideTips(scrolledTo_); });
}

float UIThemeTool::HeightWhenOpen() const {
  constexpr float kMaxHeight = 400, kPadding = 10;
  return std::min(kMaxHeight, PreferredSize(*ContentEntry).y + kPadding);
}

// Saves whether the player has closed the column of tools. A closed column stays closed until midnight.
void UIThemeTool::SaveChoice() const {
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  GetSystem<IStorageSystem>()->SetDataById(Define::S_UIThemeUser::ThemeToolShow, isoping ? std::int64_t() : now);
}
void UIThemeTool::OpenOnceADay() {
  const auto closed = GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(Define::S_UIThemeUser::ThemeToolShow);
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (!isoping && GetSystem<IPlatSystem>()->CheckIsDiffDay(now, closed, true)) Toggle();
}

// --- Position ---

void UIThemeTool::LetDrag(Node& handle) {
  auto* const drag = handle.Add<ColumnDrag>();
  drag->control = Column.Get();
  drag->backType = BackType::Vertical;
  drag->isMoving = [this] { return bool(moving_); };
  drag->range = [this] {
    const Vec2 allowed = AllowedRange(isoping ? Board->Size().y : 0);
    const float shift = Column->LocalPosition().y - Column->anchoredPosition.y;
    return Vec2{allowed.x + shift, allowed.y + shift};
  };
}
bool UIThemeTool::IsOnLeft() const { return Column->anchoredPosition.x < -Root->Size().x / 2; }
Vec2 UIThemeTool::AllowedRange(float above) const {
  constexpr float kTopBarHeight = 200, kMargin = 20;  // kTopBarHeight includes the labels below the bar
  constexpr float kGemsHeight = 100;                  // height of the gems' tab, the lowest thing on the left
  const float lowest = lowestY_ + (IsOnLeft() ? kGemsHeight : 0);
  return {lowest,
          std::max(lowest, Root->Size().y - kTopBarHeight - Column->Size().y - (above > 0 ? above + kMargin : 0))};
}
// Where the column moves:
// - when it opens: higher than the reels, if there is room. There it stands on the left, where most machines have a
//   figure, because signs and counters are on the right. On the journey, the left belongs to its missions.
// - when it closes: back to its former position
UIThemeTool::Place UIThemeTool::NextPlace() {
  constexpr float kJackpotsHeight = 330, kMargin = 10, kMinHeight = 240;
  const float now = Column->anchoredPosition.y;
  if (!isoping) return {{closedX_, IsOnLeft() || std::abs(now - openY_) < 1 ? closedY_ : now}, 0};
  closedY_ = now;
  float height = HeightWhenOpen(), stage = 0;
  if (const Node* const reels = isBeside_ ? nullptr : GetSystem<IThemeToolSystem>()->GetRankFlyArea()) {
    const Rect rect = reels->WorldRect();
    stage = Root->FromWorld({rect.x, rect.y + rect.height}).y + Root->Size().y / 2;
  }
  const float room = Root->Size().y - kJackpotsHeight - stage - Column->Size().y - kMargin;
  const bool rises = now < stage && room >= kMinHeight;
  if (rises) height = std::min(height, room);
  openY_ = std::min(rises ? stage : now, AllowedRange(height).y);
  const float tab = Column->Size().x, list = Board->Size().x;
  const bool isLeft = rises && !GetModel<IQuestModel>()->IsInQuest();
  if (!isBeside_) Board->anchoredPosition.x = isLeft ? list - tab : 0;
  return {{isLeft ? tab - Root->Size().x - closedX_ : closedX_, openY_}, height};
}
void UIThemeTool::AllowDrag(bool isAllowed) {
  for (const auto& handle : {&Entry, &Arrow}) (*handle)->node->Get<ColumnDrag>()->canControl = isAllowed;
}

void UIThemeTool::Toggle() {
  if (moving_ || !First() || isRoadOnly_) return;
  isoping = !isoping;
  ResetOrder();
  HideTips(First()->type);
  ResetPos();
  auto* const group = Board->GetOrAdd<CanvasGroup>();
  group->interactable = group->blocksRays = isoping;
  const Place next = NextPlace();
  AnchorMoveTo(*Column, next.tab, kMoveTime);
  moving_ = Sequence(*this)
                ->Append(TweenTo([this] { return Board->Size().y; }, [this](float height) { Board->SetHeight(height); },
                                 next.height, kMoveTime))
                ->Join(FadeTo(*group, isoping ? 1 : 0, kMoveTime))
                ->Join(RotateTo(*sign, {0, 0, isoping ? 270.F : 90.F}, kMoveTime))
                ->OnKill([this] { moving_ = nullptr; });
}

// --- Visibility ---

void UIThemeTool::ControlShow(bool show) {
  const auto first = GetSystem<IRookieRoadSystem>()->GetFirstRoadCfg();
  isShown_ = show;
  const bool wasRoadOnly = std::exchange(isRoadOnly_, first && GetModel<ILevelModel>()->PerformLevel() < first->needLv);
  Arrow->Show(!isRoadOnly_);
  ShowFirst();
  if (wasRoadOnly && !isRoadOnly_) OpenOnceADay();
}

// Hides the tools during a bonus. Also if they stand above the reels, but free games have a higher board. A column that
// is still opening only crosses the reels.
void UIThemeTool::HideIfInTheWay(E_FEATURE_GAME state) {
  const Node* const reels = GetSystem<IThemeToolSystem>()->GetRankFlyArea();
  const bool coversReels =
      isoping && !moving_ && IsOnLeft() && reels && Board->WorldRect().Overlaps(reels->WorldRect());
  isHidden_ = state > E_FEATURE_GAME::FeatureFreeGame || coversReels;
  node->GetOrAdd<CanvasGroup>()->Set(!isHidden_);
}

// Tools appear and disappear without an event, so the first one is looked up in each frame.
void UIThemeTool::OnFrame() { ShowFirst(); }

void UIThemeTool::ShowFirst() {
  ThemeToolItem* const first = First();
  Root->SetActive(isShown_ && first);
  if (!first) return;
  const Node* const picture = first->node->Child(0);
  const auto* const image = picture ? picture->Get<Image>() : nullptr;
  if (image && icon->sprite != image->sprite) icon->SetSprite(image->sprite);
  if (image) icon->SetColor(image->color);
  // The text with the tool's progress, such as "7/10", or null if the tool shows no progress.
  const Node* const progress = FindElement(*first->node, "FillText");
  caption->Show(progress && !isoping);
  if (progress) caption->SetText(progress->Get<Text>()->GetText());
  ShowPointOf(isoping || isRoadOnly_ ? nullptr : first);
}

// Copies the red dot of `tool` to the button that opens the list of tools. If `tool` is null, the button gets no dot.
void UIThemeTool::ShowPointOf(ThemeToolItem* tool) {
  if (pointOwner_ == tool) return;
  pointOwner_ = tool;
  constexpr Vec2 kCorner{-8, 30};
  auto& point = *Entry->node->GetOrAdd<RedPointTips>();
  if (const auto* const own = tool ? tool->node->Get<RedPointTips>() : nullptr)
    point.CopyFrom(*own);
  else
    point.badgeCount = nullptr, point.isNew = nullptr;
  point.offset = kCorner;
  point.InitView();
}

void UIThemeTool::OnListenEvent() {
  Listen<SpinStartEvent>([this](const SpinStartEvent& event) {
    if (event.Slot == SlotGame::instance) AllowDrag(false);
  });
  Listen<RspNotifyCommonSpinErrorEvent>([this](const RspNotifyCommonSpinErrorEvent&) { AllowDrag(true); });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent& event) {
    AllowDrag(true);
    HideIfInTheWay(event.State);
    if (!event.IsReEnter && event.State == E_FEATURE_GAME::FeatureMainGame && !isShowingGains_)
      gains_ = StartRoutine(ShowGains());
  });
  Listen<BoardShownEvent>(
      [this](const BoardShownEvent&) { HideIfInTheWay(GetSystem<IMachineSystem>()->LocalCurStatus()); });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) { OpenOnceADay(); });
  Listen<HideThemeToolEvent>([this](const HideThemeToolEvent&) { ControlShow(false); });
  Listen<ThemeToolOpenEvent>([this](const ThemeToolOpenEvent&) {
    if (!isoping) Toggle();
  });
  Listen<ThemeToolTopEvent>([this](const ThemeToolTopEvent& event) { BringToTop(event); });
  Listen<PushThemeToolItemEvent>([this](const PushThemeToolItemEvent& event) {
    if (!GetSystem<ILobbySystem>()->GetIsLock(event.pushType) && std::ranges::count(topCache, event.pushType) == 0)
      topCache.push_back(event.pushType);
  });
}

// --- Tools move to the front when their features have gained something ---

void UIThemeTool::BringForward(ThemeToolItem& tool, float seconds, float scrollTime) {
  if (isoping && !GetToolVisible(tool.type)) {
    const float room = PreferredSize(*ContentEntry).y - Bg->node->Size().y;
    const float above = -tool.node->LocalPosition().y - tool.node->Size().y;
    const float place = room > 0 ? std::clamp(1 - above / room, 0.F, 1.F) : 1;
    scrolledTo_ = tool.type;
    scrollTime > 0 ? void(ScrollTo(*Bg, {0, place}, scrollTime)) : Bg->SetVerticalPosition(place);
  } else if (!isoping) {
    tool.node->SetAsFirstSibling();
    ShowFirst();
    PunchScale(*Entry->node, {0.15F, 0.15F, 0}, kMoveTime);
    HideTips(tool.type);
  }
  if (reset_) reset_->Kill();
  reset_ = Delayed(seconds, [this] { ResetOrder(); })->SetTarget(*this);
}

void UIThemeTool::BringToTop(const ThemeToolTopEvent& event) {
  ThemeToolItem* const tool = Find(event.pushType);
  if (!tool) return;
  StopRoutine(gains_);
  isShowingGains_ = false;
  BringForward(*tool, event.resetTime);
  Cancel(busy_);
  busy_ = After(event.flyTime, [this] { busy_ = {}; });
}

Task<> UIThemeTool::ShowGains() {
  constexpr float kScrollTime = 0.2F, kOpenPause = 0.4F, kPause = 0.2F, kShowTime = 5;
  if (busy_) co_return;
  isShowingGains_ = true;
  std::vector<Ref<ThemeToolItem>> tools;
  for (const ToolID id : std::exchange(topCache, {}))
    if (ThemeToolItem* const tool = Find(id)) tools.emplace_back(tool);
  if (isoping && !tools.empty()) {
    // In the open column of tools, all tools whose features have won something show it at the same time.
    BringForward(*tools.front(), kOpenPause, kScrollTime);
    co_await Seconds(kOpenPause);
    for (const Ref<ThemeToolItem>& tool : tools)
      if (tool && GetToolVisible(tool->type)) tool->PlayFlyAnim({}, tool->AnimTime);
    tools.clear();
  }
  for (const Ref<ThemeToolItem>& tool : tools) {
    if (tool && tool != tools.front()) co_await Seconds(tool->AnimTime);
    if (!tool) continue;
    BringForward(*tool, kPause + kShowTime);
    co_await Seconds(kPause);
    if (tool) tool->PlayFlyAnim({}, tool->AnimTime);
  }
  isShowingGains_ = false;
}

void UIThemeTool::OnDisable() { isShowingGains_ = false; }
