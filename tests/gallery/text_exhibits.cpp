#include "engine/draw/art.h"
#include "exhibits.h"
#include "samples.h"
#include "shelf.h"
#include "ui/widgets/gray.h"
#include "ui/widgets/text_effect.h"
#include "ui/widgets/text_fitting.h"
#include "ui/widgets/text_scroller.h"

void ShowTexts(Node& stage) {
  float y = 600;
  const auto add = [&](const std::string& name, std::string_view text) {
    Image* const plate = AddPanel(&stage, name, {400, 70});
    plate->node->anchoredPosition = {0, y -= 90};
    plate->node->Add<RectMask>();
    Text* const label = AddText(plate->node, "Label", {380, 60}, text, 40);
    label->bestFit = label->style.wrap = false;
    return label;
  };
  for (const std::string_view amount : {"1,000", "1,234,567,890", "1,234,567,890,123,456,789"})
    add("Amount", amount)->node->Add<FNTAutoScale>()->maxLen = 14;
  for (const Sample& sample : kTexts) {
    Text* const label = add(std::string(sample.name), sample.text);
    label->node->SetWidth(label->PreferredWidth());
    label->node->pivot.x = label->node->anchorMin.x = label->node->anchorMax.x = 0;
    label->node->anchoredPosition.x = 10;
    auto* const scroller = label->node->Add<TextScroller>();
    scroller->extraOffset = 20, scroller->delayTime = 1, scroller->scrollSpeed = 150;
  }
  auto* const effect = add("Effect", "Gradient and outline")->node->Add<TextEffect>();
  effect->fontSize = 40, effect->startColor = {1, 0.9f, 0.3f, 1}, effect->endColor = {1, 0.3f, 0.2f, 1};

  Node* const icons = Node::Create("Icons", &stage);
  icons->anchoredPosition = {0, y -= 110};
  float x = -120;
  for (const char* name : {"coin", "diamond", "gift"})
    AddImage(icons, name, {96, 96}, StandInSprite(name))->node->anchoredPosition.x = x, x += 120;
  auto* const gray = icons->Add<UIImageGray>();
  Shelf{stage, y - 110}.Add("Gray", [gray] { gray->SetState(!gray->IsGray()); });
}
