#pragma once
// Components that arrange the children of their node, once per frame if something has changed.

#include "engine/node.h"
#include "engine/ui/graphic.h"

struct Margins {
  float left = 0, right = 0, top = 0, bottom = 0;
  friend bool operator==(const Margins&, const Margins&) = default;
};

// Base class of all layouts. While the component runs, Arrange is called in the frame's layout step.
class Arranging : public Component {
 public:
  virtual void Arrange() = 0;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  friend struct Arrangement;
  // a hash of everything that Arrange depends on; if it is the same as before, Arrange isn't called
  virtual std::uint64_t Signature() const = 0;
  std::uint64_t seen_ = 0;
};

class LayoutGroup : public Arranging {
 public:
  Margins margins;
  TextAnchor anchor = TextAnchor::UpperLeft;
  virtual Vec2 Preferred() const = 0;
  void CopyFrom(const Component& other) override;

 protected:
  std::vector<Node*> Arranged() const;  // the active children, except for those with LayoutElement::ignored
  std::uint64_t Signature() const override;
};

class LinearLayout : public LayoutGroup {
 public:
  float spacing = 0;
  bool fitWidth = false, fitHeight = false;  // true: children get their preferred size; false: they keep their own
  bool stretchWidth = false, stretchHeight = false;  // true: the children share the free space
  bool reversed = false;
  void Arrange() override;
  Vec2 Preferred() const override;
  void CopyFrom(const Component& other) override;

 protected:
  explicit LinearLayout(bool vertical) : vertical_(vertical) {}
  std::uint64_t Signature() const override;

 private:
  Vec2 SizeOf(const Node& child) const;
  bool vertical_;
};
class HorizontalLayout : public LinearLayout {
 public:
  HorizontalLayout() : LinearLayout(false) {}
};
class VerticalLayout : public LinearLayout {
 public:
  VerticalLayout() : LinearLayout(true) {}
};

class GridLayout : public LayoutGroup {
 public:
  enum class Count { Flexible, Columns, Rows };
  Vec2 cell{100, 100}, spacing;
  Count fixed = Count::Flexible;
  int count = 2;
  bool columnFirst = false;
  void Arrange() override;
  Vec2 Preferred() const override;
  void CopyFrom(const Component& other) override;

 protected:
  std::uint64_t Signature() const override;

 private:
  int Columns(int children) const;
};

// Makes its own node as large as the text, the image or the layout on it.
class ContentFitter : public Arranging {
 public:
  bool width = false, height = true;
  void Arrange() override;
  void CopyFrom(const Component& other) override;

 protected:
  std::uint64_t Signature() const override;
};

// Settings of a child for the layout that arranges this child.
class LayoutElement : public Component {
 public:
  bool ignored = false;
  Vec2 preferred{-1, -1};  // preferred width and height; below 0: as large as its content
  void CopyFrom(const Component& other) override;
};

Vec2 PreferredSize(const Node& node);
void RebuildLayout(Node& node);  // runs all layouts on the node and below it at once
