#include "features/devtools/scene_aids.h"

#include "base/texts.h"
#include "engine/log.h"
#include "engine/time.h"
#include "ui/widgets/guide_mask.h"

static int CountWith(const Node& node) {
  int count = 1;
  for (const Node* const child : node.Children()) count += CountWith(*child);
  return count;
}

Task<> SceneNodeCounter::Count(float delay) {
  for (;; co_await Seconds(delay)) {
    int objects = 0;
    for (const Node* const root : Scene::Active()->Roots()) objects += CountWith(*root);
    const std::size_t kept = Scene::All().front()->Roots().size();  // objects that survive scene changes
    LogInfo(FormatText("sceneObjectCount{0},dontDestroyCount:{1},sceneCount{2}", objects, kept, Scene::All().size()));
  }
}

void Devtools::Test::OnStart() {
  const auto hands = [](Element<Button>& from, const char* number, Element<Button>* to) {
    from->Click([number, to] {
      LogInfo(number);
      if (!GuideMask::Instance) return;
      to ? GuideMask::Instance->CreateCircleMaskoffset((*to)->node, 0) : GuideMask::Instance->CloseGuideMask();
    });
  };
  hands(button1, "1", &button2);
  hands(button2, "2", &button3);
  hands(button3, "3", &button4);
  hands(button4, "4", nullptr);
}
