#include "../panel_fixture.h"
#include "engine/ui.h"
#include "ui/widgets/extend_image.h"
#include "ui/widgets/text_2d_outline.h"

namespace {

struct Outlines : PanelFixture {
  ::Text& label = *AddText(AddCanvas("screen"), "label", {300, 80}, "Win!", 40);
  Text2DOutline& outline = *label.node->Add<Text2DOutline>();

  static Rect Around(std::span<const MeshPoint> points) {
    const auto [left, right] = std::ranges::minmax(points, {}, [](const MeshPoint& p) { return p.position.x; });
    const auto [low, high] = std::ranges::minmax(points, {}, [](const MeshPoint& p) { return p.position.y; });
    return {left.position.x, low.position.y, right.position.x - left.position.x, high.position.y - low.position.y};
  }
};

TEST_F(Outlines, WidenEachLetterWithItsPicture) {
  const auto before = label.Mesh();
  outline.OutlineWidth = 3;
  const auto after = label.Mesh();
  ASSERT_EQ(after.size(), before.size());
  for (std::size_t i = 0; i < before.size(); i += 3) {
    const Rect small = Around(std::span(before).subspan(i, 3)), large = Around(std::span(after).subspan(i, 3));
    EXPECT_FLOAT_EQ(large.width, small.width + 6);
    EXPECT_FLOAT_EQ(large.height, small.height + 6);
    for (std::size_t k = i; k < i + 3; ++k) {
      // A letter with an outline is larger, and shows more of its picture. The picture's scale must not change.
      const float perUnit = (after[k].uv2.x - after[k].uv1.x) / small.width;
      EXPECT_NEAR(after[k].uv.x - before[k].uv.x, perUnit * (after[k].position.x - before[k].position.x), 1e-5);
    }
  }
  EXPECT_TRUE(label.material->keywords.contains("OUTLINEWIDTH_ON"));
  outline.OutlineWidth = 0;
  EXPECT_FALSE(label.material->keywords.contains("OUTLINEWIDTH_ON"));
}

TEST_F(Outlines, LayAShadowBeneath) {
  label.SetAlpha(0.5f);
  outline.BUseShadow = true;
  outline.ShadowOutlineOffset = Vec2{4, -6};
  outline.ShadowGradient = ColorGradient::Between({1, 0, 0, 1}, {0, 0, 1, 1});
  outline.TextGradient = ColorGradient::Between({1, 1, 1, 1}, {0, 0, 0, 1});
  outline.BUseTextGradient = true;
  auto mesh = label.Mesh();
  const std::span shadow = std::span(mesh).first(mesh.size() / 2), text = std::span(mesh).last(mesh.size() / 2);
  EXPECT_FLOAT_EQ(Around(shadow).x, Around(text).x + 4);
  EXPECT_NEAR(shadow[0].color.a, 0.5, 0.01);
  EXPECT_TRUE(shadow[0].uv3.x == -1 && text[0].uv3.x == 0 && shadow[0].color.r == 1);
  const auto [lowest, highest] = std::ranges::minmax(text, {}, [](const MeshPoint& p) { return p.position.y; });
  EXPECT_TRUE(highest.color.r == 1 && lowest.color.r == 0);
  outline.BShadowAlphaStand = true;
  EXPECT_EQ(label.Mesh()[0].color.a, 1);
  label.SetText("");
  EXPECT_TRUE(label.Mesh().empty());
}

TEST_F(Outlines, OfBarsKeepTheirEndsAsTheyFill) {
  auto& bar = *Node::Create("bar", label.node)->Add<ExtendUI::ExtendImage>();
  bar.node->sizeDelta = {200, 40};
  auto sprite = std::make_shared<Sprite>();
  sprite->size = {60, 40}, sprite->left = 20, sprite->right = 20;
  bar.sprite = sprite;
  struct Case {
    // `fill`: filled part of the bar; `end`: x at which it ends; `uv`: how much of the picture is visible.
    float fill, end, uv;
  };
  for (const Case& want : {Case{1, 200, 1},
                           {0.95f, 190, 1 - 10 / 60.f},
                           {0.9f, 180, 2 / 3.f},
                           {0.5f, 100, 2 / 3.f},
                           {0.05f, 10, 1 / 6.f}}) {
    bar.SetFill(want.fill);
    const auto mesh = bar.Mesh();
    const auto end = std::ranges::max(mesh, {}, [](const MeshPoint& p) { return p.position.x; });
    EXPECT_NEAR(end.position.x + 100, want.end, 0.01) << want.fill;
    EXPECT_NEAR(end.uv.x, want.uv, 0.01) << want.fill;
    EXPECT_NEAR(Around(mesh).height, 40, 0.01);
  }
  bar.SetFill(0);
  EXPECT_TRUE(bar.Mesh().empty());
}

}  // namespace
