#include "themes/theme10057/colour_meters.h"

#include "engine/tween.h"
#include "protocol/Theme1057.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/flights.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10057/ui_theme.h"
#include "ui/delay_manager.h"

namespace Theme10057 {

namespace {

constexpr Color kLitColors[] = {{0.25F, 0.9F, 0.4F, 1}, {1, 0.3F, 0.35F, 1}, {0.3F, 0.65F, 1, 1}};
constexpr Color kDarkColor{0.1F, 0.16F, 0.21F, 1}, kSpentColor{1, 1, 1, 1};
constexpr float kCellTime = 0.03F;

void PlayOnce(const std::string& sound, float within = kSoundInterval) {
  SlotSound::Instance().PlaySoundWithInterval("th10057_" + sound, within);
}

msg::Sub<Slot2::TDider777ThemeInfo> Message() {
  return OwnMessage<Slot2::TDider777ThemeInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MainGame);
}

}  // namespace

void ColourMeters::OnInit() {
  constexpr float kCellDistance = 15;
  constexpr Vec2 kCellSize{12, 26};
  AbstractMonoController::OnInit();
  for (int colour = 0; colour < kColours; ++colour)
    for (int i = 0; i < kCells; ++i) {
      Image* const cell = AddImage(meters[colour]->FindDeep("Cells"), "Cell" + std::to_string(i), kCellSize);
      cell->node->anchoredPosition = {kCellDistance * (float(i) - float(kCells - 1) / 2), 0};
      cell->rayTarget = false;
      cells_[std::size_t(colour)][std::size_t(i)] = cell;
    }
}

void ColourMeters::Light(int colour, int cell, bool on) {
  cells_[std::size_t(colour)][std::size_t(cell)]->color = on ? kLitColors[colour] : kDarkColor;
}

void ColourMeters::ShowAtOnce() {
  const auto info = Message();
  levels_ = {info->leftCollectLevel, info->midCollectLevel, info->rightCollectLevel};
  gains_ = {}, heard_ = {};
  rises_ = 0, hasHum_ = false;
  for (int colour = 0; colour < kColours; ++colour)
    for (int cell = 0; cell < kCells; ++cell) Light(colour, cell, cell < levels_[std::size_t(colour)]);
}

void ColourMeters::Collect(int colour, const Node& scatter) {
  const int last = std::clamp(levels_[std::size_t(colour)] - 1, 0, kCells - 1);
  PlayOnce("scatter_collect");
  FlyCopy(scatter, scatter.Position(), *cells_[std::size_t(colour)][std::size_t(last)]->node,
          [self = Ref(this), colour] {
            if (self && !std::exchange(self->gains_[std::size_t(colour)], true))
              self->StartRoutine(self->LightCells(colour));
          });
}

Task<> ColourMeters::LightCells(int colour) {
  constexpr int kSounds = 5;
  const auto info = Message();
  const auto which = std::size_t(colour);
  if (which >= info->threeLightAddNum.size() || which >= info->threeLightReduceNum.size()) co_return;
  const int from = std::max(levels_[which], 0), to = std::min(from + info->threeLightAddNum[which], kCells);
  const int kept = to - info->threeLightReduceNum[which];
  PunchScale(*meters[colour], {0.06F, 0.2F, 0}, 0.4F, 2);
  if (!std::exchange(hasHum_, true)) Play("dollar_light");
  for (int cell = from; cell < to; ++cell) {
    const Ref<Image> lamp = cells_[which][std::size_t(cell)];
    Light(colour, cell, true);
    PunchScale(*lamp->node, {0.8F, 0.5F, 0}, 0.4F, 1);
    // Cells with the same number in two meters share a sound.
    const bool isHeard = !std::exchange(heard_[std::size_t(cell)], true);
    if (cell >= kept) {  // this cell is lit only for a moment
      lamp->color = kSpentColor;
      if (isHeard) Play("dollar_uplose");
      After(*this, 0.5, [this, colour, cell] { Light(colour, cell, cell < levels_[std::size_t(colour)]); });
    } else if (isHeard && ++rises_ <= kSounds) {
      Play("dollar_up_" + std::to_string(rises_));
    }
    co_await DelayManager::WaitTimeAsync(kCellTime);
  }
  levels_[which] = std::max(kept, from);
}

Task<> ColourMeters::Complete(int type) {
  for (int colour = 0; colour < kColours; ++colour) {
    if (!Has(type, colour)) continue;
    Light(colour, kCells - 1, true);
    PunchScale(*cells_[std::size_t(colour)].back()->node, {1.5F, 0.8F, 0}, 0.8F, 2);
    Play("dollar_up_5");
    co_await DelayManager::WaitTimeAsync(1);
  }
}

Task<> ColourMeters::Empty(int type) {
  Play("fg_transin");
  for (int colour = 0; colour < kColours; ++colour)
    if (Has(type, colour)) PunchScale(*meters[colour], {0.1F, 0.3F, 0}, 1, 4);
  for (int cell = kCells - 1; cell >= 0; --cell) {
    for (int colour = 0; colour < kColours; ++colour)
      if (Has(type, colour)) Light(colour, cell, false);
    co_await DelayManager::WaitTimeAsync(kCellTime);
  }
}

}  // namespace Theme10057
