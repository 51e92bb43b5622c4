#include "slot/board/symbols.h"

#include "engine/log.h"
#include "engine/ui.h"
#include "slot/board/object_pool.h"
#include "slot/board/slot_game.h"

const AssetRef<Template>& Symbol::Loaded(AssetRef<Template>& prefab, const std::string& path, int poolSize) {
  if (prefab || path.empty()) return prefab;
  if (!resLoader && SlotGame::instance) resLoader = SlotGame::instance->mResLoader;
  if (resLoader) prefab = resLoader->LoadSync<Template>(path);
  if (prefab)
    BEObjectPool::CreatePool(prefab, poolSize);
  else
    LogError("LoadPrefabAsync not exist:" + path);
  return prefab;
}

void AbstractSlotSymbol::TagMask(int mask) {
  maskID = mask;
  if (symbolMask) symbolMask->SetActive(mask != 0);
}

// --- Animated symbols ---

static constexpr const char *kAlive = "loop", *kStirs = "expect";

void AbstractSlotSymbolAnim::OnWake() {
  skeleton = node->GetBelow<Skeleton>(Inactive::Include);
  AbstractMonoController::OnWake();
}

void AbstractSlotSymbolAnim::OnInit(int column, int row, int value, SymbolType type) {
  x = column;
  y = row;
  symbolID = value;
  symbolType = type;
  isAlive_ = false;
}

int AbstractSlotSymbolAnim::localY() const { return SlotGame::instance ? SlotGame::instance->GetLocalY(x, y) : y; }

void AbstractSlotSymbolAnim::OnShowFirstStop() {
  const bool isWild = symbolType <= SymbolType::Wild3X;
  const auto reel = std::size_t(Slot->OnReel({x, y}).x);
  if (isWild || (reel < Slot->landed.size() && Slot->landed[reel] < 0)) return;
  ShowSymbolAnim("start", false);
  AddAnimation(0, kAlive, true);
  isAlive_ = true;
}
void AbstractSlotSymbolAnim::Await(bool isOn) {
  if (isAlive_ && (CurAniName == kStirs) != isOn) ShowSymbolAnim(isOn ? kStirs : kAlive, true);
}

void AbstractSlotSymbolAnim::OnShowWin() { ShowSymbolAnim("play", true); }
void AbstractSlotSymbolAnim::OnHideWin() {
  StopAnimation();
  if (isAlive_) PlayAnimation(0, kAlive, true);
}

void AbstractSlotSymbolAnim::OnShowKuang() {
  node->SetActive(true);
  ShowSymbolAnim("play", true);
}

void AbstractSlotSymbolAnim::OnHideKuang() {
  StopAnimation();
  node->SetActive(false);
}

void AbstractSlotSymbolAnim::OnClear() {
  StopAnimation();
  RemoveAnimationEvent();
}

void AbstractSlotSymbolAnim::ShowSymbolAnim(const std::string& name, bool loop) {
  StopAnimation();
  PlayAnimation(0, name, loop);
}

void AbstractSlotSymbolAnim::PlayAnimation(int track, const std::string& name, bool loop) {
  if (CheckISNull()) return;
  if (!skeleton->Has(name)) return LogWarning("PlayAnimation '" + name + "' does not exist!");
  CurAniName = name;
  skeleton->Set(track, name, loop);
}

void AbstractSlotSymbolAnim::StopAnimation() {
  if (CheckISNull()) return;
  CurAniName.clear();
  skeleton->Stop();
}

void AbstractSlotSymbolAnim::AddAnimation(int track, const std::string& name, bool loop) {
  if (CheckISNull()) return;
  if (!skeleton->Has(name)) return LogWarning("Animation '" + name + "' does not exist!");
  skeleton->Queue(track, name, loop);
}

void AbstractSlotSymbolAnim::AddAnimationEvent() {
  if (CheckISNull()) return;
  skeleton->onStart = [this] {
    if (StartCallBack) StartCallBack();
  };
  skeleton->onComplete = [this] {
    if (CompleteCallBack) CompleteCallBack();
  };
}

void AbstractSlotSymbolAnim::RemoveAnimationEvent() {
  if (CheckISNull()) return;
  skeleton->onStart = nullptr;
  skeleton->onComplete = nullptr;
}

// --- Effects ---

void AbstractSlotSymbolAnim::EndEffect() {
  if (effect_) effect_->Kill();
  effect_ = nullptr;
}

void AbstractSlotSymbolAnim::CustomShowWinScale(Node& image, float resting, float enlarged) {
  CustomHideWinScale(image, resting);
  constexpr float kSeconds = 0.75F;
  effect_ = Sequence(*node);
  effect_->Append(ScaleTo(image, enlarged, kSeconds))->Append(ScaleTo(image, resting, kSeconds))->SetLoops(-1);
}
void AbstractSlotSymbolAnim::CustomHideWinScale(Node& image, float resting) {
  if (!effect_) return;
  EndEffect();
  image.scale = {resting, resting, resting};
}

void AbstractSlotSymbolAnim::CustomShowWinFadeNew(Node& image) {
  CustomHideWinFadeNew(image);
  constexpr float kSeconds = 0.75F;
  const auto show = [shownNode = Ref(&image)](bool shown) {
    return [shownNode, shown] {
      if (shownNode) shownNode->SetActive(shown);
    };
  };
  effect_ = Sequence(*node);
  effect_->AppendInterval(kSeconds)
      ->AppendCallback(show(false))
      ->AppendInterval(kSeconds)
      ->AppendCallback(show(true))
      ->SetLoops(-1);
}
void AbstractSlotSymbolAnim::CustomHideWinFadeNew(Node& image) {
  if (!effect_) return;
  EndEffect();
  image.SetActive(true);
}

void AbstractSlotSymbolAnim::CustomShowWinFade(Image& image) {
  CustomHideWinFade(image);
  effect_ = Sequence(*node);
  effect_->AppendInterval(0.5F)
      ->Append(FadeTo(image, 0, 0.1F))
      ->AppendInterval(0.3F)
      ->Append(FadeTo(image, 1, 0.1F))
      ->SetLoops(-1);
}
void AbstractSlotSymbolAnim::CustomHideWinFade(Image& image) {
  if (!effect_) return;
  EndEffect();
  image.color.a = 1;
}

int AbstractSlotSymbolAnim::AddSequence(Tween& sequence, int id) {
  std::erase_if(sequences_, [](const Registered& old) { return !old.tween; });
  if (id == 0) id = sequences_.empty() ? 1 : std::ranges::max(sequences_, {}, &Registered::id).id + 1;
  sequences_.push_back({id, &sequence});
  return id;
}

void AbstractSlotSymbolAnim::End(std::vector<Registered>::iterator sequence, bool complete) {
  if (sequence == sequences_.end()) return;
  const Ref<Tween> tween = sequence->tween;
  sequences_.erase(sequence);
  if (tween) tween->Kill(complete ? Ending::Complete : Ending::AsItStands);
}

void AbstractSlotSymbolAnim::ClearSequence(bool complete) {
  for (const Registered& each : std::exchange(sequences_, {}))
    if (each.tween) each.tween->Kill(complete ? Ending::Complete : Ending::AsItStands);
}
void AbstractSlotSymbolAnim::ClearSequence(const Tween& sequence, bool complete) {
  End(std::ranges::find_if(sequences_, [&](const Registered& each) { return each.tween.Get() == &sequence; }),
      complete);
}
void AbstractSlotSymbolAnim::ClearSequence(int id, bool complete) {
  End(std::ranges::find(sequences_, id, &Registered::id), complete);
}
