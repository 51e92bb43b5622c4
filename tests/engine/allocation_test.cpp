// Counts how often the engine allocates memory. This test is a separate program, because it replaces the functions that
// allocate memory.
#include <cstdlib>
#include <new>

#include "engine/picture.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "world.h"

namespace {
std::size_t allocations = 0;
}

void* operator new(std::size_t size) {
  ++allocations;
  if (void* memory = std::malloc(size)) return memory;
  throw std::bad_alloc();
}
void operator delete(void* memory) noexcept { std::free(memory); }
void operator delete(void* memory, std::size_t) noexcept { std::free(memory); }

namespace {

using Allocations = World;

struct Cell : Component {
  Task<> Blink() {
    for (;;) {
      co_await NextFrame();
      co_await Seconds(0.05);
      co_await FrameEnd();
      node->z = 1 - node->z;
    }
  }
  void OnStart() override {
    StartRoutine(Blink());
    Every(*this, 0.1, [this] { node->tag.clear(); });
  }
  void OnFixedFrame() override { node->rotation.z += 1; }
  void OnFrame() override { node->SetPosition(node->Position() + Vec3(1, 0)); }
  void OnLateFrame() override { node->scale = {1, 1, 1}; }
};

TEST_F(Allocations, AFrameInWhichNothingBeginsOrEndsTakesNoMemory) {
  Node* reel = Node::Create("reel");
  for (int i = 0; i < 20; ++i) {
    Node* cell = Node::Create("cell", reel);
    cell->Add<Cell>();
    LocalMoveTo(*cell, {0, 100}, 0.5f)->SetLoops(-1, Loop::Yoyo);
    Sequence(*cell)->Append(ScaleTo(*cell, 2, 0.2f))->AppendInterval(0.1f)->AppendCallback([] {})->SetLoops(-1);
  }
  engine.RunFor(1);
  const std::size_t before = allocations;
  engine.RunFor(2);
  EXPECT_EQ(allocations - before, 0u);
}

TEST_F(Allocations, ASceneThatOnlyMovesIsLaidOutAndDrawnWithoutTakingMemory) {
  Node* screen = AddCanvas("screen");
  Node* list = AddPanel(screen, "list", {600, 900})->node;
  list->Add<VerticalLayout>()->fitHeight = true;
  for (int i = 0; i < 8; ++i) AddButton(list, "button" + std::to_string(i), {300, 80});
  Node* moved = AddImage(screen, "moved", {100, 100})->node;
  LocalMoveTo(*moved, {0, 400}, 1)->SetLoops(-1, Loop::Yoyo);
  Picture picture(360, 780);
  const auto run = [&](int frames) {
    const std::size_t before = allocations;
    while (frames-- > 0) {
      engine.RunFrame(1.0 / 60);
      picture.Draw();
    }
    return allocations - before;
  };
  run(200);
  EXPECT_EQ(run(100), 0u);
}

}  // namespace
