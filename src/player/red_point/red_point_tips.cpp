#include "player/red_point/red_point_tips.h"

#include "engine/ui.h"

void RedPointTips::OnEnable() {
  InitView();
  asking_ = ::Every(*this, 1, [this] { InitView(); });
}

void RedPointTips::InitView() {
  constexpr int kMaxNumber = 99;
  const int count = badgeCount ? badgeCount() : 0;
  // If this button was copied from another one, the red point was copied, too.
  if (!redObj) redObj = node->Find("RedTips");
  const bool isOn = count > 0 || (isNew && isNew());
  if (!redObj && isOn) redObj = mResLoader->Instantiate("RedTips", node);
  if (!redObj) return;
  redObj->SetActive(isOn);
  redObj->scale = {scaleSize, scaleSize, 1};
  redObj->anchoredPosition = offset;
  const bool isPlain = pointType == PointType::NoNum || count < 1;
  if (Node* const number = redObj->Find("RedNum")) number->SetActive(!isPlain);
  if (Node* const plain = redObj->Find("RedNull")) plain->SetActive(isPlain);
  if (auto* const text = redObj->GetBelow<Text>(Inactive::Include))
    text->SetText(count > kMaxNumber ? "..." : std::to_string(count));
}

void RedPointTips::CopyFrom(const Component& other) {
  const auto& from = static_cast<const RedPointTips&>(other);
  badgeCount = from.badgeCount, isNew = from.isNew;
  offset = from.offset, scaleSize = from.scaleSize, pointType = from.pointType;
}

RedPointTips& AddRedPoint(Node& part, std::function<int()> waiting, Vec2 offset, RedPointTips::PointType type,
                          float scale) {
  auto& point = *part.GetOrAdd<RedPointTips>();
  point.badgeCount = std::move(waiting);
  point.offset = offset, point.scaleSize = scale, point.pointType = type;
  point.InitView();
  return point;
}

RedPointTips& AddRedPoint(Node& part, LobbyButton::Id feature, Vec2 offset, float scale) {
  part.GetOrAdd<RedPointTips>()->isNew = [feature] { return HasNews(feature); };
  const LobbyButton* const button = FindLobbyButton(feature);
  return AddRedPoint(
      part, [feature] { return WaitingAt(feature); }, offset,
      button && button->isDot ? RedPointTips::PointType::NoNum : RedPointTips::PointType::HasNum, scale);
}
