#include "../panel_fixture.h"
#include "api/constants.h"
#include "ui/widgets/gray.h"
#include "ui/widgets/text_effect.h"
#include "ui/widgets/text_fitting.h"
#include "ui/widgets/text_scroller.h"

namespace {

struct Labels : PanelFixture {
  Node* canvas = AddCanvas("screen");
  ::Text* label = AddText(canvas, "label", {200, 50}, "");
  template <class T>
  T& Add(std::string_view text) {
    label->SetText(text);
    return *label->node->Add<T>();
  }
};

TEST_F(Labels, ShrinkWithTheLengthOfTheirText) {
  auto& fit = Add<FNTAutoScale>("1234567890");
  EXPECT_EQ(label->node->scale.x, 1);
  struct Case {
    std::string_view text;
    float scale;
  };
  for (const Case& want : {Case{"12345678901234567890", 0.5f}, {"", 1}, {"😀😀😀😀😀😀😀😀😀😀", 0.5f}, {"1,000", 1}}) {
    label->SetText(want.text);
    Run(0.05);
    EXPECT_EQ(label->node->scale.x, want.scale) << want.text;
  }
  label->SetText("12345678901234567890");
  fit.Check();
  EXPECT_EQ(label->node->scale.x, 0.5f) << "at once";
}

TEST_F(Labels, FollowTheirVariantsRule) {
  auto& amplified = Add<FNTAutoAmplifyScale>("12345678901234567890");
  amplified.amplifyScale = 1.2f;
  amplified.OnValueChanged(label->GetText());
  EXPECT_NEAR(label->node->scale.x, 0.6, 1e-6);
  amplified.Destroy();
  auto& sized = Add<FNTAutoSizeScale>("100");
  sized.autoSize = label->PreferredWidth() * 2;
  sized.initialFontScale = 1.5f;
  sized.OnValueChanged("100");
  EXPECT_NEAR(label->node->scale.x, 3, 1e-5);
  sized.Check();
  EXPECT_EQ(label->node->scale.x, 1.5f) << "by its length";
  label->SetText("");
  Run(0.05);
  EXPECT_EQ(label->node->scale.x, 1.5f);
}

TEST_F(Labels, StandBesideAnotherNode) {
  auto& fit = Add<FNTAutoScale>("1");
  Image* const icon = AddImage(canvas, "icon", {40, 40});
  icon->node->anchoredPosition = {100, 30};
  fit.OpenRelative = true, fit.relativeTrans = icon->node, fit.len = {-10, 0}, fit.align = FNTAutoScale::Align::Right;
  fit.Check();
  EXPECT_EQ(label->node->anchoredPosition, (Vec2{90, 30}));
  EXPECT_EQ(label->node->pivot, (Vec2{1, 0.5f}));
}

TEST_F(Labels, ReportAChangeOnceUnlessItIsUndone) {
  Define::C_Common::IsEnterSocial = true;
  label->node->Add<TextChangeListener>()->onTextChanged.Add([this](const std::string& text) { story += text + " "; });
  Define::C_Common::IsEnterSocial = false;
  Time::SetScale(0);
  label->SetText("a");
  Run(0.2);
  label->SetText("b");
  engine.RunFrame(0.001);
  label->SetText("a");
  Run(0.2);
  EXPECT_EQ(TakeLog(), "a ");
}

TEST_F(Labels, SlideToAndFroWhenTheyAreTooWide) {
  Image* const window = AddImage(canvas, "window", {160, 50});
  label->node->SetParent(window->node);
  auto& scroller = Add<TextScroller>("a long text");
  scroller.delayTime = 0.5f;
  const auto x = [&] { return label->node->anchoredPosition.x; };
  Run(0.5);
  EXPECT_EQ(x(), 0);
  Run(0.42);
  EXPECT_NEAR(x(), -20, 1);
  Run(0.42);
  EXPECT_NEAR(x(), -40, 1);
  Run(0.8);
  EXPECT_NEAR(x(), 0, 1);
  label->node->SetWidth(160);
  const float stands = x();
  Run(1);
  EXPECT_EQ(x(), stands);
}

TEST_F(Labels, HaveALookOfTheirOwn) {
  const auto shared = std::make_shared<Material>("Text");
  label->material = shared;
  auto& effect = Add<TextEffect>("text");
  Run(0.01);
  const Material& own = *label->material;
  EXPECT_EQ(own.keywords.size(), 3u);
  EXPECT_EQ(own.shader, "Text");
  EXPECT_EQ(own.Float("_OutlineSize"), 2);
  EXPECT_TRUE(shared->Values().empty());
  effect.outlineSize = 0, effect.shadowOffset = {};
  effect.ApplyTextEffects();
  EXPECT_EQ(own.keywords, (std::set<std::string, std::less<>>{"ENABLE_SHADOW_EFFECT"}));
}

TEST_F(Labels, TurnGrayWithAllBelowThem) {
  Image* const icon = AddImage(label->node, "icon", {40, 40});
  auto& gray = *label->node->Add<UIImageGray>();
  gray.SetState(UIImageGray::ImageState::Gray);
  ASSERT_TRUE(icon->material);
  EXPECT_FALSE(label->material);
  const MaterialRef own = icon->material = std::make_shared<Material>();
  gray.SetState(true);
  EXPECT_EQ(icon->material, own) << "it is gray already";
  gray.SetState(false);
  EXPECT_FALSE(icon->material);
}

}  // namespace
