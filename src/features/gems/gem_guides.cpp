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
  static constexpr float kTimeout = 8;
  float timeLeft_ = kTimeout;
  bool isOver_ = false;

 public:
  explicit GemGuide(const char* text) : text_(text) {}

 private:
  void OnOpen() override {
    const Ref<Button> target = Data<GemGuideData>()->target;
    if (!target) return CloseSelf();
    const char* const words = Data<GemGuideData>()->words;
    words_->SetText(words ? words : text_);
    LightTarget();
    target->Click(*this, [this] { CloseSelf(); });
  }
  // Darkens everything except for the target. Called in each frame, because the target may still be moving.
  void LightTarget() {
    constexpr float kMargin = 12, kMarginWithTitle = 48;
    const auto data = Data<GemGuideData>();
    if (!data->target) return;
    mask->GetOrAdd<GuideMask>()->CreateRectangleMask(data->shown ? data->shown.Get() : data->target->node,
                                                     data->shown ? kMarginWithTitle : kMargin);
  }
  // Presses the explained button if the player doesn't do so in time. The time stops while another panel covers the
  // guide.
  void OnFrame() override {
    LightTarget();
    const Node& layer = *node->Parent();
    for (int i = node->SiblingIndex() + 1; i < layer.ChildCount(); ++i)
      if (layer.Child(i)->Active()) return;
    timeLeft_ -= Time::Delta();
    line->SetFill(std::max(timeLeft_ / kTimeout, 0.F));
    const Ref<Button> target = Data<GemGuideData>()->target;  // null if the player has closed the page with the button
    if ((target && timeLeft_ > 0) || std::exchange(isOver_, true)) return;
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
