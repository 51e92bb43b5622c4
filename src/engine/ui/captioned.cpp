#include "engine/ui/captioned.h"

#include "engine/draw/cache.h"
#include "engine/draw/palette.h"
#include "engine/ui/dress.h"
#include "engine/ui/spoken.h"

void Captioned::AddTo(Node& value, std::string caption, int largest) {
  Node* place = Node::Create("Caption", &value);
  place->anchorMin = {0, 1}, place->anchorMax = {1, 1}, place->pivot = {0.5f, 1};
  auto* captioned = place->Add<Captioned>();
  captioned->caption = std::move(caption), captioned->largest = largest;
  DressText(*place, "", 1)->color = palette::kSoftText;
}

std::uint64_t Captioned::Signature() const {
  const auto* value = node->Parent()->Get<Text>();
  return Hash() << node->Parent()->Size() << (value ? value->GetText() : "");
}

void Captioned::CopyFrom(const Component& other) {
  const auto& from = static_cast<const Captioned&>(other);
  caption = from.caption, largest = from.largest;
}

void Captioned::Arrange() {
  constexpr float kPart = 0.4f;  // height of the caption, as a fraction of the whole height
  auto* value = node->Parent()->Get<Text>();
  if (!value) return;
  const std::string_view byForm = SpokenOfValue(value->GetText());
  const float height = node->Parent()->Size().y, above = byForm.empty() ? 0 : height * kPart;
  value->style.anchor = byForm.empty() ? TextAnchor::MiddleCenter : TextAnchor::LowerCenter;
  value->maxSize = std::clamp(int((height - above) * 0.8f), 12, largest);
  node->sizeDelta = {0, above};
  auto* words = node->Get<Text>();
  words->SetText(caption.empty() ? byForm : byForm.empty() ? std::string_view() : std::string_view(caption));
  words->maxSize = std::clamp(int(above * 0.9f), 10, 24);
}
