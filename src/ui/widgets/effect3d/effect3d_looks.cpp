#include "ui/widgets/effect3d/effect3d_looks.h"

#include "engine/draw/art.h"
#include "engine/effects.h"
#include "engine/templates.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "ui/widgets/effect3d/effect3d_define.h"

namespace {

struct Look {
  EnumEffect3DType type;
  const char *title, *picture;
};
constexpr Look kLooks[] = {{EnumEffect3DType::JuBaoPeng, "TREASURE BOWL", "🍯"},
                           {EnumEffect3DType::JinChan, "GOLDEN TOAD", "🐸"},
                           {EnumEffect3DType::JinLong, "GOLDEN DRAGON", "🐲"}};

class Breathing : public Component {
  void OnFrame() override { node->sway.stretch = Vec2{1, 1} * (1 + 0.05f * float(std::sin(Time::Now() * 4))); }
};

void AddCoins(Node& node) {
  auto* const coins = node.Add<ParticleSystem>();
  coins->color = {1, 0.84f, 0.3f, 1};
  coins->perSecond = 30, coins->size = 26, coins->reach = 520, coins->lifetime = 1.6f;
}

// Adds the pictures of an animation for a large win.
void AddLook(Node& root, const Look& look) {
  auto* const camera = Node::Create("Camera", &root)->Add<Camera>();
  camera->role = Camera::Role::Overlay;
  camera->clear = Camera::Clear::Nothing;
  auto* const canvas = root.Add<Canvas>();
  canvas->mode = Canvas::Mode::Camera;
  canvas->camera = camera;
  Node* const show = Node::Create("Show", &root);
  show->anchoredPosition = {0, -260};
  AddCoins(*show);
  AddImage(show, "Picture", {380, 380}, StandInSprite(look.picture))->node->Add<Breathing>();
  Text* const title = AddText(show, "Title", {640, 90}, look.title, 64);
  title->node->anchoredPosition = {0, -270};
  title->color = {1, 0.86f, 0.35f, 1};
  title->outline = {0.3f, 0.1f, 0, 1};
}

}  // namespace

void AddEffect3DLooks() {
  for (const Look& look : kLooks)
    for (const Effect3DData& entry : Effect3DEntries(look.type).subspan(1))
      Templates::Add(entry.name, [&look](Node& root) { AddLook(root, look); });
  for (const char* spray : {"Effect_jinbi_Pen_UI_3", "Effect_jinbi_Pen_UI_4"}) Templates::Add(spray, AddCoins);
}
