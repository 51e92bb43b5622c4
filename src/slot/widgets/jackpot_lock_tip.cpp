#include "slot/widgets/jackpot_lock_tip.h"

#include <algorithm>

#include "engine/animation.h"
#include "engine/tween.h"
#include "slot/events/board.h"
#include "slot/sound/slot_sound.h"

template <class T>
static T* At(const std::vector<Ref<T>>& list, std::size_t index) {
  return index < list.size() ? list[index].Get() : nullptr;
}

// Lets an effect flash once, whenever it is activated.
static void MakeFlash(Node& effect) {
  static const AssetRef<ClipSet> flash = [] {
    auto made = std::make_shared<ClipSet>();
    made->clips = {{.name = "flash",
                    .length = 0.7F,
                    .tracks = {{AnimationClip::What::Opacity, {{0, {}}, {0.15F, {1, 0, 0}}, {0.7F, {}}}, {}}}}};
    return made;
  }();
  auto* const player = effect.GetOrAdd<ClipPlayer>();
  if (player->clips) return;
  player->clips = flash;
  player->clip = "flash";
}

void JackpotLockTip::OnListenEvent() {
  Listen<SpinStartEvent>([this](const SpinStartEvent&) {
    if (showTipSequence_) showTipSequence_->Kill();
    if (const Ref<Node> tip = std::exchange(showingTip_, nullptr)) HideTip(*tip);
  });
}

void JackpotLockTip::InitLockTip(JackpotLockTipData data) {
  data_ = std::move(data);
  for (const auto& effects : {data_.UnlockEffect, data_.LockEffect})
    for (const Ref<Node>& effect : effects)
      if (effect) MakeFlash(*effect), effect->SetActive(false);
  isInit_ = true;
}

void JackpotLockTip::UpdateBet(std::int64_t newBet, const std::vector<std::int64_t>& unlockJpList) {
  if (!isInit_ || unlockJpList.empty() || newBet == data_.LastBet) return;
  const std::int64_t lastBet = std::exchange(data_.LastBet, newBet);
  std::vector<std::size_t> changed;
  for (std::size_t i = 0; i < unlockJpList.size(); ++i) {
    SetBgLock(int(i), newBet < unlockJpList[i]);
    if ((newBet < unlockJpList[i]) != (lastBet < unlockJpList[i])) changed.push_back(i);
  }
  if (newBet < lastBet) return Tell(changed, data_.ObjectLock, data_.LockEffect, data_.LockSound);
  // Puts the largest jackpot first, because Tell shows only the first jackpot's tip.
  std::ranges::reverse(changed);
  Tell(changed, data_.ObjectUnlock, data_.UnlockEffect, data_.UnlockSound);
}

void JackpotLockTip::Tell(const std::vector<std::size_t>& changed, const std::vector<Ref<Node>>& tips,
                          const std::vector<Ref<Node>>& effects, const std::string& sound) {
  if (changed.empty()) return;
  if (Node* const tip = At(tips, changed.front())) ShowTip(*tip);
  if (!sound.empty()) SlotSound::Instance().PlaySound(sound);
  for (const std::size_t i : changed)
    if (Node* const effect = At(effects, i)) {
      effect->SetActive(false);
      effect->SetActive(true);
    }
}

void JackpotLockTip::ShowTip(Node& tip) {
  constexpr float kGrowTime = 0.1F, kShowTime = 3, kSwellScale = 1.1F;
  if (showTipSequence_) showTipSequence_->Kill();
  if (showingTip_ && showingTip_ != &tip) HideTip(*showingTip_);
  showingTip_ = &tip;
  tip.SetActive(true);
  tip.scale = {0, 0, 0};
  showTipSequence_ = Sequence(*this);
  showTipSequence_->Append(ScaleTo(tip, kSwellScale, kGrowTime))
      ->Append(ScaleTo(tip, 1, kGrowTime))
      ->AppendInterval(kShowTime)
      ->Append(ScaleTo(tip, kSwellScale, kGrowTime))
      ->Append(ScaleTo(tip, 0, kGrowTime))
      ->AppendCallback([this] { showingTip_ = nullptr; });
}
void JackpotLockTip::HideTip(Node& tip) { ScaleTo(tip, Vec3{0, 0, 1}, 0.01F); }

static void SetLook(Graphic* graphic, bool isLock, Color color, float brightness) {
  if (!graphic) return;
  if (!isLock) color = {}, brightness = 1;
  const auto look = std::make_shared<Material>("Custom/UI/Saturation");
  look->Set("_Saturation", isLock ? 0.0F : 1.0F);
  look->Set("_Color", color);
  look->Set("_Intensity", brightness);
  if (isLock) {
    look->keywords = {"UI_GRAY", "UI_MULTICOLOR"};
    look->Set("_AddColor", Color{color.r * brightness, color.g * brightness, color.b * brightness, color.a});
  }
  graphic->material = look;
}

void JackpotLockTip::SetBgLock(int index, bool isLock) {
  const auto at = std::size_t(index);
  if (data_.LockType == LockType::MASK) {
    if (Node* const mask = At(data_.ObjectMask, at)) mask->SetActive(isLock);
    return;
  }
  SetLook(At(data_.Bg, at), isLock, data_.BgColor, data_.BgBrightness);
  SetLook(At(data_.Text, at), isLock, data_.TextColor, 1);
}
