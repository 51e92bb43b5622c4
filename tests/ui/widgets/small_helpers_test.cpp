#include "../panel_fixture.h"
#include "engine/ui.h"
#include "engine/ui/markup.h"
#include "ui/widgets/algorithm_helper.h"
#include "ui/widgets/color_control.h"
#include "ui/widgets/math_helper.h"
#include "ui/widgets/rect_transform_extensions.h"
#include "ui/widgets/ugui_helper.h"
#include "ui/widgets/ui_text.h"

namespace {

TEST(SmallHelpers, KeepSwitchesInANumber) {
  EXPECT_EQ(MathHelper::SetSwitch(0, 31, true), std::numeric_limits<std::int32_t>::min());
  EXPECT_EQ(MathHelper::SetSwitch(-1, 31, false), std::numeric_limits<std::int32_t>::max());
  EXPECT_TRUE(MathHelper::IsSwitchOn(5, 2));
  EXPECT_FALSE(MathHelper::IsSwitchOn(5, 1));
  for (int index : {-1, 32}) EXPECT_THROW(MathHelper::IsSwitchOn(5, index), std::out_of_range);
}

TEST(SmallHelpers, SortAndSearchLists) {
  const int list[] = {1, 2, 3};
  EXPECT_EQ(AlgorithmHelper::Sum(list, -1), 0);
  EXPECT_EQ(AlgorithmHelper::Sum(list, 1), 3);
  EXPECT_EQ(AlgorithmHelper::Sum(list, 9), 6);
  std::vector<int> numbers{9, 5, 7, 1, 5, 0};
  AlgorithmHelper::QuickSort(numbers, 1, 4, [](int a, int b) { return a - b; });
  EXPECT_EQ(numbers, (std::vector{9, 1, 5, 5, 7, 0}));
  const std::vector<int> keys{2, 4, 8};
  const auto find = [&](int key) { return AlgorithmHelper::PerformBinarySearch(keys, key, std::identity()); };
  EXPECT_EQ(std::tuple(find(2), find(8), find(5), find(9)), std::tuple(0, 2, -1, -1));
}

struct SmallWidgets : PanelFixture {
  Node* screen = AddCanvas("screen");
};

TEST_F(SmallWidgets, HideByScale) {
  Image* const image = AddImage(screen, "image", {10, 10});
  image->node->scale = {2, 2, 2};
  UGUIHelper::SetVisible(image, false);
  EXPECT_TRUE(image->node->Active() && image->node->scale == Vec3());
  UGUIHelper::SetVisible(Ref<Image>(image), true);
  EXPECT_EQ(image->node->scale, Vec3(1, 1, 1));
  UGUIHelper::SetVisible(Ref<Image>(), true);
}

TEST_F(SmallWidgets, SeeCornerPositionsFromTheMiddle) {
  Node* const parent = Node::Create("parent", screen);
  parent->sizeDelta = {400, 300};
  const Node& child = *Node::Create("child", parent);
  const auto adjust = [&](Vec2 anchor) {
    return RectTransformExtensions::AdjustForNewAnchors({10, 20}, child, anchor, anchor);
  };
  EXPECT_EQ(adjust({0, 1}), Vec2(-190, 170));
  EXPECT_EQ(adjust({1, 0}), Vec2(210, -130));
  EXPECT_EQ(adjust({0.5f, 0.5f}), Vec2(10, 20));
}

TEST_F(SmallWidgets, ChangeColours) {
  Image* const image = AddImage(screen, "image", {10, 10});
  auto* const control = image->node->Add<UIColorControl>();
  EXPECT_TRUE(image->material->keywords.contains("UI_ADDCOLOR"));
  control->ControlType(ControlType::Gray);
  EXPECT_EQ(image->material->keywords, decltype(image->material->keywords){"UI_GRAY"});
  control->ControlType(::ControlType(9));
  EXPECT_EQ(image->material->keywords, decltype(image->material->keywords){"UI_GRAY"});

  auto* const hsv = AddImage(screen, "hue", {10, 10})->node->Add<UIHsv>();
  hsv->Hsv({0.25f, 0, 0.5f, 1});
  const Material& material = *hsv->node->Get<Image>()->material;
  EXPECT_FLOAT_EQ(material.Float("_Hue"), 270);
  EXPECT_FLOAT_EQ(material.Float("_Saturation"), 1);
  EXPECT_FLOAT_EQ(material.Float("_Value"), 0.5f);
}

TEST_F(SmallWidgets, FitTextsWholly) {
  Node* const place = Node::Create("text", screen);
  place->sizeDelta = {200, 60};
  auto* const label = place->Add<UIText>();
  label->bestFit = true, label->minSize = 8, label->maxSize = 40;
  label->SetText("Hi");
  EXPECT_EQ(label->ShownSize(), 40);
  label->SetText("A longer text 😀 that needs some lines");
  EXPECT_LT(label->ShownSize(), 40);
  EXPECT_EQ(label->VisibleCharacters(), int(std::u16string_view(u"A longer text 😀 that needs some lines").size()));
  EXPECT_GT(label->VisibleLines(), 1);
  label->SetText(Tagged("<b>Hi</b>"));
  EXPECT_EQ(label->ShownSize(), 8) << "markup is never seen";
}

}  // namespace
