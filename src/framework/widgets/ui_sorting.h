#pragma once
// Sort interface elements and the effects between them. A pass runs when m_IsSortingUI is set, or in every frame.

#include <vector>

#include "engine/ui.h"

// The depth that an element takes up, including its descendants.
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

// Spreads the elements in depth, centred on the root.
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

// Sorts the drawing order: elements after an effect in the tree are drawn after it. The effects keep their order.
class UISortingManager_FilterMesh : public UISortingPass {
 public:
  static constexpr int kFirstQueue = 3000;

 protected:
  void Sort() override;

 private:
  struct Entry {
    Graphic* element;  // null: an effect
    MaterialRef material;
  };
  static void Collect(const Node& above, std::vector<Entry>& entries);
  static void GiveOwnMaterial(Entry& entry, int queue);
};

// Keeps an effect flat in the plane of the screen.
class UISortingParticle : public Component {
 public:
  void OnBeforeDraw() override;
};
