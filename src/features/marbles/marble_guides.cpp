// The guides for new players of the marble game: a present of marbles, then the wheel and the controls.

#include "api/sound.h"
#include "features/marbles/marble_events.h"
#include "features/marbles/messages.h"
#include "features/marbles/panel_ids.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/guide_mask.h"

namespace LayerID = Define::C_Layer::LayerID;

class UIHalloweenFirstStep : public SystemView {
  Element<Button> btn_spin{*this, "btn_spin"};
  ButtonRequest spin_{*this, PlatEvent::HOLIDAY_MARBLE_GET_MUL, {&btn_spin}};

  void OnInit() override { ReqHolidaySendMarble(); }
  void OnOpen() override { GetSystem<ISoundSystem>()->PlaySound("common_guide_spin"); }
  void OnListenButton() override {
    btn_spin->Click([this] {
      if (spin_.Begin()) ReqHolidayMarbleGetMul();
    });
  }
  void OnListenEvent() override {
    Listen<RspHolidayMarbleGetMulEvent>([this](const RspHolidayMarbleGetMulEvent&) {
      CloseSelf();
      LayerManager::OpenPanel(LayerID::UIHalloweenSceondStep);
    });
    spin_.lost = [this] { CloseSelf(); };
  }
};
template const PanelClass& PanelOf<UIHalloweenFirstStep>();

namespace {

// Explains one part of the marbles' page, and darkens the rest. The next step follows after a press, or after 8
// seconds.
class MarbleStep : public SystemView {
  static constexpr int kNoStep = 0;
  Element<Node> mask_{*this, "GuideMask"}, root{*this, "root"}, line{*this, "line"};
  Element<::Button> Button{*this, "Button"}, btn_next{*this, "btn_next"};
  const char* const part_;
  const int next_;
  bool hasEnded_ = false;

 protected:
  float startTime = 8;
  explicit MarbleStep(const char* part, int next = kNoStep) : part_(part), next_(next) {}

 private:
  // Waits for the next frame, in which the explained part has its final position.
  void OnOpen() override {
    After(0, [this] {
      const Ref<UIPanel> game = LayerManager::FindPanel("UIHalloweenMarble");
      const Node* const target = game ? FindElement(*game->node, part_) : nullptr;
      if (!target) return CloseSelf();
      GetSystem<ISoundSystem>()->PlaySound("common_guide_pop");
      PlaceButton(target->WorldRect());
      mask_->GetOrAdd<GuideMask>()->CreateRectangleMask(Button->node, 0);
      GuideMask::PlaceBeside(*root, *Button->node);
      SizeTo(*line, {0, line->sizeDelta.y}, startTime)->SetEase(Ease::Linear)->OnComplete([this] { EndStep(); });
    });
  }
  void PlaceButton(const Rect& place) {
    constexpr float kEdge = 8;
    Node& button = *Button->node;
    button.SetPosition(place.Center());
    const Vec2 scale = button.WorldScale();
    button.SetSize({place.width / scale.x + 2 * kEdge, place.height / scale.y + 2 * kEdge});
  }
  void OnListenButton() override {
    Button->Click([this] { EndStep(); });
    btn_next->Click([this] { EndStep(); });
  }
  void EndStep() {
    if (std::exchange(hasEnded_, true)) return;
    CloseSelf();
    if (next_ != kNoStep) LayerManager::OpenPanel(next_);
  }
};

}  // namespace

struct UIHalloweenSceondStep : MarbleStep {
  UIHalloweenSceondStep() : MarbleStep("carouselRoot", LayerID::UIHalloweenThirdStep) {}
};
struct UIHalloweenThirdStep : MarbleStep {
  UIHalloweenThirdStep() : MarbleStep("Stake", LayerID::UIHalloweenFourthStep) {}
};
struct UIHalloweenFourthStep : MarbleStep {
  UIHalloweenFourthStep() : MarbleStep("btn_spin") {}
};
template const PanelClass& PanelOf<UIHalloweenSceondStep>();
template const PanelClass& PanelOf<UIHalloweenThirdStep>();
template const PanelClass& PanelOf<UIHalloweenFourthStep>();

class UIHalloweenMarbleRule : public SystemView {
  Element<Button> btn_close{*this, "btn_close"};
  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIHalloweenMarbleRule>();
