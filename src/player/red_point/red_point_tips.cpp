#include "player/red_point/red_point_tips.h"

#include "api/level.h"
#include "api/red_point.h"
#include "engine/ui.h"

void RedPointTips::OnListenEvent() {
  Listen<RedPointEvent>([this](const RedPointEvent&) { InitView(); });
}

void RedPointTips::InitView() {
  const RedPoint* data = GetModel<IRedPointModel>()->GetData(id, IRedPointModel::GetUid(parentIndex, index, deep));
  if (!data || !data->state) return OnDisable();
  if (!redObj) redObj = node->Find("RedTips");  // of the button that this one was copied from
  if (!redObj) redObj = mResLoader->Instantiate("RedTips", node);
  if (!redObj) return;
  redObj->scale = {scaleSize, scaleSize, 1};
  redObj->anchoredPosition = offset;
  if (pointType == PointType::NoNum) {
    if (Node* number = redObj->Find("RedNum")) number->SetActive(false);
    if (Node* plain = redObj->Find("RedNull")) plain->SetActive(true);
  } else if (auto* text = redObj->GetBelow<Text>(Inactive::Include)) {
    text->SetText(data->num < 100 ? std::to_string(data->num) : "...");
  }
}

void RedPointTips::OnDisable() {
  if (redObj) redObj->DestroyLater();
  redObj = nullptr;
}

void RedPointTips::ChangeRedTip(bool bActive) {
  if (redObj) redObj->SetActive(bActive);
}

void RedPointTips::Reset() {
  redObj = nullptr;
  InitView();
}

void RedPointTips::CopyFrom(const Component& other) {
  const auto& from = static_cast<const RedPointTips&>(other);
  id = from.id, parentIndex = from.parentIndex, index = from.index, deep = from.deep;
  offset = from.offset, scaleSize = from.scaleSize, pointType = from.pointType;
}
