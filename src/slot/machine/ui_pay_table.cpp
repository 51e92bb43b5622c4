#include "slot/machine/ui_pay_table.h"

#include "api/slot.h"
#include "base/numbers.h"
#include "ui/coins/coins.h"

void UIPayTable::OnInit() {
  Node* const root = Back->node->Parent();
  for (Node* const page : root->Children()) {
    if (page->name.find("Rule") == std::string::npos) continue;
    pages_.push_back(page);
    for (Text* const text : page->GetAllBelow<Text>(Inactive::Include))
      if (text->node->name.find("Text") != std::string::npos) textList_.push_back(text);
  }
  ShowPage(0);
  ShowText();
}

void UIPayTable::OnListenButton() {
  Left->Click([this] { ShowPage(curPage_ - 1); });
  Right->Click([this] { ShowPage(curPage_ + 1); });
  Back->Click([this] { CloseSelf(); });
}

// Writes the wins for the lowest bet. All amounts have the same unit, such as M for millions.
void UIPayTable::ShowText() {
  const auto style = Data<UIPayTableData>();
  if (const Node* const amounts = node->FindDeep("Amounts")) {
    style->amounts = NumberOr<int>(amounts->Get<Text>()->GetText(), style->amounts);
    style->unit = " TB";
  }
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const std::vector<std::string>& multiples = slot->PayTableMultiple;
  std::vector<std::int64_t> amounts;
  for (const std::string& multiple : multiples | std::views::take(style->amounts))
    amounts.push_back(BoundedAmount(NumberOr<double>(multiple) * double(slot->BaseBet)));
  const std::int64_t largest = amounts.empty() ? 0 : std::ranges::max(amounts);
  // the layout's text "Widest" says how many digits fit
  const Node* const narrow = node->FindDeep("Widest");
  const int widest = narrow ? NumberOr<int>(narrow->Get<Text>()->GetText(), style->widest) : style->widest;
  const int indent = Coins::GetIndent(largest, widest);
  for (std::size_t i = 0; i < std::min(amounts.size(), textList_.size()); ++i)
    textList_[i]->SetText(Coins::GetNumberIndent(amounts[i], indent));
  for (std::size_t i = amounts.size(); i < std::min(multiples.size(), textList_.size()); ++i)
    textList_[i]->SetText(multiples[i] + style->unit);
}

void UIPayTable::ShowPage(int page) {
  if (pages_.empty()) return;
  const int count = int(pages_.size());
  curPage_ = (page + count) % count;
  for (int i = 0; i < count; ++i) pages_[std::size_t(i)]->SetActive(i == curPage_);
}
