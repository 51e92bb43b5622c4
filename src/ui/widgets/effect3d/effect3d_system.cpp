#include "ui/widgets/effect3d/effect3d_system.h"

#include "api/sound.h"
#include "engine/frame.h"
#include "framework/ui_root.h"
#include "ui/release_manager.h"
#include "ui/widgets/effect3d/auto_ref_camera.h"
#include "ui/widgets/effect3d/effect3d_looks.h"
#include "ui/widgets/effect3d/effect3d_show.h"

namespace {

constexpr const char* kCoinSprays[] = {"Effect_jinbi_Pen_UI_3", "Effect_jinbi_Pen_UI_4"};
constexpr const char* kCoinBundle = "modules_threedxtrabet_3d_jinlong_effectprefabs_yinyong";
// in seconds: how long the background fades, and the pause after a show
constexpr float kFadeTime = 0.2f, kAfterwards = 0.1f;

std::string SoundOf(EnumEffect3DType type, int bet) {
  if (type == EnumEffect3DType::JuBaoPeng) return "extra3D_cornucopia";
  return (type == EnumEffect3DType::JinChan ? "extra3D_spittor" : "extra3D_dragon") +
         std::to_string(std::clamp(bet, 0, 3) + 1);
}

}  // namespace

void Effect3DSystem::OnInit() { AddEffect3DLooks(); }

void Effect3DSystem::PreloadEffect(EnumEffect3DType type) {
  const auto entries = Effect3DEntries(type);
  if (entries.empty()) return;
  for (const Effect3DData& entry : entries) mResLoader->Add2Load<Template>(entry.name);
  if (type == EnumEffect3DType::JinLong)
    for (const char* spray : kCoinSprays) mResLoader->Add2Load<Template>(spray);
  mResLoader->LoadAsync();
}

Ref<Node> Effect3DSystem::Make(const std::string& name, Node* parent, const std::string& bundle) {
  const auto made = ReleaseManager::Instance().LoadSync<Template>(name, bundle, mResLoader.Get());
  return made ? made->Instantiate(parent) : nullptr;
}

void Effect3DSystem::Play3DEffect(const Effect3DData& data, Node* parent, std::function<void()> errCallback) {
  const Ref<Node> effect = Make(data.name, parent, data.bundleName);
  if (!effect) {
    if (errCallback) errCallback();
    return;
  }
  effect->scale = {1, 1, 1};
  auto* const camera = effect->GetOrAdd<AutoRefCamera>();
  if (data.autoCloseTime > 0) camera->SetAutoClose(data.autoCloseTime);
}

// --- The stage ---

void Effect3DSystem::ShowUIEffect(Node& parent) {
  if (mUIEffectObject) mUIEffectObject->Destroy();
  mUIEffectObject = Node::Create("UIEffectTop", &parent);
  mUIEffectObject->sizeDelta = UIRoot::Instance().node->Size();
  const Ref<Node> score = Make(kScoreMove, mUIEffectObject.Get());
  if (!score) return;
  score->name = kScoreMove;
  score->SetActive(false);
}

void Effect3DSystem::ShowUIMask(Node& parent) {
  if (fade_) fade_->Kill();
  if (!mMaskObject) {
    Image* const dark = AddImage(&parent, "EffectMask", UIRoot::Instance().node->Size());
    dark->color = {0, 0, 0, 0.6f};
    mMaskObject = dark->node;
    mMaskObject->Add<CanvasGroup>()->SetAlpha(0);
    Make("Effect_3D_BG", mMaskObject.Get());
  }
  mMaskObject->SetActive(true);
  fade_ = FadeTo(*mMaskObject, 1, kFadeTime);
}

// Fades out the dark background, slowly at first: the prize opens before it has gone. If a change of scenes stops the
// fading, the background is removed at once.
void Effect3DSystem::CloseUIMask() {
  if (fade_) fade_->Kill();
  if (!mMaskObject) return;
  fade_ = FadeTo(*mMaskObject, 0, kFadeTime)->SetEase(Ease::InCubic)->OnKill([self = Ref<Effect3DSystem>(this)] {
    if (self) self->ClearStage();
  });
}

void Effect3DSystem::ClearStage() {
  for (Ref<Node>* part : {&mUIEffectObject, &mMaskObject})
    if (const Ref<Node> ended = std::exchange(*part, nullptr)) ended->Destroy();
}

void Effect3DSystem::UnLoadEffect() {
  if (timeline_) timeline_->Kill();
  if (fade_) fade_->Kill();
  ended_ = nullptr;  // the player has left the machine, so the callback that would continue its game isn't called
  ClearStage();
  mResLoader->ReleaseAllRes();
}

// --- Shows ---

void Effect3DSystem::Play3DEffectByType(EnumEffect3DType type, int bet, std::int64_t totalScore,
                                        std::function<void()> callBack) {
  if (Effect3DEntries(type).empty()) return;
  InitEffect3DBefore(std::move(callBack));
  GetSystem<ISoundSystem>()->PlaySound(SoundOf(type, bet));

  Effect3DShow::Stage stage{.score = mUIEffectObject->Find(kScoreMove),
                            .play = [this](const Effect3DData& entry) { Play3DEffect(entry, nullptr, {}); }};
  for (int i : {0, 1}) {
    if (type != EnumEffect3DType::JinLong) break;
    stage.coins[i] = Make(kCoinSprays[i], mUIEffectObject.Get(), kCoinBundle);
    if (stage.coins[i]) stage.coins[i]->SetActive(false);
  }
  Run(*Effect3DShow(*this, std::move(stage), type, bet, totalScore).Timeline());
}

void Effect3DSystem::PlayAnim(const std::vector<Effect3DData>& entries, std::function<void()> callBack) {
  constexpr std::int64_t kAmount = 1'000'000'000;
  constexpr float kPiecesPerSecond = 8, kPauseAfterCount = 0.2f;
  if (entries.empty()) return;
  InitEffect3DBefore(std::move(callBack));
  const Ref<Node> score = mUIEffectObject->Find(kScoreMove);
  Tween* const timeline = Sequence(*this);
  for (const Effect3DData& entry : entries) {
    if (entry.name != kScoreMove) {
      timeline->AppendCallback([this, entry] { Play3DEffect(entry, nullptr, {}); });
      if (entry.autoCloseTime > 0) timeline->AppendInterval(entry.autoCloseTime);
      continue;
    }
    Tween* const side = Sequence(*this);
    side->AppendCallback([score, seconds = entries.back().autoCloseTime] {
      if (score) score->SetActive(true);
      if (auto* const display = score ? score->Get<IThreeScoreMove>() : nullptr)
        display->AddScore(kAmount, 0, int(seconds * kPiecesPerSecond), seconds);
    });
    side->AppendInterval(entry.autoCloseTime + kPauseAfterCount);
    side->AppendCallback([score] {
      if (score) score->SetActive(false);
    });
    timeline->Join(side);
  }
  Run(*timeline);
}

void Effect3DSystem::InitEffect3DBefore(std::function<void()> callBack) {
  if (timeline_) timeline_->Kill();
  End();
  ended_ = std::move(callBack);
  ShowUIEffect(*UIRootTop::Instance().node);
  ShowUIMask(*UIRoot::Instance().node);
}

void Effect3DSystem::Run(Tween& timeline) {
  timeline_ = &timeline;
  const auto isOver = std::make_shared<bool>(false);
  timeline_->AppendCallback([this] { CloseUIMask(); })->AppendInterval(kAfterwards)->AppendCallback([this, isOver] {
    *isOver = true;
    UIRootTop::Remove();
    End();  // called last, since the callback may start the next show
  });
  timeline_->OnKill([self = Ref<Effect3DSystem>(this), isOver] {
    if (!self || *isOver) return;
    self->ClearStage();
    UIRootTop::Remove();
  });
}

void Effect3DSystem::End() {
  if (const auto call = std::exchange(ended_, nullptr)) Guarded("end of a show", call);
}

// --- The scene's cameras ---

void Effect3DSystem::SetVisible(bool visible) {
  if (visible) {
    for (const Ref<Node>& camera : std::exchange(hidden_, {}))
      if (camera) camera->SetActive(true);
    return;
  }
  std::erase_if(hidden_, [](const Ref<Node>& camera) { return !camera; });
  const Scene* const scene = Scene::Active();
  if (!scene) return;
  for (Node* root : std::vector(scene->Roots().begin(), scene->Roots().end()))
    for (Camera* camera : root->GetAllBelow<Camera>()) {
      hidden_.push_back(camera->node);
      camera->node->SetActive(false);
    }
}
