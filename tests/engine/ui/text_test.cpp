#include "engine/ui/graphic.h"

#include "engine/ui.h"
#include "engine/ui/markup.h"
#include "world.h"

namespace {

struct Texts : World {
  Node* canvas = AddCanvas("screen");
  Text* Make(Vec2 size, std::string_view shown, int font = 20) {
    Text* text = AddText(canvas, "text", size, shown, font);
    text->bestFit = false;
    return text;
  }
};

TEST_F(Texts, LinesAndVisibleCharactersAreCounted) {
  struct Case {
    const char* text;
    Vec2 room;
    int lines, visible;
  };
  const Case kCases[] = {
      {"", {200, 100}, 0, 0},
      {"one\ntwo", {200, 100}, 2, 7},
      {"one\ntwo\nthree", {200, 50}, 2, 8},        // the third line doesn't fit
      {"aaaa aaaa aaaa aaaa", {100, 100}, 2, 19},  // lines break between words
      {"祝你好运祝你好运", {85, 100}, 2, 8},       // Chinese lines break anywhere
      // Formatting tags aren't counted, and an emoji counts as two letters.
      {"<color=#ff0000>win</color> 🍀", {200, 100}, 1, 6},
      {"<unknown>", {200, 100}, 1, 9},
      {"damaged \xff\xe5", {200, 100}, 1, 10},
  };
  for (const Case& c : kCases) {
    const Text* const text = Make(c.room, Tagged(c.text));
    EXPECT_EQ(text->LineCount(), c.lines) << c.text;
    EXPECT_EQ(text->VisibleCharacters(), c.visible) << c.text;
  }
}

TEST_F(Texts, BestFitShrinksUntilAllIsSeenWithoutCuttingWords) {
  Text* text = Make({100, 100}, "Congratulations, you win!", 60);
  text->bestFit = true;
  const int size = text->ShownSize();
  EXPECT_LT(size, 20);
  EXPECT_GE(size, 12);
  EXPECT_EQ(text->VisibleCharacters(), 25);
  text->SetText("Win");
  EXPECT_GT(text->ShownSize(), 2 * size);
}

TEST_F(Texts, ThePreferredSizeFollowsTheText) {
  Text* text = Make({50, 50}, "123");
  const float width = text->PreferredWidth();
  text->SetText("123123");
  EXPECT_NEAR(text->PreferredWidth(), 2 * width, 1);
  text->SetText(Tagged("<size=40>123</size>"));
  EXPECT_NEAR(text->PreferredWidth(), 2 * width, 1);
}

TEST_F(Texts, FollowTheirAnchor) {
  constexpr Vec2 kBoxSize{400, 200};
  for (int anchor = 0; anchor <= int(TextAnchor::LowerRight); ++anchor) {
    const Typeset set = SetInto(kBoxSize, "WIN\nHUGE", {.size = 40, .anchor = TextAnchor(anchor)});
    float left = kBoxSize.x, right = 0, low = kBoxSize.y, high = 0;
    for (const Typeset::Glyph& glyph : set.glyphs) {
      left = std::min(left, glyph.place.x), right = std::max(right, glyph.place.Right());
      low = std::min(low, glyph.place.y), high = std::max(high, glyph.place.Top());
    }
    const float wantedX[] = {0, (kBoxSize.x - set.size.x) / 2, kBoxSize.x - set.size.x},
                wantedY[] = {kBoxSize.y, (kBoxSize.y + set.size.y) / 2, set.size.y};
    EXPECT_NEAR(left, wantedX[anchor % 3], 1) << anchor;
    EXPECT_NEAR(right, left + set.size.x, 1) << anchor;
    EXPECT_NEAR(high, wantedY[anchor / 3], 2) << anchor;
    EXPECT_NEAR(low, high - set.size.y, 2) << anchor;
    // The shorter line must have the same beginning, middle or end as the longer one.
    const float first = set.glyphs[0].place.x - set.glyphs[3].place.x,
                last = set.glyphs[6].place.Right() - set.glyphs[2].place.Right();
    EXPECT_NEAR(first, (first + last) * float(anchor % 3) / 2, 1) << anchor;
  }
}

TEST_F(Texts, TagsApplyToTheTextBetweenThem) {
  constexpr Color kRed{1, 0, 0, 1}, kWhite{};
  const Typeset set = SetInto(
      {900, 100}, "a<color=#ff0000>b<size=40>c</size><color=white>d</color>e</color>f<color=\"#ff000080\">g</color>",
      {.size = 20});
  const struct {
    char32_t letter;
    int size;
    Color color;
  } letters[] = {{'a', 20, kWhite},
                 {'b', 20, kRed},
                 {'c', 40, kRed},
                 {'d', 20, kWhite},
                 {'e', 20, kRed},
                 {'f', 20, kWhite},
                 {'g', 20, {1, 0, 0, 128 / 255.F}}};
  ASSERT_EQ(set.glyphs.size(), std::size(letters));
  for (std::size_t i = 0; i < std::size(letters); ++i) {
    EXPECT_EQ(set.glyphs[i].character, letters[i].letter);
    EXPECT_EQ(set.glyphs[i].size, letters[i].size) << char(letters[i].letter);
    EXPECT_EQ(set.glyphs[i].color, letters[i].color) << char(letters[i].letter);
  }
  const auto widthOf = [&](const TextStyle& style, const char* text) {
    return SetInto({900, 100}, text, style).size.x;
  };
  const float thin = widthOf({}, "WIN");
  EXPECT_GT(widthOf({.bold = true}, "WIN"), thin);
  EXPECT_EQ(widthOf({}, "<b>WIN</b>"), widthOf({.bold = true}, "WIN"));
  EXPECT_EQ(widthOf({.lineSpacing = 2}, "WIN"), thin);
  EXPECT_EQ(SetInto({900, 900}, "1\n2", {.lineSpacing = 2}).size.y, 2 * SetInto({900, 900}, "1\n2", {}).size.y);
}

TEST_F(Texts, TextThatAPlayerHasTypedIsNoMarkup) {
  const std::string name = "<size=400>W</size>";
  Text* text = Make({900, 50}, name);
  const float width = text->PreferredWidth();
  EXPECT_EQ(text->VisibleCharacters(), 18);
  text->SetText(Tagged("<b></b>" + AsTyped(name)));
  EXPECT_EQ(text->VisibleCharacters(), 18);
  EXPECT_EQ(text->PreferredWidth(), width);
}

struct Doubling : Component, MeshEffect {
  void ModifyMesh(std::vector<MeshPoint>& triangles) override {
    const auto copy = triangles;
    triangles.insert(triangles.begin(), copy.begin(), copy.end());
  }
};

TEST_F(Texts, TheMeshHasTwoTrianglesALetterAndPassesTheEffects) {
  Text* text = Make({200, 50}, Tagged("a<b>b</b>"));
  const auto mesh = text->Mesh();
  ASSERT_EQ(mesh.size(), 12u);
  EXPECT_LT(mesh[0].position.x, mesh[2].position.x);
  EXPECT_LT(mesh[0].position.y, mesh[1].position.y);
  EXPECT_LE(mesh[2].position.x, mesh[6].position.x + 0.01f);
  auto* effect = text->node->Add<Doubling>();
  EXPECT_EQ(text->Mesh().size(), 24u);
  effect->SetEnabled(false);
  EXPECT_EQ(text->Mesh().size(), 12u);
}

}  // namespace
