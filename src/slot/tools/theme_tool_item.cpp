#include "slot/tools/theme_tool_item.h"

#include <algorithm>
#include <cmath>

#include "api/downloads.h"
#include "api/guide.h"
#include "api/lobby.h"
#include "api/quest.h"
#include "api/theme_tools.h"
#include "engine/frame.h"
#include "player/red_point/red_point_tips.h"
#include "slot/events/wins.h"

void ThemeToolTips::Show() {
  constexpr float kGrowTime = 0.3F, kFadeTime = 0.4F;
  node->SetActive(true);
  node->scale = {0, 0, 1};
  ScaleTo(*node, 1, kGrowTime)->SetEase(Ease::OutBack);
  if (closing_) closing_->Kill();
  node->GetOrAdd<CanvasGroup>()->alpha = 1;
  closing_ = Sequence(*node)->AppendInterval(closeTime)->Append(FadeTo(*node, 0, kFadeTime))->OnComplete([this] {
    node->DestroyLater();
  });
}

void ThemeToolTips::OnListenEvent() {
  // Makes way for the display of a win, which opens at the same place, and is shown again afterwards.
  Listen<ShowBigWinEvent>([this](const ShowBigWinEvent& event) {
    if (!event.IsStart && std::exchange(isAside_, false)) return ThemeToolTips::Show();
    if (!event.IsStart || !node->ActiveSelf()) return;
    isAside_ = true;
    if (closing_) closing_->Kill();
    HideTip();
  });
}

void ThemeToolItem::OnStart() {
  InitUI();
  CheckXZModule();
  OnListenButton();
  OnListenEvent();
  // Unlocks the tool when its feature opens.
  Listen<CheckRookieEvent>([this](const CheckRookieEvent&) {
    if (isLocked_ && !GetSystem<ILobbySystem>()->GetIsLock(type)) ChangeState(false);
  });
  Listen<CheckRookieLoEvent>([this](const CheckRookieLoEvent& event) {
    if (event.pluginID == type) ChangeState(false);
  });
}

void ThemeToolItem::ChangeState(bool locked) {
  constexpr Color kGray{140 / 255.F, 140 / 255.F, 140 / 255.F, 1};
  const bool opens = std::exchange(isLocked_, locked) && !locked;
  if (const Node* const picture = node->Child(0))
    if (auto* const image = picture->Get<Image>()) image->SetColor(locked ? kGray : Color{});
  if (Node* const lock = node->Find("Lock")) lock->SetActive(locked);
  if (auto* const point = node->Get<RedPointTips>()) point->InitView();
  if (opens) GetSystem<IThemeToolSystem>()->ResetOrder();  // sorts the tools in the column again
}

void ThemeToolItem::PlayFlyAnim(std::function<void()> callback, float delayTime) {
  Delayed(delayTime, [callback = std::move(callback)] {
    if (callback) callback();
  })->SetTarget(*this);
}

// Creates a tip beside the tool's button, or beside the tab that opens the column of tools. If a tip above the tab
// would hide symbols, it is above the reels, on the side where the column opens.
Node* ThemeToolItem::MakeTip(std::string_view name) {
  constexpr float kMargin = 12;
  const Ref<IThemeToolSystem> column = GetSystem<IThemeToolSystem>();
  Node* const layer = column->NodeTip();
  const Ref<Node> tip = layer ? mResLoader->Instantiate(name, layer) : nullptr;
  if (!tip) return nullptr;
  const Node* const shown = column->GetItemByID(type);
  Rect rect = (shown ? shown : node)->WorldRect();
  if (const Node* const reels = shown == node ? nullptr : column->GetRankFlyArea())
    if (const Rect board = reels->WorldRect(); rect.y < board.y + board.height)
      rect = {GetModel<IQuestModel>()->IsInQuest() ? rect.Right() : layer->WorldRect().x, board.y + board.height, 0, 0};
  const bool isLeft = rect.Center().x < layer->WorldRect().Center().x;
  tip->pivot = {isLeft ? 0.F : 1.F, 0};
  if (shown == node)
    tip->SetPosition({isLeft ? rect.Right() + kMargin : rect.x - kMargin, rect.y, 0});
  else
    tip->SetPosition({isLeft ? rect.x : rect.x + rect.width, rect.y + rect.height + kMargin, 0});
  return tip.Get();
}

// --- The feature's module ---

void ThemeToolItem::CheckXZModule() {
  const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
  if (lobby->GetIsCloseEntry(type))
    node->SetActive(false);
  else if (lobby->IsNeedXZModule(type, true))
    StartXZModule();
}

// Downloads the feature's module. After each failure, waits longer before the next try.
void ThemeToolItem::StartXZModule() {
  static constexpr double kMaxPause = 60;
  constexpr int kButtonHole = 2;
  const Node* const picture = node->Child(0);
  const auto* const image = picture ? picture->Get<Image>() : nullptr;
  const UILobbyXZThemeData place{
      .sprite = image ? image->sprite : nullptr, .holeType = kButtonHole, .parent = node->Child(0)};
  GetSystem<ILobbySystem>()->StartXZModule(type, place, [self = Ref(this)](bool success, bool) {
    if (!self || success) return;
    ::After(*self, std::min(kMaxPause, std::pow(2, self->failures_++)), [self] { self->CheckXZModule(); });
  });
}
