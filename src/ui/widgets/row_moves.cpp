#include "ui/widgets/row_moves.h"

#include "engine/ui.h"

Tween* Swell(Node& node, float high, float rises, float falls) {
  static const std::string kId = "swells";
  const auto stretch = [&node](float to) { node.sway.stretch = {to, to}; };
  const auto now = [&node] { return node.sway.stretch.x; };
  Tweens::Kill(node, kId);
  if (rises <= 0) stretch(high);
  return Sequence(node)
      ->Append(TweenTo(now, stretch, high, rises))
      ->Append(TweenTo(now, stretch, 1, falls))
      ->SetId(kId);
}

Tween* SetMark(Node& mark) {
  constexpr float kStartScale = 1.6F, kImpactScale = 0.85F, kFallTime = 0.2F, kSettleTime = 0.2F;
  mark.scale = {kStartScale, kStartScale, 1};
  mark.SetActive(true);
  return Sequence(mark)->Append(ScaleTo(mark, kImpactScale, kFallTime))->Append(ScaleTo(mark, 1, kSettleTime));
}

Tween* SizeRow(Node& row, float height) {
  constexpr float kResizeTime = 0.25F;
  const auto size = [&row](float to) { row.SetHeight(to); };
  return TweenTo([&row] { return row.Size().y; }, size, height, kResizeTime)->SetTarget(row);
}

Task<> SlideOut(Ref<Node> row) {
  constexpr float kSlideTime = 0.25F;
  const float height = row->Size().y, width = row->Size().x;
  const auto shift = [row](float to) { row->sway.shift.x = to; };
  FadeTo(*row, 0, kSlideTime)->SetEase(Ease::InQuad);
  co_await TweenTo([row] { return row->sway.shift.x; }, shift, width, kSlideTime)
      ->SetEase(Ease::InQuad)
      ->SetTarget(*row)
      ->Finished();
  const auto* const list = row ? row->Parent()->Get<LinearLayout>() : nullptr;
  if (row) co_await SizeRow(*row, list ? -list->spacing : 0)->Finished();
  if (!row) co_return;
  row->SetActive(false);
  row->SetHeight(height);
  shift(0);
  row->GetOrAdd<CanvasGroup>()->alpha = 1;
}

Task<> TurnOver(std::vector<Ref<Node>> rows, std::function<void()> change) {
  constexpr float kTurnAwayTime = 0.12F, kTurnBackTime = 0.3F;
  const auto turn = [&rows](float to, float seconds, Ease ease) {
    for (const Ref<Node>& row : rows)
      if (row)
        TweenTo([row] { return row->sway.stretch.y; }, [row](float y) { row->sway.stretch.y = y; }, to, seconds)
            ->SetEase(ease)
            ->SetTarget(*row);
  };
  turn(0, kTurnAwayTime, Ease::InQuad);
  if (!rows.empty()) co_await Seconds(kTurnAwayTime);
  change();
  turn(1, kTurnBackTime, Ease::OutBack);
}

void Glide(Node& list, const std::function<void()>& change) {
  constexpr float kMoveTime = 0.3F;
  static const std::string kId = "glides";
  std::vector<std::pair<Ref<Node>, Vec2>> before;
  for (Node* const row : list.Children())
    if (row->ActiveSelf()) before.emplace_back(row, row->anchoredPosition + row->sway.shift);
  change();
  RebuildLayout(list);
  for (const auto& [row, place] : before) {
    if (!row || !row->ActiveSelf() || place == row->anchoredPosition) continue;
    Tweens::Kill(*row, kId);
    row->sway.shift = place - row->anchoredPosition;
    TweenTo([row] { return row->sway.shift; }, [row](Vec2 shift) { row->sway.shift = shift; }, {}, kMoveTime)
        ->SetEase(Ease::OutCubic)
        ->SetTarget(*row)
        ->SetId(kId);
  }
}
