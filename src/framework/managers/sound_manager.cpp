#include "framework/managers/sound_manager.h"

#include "base/resources_manager.h"
#include "engine/camera.h"
#include "framework/managers/game_object_manager.h"

AssetRef<AudioClip> SoundManager::LoadAudioClip(const std::string& name) const {
  return ResourcesManager::Instance().LoadAudioClip(DataRef->GetResourcesAssetPath(name));
}

AudioSource* SoundManager::Play(const AssetRef<AudioClip>& clip, float volume, float pitch) {
  constexpr float kMinVolume = 0.01F;
  if (!clip || volume <= kMinVolume) return nullptr;
  if (!listener_) {
    GameObjectManager& objects = GameObjectManager::Instance();
    listener_ = objects.FindObjectOfType<AudioListener>();
    Camera* const main = Camera::Main();
    Camera* const camera = main ? main : objects.FindObjectOfType<Camera>();
    if (!listener_ && camera) listener_ = camera->node->Add<AudioListener>();
  }
  if (!listener_ || !listener_->Running()) return nullptr;
  auto* const source = listener_->node->GetOrAdd<AudioSource>();
  source->pitch = pitch;
  source->PlayOnce(clip, volume);
  return source;
}
