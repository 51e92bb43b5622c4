#include "engine/draw/art.h"
#include "engine/ui/house.h"
#include "exhibits.h"
#include "shelf.h"
#include "ui/widgets/general_wheel.h"

namespace {

constexpr int kPrizes = 8, kPart = 360 / kPrizes;

// A wheel of fortune, which stops at another prize after each spin.
class PrizeWheel : public Component, public IGeneralWheelTypeBack {
 public:
  Ref<Node> pointer;
  Ref<Text> won;

  void Spin() {
    prize_ = (prize_ + 3) % kPrizes;
    won->SetText("...");
    GeneralPointerType kicked{.pointer = pointer};
    for (int i = kPrizes - 1; i >= 0; --i) kicked.collideRotate.push_back(float(i * kPart + kPart / 2));
    node->GetOrAdd<GeneralWheel>()->InitWheel({.maxSpeedFps = 40,
                                               .addSpeedTurnNum = 1,
                                               .constantSpeedNum = 2,
                                               .reduceSpeedTurnNum = 2,
                                               .resultRotate = prize_ * kPart,
                                               .wheelGroup = node,
                                               .generalWheelBack = {this, *this},
                                               .isAnticlockwise = false},
                                              kicked);
  }
  void SpinEnd() override { won->SetText("Prize " + std::to_string(prize_ + 1)); }

 private:
  int prize_ = 0;
};

}  // namespace

void ShowWheel(Node& stage) {
  Image* const disc = AddImage(&stage, "Disc", {460, 460}, house::Knob(palette::kPurple));
  for (int i = 0; i < kPrizes; ++i) {
    const float angle = float(90 - i * kPart) * std::numbers::pi_v<float> / 180;
    Text* const prize = AddText(disc->node, "Prize", {90, 60}, std::to_string(i + 1), 48);
    prize->node->anchoredPosition = Vec2{std::cos(angle), std::sin(angle)} * 150;
    prize->node->rotation.z = float(-i * kPart);
  }
  auto* const wheel = disc->node->Add<PrizeWheel>();
  Image* const pointer = AddImage(&stage, "Pointer", {40, 110}, StandInSprite("btn_pointer"));
  pointer->node->pivot = {0.5f, 1};
  pointer->node->anchoredPosition = {0, 300};
  wheel->pointer = pointer->node;
  wheel->won = AddText(&stage, "Won", {400, 70}, "", 50);
  wheel->won->node->anchoredPosition = {0, 440};
  Shelf{stage, -400}.Add("Spin", [wheel] { wheel->Spin(); });
}
