#include "engine/frame.h"
#include "features/gems/gem_panels.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

class GemGuide : public SystemView {
  Element<Node> mask{*this, "GuideMask"};
  Element<Image> line{*this, "line"};
  Element<Text> words_{*this, "Words"};
  const char* const text_;
  const bool pressesItself_;  // else who does nothing goes on playing

 public:
  explicit GemGuide(const char* text, bool pressesItself = false) : text_(text), pressesItself_(pressesItself) {}

 private:
  void OnOpen() override {
    constexpr float kTime = 8, kEdge = 12;
    const Ref<Button> target = Data<GemGuideData>()->target;
    if (!target) return CloseSelf();
    words_->SetText(text_);
    mask->GetOrAdd<GuideMask>()->CreateRectangleMask(target->node, kEdge);
    target->Click(*this, [this] { CloseSelf(); });
    line->SetFill(1);
    FillTo(*line, 0, kTime)->SetEase(Ease::Linear)->OnComplete([this, target] {
      if (target && pressesItself_) target->FireClick();
      CloseSelf();
    });
  }
};

struct UIWishGemAcceptGuide : GemGuide {
  UIWishGemAcceptGuide() : GemGuide("Your spin has won a gem. Take it!", true) {}
};
struct UIWishGemThemeGuide : GemGuide {
  UIWishGemThemeGuide() : GemGuide("Your gems are kept here.") {}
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
