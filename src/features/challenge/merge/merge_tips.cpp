#include "features/challenge/merge/merge_tips.h"

#include "base/texts.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/challenge_data.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/panel_ids.h"
#include "protocol/PlatData/challenge.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/time_left_update.h"

using Define::Challenge::MergeSearchState;

void MergeTips::OnListenButton() {
  Split->Click([this] { split(cell_); });
  Sell->Click([this] { sell(cell_); });
  Collect->Click([this] { collect(cell_); });
  Break->Click([this] { breakBubble(cell_); });
  Undo->Click([this] { undo(cell_); });
  InfoBtn->Click([this] {
    if (const auto* const item = BLevelModel::Instance().GetMergeItemData(id_))
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIItemInfoDialog,
                              UIItemInfoDialogData{.typeID = item->contentTypeID, .lv = item->level});
  });
}

void MergeTips::ShowItem(const MergeItem& shown) {
  constexpr int kSplitPrice = 5, kDigits = 3;
  const BLevelModel& data = BLevelModel::Instance();
  const auto* const item = data.GetMergeItemData(shown.id);
  if (!item) return Hide();
  enum { kPlain, kPays, kWild = 3 };
  cell_ = shown.cell, id_ = shown.id;
  node->SetActive(true);
  Icon->SetSprite(MergeItem::PictureOf(id_));
  Title->SetText(item->type == kWild ? item->name : FormatText("{0} (Lv.{1})", item->name, item->level));
  const bool isBubble = shown.state == MergeSearchState::Freeze, isPlain = !isBubble && item->type == kPlain;
  Content->node->GetOrAdd<TimeLeftUpdate>()->Cancel();
  Content->SetText(isPlain && shown.state == MergeSearchState::Forbidden ? "Merge another one with it to set it free."
                   : item->type == kWild                                 ? item->content
                   : item->type == kPays
                       ? FormatText("Merge to reach the next level or click it now for {0}.",
                                    item->contentTypeID == MergeBoard::kDiamonds ? "Diamonds" : "Coins")
                       : "Merge two of them.");
  Split->Show(isPlain && item->level > 1);
  Split->SetCaption(std::to_string(kSplitPrice));
  Sell->Show(isPlain);
  Sell->SetCaption(Coins::TransSymbolValue(data.GetItemSellPrice(id_), kDigits));
  Collect->Show(!isBubble && item->type == kPays);
  Break->Show(isBubble);
  Undo->Show(false);
  InfoBtn->Show(item->type != kWild && item->contentTypeID != MergeBoard::kGifts);
  const auto wheel = BLevelModel::Instance().WheelData();
  if (!isBubble || !wheel) return;
  for (const auto& bubble : wheel->allBubble)
    if (bubble->pos == cell_) ShowTime(*bubble);
}

void MergeTips::ShowTime(const PlatEvent::Bubble& bubble) {
  Break->SetCaption(std::to_string(*bubble.price));
  Content->node->GetOrAdd<TimeLeftUpdate>()->InitData(
      bubble.disappearTS,
      [this](const std::string& left, std::chrono::seconds) { Content->SetText("The bubble bursts in " + left); }, {});
}

void MergeTips::ShowUndo(const MergeItem& item) {
  ShowItem(item);
  Content->SetText("You can still take it back.");
  Undo->Show(true);
}
