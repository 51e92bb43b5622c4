#pragma once
// Components that put interface elements and the effects between them into the right drawing order.

#include <vector>

#include "engine/ui.h"

// How much depth an element needs, together with its descendants.
class UISortingZ : public Component {
 public:
  float m_SortingSize = 0;
  void CopyFrom(const Component& other) override {
    m_SortingSize = static_cast<const UISortingZ&>(other).m_SortingSize;
  }
};

class UISortingPass : public Component {
 public:
  bool m_AlwaysUpdated = false, m_IsSortingUI = false;
  Ref<Node> m_CanvasObj;  // the node whose descendants are sorted
  void CopyFrom(const Component& other) override;
  void OnLateFrame() override;

 protected:
  virtual void Sort() = 0;
};

// Puts the elements of a canvas one behind the other.
class UISortingManager : public UISortingPass {
 protected:
  void Sort() override;

 private:
  struct Entry {
    Node* element;
    float size;
  };
  static void Collect(const Node& above, std::vector<Entry>& entries);
};

// Sets the drawing order: elements that come after an effect in the tree are drawn after this effect.
class UISortingManager_FilterMesh : public UISortingPass {
 public:
  static constexpr int kFirstQueue = 3000;

 protected:
  void Sort() override;

 private:
  struct Entry {
    Graphic* element;  // null: the entry is an effect
    MaterialRef material;
  };
  static void Collect(const Node& above, std::vector<Entry>& entries);
  static void GiveOwnMaterial(Entry& entry, int queue);
};

// Takes away the depth of a particle effect, so that all its particles are drawn in the plane of the screen.
class UISortingParticle : public Component {
 public:
  void OnBeforeDraw() override;
};
