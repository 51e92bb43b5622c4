#include "engine/frame.h"
#include "engine/time.h"
#include "features/gems/gem_panels.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

// Points at a button. After 8 seconds without a press, presses it for the player.
class GemGuide : public SystemView {
  Element<Node> mask{*this, "GuideMask"};
  Element<Image> line{*this, "line"};
  Element<Text> words_{*this, "Words"};
  const char* const text_;
  static constexpr float kTime = 8;
  float left_ = kTime;
  bool isOver_ = false;

 public:
  explicit GemGuide(const char* text) : text_(text) {}

 private:
  void OnOpen() override {
    const Ref<Button> target = Data<GemGuideData>()->target;
    if (!target) return CloseSelf();
    const char* const words = Data<GemGuideData>()->words;
    words_->SetText(words ? words : text_);
    Light();
    target->Click(*this, [this] { CloseSelf(); });
  }
  // Leaves the target bright. Repeated in each frame, because the target's page may still be moving in.
  void Light() {
    constexpr float kEdge = 12, kTitle = 48;
    const auto data = Data<GemGuideData>();
    if (!data->target) return;
    mask->GetOrAdd<GuideMask>()->CreateRectangleMask(data->shown ? data->shown.Get() : data->target->node,
                                                     data->shown ? kTitle : kEdge);
  }
  // Counts down, except while another panel covers the guide.
  void OnFrame() override {
    Light();
    const Node& layer = *node->Parent();
    for (int i = node->SiblingIndex() + 1; i < layer.ChildCount(); ++i)
      if (layer.Child(i)->Active()) return;
    left_ -= Time::Delta();
    line->SetFill(std::max(left_ / kTime, 0.F));
    const Ref<Button> target = Data<GemGuideData>()->target;  // null if the player has just closed its page
    if ((target && left_ > 0) || std::exchange(isOver_, true)) return;
    if (target) target->FireClick();
    CloseSelf();
  }
};

struct UIWishGemAcceptGuide : GemGuide {
  UIWishGemAcceptGuide() : GemGuide("Your spin has won a gem. Take it!") {}
};
struct UIWishGemThemeGuide : GemGuide {
  UIWishGemThemeGuide() : GemGuide("Your gems are kept here. Touch the new one!") {}
};
struct UIWishGemMainGuide : GemGuide {
  UIWishGemMainGuide() : GemGuide("Let the gem open. That takes some time.") {}
};
struct UIWishGemUnlockGuide : GemGuide {
  UIWishGemUnlockGuide() : GemGuide("Diamonds open it at once. The longer you wait, the less it costs.") {}
};
template const PanelClass& PanelOf<UIWishGemAcceptGuide>();
template const PanelClass& PanelOf<UIWishGemThemeGuide>();
template const PanelClass& PanelOf<UIWishGemMainGuide>();
template const PanelClass& PanelOf<UIWishGemUnlockGuide>();
