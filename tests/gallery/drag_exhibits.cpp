#include "engine/draw/art.h"
#include "exhibits.h"
#include "framework/ui_root.h"
#include "shelf.h"
#include "ui/widgets/drag/drag_control.h"
#include "ui/widgets/free_fall.h"
#include "ui/widgets/my_progress_bar.h"
#include "ui/widgets/post/post_effects.h"

void ShowMoving(Node& stage) {
  Image* const tool = AddImage(&stage, "Tool", {110, 110}, StandInSprite("gift"));
  tool->node->anchoredPosition = {280, 300};
  auto* const drag = tool->node->Add<DragControl>();
  drag->backType = BackType::Vertical;
  Text* const hint = AddText(&stage, "Hint", {420, 60}, "Drag the gift, or tap it", 34);
  hint->node->anchoredPosition = {0, 560};
  drag->SetBack([hint] { hint->SetText("Tapped"); });

  Image* const coin = AddImage(&stage, "Coin", {100, 100}, StandInSprite("coin"));
  coin->node->anchoredPosition = {-260, 0};
  auto* const fall = coin->node->Add<FreeFall>();

  auto* const bar = Node::Create("Bar", &stage)->Add<MyProgressBar>();
  bar->node->anchoredPosition = {0, 440};
  bar->slider = AddSlider(bar->node, "Slider", {420, 50});
  bar->lab_progressText = AddText(bar->node, "Percent", {120, 50}, "0%", 34);
  bar->lab_progressText->node->anchoredPosition = {0, -50};

  Shelf shelf{stage, 220};
  shelf.Add("Fall", [fall] { fall->StartSpin(500, 0, 4000, 900, 0); });
  shelf.Add("Progress", [bar] { bar->Init({}, 1.5f), bar->SetProgress(100); });
  shelf.Add("Wave", [] {
    auto* const wave = UIRoot::Instance().UICamera->node->GetOrAdd<WaterWaveEffect>();
    wave->waveSpeed = 0.6f;
    wave->SetStartPos(0, 200, 0.5f, 0.5f);
  });
}
