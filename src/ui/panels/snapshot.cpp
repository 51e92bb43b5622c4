#include "ui/panels/snapshot.h"

#include "engine/draw/scan.h"
#include "engine/ui.h"
#include "engine/ui/sliced_fill.h"
#include "ui/widgets/text_2d_outline.h"
#include "ui/widgets/ui_text.h"

namespace {

const std::string kNameless;

template <class T>
T* Twin(Node& to, const Component& from) {
  auto* const made = to.Add<T>();
  made->CopyFrom(from);
  made->SetEnabled(from.Enabled());
  return made;
}

template <class T, class Special>
void TwinGraphic(Node& to, const Component& from, Color tint) {
  T* const made = dynamic_cast<const Special*>(&from) ? Twin<Special>(to, from) : Twin<T>(to, from);
  made->color = {made->color.r * tint.r, made->color.g * tint.g, made->color.b * tint.b, made->color.a * tint.a};
}

void CopyLook(const Component& from, Node& to, Color tint) {
  switch (PartOf(from)) {
    case Part::Image:
      return TwinGraphic<Image, SlicedFillImage>(to, from, tint);
    case Part::RawImage:
      return TwinGraphic<RawImage, RawImage>(to, from, tint);
    case Part::Text:
      return TwinGraphic<Text, UIText>(to, from, tint);
    case Part::Group:
      return void(Twin<CanvasGroup>(to, from));
    case Part::Mask:
      if (dynamic_cast<const Mask*>(&from)) return void(Twin<Mask>(to, from));
      return void(Twin<RectMask>(to, from));
    case Part::MeshEffect:
      if (dynamic_cast<const Text2DOutline*>(&from)) Twin<Text2DOutline>(to, from);
      return;
    default:
      return;
  }
}

void CopyLooks(const Node& from, Node& to) {
  to.anchorMin = from.anchorMin, to.anchorMax = from.anchorMax, to.pivot = from.pivot;
  to.anchoredPosition = from.anchoredPosition, to.sizeDelta = from.sizeDelta, to.z = from.z;
  to.scale = from.scale, to.rotation = from.rotation, to.sway = from.sway;
  const auto* const control = from.Get<Control>();
  for (const Component* const component : from.Components())
    CopyLook(*component, to, control && control->Enabled() ? control->Tint() : Color{});
  for (const Node* const child : from.Children())
    if (child->ActiveSelf()) CopyLooks(*child, *Node::Create(kNameless, &to));
}

}  // namespace

bool IsSnapshot(const Node& node) { return node.name == kNameless; }

Node& SnapshotOf(const Node& shown) {
  Node& likeness = *Node::Create(kNameless, shown.Parent());
  likeness.SetSiblingIndex(shown.SiblingIndex() + 1);
  CopyLooks(shown, likeness);
  auto* const group = likeness.GetOrAdd<CanvasGroup>();
  group->interactable = group->blocksRays = false;
  return likeness;
}
