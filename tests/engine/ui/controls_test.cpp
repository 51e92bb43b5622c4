#include "engine/ui.h"

#include "engine/driver.h"
#include "engine/tween.h"
#include "engine/ui/screen.h"
#include "world.h"

namespace {

using testing::ElementsAre;

struct Controls : World {
  Node* canvas = AddCanvas("screen");
  Driver player;
};

TEST_F(Controls, AButtonIsClickedByAFingerAndByCodeUnlessItIsSwitchedOff) {
  Button* button = AddButton(canvas, "play", {200, 80});
  auto* owner = Node::Create("owner")->Add<PointerArea>();
  button->Click(Teller("first"))->Click(*owner, Teller("second"));
  player.Tap("play");
  button->FireClick();
  EXPECT_THAT(TakeLog(), ElementsAre("first", "second", "first", "second"));

  owner->node->Destroy();
  player.Tap("play");
  EXPECT_THAT(TakeLog(), ElementsAre("first"));

  const Vec2 middle = Input::WorldToScreen(button->node->Position());
  const auto touch = [&] {
    player.TapAt(middle);
    button->FireClick();
    return TakeLog();
  };
  button->SetInteractable(false);
  EXPECT_THAT(touch(), ElementsAre());
  button->SetInteractable(true);
  auto* group = canvas->Add<CanvasGroup>();
  group->interactable = false;
  EXPECT_THAT(touch(), ElementsAre());
  group->interactable = true, group->blocksRays = false;
  player.TapAt(middle);
  EXPECT_THAT(TakeLog(), ElementsAre());
}

TEST_F(Controls, AClickMayEndItsButtonAndAFailingOneEndsAlone) {
  Button* button = AddButton(canvas, "close", {80, 80});
  button->Click([] { throw std::runtime_error("broken"); });
  button->Click([button] { button->node->Destroy(); });
  button->Click(Teller("last"));
  player.Tap("close");
  EXPECT_THAT(failures, ElementsAre(testing::HasSubstr("broken")));
  EXPECT_THAT(TakeLog(), ElementsAre("last"));
  EXPECT_FALSE(player.Sees("close"));
}

TEST_F(Controls, OnlyOneToggleOfAGroupIsOn) {
  auto* group = canvas->Add<ToggleGroup>();
  Toggle* toggles[3];
  for (int i = 0; i < 3; ++i) {
    toggles[i] = AddToggle(canvas, "t" + std::to_string(i), {64, 64});
    toggles[i]->node->anchoredPosition = {float(i) * 100, 0};
    toggles[i]->group = group;
    toggles[i]->Change([i](bool on) { Tell(std::to_string(i) + (on ? "+" : "-")); });
  }
  player.Tap("t0");
  player.Tap("t2");
  player.Tap("t2");  // this toggle is on already, so another press must change nothing
  EXPECT_THAT(TakeLog(), ElementsAre("0+", "0-", "2+"));
  EXPECT_EQ(group->On(), toggles[2]);
  toggles[1]->SetOnQuietly(true);
  EXPECT_THAT(TakeLog(), ElementsAre());
  EXPECT_EQ(group->On(), toggles[1]);
}

TEST_F(Controls, ASliderFollowsTheFingerInWholeSteps) {
  Slider* slider = AddSlider(canvas, "bet", {400, 60});
  slider->SetRange(1, 5, true);
  slider->Change([](float value) { Tell(std::to_string(int(value))); });
  slider->SetValueQuietly(3.4f);
  EXPECT_EQ(slider->Value(), 3);
  player.Drag("bet", {400, 0});
  EXPECT_THAT(TakeLog(), ElementsAre("4", "5"));
  slider->SetValue(-7);
  EXPECT_THAT(TakeLog(), ElementsAre("1"));
}

TEST_F(Controls, ASliderGoesWhereItsDirectionPoints) {
  using enum Slider::Direction;
  const struct {
    Slider::Direction direction;
    Vec2 touched, fillFrom, fillTo;
  } cases[] = {{LeftToRight, {-100, 0}, {0, 0}, {0.25F, 1}},
               {RightToLeft, {100, 0}, {0.75F, 0}, {1, 1}},
               {BottomToTop, {0, -100}, {0, 0}, {1, 0.25F}},
               {TopToBottom, {0, 100}, {0, 0.75F}, {1, 1}}};
  for (const auto& each : cases) {
    Slider* const slider = AddSlider(canvas, "volume", {400, 400});
    slider->node->GetOrAdd<Image>();  // with an image, the whole area of the slider can be touched
    slider->direction = each.direction;
    slider->fill->anchorMin = {0, 0}, slider->fill->anchorMax = {1, 1};
    slider->SetRange(0, 8);
    player.TapAt(Input::WorldToScreen(each.touched));
    EXPECT_NEAR(slider->Value(), 2, 0.01) << int(each.direction);
    const auto near = [](Vec2 a, Vec2 b) { return (a - b).Length() < 0.01F; };
    EXPECT_TRUE(near(slider->fill->anchorMin, each.fillFrom)) << int(each.direction);
    EXPECT_TRUE(near(slider->fill->anchorMax, each.fillTo)) << int(each.direction);
    slider->SetInteractable(false);
    player.TapAt(Input::WorldToScreen({}));
    EXPECT_NEAR(slider->Value(), 2, 0.01) << "it is switched off";
    slider->node->Destroy();
  }
}

TEST_F(Controls, LookPressedAndSwitchedOff) {
  Button* const button = AddButton(canvas, "play", {200, 80});
  button->normal = {1, 1, 1, 1}, button->pressed = {0.5F, 1, 1, 1}, button->disabled = {1, 0.5F, 1, 1};
  button->tints = true;
  EXPECT_EQ(button->Tint(), button->normal);
  Input::FeedDown(ScreenSize() / 2);
  engine.RunFrame(1.0 / 60);
  EXPECT_EQ(button->Tint(), button->pressed);
  Input::FeedUp(ScreenSize() / 2);
  engine.RunFrame(1.0 / 60);
  EXPECT_EQ(button->Tint(), button->normal);
  auto* const group = canvas->Add<CanvasGroup>();
  for (const auto& [inGroup, own] : {std::pair(false, true), {true, false}}) {
    group->interactable = inGroup;
    button->SetInteractable(own);
    EXPECT_EQ(button->Tint(), button->disabled);
    Input::FeedDown(ScreenSize() / 2);
    engine.RunFrame(1.0 / 60);
    EXPECT_EQ(button->Tint(), button->disabled);
    Input::FeedUp(ScreenSize() / 2);
    engine.RunFrame(1.0 / 60);
  }
  button->tints = false;
  EXPECT_EQ(button->Tint(), Color{});
}

TEST_F(Controls, AFieldTakesOnlyCharactersThatItsContentAllows) {
  InputField* field = AddInputField(canvas, "code", {400, 70});
  const auto typed = [&](InputField::Content content, int limit, const char* text) {
    field->content = content, field->limit = limit;
    player.Type("code", text);
    return field->GetText();
  };
  EXPECT_EQ(typed(InputField::Content::Any, 0, "Ann 小明"), "Ann 小明");
  EXPECT_EQ(typed(InputField::Content::Any, 5, "Ann 小明"), "Ann 小");
  EXPECT_EQ(typed(InputField::Content::WholeNumber, 0, "-12a.5-"), "-125");
  EXPECT_EQ(typed(InputField::Content::Password, 0, "secret"), "secret");
  EXPECT_THAT(field->text->GetText(), testing::StartsWith("******"));

  field->onEnd.Add([](const std::string& text) { Tell("end " + text); });
  field->onSubmit.Add([](const std::string& text) { Tell("submit " + text); });
  EXPECT_TRUE(field->Focused());
  player.PressKey("enter");
  EXPECT_FALSE(field->Focused());
  EXPECT_THAT(TakeLog(), ElementsAre("submit secret", "end secret"));
}

TEST_F(Controls, TypingGoesOnWhereTheCaretStands) {
  InputField* field = AddInputField(canvas, "name", {400, 70});
  field->limit = 6;
  player.Type("name", "Añna");
  using enum Key;
  const struct {
    std::vector<Key> keys;
    const char *typed, *text;
  } steps[] = {
      {{Left, Backspace}, "", "Aña"},  {{}, "x", "Añxa"},       {{Home, Delete}, "", "ñxa"},
      {{Right, Right}, "yz", "ñxyza"}, {{End}, "12", "ñxyza1"}, {{Left, Left, Left}, "3", "ñxyza1"},
  };
  for (const auto& step : steps) {
    for (const Key key : step.keys) Input::FeedKey(key);
    Input::FeedText(step.typed);
    engine.RunFrame(1.0 / 60);
    EXPECT_EQ(field->GetText(), step.text) << "+ " << step.typed;
  }
}

TEST_F(Controls, ATextBeyondTheLimitIsCutAtItsEnd) {
  InputField* field = AddInputField(canvas, "name", {400, 70});
  field->limit = 5;
  player.Type("name", "Añna");
  // A very long text. Pasting it must be fast, so the field must not count all characters again for each new one.
  std::string pasted;
  for (int i = 0; i < 500'000; ++i) pasted += "ñ";
  Input::FeedKey(Key::Home);
  Input::FeedText(pasted);
  engine.RunFrame(1.0 / 60);
  EXPECT_EQ(field->GetText(), "ñAñna");
  field->SetText(pasted);
  EXPECT_EQ(field->GetText(), "ñññññ");
}

TEST_F(Controls, AListenerMayShortenTheTypedText) {
  InputField* field = AddInputField(canvas, "stake", {400, 70});
  field->onChange.Add([field](const std::string& text) { field->SetTextQuietly(text.substr(0, 3)); });
  player.Type("stake", "12345");
  Input::FeedKey(Key::Backspace);
  Input::FeedText("6");
  engine.RunFrame(1.0 / 60);
  EXPECT_EQ(field->GetText(), "126");
  EXPECT_THAT(failures, ElementsAre());
}

TEST_F(Controls, ADropdownOffersItsOptions) {
  Button* face = AddButton(canvas, "country", {300, 60});
  auto* dropdown = face->node->Add<Dropdown>();
  dropdown->SetOptions({"France", "Japan", "Peru"});
  dropdown->onChange.Add([](int index) { Tell(std::to_string(index)); });
  player.Tap("country");
  player.Tap("Peru");
  EXPECT_THAT(TakeLog(), ElementsAre("2"));
  player.Gone("Peru");
  player.Tap("country");
  player.TapAt({20, 20});
  player.Gone("Peru");
  EXPECT_THAT(TakeLog(), ElementsAre()) << "a tap beside the list chooses nothing";
  player.Tap("country");
  player.Tap("country");
  player.Gone("Peru");
  dropdown->SetOptions({"France"});
  EXPECT_EQ(dropdown->Value(), 0);
}

TEST_F(Controls, ACopyRefersToItsOwnParts) {
  Slider* slider = AddSlider(canvas, "volume", {300, 60});
  slider->SetRange(0, 10);
  auto* copy = slider->node->Copy()->Get<Slider>();
  EXPECT_EQ(copy->Most(), 10);
  copy->SetValue(5);
  EXPECT_EQ(copy->fill->anchorMax.x, 0.5f);
  EXPECT_EQ(slider->fill->anchorMax.x, 0);
  EXPECT_TRUE(copy->fill->IsBelow(copy->node));

  ScrollView* const list = AddScrollView(canvas, "list", {300, 300});
  list->horizontal = true, list->vertical = false, list->movement = ScrollView::Movement::Clamped;
  auto* const secondList = list->node->Copy()->Get<ScrollView>();
  EXPECT_TRUE(secondList->content->IsBelow(secondList->node));
  EXPECT_TRUE(secondList->horizontal && !secondList->vertical);
  EXPECT_EQ(secondList->movement, ScrollView::Movement::Clamped);

  Toggle* const toggle = AddToggle(canvas, "music", {64, 64});
  toggle->SetOn(true);
  auto* const secondToggle = toggle->node->Copy()->Get<Toggle>();
  EXPECT_TRUE(secondToggle->IsOn());
  secondToggle->SetOn(false);
  EXPECT_TRUE(toggle->mark->Enabled() && !secondToggle->mark->Enabled());

  InputField* const field = AddInputField(canvas, "name", {300, 60});
  field->limit = 3;
  auto* const secondField = field->node->Copy()->Get<InputField>();
  secondField->SetText("Maria");
  EXPECT_EQ(secondField->text->GetText(), "Mar");
  EXPECT_EQ(field->text->GetText(), "");
}

TEST_F(Controls, TweensBeginAtTheVisibleValueAndEndAtTheirTarget) {
  Image* const image = AddImage(canvas, "bar", {100, 20});
  image->SetFill(0.8F);
  Slider* const slider = AddSlider(canvas, "volume", {300, 60});
  slider->SetRange(0, 10);
  slider->SetValue(8);
  ScrollView* const list = AddScrollView(canvas, "list", {300, 300});
  list->content->SetHeight(1300);
  list->SetVerticalPosition(0.8F);
  auto* const group = canvas->Add<CanvasGroup>();
  group->alpha = 0.8F;
  Tween* const tweens[] = {FadeTo(*image, 0.5F, 1), FillTo(*image, 0.4F, 1), FadeTo(*canvas, 0.4F, 1),
                           ValueTo(*slider, 4, 1), ScrollTo(*list, {0, 0.4F}, 1)};
  for (Tween* const tween : tweens) tween->SetEase(Ease::Linear);
  for (const float part : {0.5F, 1.F}) {
    engine.RunFrame(0.5);
    const float wanted = 0.8F - 0.4F * part;
    EXPECT_NEAR(image->color.a, 1 - 0.5F * part, 1e-3);
    EXPECT_NEAR(image->fillAmount, wanted, 1e-3);
    EXPECT_NEAR(GroupsOver(*image->node).alpha, wanted, 1e-3);
    EXPECT_NEAR(slider->NormalizedValue(), wanted, 1e-3);
    EXPECT_NEAR(list->VerticalPosition(), wanted, 1e-3);
  }
}

}  // namespace
