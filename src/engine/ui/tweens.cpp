#include "engine/tween.h"

#include "engine/ui.h"

namespace {

template <class T, class Value>
Tween* MakeTween(T& owner, Value (*get)(T&), void (*set)(T&, Value), Value to, float seconds) {
  T* target = &owner;
  return TweenTo(std::function<Value()>([=] { return get(*target); }),
                 std::function<void(Value)>([=](Value value) { set(*target, value); }), to, seconds)
      ->SetOwner(owner)
      ->SetTarget(owner);
}

}  // namespace

Tween* FadeTo(Graphic& graphic, float alpha, float seconds) {
  return MakeTween<Graphic, float>(
      graphic, [](Graphic& g) { return g.color.a; }, [](Graphic& g, float a) { g.color.a = a; }, alpha, seconds);
}

Tween* FadeTo(CanvasGroup& group, float alpha, float seconds) {
  return MakeTween<CanvasGroup, float>(
      group, [](CanvasGroup& g) { return g.alpha; }, [](CanvasGroup& g, float a) { g.alpha = a; }, alpha, seconds);
}

Tween* FadeTo(Node& node, float alpha, float seconds) { return FadeTo(*node.GetOrAdd<CanvasGroup>(), alpha, seconds); }

Tween* ColorTo(Graphic& graphic, Color color, float seconds) {
  return MakeTween<Graphic, Color>(
      graphic, [](Graphic& g) { return g.color; }, [](Graphic& g, Color c) { g.color = c; }, color, seconds);
}

Tween* FillTo(Image& image, float amount, float seconds) {
  return MakeTween<Image, float>(
      image, [](Image& i) { return i.fillAmount; }, [](Image& i, float a) { i.SetFill(a); }, amount, seconds);
}

Tween* ValueTo(Slider& slider, float value, float seconds) {
  return MakeTween<Slider, float>(
      slider, [](Slider& s) { return s.Value(); }, [](Slider& s, float v) { s.SetValue(v); }, value, seconds);
}

Tween* ScrollTo(ScrollView& view, Vec2 normalized, float seconds) {
  return MakeTween<ScrollView, Vec2>(
      view, [](ScrollView& v) { return v.NormalizedPosition(); },
      [](ScrollView& v, Vec2 p) { v.SetNormalizedPosition(p); }, normalized, seconds);
}
