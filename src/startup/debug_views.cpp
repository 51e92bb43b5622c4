#include "startup/debug_views.h"

#include "engine/latest_lines.h"
#include "engine/scenes.h"
#include "engine/time.h"

// Makes the view ignore presses, so that the player can still press the game's buttons below it.
void DebugView::OnWake() {
  for (Graphic* const graphic : node->GetAllBelow<Graphic>(Inactive::Include)) graphic->rayTarget = false;
}

void DebugView::OnFrame() {
  constexpr double kRefreshInterval = 0.5;  // seconds
  if (Time::RealNow() < shownAt_ + kRefreshInterval) return;
  shownAt_ = Time::RealNow();
  lines->SetText(Text());
}

std::string IngameDebugConsole::Text() const {
  constexpr std::size_t kMaxLineLength = 90;  // characters
  std::string text;
  for (const std::string& line : LatestLines()) text += line.substr(0, kMaxLineLength) + "\n";
  return text;
}

static void Describe(const Node& node, int depth, std::string& text) {
  constexpr int kMaxDepth = 4;
  constexpr std::size_t kMaxTextLength = 3000;  // characters
  if (!node.Active() || depth > kMaxDepth || text.size() > kMaxTextLength) return;
  text += std::string(std::size_t(depth) * 2, ' ') + node.name + "\n";
  for (const Node* const child : node.Children()) Describe(*child, depth + 1, text);
}

std::string RuntimeDebugInspector::Text() const {
  std::string text;
  if (const Scene* const scene = Scene::Active())
    for (const Node* const root : scene->Roots()) Describe(*root, 0, text);
  return text;
}
