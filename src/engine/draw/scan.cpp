#include "engine/draw/scan.h"

#include "engine/effects.h"
#include "engine/ui/canvas.h"
#include "engine/ui/column.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "engine/ui/magnifier.h"

namespace {

Part Classify(const Component& component) {
  const Component* c = &component;
  if (dynamic_cast<const Text*>(c)) return Part::Text;
  if (dynamic_cast<const Image*>(c)) return Part::Image;
  if (dynamic_cast<const RawImage*>(c)) return Part::RawImage;
  if (dynamic_cast<const Graphic*>(c)) return Part::OtherGraphic;
  if (dynamic_cast<const Canvas*>(c)) return Part::Canvas;
  if (dynamic_cast<const CanvasGroup*>(c)) return Part::Group;
  if (dynamic_cast<const Mask*>(c) || dynamic_cast<const RectMask*>(c)) return Part::Mask;
  if (dynamic_cast<const Control*>(c)) return Part::Control;
  if (dynamic_cast<const ParticleSystem*>(c)) return Part::Particles;
  if (dynamic_cast<const MeshEffect*>(c)) return Part::MeshEffect;
  if (dynamic_cast<const Magnifier*>(c)) return Part::Magnifier;
  if (dynamic_cast<const LayoutElement*>(c)) return Part::LayoutElement;
  if (dynamic_cast<const LayoutGroup*>(c)) return Part::LayoutGroup;
  if (dynamic_cast<const Column*>(c)) return Part::Column;
  return Part::None;
}

Rect Common(const Rect& a, const Rect& b) {
  const float left = std::max(a.Left(), b.Left()), bottom = std::max(a.Bottom(), b.Bottom());
  return {left, bottom, std::max(0.f, std::min(a.Right(), b.Right()) - left),
          std::max(0.f, std::min(a.Top(), b.Top()) - bottom)};
}

constexpr float kFar = 1e6f;

struct View {
  Matrix toWorld;  // converts positions from the parent node to the world
  Rect clip{-kFar, -kFar, 2 * kFar, 2 * kFar};
  float alpha = 1;
  bool usable = true, blocksRays = true;
  Color tint;  // tint of a disabled control, which also applies to the texts in it
  float beyond = 0;
};

bool ReachesAcross(const Node& node) { return node.anchorMin.x == 0 && node.anchorMax.x == 1 && node.sizeDelta.x > -1; }

// The drawing order: first what cameras show, then elements over the whole screen (`overAll`).
struct Order {
  bool overAll = false;
  Camera::Turn turn;
  int sorting = std::numeric_limits<int>::min();
  friend auto operator<=>(const Order&, const Order&) = default;
};

// Elements that are drawn together: a canvas with its own place in the drawing order, or a root node without a canvas.
struct Layer {
  Order order;
  Node* node;
  View view;
};

class Scanner {
 public:
  Scanner(std::vector<Sight>& out, ScanFor purpose) : out_(out), picture_(purpose == ScanFor::Picture) {}

  void Run() {
    out_.clear(), layers_.clear(), tints_.clear();
    for (Scene* scene : Scene::All())
      for (Node* root : scene->Roots())
        if (root->ActiveSelf()) Postpone(OrderOf(*root), *root, {});
    while (!layers_.empty()) {
      // Visiting a layer may find further canvases. These are inserted after the layers with the same order.
      const Layer layer = layers_.front();
      layers_.erase(layers_.begin());
      order_ = layer.order;
      Visit(*layer.node, layer.view, true);
    }
  }

 private:
  static Order OrderOf(const Node& root) {
    const auto* canvas = root.Get<Canvas>();
    if (!canvas) return {};
    if (canvas->mode == Canvas::Mode::World) return {false, {}, canvas->sortingOrder};
    if (canvas->mode == Canvas::Mode::Overlay || !canvas->camera) return {true, {}, canvas->sortingOrder};
    return {false, canvas->camera->DrawnAt(), canvas->sortingOrder};
  }

  void Visit(Node& node, View view, bool ofLayer = false) {
    const std::size_t first = out_.size();
    bool hidesGraphic = false, maskHere = false;
    Color tint, below = view.tint;
    if (view.beyond > 0 && !ReachesAcross(node)) view.beyond = 0;
    for (Component* component : node.Components()) {
      switch (const Part part = PartOf(*component)) {
        case Part::None:
        case Part::MeshEffect:
        case Part::LayoutElement:
        case Part::LayoutGroup:
          break;
        case Part::Canvas: {
          const auto& canvas = static_cast<const Canvas&>(*component);
          if (!canvas.Enabled()) return;
          if (ofLayer) break;
          // a canvas that isn't inside another canvas is a layer of its own
          if (canvas.IsRoot()) return Postpone(OrderOf(node), node, view);
          if (canvas.ownSorting) return Postpone({order_.overAll, order_.turn, canvas.sortingOrder}, node, view);
          break;
        }
        case Part::Group: {
          const auto& group = static_cast<const CanvasGroup&>(*component);
          if (!group.Enabled()) break;
          if (group.ignoreParents) view.alpha = 1, view.usable = view.blocksRays = true;
          view.alpha *= std::clamp(group.alpha, 0.f, 1.f);
          view.usable &= group.interactable, view.blocksRays &= group.blocksRays;
          break;
        }
        case Part::Column:
          view.beyond = static_cast<const Column&>(*component).Beside();
          break;
        case Part::Mask:
          if (!component->Enabled()) break;
          maskHere = true;
          if (const auto* mask = dynamic_cast<const Mask*>(component)) hidesGraphic = !mask->showGraphic;
          break;
        case Part::Control: {
          const auto& control = static_cast<const Control&>(*component);
          if (!control.Enabled()) break;
          Graphic* target = control.target.Get();
          if (target && target->node != &node)
            tints_.emplace_back(target, control.Tint());
          else
            tint = control.Tint();
          if (!control.Interactable() || !view.usable) below = {0.8f, 0.8f, 0.8f, 0.7f};
          break;
        }
        case Part::Magnifier:
          if (!picture_) break;
          [[fallthrough]];
        default:
          if (component->Enabled()) out_.push_back({component, part, true, true, 1, {}, {}, {}, 0});
      }
    }
    if (picture_ && view.alpha <= 0.002f) return out_.resize(first);
    view.toWorld = view.toWorld * node.ToParent();
    const Matrix& m = view.toWorld;
    // the node is scaled to nothing, so the node and everything below it are invisible
    if (std::abs(m.a * m.d - m.b * m.c) < 1e-9f) return out_.resize(first);
    if (hidesGraphic && picture_) out_.resize(first);
    for (std::size_t i = first; i < out_.size(); ++i) {
      Sight& sight = out_[i];
      sight.usable = view.usable, sight.blocksRays = view.blocksRays, sight.alpha = view.alpha;
      sight.tint = sight.part == Part::Text ? view.tint : tint;
      sight.toWorld = m, sight.clip = view.clip;
      sight.beyond = view.beyond > 0 && GoesOn(sight) ? view.beyond : 0;
      if (!tints_.empty()) Tint(sight);
    }
    view.tint = below;
    if (maskHere) {
      view.clip = Common(view.clip, BoxAround(m, Sight::Beyond(node.LocalRect(), view.beyond)));
      if (view.clip.width <= 0 || view.clip.height <= 0) return;
    }
    for (Node* child : node.Children())
      if (child->ActiveSelf()) Visit(*child, view);
  }

  // True for pictures that are extended to the edges of a wide screen (ui/column.h).
  static bool GoesOn(const Sight& sight) {
    return sight.part == Part::RawImage ||
           (sight.part == Part::Image && !static_cast<const Image*>(sight.what)->keepAspect);
  }

  void Tint(Sight& sight) const {
    for (auto& [target, color] : tints_)
      if (target == sight.what) sight.tint = color;
  }

  void Postpone(const Order& order, Node& node, const View& view) {
    const auto place = std::ranges::upper_bound(layers_, order, {}, &Layer::order);
    layers_.insert(place, {order, &node, view});
  }

  std::vector<Sight>& out_;
  const bool picture_;
  Order order_;  // drawing order of the layer that is being visited
  static inline std::vector<Layer> layers_;
  static inline std::vector<std::pair<const Component*, Color>> tints_;
};

}  // namespace

// Finds out what a component is. The result is cached for its class.
Part PartOf(const Component& component) {
  struct Known {
    const std::type_info* type;
    Part part;
  };
  static Known known[512] = {};
  static std::unordered_map<std::type_index, Part> all;
  const std::type_info& type = typeid(component);
  Known& place = known[reinterpret_cast<std::uintptr_t>(&type) / 16 % std::size(known)];
  if (place.type == &type) return place.part;
  auto [at, added] = all.try_emplace(type);
  if (added) at->second = Classify(component);
  place = {&type, at->second};
  return at->second;
}

Rect BoxAround(const Matrix& m, const Rect& rect) {
  const Vec2 middle = m.Apply(rect.Center());
  const Vec2 half{(std::abs(m.a) * rect.width + std::abs(m.c) * rect.height) / 2,
                  (std::abs(m.b) * rect.width + std::abs(m.d) * rect.height) / 2};
  return {middle.x - half.x, middle.y - half.y, 2 * half.x, 2 * half.y};
}

float BeyondColumn(const Node& node) {
  if (const auto* const column = FindPart<Column>(node, Part::Column)) return column->Beside();
  return node.Parent() && ReachesAcross(node) ? BeyondColumn(*node.Parent()) : 0;
}

void Scan(std::vector<Sight>& out, ScanFor purpose) { Scanner(out, purpose).Run(); }
