#include "exhibits.h"
#include "shelf.h"
#include "ui/widgets/button_feedback.h"
#include "ui/widgets/touch_control.h"

void ShowButtons(Node& stage) {
  Shelf shelf{stage};
  for (const auto& [name, type] : {std::pair{"Click", UIButtonScaleType::Click},
                                   {"CloseSound", UIButtonScaleType::Close},
                                   {"TipSound", UIButtonScaleType::Tip}})
    shelf.Add(name)->node->Add<UIButtonScale>()->ButtonType = type;
  shelf.Add("Disabled")->SetInteractable(false);

  Text* const where = AddText(&stage, "Where", {600, 60}, "Touch the field", 36);
  where->node->anchoredPosition = {0, 20};
  Image* const field = AddPanel(&stage, "Field", {600, 500});
  field->node->anchoredPosition = {0, -300};
  auto* const area = field->node->Add<TouchControl>();
  const auto tell = [where](const char* what) {
    return
        [where, what](Vec2 at) { where->SetText(what + std::to_string(int(at.x)) + ", " + std::to_string(int(at.y))); };
  };
  area->DownCallback = tell("down at "), area->DragCallback = tell("dragged to "), area->UpCallback = tell("up at ");
}
