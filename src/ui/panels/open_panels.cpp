#include "ui/panels/open_panels.h"

#include "framework/ui_kit.h"
#include "ui/panels/abstract_view.h"

bool IsPermanentPanel(const UIPanel& panel) {
  constexpr std::string_view kGround[] = {"UILobby", "UITop_Normal", "UIBottomNormalNode", "UIQuestTool"};
  for (const Node* node = panel.node; node; node = node->Parent())
    if (std::ranges::count(kGround, node->name) > 0) return true;
  return false;
}

// True if `panel` is drawn over `place`. False if one of them is a part of the other.
static bool IsDrawnOver(const Node& panel, const Node& place) {
  if (panel.IsBelow(&place) || place.IsBelow(&panel)) return false;
  const Node *over = &panel, *under = &place;
  while (over->Parent() && !place.IsBelow(over->Parent())) over = over->Parent();
  while (under->Parent() != over->Parent()) under = under->Parent();
  return over->SiblingIndex() > under->SiblingIndex();
}

bool IsCovered(const Node* place) {
  return std::ranges::any_of(UIKit::Table(), [place](const UIPanel* panel) {
    const auto* const view = dynamic_cast<const AbstractView*>(panel);
    return view && view->NeedStopSpin && view->node->Active() && !view->Leaving() &&
           (place ? IsDrawnOver(*view->node, *place) : !IsPermanentPanel(*view));
  });
}

void CloseAllPages() {
  constexpr std::string_view kStay[] = {"UILobby", "UIAward", "UIQuestWheel", "UIQuestJpDialog"};
  std::vector<Ref<UIPanel>> pages;
  for (const Node* const child : UIKit::Root().GetTransform(UILevel::System)->Children())
    if (auto* const panel = child->Get<UIPanel>(); panel && std::ranges::count(kStay, child->name) == 0)
      pages.emplace_back(panel);
  for (const Ref<UIPanel>& page : pages) UIKit::ClosePanel(page);
}
