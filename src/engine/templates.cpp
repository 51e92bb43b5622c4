#include "engine/templates.h"

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/ui/rule_layout.h"

namespace {

struct FromCode : Template {
  std::function<void(Node&)> build;
  Node* Instantiate(Node* parent) const override {
    Node* root = Node::Create(name, parent);
    root->SetActive(false);  // components wake only when the whole template is built
    build(*root);
    root->SetActive(true);
    return root;
  }
};

std::map<std::string, std::function<void(Node&)>, std::less<>>& Views() {
  static std::map<std::string, std::function<void(Node&)>, std::less<>> all;
  return all;
}

// Components whose screens weren't checked for missing elements yet.
struct Waiting {
  std::uint64_t engine = 0;
  std::vector<Component*> views;
};
Waiting waiting;

void CompleteAll() {
  for (Component* view : std::vector(waiting.views))
    if (std::ranges::find(waiting.views, view) != waiting.views.end() && view->node && view->Running())
      Guarded("layout by rule", [&] { Templates::Complete(*view); });
}

}  // namespace

AssetRef<Template> MakeTemplate(std::string name, std::function<void(Node& root)> build) {
  auto made = std::make_shared<FromCode>();
  made->name = std::move(name), made->build = std::move(build);
  return made;
}

namespace Templates {

void Add(std::string name, std::function<void(Node& root)> addView) { Views()[std::move(name)] = std::move(addView); }
bool Known(std::string_view name) { return Views().contains(name); }
void AddView(Node& root, std::string_view name) {
  if (const auto view = Views().find(name); view != Views().end()) view->second(root);
}

AssetRef<Template> StandIn(std::string name) {
  const auto view = Views().find(name);
  return MakeTemplate(name, [add = view == Views().end() ? nullptr : view->second](Node& root) {
    // No component was set for this name: the template is an empty node.
    if (!add) return;
    add(root);
    // without a parent, the root's size isn't known yet; the elements are added at their first use instead
    if (!root.Parent()) return;
    for (Component* component : std::vector(root.Components().begin(), root.Components().end())) Complete(*component);
  });
}

void Watch(Component& view) {
  if (!Engine::Exists()) return;
  if (Engine& engine = Engine::Current(); waiting.engine != engine.Number()) {
    waiting = {engine.Number(), {}};
    engine.At(FrameStep::Layout, CompleteAll);
    engine.At(FrameStep::Quit, [] { waiting = {}; });
  }
  if (waiting.views.empty() || waiting.views.back() != &view) waiting.views.push_back(&view);
}

void Unwatch(const Component& view) { std::erase(waiting.views, &view); }

void Complete(Component& view) {
  if (std::ranges::find(waiting.views, &view) == waiting.views.end()) return;
  Unwatch(view);
  const auto elements = ElementBase::Of(view);
  std::string missing;
  // True if a text or a button is missing, probably because its name is misspelt.
  bool isMisspelt = false;
  for (const ElementBase* element : elements) {
    if (element->Present()) continue;
    missing += " " + std::string(element->Path());
    isMisspelt |= element->Kind().name == "Text" || element->Kind().name == "Button";
  }
  if (missing.empty()) return;
  static std::set<std::string> named;  // names of the screens that were logged, so that each is logged once
  if (named.insert(view.node->name).second) {
    const bool hasLayout = view.node->ChildCount() > 0;
    Log(hasLayout && isMisspelt ? LogLevel::Error : LogLevel::Info,
        view.node->name + (hasLayout ? " lacks in its layout:" : " has no layout of its own, and lacks:") + missing +
            ". This is laid out by rule");
  }
  LayOutByRule(view);
}

std::string Catalogue() {
  std::string text;
  for (const auto& [name, add] : Views()) {
    Node* root = Node::Create(name);
    root->SetActive(false);
    add(*root);
    for (Component* component : std::vector(root->Components().begin(), root->Components().end()))
      for (const ElementBase* element : ElementBase::Of(*component))
        text += name + " " + (element->Path().empty() ? "." : element->Path()) + " " +
                std::string(element->Kind().name) + (element->IsPrototype() ? " template" : "") + "\n";
    root->Destroy();
  }
  return text;
}

}  // namespace Templates
