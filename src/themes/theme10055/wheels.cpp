#include "themes/theme10055/wheels.h"

#include <numbers>

#include "engine/frame.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "engine/tween.h"
#include "themes/theme10055/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/widgets/anim_api.h"

using DelayManager::WaitTimeAsync;

namespace Theme10055 {

namespace {

constexpr const char* kTones[] = {"purple", "red", "green"};
constexpr int kAlmostFull = 7;

void PlayOnce(const std::string& sound, float seconds) {
  SlotSound::Instance().PlaySoundWithInterval("th10055_" + sound, seconds);
}

}  // namespace

void Wheels::OnInit() {
  constexpr float kRadius = 88, kLampSize = 17;
  AbstractMonoController::OnInit();
  for (int colour = 0; colour < kColours; ++colour) {
    const int count = LampsAt(colour, kFullLevel);
    for (int i = 0; i < count; ++i) {
      Image* const lamp = AddImage(wheels[colour].Get(), "Lamp" + std::to_string(i), {kLampSize, kLampSize});
      const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(count);
      lamp->node->anchoredPosition = {kRadius * std::sin(angle), kRadius * std::cos(angle)};
      lamp->rayTarget = false;
      lamps_[std::size_t(colour)].push_back(lamp);
    }
  }
}

void Wheels::Light(int colour, int lamp, bool isLit) {
  Image& picture = *lamps_[std::size_t(colour)][std::size_t(lamp)];
  picture.sprite = Resources::Load<Sprite>(std::string("dial_") + (isLit ? kTones[colour] : "grey"));
  picture.color = isLit ? Color{1, 1, 1, 1} : Color{0.45F, 0.4F, 0.6F, 1};
}

void Wheels::ShowTitle(int colour, int level) {
  constexpr float kSlowPulse = 0.5F, kFastPulse = 0.2F, kPulseScale = 1.1F;
  Node& title = *wheels[colour]->FindDeep("Title");
  Tweens::Kill(&title);
  title.scale = {1, 1, 1};
  wheels[colour]->FindDeep("Glow")->SetActive(level >= kAlmostFull);
  if (level >= kAlmostFull)
    ScaleTo(title, kPulseScale, level == kAlmostFull ? kSlowPulse : kFastPulse)
        ->SetEase(Ease::InOutQuad)
        ->SetLoops(-1, Loop::Yoyo);
}

void Wheels::Show(Levels levels) {
  levels_ = levels;
  for (int colour = 0; colour < kColours; ++colour) {
    const int level = levels[std::size_t(colour)];
    for (int i = 0; i < int(lamps_[std::size_t(colour)].size()); ++i) Light(colour, i, i < LampsAt(colour, level));
    ShowTitle(colour, level);
  }
}

// ---- Crackers land ----

// The cracker flies to its wheel in an arc, and turns over.
void Wheels::ThrowCracker(Node& cracker, int colour) {
  constexpr float kTakeoffTime = 0.333F, kFlightTime = 0.9F, kWheelWidth = 70, kTurnAngle = 360;
  const Vec3 from = cracker.Position(), to = wheels[colour]->Position(), way = to - from;
  Node* const flying = cracker.Copy(flights.Get());
  flying->SetActive(true);
  flying->SetPosition(from);
  if (Node* const amount = flying->FindDeep("Amount")) amount->SetActive(false);
  PunchScale(*flying, {0.2F, 0.2F, 0}, kTakeoffTime, 1);
  // A symbol straight below its wheel first flies to the side.
  const bool isAbove = std::abs(way.x) < kWheelWidth;
  const float aside = colour == Green ? -100.F : 100.F;
  const Vec3 first = from + (isAbove ? Vec3{aside, way.y * 0.2F, 0} : Vec3{0, way.y * 0.4F, 0});
  const Vec3 second = from + (isAbove ? Vec3{aside * 0.8F, way.y * 0.5F, 0} : Vec3{way.x * 0.3F, way.y * 0.8F, 0});
  After(*flying, kTakeoffTime, [=] {
    RotateTo(*flying, {0, 0, colour == Green ? kTurnAngle : -kTurnAngle}, kFlightTime);
    AnimAPI::FlyAnimShapeArc(*flying, first, second, {.start = from, .end = to, .time = kFlightTime},
                             [flying = Ref(flying)] {
                               if (flying) flying->DestroyLater();
                             });
  });
}

Task<> Wheels::Collect(SlotGame& board, Levels levels) {
  constexpr float kArrivalTime = 1.16F, kBurstTime = 0.15F, kSoundInterval = 0.2F;
  std::array<bool, kColours> lands{};
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    const int colour = ColourOf(at.SymbolId);
    Node* const cracker = colour < 0 ? nullptr : board.GetCell(at.x, at.y);
    if (!cracker) return;
    lands[std::size_t(colour)] = true;
    ThrowCracker(*cracker, colour);
    if (const int coin = CoinIn(at.SymbolId); coin != 0) board.ReplaceSymbol(at.x, at.y, coin);
  });
  if (std::ranges::count(lands, true) == 0) co_return;
  Play("scatter_fly");
  co_await WaitTimeAsync(kArrivalTime);
  for (int colour = 0; colour < kColours; ++colour)
    if (lands[std::size_t(colour)]) {
      PunchScale(*wheels[colour]->FindDeep("Body"), {0.3F, 0.3F, 0}, 0.4F, 2);
      PlayOnce("boom", kSoundInterval);
    }
  co_await WaitTimeAsync(kBurstTime);
  std::vector<Task<>> climbing;
  for (int colour = 0; colour < kColours; ++colour)
    if (lands[std::size_t(colour)]) climbing.push_back(RaiseLevel(colour, levels[std::size_t(colour)]));
  for (Task<>& climb : climbing) co_await climb;
}

Task<> Wheels::RaiseLevel(int colour, int level) {
  constexpr float kStepTime = 0.4F, kSoundInterval = 0.1F;
  float showTime = 1;
  const int before = std::exchange(levels_[std::size_t(colour)], level);
  if (level == before) Flash(colour);
  if (level < before) Show(levels_);
  for (int from = before; from < level; ++from) {
    PlayOnce(from == 0 ? "baozhu_light" : "baozhu_light" + std::to_string(from), kSoundInterval);
    float rest = kStepTime;
    for (int lamp = LampsAt(colour, from); lamp < LampsAt(colour, from + 1); ++lamp) {
      const float next = Random::Float(0.01F, 0.02F);
      Light(colour, lamp, true);
      PunchScale(*lamps_[std::size_t(colour)][std::size_t(lamp)]->node, {1, 1, 0}, 0.3F, 1);
      co_await WaitTimeAsync(next);
      rest -= next;
    }
    // The last level of a full wheel follows at once.
    if (level == kFullLevel && from + 2 == level)
      showTime += rest;
    else
      co_await WaitTimeAsync(rest);
    ShowTitle(colour, from + 1);
  }
  if (level > before) co_await WaitTimeAsync(showTime);
}

// Flashes the lamps that the wheel needs for its next level, one after another.
void Wheels::Flash(int colour) {
  constexpr float kFlashTime = 0.35F, kLongestDelay = 0.6F;
  const int level = levels_[std::size_t(colour)];
  for (int lamp = LampsAt(colour, level); lamp < LampsAt(colour, level + 1); ++lamp) {
    const float delay = Random::Float(0, kLongestDelay);
    After(*this, delay, [this, colour, lamp] { Light(colour, lamp, true); });
    After(*this, delay + kFlashTime,
          [this, colour, lamp] { Light(colour, lamp, lamp < LampsAt(colour, levels_[std::size_t(colour)])); });
  }
}

Task<> Wheels::ShowWinners(std::vector<int> colours) {
  constexpr float kSwellTime = 0.3F, kShowTime = 2.5F;
  Levels levels = levels_;
  for (const int colour : colours) levels[std::size_t(colour)] = kFullLevel;
  Show(levels);
  for (const int colour : colours) {
    Sequence(*wheels[colour])
        ->Append(ScaleTo(*wheels[colour], 1.15F, kSwellTime))
        ->AppendInterval(kShowTime - 2 * kSwellTime)
        ->Append(ScaleTo(*wheels[colour], 1, kSwellTime));
  }
  co_await WaitTimeAsync(kShowTime);
}

}  // namespace Theme10055
