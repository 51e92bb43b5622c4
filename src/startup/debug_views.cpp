#include "startup/debug_views.h"

#include "engine/latest_lines.h"
#include "engine/scenes.h"
#include "engine/time.h"

// What lies below can be pressed.
void DebugView::OnWake() {
  for (Graphic* const graphic : node->GetAllBelow<Graphic>(Inactive::Include)) graphic->rayTarget = false;
}

void DebugView::OnFrame() {
  constexpr double kPause = 0.5;  // seconds
  if (Time::RealNow() < shownAt_ + kPause) return;
  shownAt_ = Time::RealNow();
  lines->SetText(Text());
}

std::string IngameDebugConsole::Text() const {
  constexpr std::size_t kLongest = 90;  // letters of a line
  std::string text;
  for (const std::string& line : LatestLines()) text += line.substr(0, kLongest) + "\n";
  return text;
}

static void Describe(const Node& node, int depth, std::string& text) {
  constexpr int kDeepest = 4;
  constexpr std::size_t kMost = 3000;  // letters
  if (!node.Active() || depth > kDeepest || text.size() > kMost) return;
  text += std::string(std::size_t(depth) * 2, ' ') + node.name + "\n";
  for (const Node* const child : node.Children()) Describe(*child, depth + 1, text);
}

std::string RuntimeDebugInspector::Text() const {
  std::string text;
  if (const Scene* const scene = Scene::Active())
    for (const Node* const root : scene->Roots()) Describe(*root, 0, text);
  return text;
}
