#include "ui/widgets/text_fitting.h"

#include "base/utf.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/twin.h"
#include "ui/current_clock.h"

// --- Noticing a changed text ---

void TextChangeListener::OnWake() {
  unscaledTime = CurrentClock() == Clocked::Real;
  if (const auto* label = node->Get<Text>()) previousText = label->GetText();
}

void TextChangeListener::OnFrame() { Poll(unscaledTime ? Time::RealDelta() : Time::Delta()); }

void TextChangeListener::Poll(float deltaTime) {
  constexpr float kInterval = 0.03f;  // seconds between two checks of the text
  totalTime += deltaTime;
  if (totalTime < kInterval) return;
  totalTime = 0;
  const auto* label = node->Get<Text>();
  if (!label || label->GetText() == previousText) return;
  previousText = label->GetText();
  onTextChanged(std::string(previousText));
}

// --- Changing the label's size ---

void FNTAutoScale::OnWake() {
  if (!fntText) fntText = node->Get<Text>();
  if (!fntText) return LogError("fntText is NUll");
  node->GetOrAdd<TextChangeListener>()->onTextChanged.Add(*this, [this](const std::string& text) {
    if (Running()) OnValueChanged(text);
  });
}

void FNTAutoScale::OnEnable() {
  if (fntText) OnValueChanged(fntText->GetText());
}

void FNTAutoScale::OnValueChanged(const std::string& text) { FitLength(text, 1); }

void FNTAutoScale::Check() {
  if (fntText) FitLength(fntText->GetText(), 1);
}

void FNTAutoScale::FitLength(const std::string& text, float longScale) {
  const int length = Utf16Length(text);
  SetScale(length > maxLen ? float(maxLen) / float(length) * longScale * initialFontScale : initialFontScale);
}

void FNTAutoScale::SetScale(float scale) {
  if (!fntText) return;
  fntText->node->scale = {scale, scale, scale};
  if (OpenRelative && relativeTrans) SetSpacingRelativePositionX(*relativeTrans, *fntText->node, len.x, len.y);
}

void FNTAutoScale::SetSpacingRelativePositionX(const Node& left, Node& right, float x, float y) {
  right.pivot = {float(int(align) + 1) / 2, 0.5f};
  right.anchoredPosition = left.anchoredPosition + Vec2{x, y};
}

void FNTAutoScale::CopyFrom(const Component& other) {
  const auto& from = static_cast<const FNTAutoScale&>(other);
  fntText = TwinOf(from.fntText, from, *this), relativeTrans = TwinOf(from.relativeTrans, from, *this);
  maxLen = from.maxLen, initialFontScale = from.initialFontScale;
  OpenRelative = from.OpenRelative, len = from.len, align = from.align;
}

void FNTAutoAmplifyScale::CopyFrom(const Component& other) {
  FNTAutoScale::CopyFrom(other);
  amplifyScale = static_cast<const FNTAutoAmplifyScale&>(other).amplifyScale;
}

void FNTAutoSizeScale::OnValueChanged(const std::string&) {
  const float width = fntText ? fntText->PreferredWidth() : 0;
  SetScale(width > 0 ? autoSize / width * initialFontScale : initialFontScale);
}

void FNTAutoSizeScale::CopyFrom(const Component& other) {
  FNTAutoScale::CopyFrom(other);
  autoSize = static_cast<const FNTAutoSizeScale&>(other).autoSize;
}
