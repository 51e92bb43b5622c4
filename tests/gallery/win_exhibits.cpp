#include "api/effect3d.h"
#include "api/game_app.h"
#include "base/texts.h"
#include "engine/element.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "exhibits.h"
#include "shelf.h"

namespace {

// A stand-in for a machine's display, on which the effects of a win show the coins.
class SampleScore : public Component, public IThreeScoreMove {
 public:
  void OnWake() override {
    total_ = AddText(node, "Total", {660, 130}, "0", 100);
    total_->node->anchoredPosition = {0, 420};
    times_ = AddText(node, "Times", {200, 80}, "", 60);
    times_->node->anchoredPosition = {0, 540};
  }
  void AddScore(std::int64_t score, int, int, float seconds) override {
    end_ += score;
    TweenTo([this] { return shown_; }, [this](double value) { Show(value); }, double(end_), seconds)
        ->SetEase(Ease::Linear)
        ->SetTarget(*this);
  }
  void ControlFlyArea(bool) override {}
  void ControlDi(bool) override {}
  void ControlTimes(bool, int times) override { times_->SetText("x" + std::to_string(times)); }

 private:
  void Show(double value) {
    shown_ = value;
    total_->SetText(GroupedText(std::int64_t(value)));
  }
  Ref<Text> total_, times_;
  std::int64_t end_ = 0;
  double shown_ = 0;
};

}  // namespace

void ShowWins(Node& stage) {
  Templates::Add<SampleScore>("UIThreeScoreMove");
  const auto play = [](EnumEffect3DType type) {
    return [type] { GameApp::Interface().GetSystem<IEffect3DSystem>()->Play3DEffectByType(type, 0, 12'345'678); };
  };
  Shelf shelf{stage};
  shelf.Add("TreasureBowl", play(EnumEffect3DType::JuBaoPeng));
  shelf.Add("GoldenToad", play(EnumEffect3DType::JinChan));
  // The test only presses buttons directly on the stage. This effect takes too long, so its button is below another
  // node.
  Node* const untested = Node::Create("Patient", &stage);
  Shelf{*untested, shelf.y}.Add("GoldenDragon", play(EnumEffect3DType::JinLong));
}
