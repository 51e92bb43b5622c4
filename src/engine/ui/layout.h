#pragma once
// Elements that arrange their children: once per frame, before drawing, and only after a change. RebuildLayout does it
// at once.

#include "engine/node.h"
#include "engine/ui/graphic.h"

struct Margins {
  float left = 0, right = 0, top = 0, bottom = 0;
  friend bool operator==(const Margins&, const Margins&) = default;
};

// Base class. While the component runs, Arrange is called in the frame's layout step.
class Arranging : public Component {
 public:
  virtual void Arrange() = 0;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  friend struct Arrangement;
  virtual std::uint64_t Signature() const = 0;  // hash of all that Arrange depends on
  std::uint64_t seen_ = 0;
};

class LayoutGroup : public Arranging {
 public:
  Margins margins;
  TextAnchor anchor = TextAnchor::UpperLeft;
  virtual Vec2 Preferred() const = 0;
  void CopyFrom(const Component& other) override;

 protected:
  std::vector<Node*> Arranged() const;  // active children that aren't ignored
  std::uint64_t Signature() const override;
};

class LinearLayout : public LayoutGroup {
 public:
  float spacing = 0;
  bool fitWidth = false, fitHeight = false;          // children get their preferred size, else they keep theirs
  bool stretchWidth = false, stretchHeight = false;  // free space is shared among the children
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

// Resizes its own node to fit its text, image or layout.
class ContentFitter : public Arranging {
 public:
  bool width = false, height = true;
  void Arrange() override;
  void CopyFrom(const Component& other) override;

 protected:
  std::uint64_t Signature() const override;
};

// A child's settings for the layout around it.
class LayoutElement : public Component {
 public:
  bool ignored = false;
  Vec2 preferred{-1, -1};  // below 0: the size of its content
  void CopyFrom(const Component& other) override;
};

Vec2 PreferredSize(const Node& node);
void RebuildLayout(Node& node);  // at once, with all nodes below
