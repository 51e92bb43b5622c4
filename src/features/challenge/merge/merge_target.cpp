#include "features/challenge/merge/merge_target.h"

#include "features/challenge/blevel_model.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/merge/merge_item.h"
#include "features/challenge/panel_ids.h"
#include "protocol/PlatData/challenge.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"

void MergeTarget::Fill(const msg::Sub<PlatEvent::TMergeTarget>& order) {
  constexpr int kDigits = 3;
  constexpr float kMargins = 30, kMinWidth = 170;
  data = order;
  Txt->SetText("+" + Coins::TransSymbolValue(order->reward, kDigits));
  MergeItemNode.Original()->SetActive(false);
  float width = kMargins;
  for (const auto& wanted : order->toolANum) {
    Node* const made = MergeItemNode.Make(Content.Get());
    const int id = wanted->goodsId;
    made->Find("Content")->Get<Image>()->SetSprite(MergeItem::PictureOf(id));
    made->GetOrAdd<Button>()->Click([id] {
      if (const auto* const item = BLevelModel::Instance().GetMergeItemData(id))
        LayerManager::OpenPanel(Define::C_Layer::LayerID::UIItemInfoDialog,
                                UIItemInfoDialogData{.typeID = item->contentTypeID, .lv = item->level});
    });
    objects_.push_back(made);
    width += made->Size().x;
  }
  node->SetWidth(std::max(width, kMinWidth));
}

bool MergeTarget::CheckTarget() {
  const auto wheel = BLevelModel::Instance().WheelData();
  collectPos.clear();
  if (!wheel) return false;
  const auto isFree = [&](int cell) {
    const auto isHere = [cell](const auto& bubble) { return bubble->pos == cell; };
    return std::ranges::count(collectPos, cell) == 0 && std::ranges::count(wheel->lockPos, cell) == 0 &&
           std::ranges::none_of(wheel->allBubble, isHere);
  };
  for (std::size_t i = 0; i < objects_.size(); ++i) {
    int found = -1;
    for (int cell = 0; cell < int(wheel->pos.size()) && found < 0; ++cell)
      if (wheel->pos[std::size_t(cell)] == data->toolANum[i]->goodsId && isFree(cell)) found = cell;
    objects_[i]->Find("Collect")->SetActive(found >= 0);
    if (found >= 0) collectPos.push_back(found);
  }
  const bool isReady = collectPos.size() == objects_.size();
  Ready->SetActive(isReady);
  collectBtn->Show(isReady);
  // Without the button, there is more room for the reward.
  constexpr float kAboveButton = 58, kAlone = 20;
  Reward->anchoredPosition.y = isReady ? kAboveButton : kAlone;
  return isReady;
}
