#include "framework/widgets/ui_sorting.h"

#include <cmath>

#include "engine/twin.h"

void UISortingPass::CopyFrom(const Component& other) {
  const auto& from = static_cast<const UISortingPass&>(other);
  m_AlwaysUpdated = from.m_AlwaysUpdated, m_IsSortingUI = from.m_IsSortingUI;
  m_CanvasObj = TwinOf(from.m_CanvasObj, from, *this);
}

void UISortingPass::OnLateFrame() {
  if (m_AlwaysUpdated) m_IsSortingUI = true;
  if (!m_IsSortingUI || !m_CanvasObj) return;
  Sort();
  m_IsSortingUI = false;
}

void UISortingManager::Collect(const Node& above, std::vector<Entry>& entries) {
  for (Node* const child : above.Children()) {
    const auto* const marked = child->Get<UISortingZ>();
    entries.push_back({child, marked ? std::trunc(marked->m_SortingSize * 1000) / 1000 : 0});
    if (!marked) Collect(*child, entries);
  }
}

void UISortingManager::Sort() {
  std::vector<Entry> entries;
  Collect(*m_CanvasObj, entries);
  // Puts the elements one behind the other, with the canvas in the middle.
  float behind = 0;
  for (const Entry& entry : entries) behind += entry.size;
  const float root = m_CanvasObj->Position().z;
  for (const Entry& entry : entries) {
    behind -= entry.size;
    const Vec3 at = entry.element->Position();
    entry.element->SetPosition({at.x, at.y, root + behind / 2});
    behind -= entry.size;
  }
}

// The material for elements without a material.
static const MaterialRef& DefaultMaterial() {
  static const MaterialRef material = [] {
    auto made = std::make_shared<Material>("UI/Default");
    made->name = "Default UI Material";
    return made;
  }();
  return material;
}

static bool IsDefault(const Material& material) { return material.name.find("Default") != std::string::npos; }

void UISortingManager_FilterMesh::Collect(const Node& above, std::vector<Entry>& entries) {
  for (const Node* const child : above.Children()) {
    Graphic* element = child->Get<Image>();
    if (!element) element = child->Get<Text>();
    if (element) {
      const MaterialRef& material = element->material ? element->material : DefaultMaterial();
      material->queue = kFirstQueue;
      entries.push_back({element, material});
    } else if (const auto* const effect = child->Get<Renderer>(); effect && effect->material) {
      entries.push_back({nullptr, effect->material});
    }
    Collect(*child, entries);
  }
}

void UISortingManager_FilterMesh::GiveOwnMaterial(Entry& entry, int queue) {
  entry.element->material = entry.material = entry.material->Copy();
  entry.material->queue = queue;
  entry.element->MarkChanged();
}

void UISortingManager_FilterMesh::Sort() {
  std::vector<Entry> entries;
  Collect(*m_CanvasObj, entries);
  int highest = kFirstQueue;
  for (std::size_t i = 1; i < entries.size(); ++i) {
    const Entry& before = entries[i - 1];
    Entry& now = entries[i];
    if (!now.element) continue;
    const int queue = before.material->queue;
    if (before.element) {
      if (now.material == before.material) continue;
      if (IsDefault(*before.material) && IsDefault(*now.material))
        now.element->material = now.material = before.material;
      else
        GiveOwnMaterial(now, queue);
    } else if (queue < highest) {
      if (now.material->queue < highest) GiveOwnMaterial(now, highest);
    } else if (now.material->queue < queue) {
      GiveOwnMaterial(now, highest = queue + 1);
    }
  }
}

void UISortingParticle::OnBeforeDraw() {
  node->scale.y = 0;
  node->rotation.x = -90;
}
