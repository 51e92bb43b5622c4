#pragma once
// Elements that place their children by themselves. They work once a frame, before the picture, and only when something
// changed; Rebuild does it at once.

#include "engine/node.h"
#include "engine/ui/graphic.h"

struct Margins {
  float left = 0, right = 0, top = 0, bottom = 0;
  friend bool operator==(const Margins&, const Margins&) = default;
};

// Takes part in the frame's layout while it runs.
class Arranging : public Component {
 public:
  virtual void Arrange() = 0;
  void OnEnable() override;
  void OnDisable() override;

 protected:
  friend struct Arrangement;
  virtual std::uint64_t Signature() const = 0;  // of all that its arrangement depends on
  std::uint64_t seen_ = 0;
};

class LayoutGroup : public Arranging {
 public:
  Margins margins;
  TextAnchor anchor = TextAnchor::UpperLeft;
  virtual Vec2 Preferred() const = 0;
  void CopyFrom(const Component& other) override;

 protected:
  std::vector<Node*> Arranged() const;  // its children that count
  std::uint64_t Signature() const override;
};

class LinearLayout : public LayoutGroup {
 public:
  float spacing = 0;
  bool fitWidth = false, fitHeight = false;          // children get their preferred size, else they keep theirs
  bool stretchWidth = false, stretchHeight = false;  // what is left is shared out among them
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

// Gives its own node the size that its text, image or layout asks for.
class ContentFitter : public Arranging {
 public:
  bool width = false, height = true;
  void Arrange() override;
  void CopyFrom(const Component& other) override;

 protected:
  std::uint64_t Signature() const override;
};

// What a child tells the layout around it.
class LayoutElement : public Component {
 public:
  bool ignored = false;
  Vec2 preferred{-1, -1};  // below 0: what its content asks for
  void CopyFrom(const Component& other) override;
};

Vec2 PreferredSize(const Node& node);
void RebuildLayout(Node& node);  // at once, with all below it
