#include "app/sound/sound_system.h"

#include "api/asset_names.h"
#include "api/constants.h"
#include "api/goods_ids.h"
#include "api/plat_system.h"
#include "base/texts.h"
#include "engine/preferences.h"
#include "engine/time.h"
#include "framework/audio_kit.h"
#include "ui/release_manager.h"

using namespace Define;

namespace {

constexpr auto kShockKey = "KEY_AUDIO_MANAGER_SHOCK_ON";
// In decibels. Volumes up to the minimum plus kMutedBelow are replaced by kSilence.
constexpr float kSilence = -80, kMutedBelow = 0.2f;

struct HallMusic {
  int season;
  std::string_view track;
};
constexpr HallMusic kHallMusic[] = {{2, C_Audio::LOBBY_BGM_CHRIS},
                                    {C_Common::GoodsID::HalloweenTheme, C_Audio::LOBBY_BGM_Halloween},
                                    {3, C_Audio::LOBBY_BGM_CHUNJIE},
                                    {0, C_Audio::LOBBY_BGM}};

// Lets this sound continue during a game that all players at a machine play together. Such a game pauses all other
// sounds.
AudioSource* Heard(AudioSource* player) {
  if (player && C_Common::IsEnterSocial) player->ignorePause = true;
  return player;
}

void Play(const std::string& music, bool loop, float volume) {
  LogInfo("PlayMusic : " + music);
  Heard(AudioKit::PlayMusic(music, loop, volume));
}

}  // namespace

void SoundSystem::OnInit() {
  mIsShockOn = Preferences::GetInt(kShockKey, 1) == 1;
  LogInfo(FormatText("mIsMusicOn:{0},mIsSoundOn:{1},mMusicVolume:{2},mSoundVolume:{3},mIsShockOn:{4}", IsMusicOn(),
                     IsSoundOn(), MusicVolume(), SoundVolume(), mIsShockOn));
  ReleaseManager& assets = ReleaseManager::Instance();
  const auto group = [](const AssetRef<AudioMixer>& mixer, std::string_view name) -> AudioGroup {
    const auto groups = mixer->FindGroups(name);
    return {mixer, groups.empty() ? "" : groups.front()};
  };
  assets.LoadMixer("MusicMixer", {}, [=, this](const AssetRef<AudioMixer>& mixer) {
    musicMixer = mixer;
    AudioKit::SetMusicGroup(group(mixer, "Music"));
    SetLevel(mixer, "Master", IsMusicOn());
    SetLevel(mixer, "Music", MusicVolume());
  });
  assets.LoadMixer("SoundMixer", {}, [=, this](const AssetRef<AudioMixer>& mixer) {
    soundMixer = mixer;
    AudioKit::SetSoundGroup(group(mixer, "Sound"));
    SetLevel(mixer, "Master", IsSoundOn());
    SetLevel(mixer, "Sound", SoundVolume());
  });
}

float SoundSystem::GetVolume(float level) const {
  const float decibels = mMinVolume + (mMaxVolume - mMinVolume) * level;
  return decibels <= mMinVolume + kMutedBelow ? kSilence : decibels;
}

void SoundSystem::SetLevel(const AssetRef<AudioMixer>& mixer, std::string_view parameter, float level) const {
  if (mixer) mixer->SetLevel(parameter, GetVolume(level));
}

void SoundSystem::SetVolumeRange(float minDecibels, float maxDecibels) {
  mMinVolume = minDecibels;
  mMaxVolume = maxDecibels;
}

// --- Switches and volumes ---

float SoundSystem::SoundVolume() const { return AudioKit::Settings().SoundVolume; }
float SoundSystem::MusicVolume() const { return AudioKit::Settings().MusicVolume; }
float SoundSystem::VoiceVolume() const { return AudioKit::Settings().VoiceVolume; }
bool SoundSystem::IsMusicOn() const { return AudioKit::Settings().IsMusicOn; }
bool SoundSystem::IsSoundOn() const { return AudioKit::Settings().IsSoundOn; }
bool SoundSystem::IsVoiceOn() const { return AudioKit::Settings().IsVoiceOn; }

void SoundSystem::SoundVolume(float volume) {
  if (volume == SoundVolume()) return;
  AudioKit::Settings().SoundVolume = volume;
  SetLevel(soundMixer, "Sound", volume);
}
void SoundSystem::MusicVolume(float volume) {
  if (volume == MusicVolume()) return;
  AudioKit::Settings().MusicVolume = volume;
  SetLevel(musicMixer, "Music", volume);
}
void SoundSystem::VoiceVolume(float volume) { AudioKit::Settings().VoiceVolume = volume; }
void SoundSystem::IsMusicOn(bool on) {
  if (on == IsMusicOn()) return;
  AudioKit::Settings().IsMusicOn = on;
  SetLevel(musicMixer, "Master", on);
}
void SoundSystem::IsSoundOn(bool on) {
  if (on == IsSoundOn()) return;
  AudioKit::Settings().IsSoundOn = on;
  SetLevel(soundMixer, "Master", on);
}
void SoundSystem::IsVoiceOn(bool on) { AudioKit::Settings().IsVoiceOn = on; }
void SoundSystem::IsShockOn(bool on) {
  if (on == mIsShockOn) return;
  mIsShockOn = on;
  Preferences::SetInt(kShockKey, on);
  Preferences::Save();
}

// --- Music ---

void SoundSystem::PlayMusicView(std::string_view musicName, bool loop, float volume) {
  Play(std::string(musicName), loop, volume);
}
void SoundSystem::PlayMusic(std::string_view musicName, bool loop, float volume) {
  lastMusicName = musicName;
  Play(lastMusicName, loop, volume);
}
void SoundSystem::PlayLastMusic(bool loop, float volume) { Play(lastMusicName, loop, volume); }
void SoundSystem::StopMusic() { AudioKit::StopMusic(); }
void SoundSystem::PauseMusic() { AudioKit::PauseMusic(); }
void SoundSystem::ResumeMusic() { AudioKit::ResumeMusic(); }

void SoundSystem::PlayHallBgMusic(bool bCheck) {
  if (bCheck && std::ranges::count(kHallMusic, std::string_view(AudioKit::MusicName()), &HallMusic::track) == 0) return;
  const int season = GetSystem<IPlatSystem>()->GetHallSpecialActive();
  const auto* music = std::ranges::find(kHallMusic, season, &HallMusic::season);
  PlayMusic(music == std::end(kHallMusic) ? C_Audio::LOBBY_BGM : music->track, true, AudioKit::kUsualVolume);
}

void SoundSystem::VolumeGroupAudio(float volume) {
  if (!(volume >= 0 && volume <= 1) || !IsMusicOn()) return;
  if (AudioSource* player = AudioKit::MusicPlayer()) player->volume = volume;
}

// --- Effects ---

AudioSource* SoundSystem::PlayEffect(std::string_view soundName, bool loop, float volume) {
  return soundName.empty() ? nullptr : Heard(AudioKit::PlaySound(std::string(soundName), loop, {}, volume));
}

void SoundSystem::PlaySound(std::string_view soundName, bool, bool loop, float volume) {
  PlayEffect(soundName, loop, volume);
}

// Plays the sound, unless it was played in the last `interval` seconds of real time.
void SoundSystem::PlaySoundWithInterval(const std::string& soundName, float interval, bool loop, float volume) {
  const double now = Time::RealNow();
  const auto [last, isNew] = IntervalList.try_emplace(soundName, now);
  if (!isNew && now - last->second < interval - Clock::kExact) return;
  last->second = now;
  PlayEffect(soundName, loop, volume);
}

void SoundSystem::StopSound(const std::string& soundName) {
  LogInfo("StopEffect : " + soundName);
  AudioKit::StopSound(soundName);
}
void SoundSystem::StopAllSound() { AudioKit::StopAllSound(); }
void SoundSystem::StopGroupAudio(std::string_view groupName) {
  if (groupName == "music")
    StopMusic();
  else
    StopAllSound();
}

void SoundSystem::PlayCollect(int type) {
  constexpr std::string_view kSounds[] = {C_Audio::COMMON_COLLECTION, C_Audio::COMMON_COLLECTION_DIAMOND};
  if (type == 0 || type == 1) PlayEffect(kSounds[type], false, AudioKit::kUsualVolume);
}
void SoundSystem::SetForbidAllSound(bool isForbid) { AudioKit::SetForbidAllSound(isForbid); }
