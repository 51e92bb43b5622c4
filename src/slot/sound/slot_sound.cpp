#include "slot/sound/slot_sound.h"

#include <cmath>

#include "api/slot_kinds.h"
#include "api/sound.h"
#include "engine/audio.h"
#include "engine/log.h"
#include "engine/time.h"
#include "framework/audio_kit.h"
#include "slot/config/local_cfg.h"

namespace {

constexpr const char* kReelStop = "reel_stop";
constexpr const char* kBell = "common_bell";
constexpr const char* kMusicGroup = "music";
constexpr const char* kVoices[] = {"", "win_bigwin", "win_superwin", "win_megawin", "win_unlimitedwin"};
constexpr float kDefaultVolume = 0.5F;
constexpr float kFadeStep = 0.1F;
constexpr float kUnderBigWin = 0.3F;  // part of the music's normal volume that is left while a large win is celebrated
constexpr float kEchoInterval = 0.05F;  // in seconds; coins that land within this time make only one sound

float VolumeOf(const std::string& name, bool isMusic) {
  const auto& cfg = AbstractSlotLocalCfg::instance;
  return cfg ? cfg->GetSoundVolume(name, isMusic) : kDefaultVolume;
}

// True if a jackpot, or a reel that turns longer, has muted the music. Small wins must not make the music audible
// again.
bool IsMuted() { return AudioKit::MusicPlayer()->volume == 0; }

int WinLevel(UIBigWinType type) { return type == UIBigWinType::NONE ? -1 : std::min(int(type), 4); }
int VoiceLevel(UIBigWinType type) { return type < UIBigWinType::BIG ? 0 : int(type) - 2; }

}  // namespace

SlotSound& SlotSound::Instance() {
  if (!instance) Node::Create("#SlotSound#")->Add<SlotSound>();
  return dynamic_cast<SlotSound&>(*instance);
}

void SlotSound::OnWake() {
  instance = Ref<ISlotSound>(this, *this);
  AbstractMonoController::OnWake();
}
void SlotSound::OnDestroy() { StopAllLoopMusic(); }

std::string SlotSound::Own(const std::string& name) const {
  const auto own = ThemeAudioList.find(name);
  return own == ThemeAudioList.end() ? std::string() : own->second;
}

// --- Effects ---

void SlotSound::PlaySound(const std::string& name, bool single, bool loop) {
  if (!AbstractSlotLocalCfg::instance) return;
  const float volume = name == kReelStop || name == kBell ? 1 : VolumeOf(name, false);
  const Ref<ISoundSystem> sounds = GetSystem<ISoundSystem>();
  if (single || loop) return sounds->PlaySound(name, single, loop, volume);
  sounds->PlaySoundWithInterval(name, kEchoInterval, false, volume);
}
void SlotSound::StopSound(const std::string& name) { GetSystem<ISoundSystem>()->StopSound(name); }
void SlotSound::StopAllSound() { GetSystem<ISoundSystem>()->StopAllSound(); }
void SlotSound::PlaySoundWithInterval(const std::string& name, float interval, bool loop) {
  GetSystem<ISoundSystem>()->PlaySoundWithInterval(name, interval, loop, VolumeOf(name, false));
}
void SlotSound::PlayReelStop(const std::string& name) { PlaySound(name.empty() ? kReelStop : name); }
void SlotSound::PlayReelStopWithInterval(const std::string& name) {
  PlaySoundWithInterval(name.empty() ? kReelStop : name, 0.1F);
}
void SlotSound::PlayCommonBell(bool endsMusic) {
  const std::string own = Own("bell");
  if (endsMusic) StopAllLoopMusic();
  PlaySound(own.empty() ? kBell : own);
}
void SlotSound::PlaySoundNoMusic(const std::string& name) {
  StopAllLoopMusic();
  PlaySound(name);
}

// --- Music ---

void SlotSound::PlayMusic(const std::string& name, bool loop) {
  StopFades();  // otherwise a fade of the last track would change the new one
  GetSystem<ISoundSystem>()->PlayMusic(name, loop, VolumeOf(name, true));
}
void SlotSound::StopMusic() { GetSystem<ISoundSystem>()->StopMusic(); }
void SlotSound::StopAllLoopMusic() {
  mainGameMusicPlay_ = false;
  StopMusic();
}

void SlotSound::DealMusic_PlayNormalLoopMusic(const std::string& name) {
  GetSystem<ISoundSystem>()->StopGroupAudio(kMusicGroup);
  PlayMusic(name);
}

void SlotSound::DealMusic_PlayBaseGameLoopMusic(const std::string& name) {
  StopFades();
  if (std::exchange(mainGameMusicPlay_, true)) return GetSystem<ISoundSystem>()->VolumeGroupAudio(VolumeOf(name, true));
  curMainBgm = name;
  DealMusic_PlayNormalLoopMusic(name);
}

void SlotSound::DealMusic_StopNormalLoopMusic() {
  if (mainGameMusicPlay_) EndMusic();
}
void SlotSound::EndMusic() {
  StopRoutine(ending_);
  if (!AudioKit::MusicName().empty()) ending_ = StartRoutine(End());
}
Task<> SlotSound::End() {
  co_await Seconds(5);
  co_await Fade(2, 0);
  ending_ = {};
  StopAllLoopMusic();
}

void SlotSound::DealMusic_PlayFreeSpinLoopMusic(const std::string& name) {
  curFreeBgm = name;
  mainGameMusicPlay_ = false;  // otherwise the end of a spin would stop this music
  DealMusic_PlayNormalLoopMusic(name);
}
void SlotSound::DealMusic_EnterBonusGame(const std::string& name) {
  curBonusBgm = name;
  mainGameMusicPlay_ = false;
  DealMusic_PlayNormalLoopMusic(name);
}
void SlotSound::DealMusic_ExitBonusGame(const std::string& name) { DealMusic_PlayNormalLoopMusic(name); }

void SlotSound::DealMusic_MuteLoopMusic() { DealMusic_SetLoopMusic(0); }
void SlotSound::DealMusic_OutMuteLoopMusic() { DealMusic_SetLoopMusic(NormalVolume()); }
void SlotSound::DealMusic_SetLoopMusic(float volume) {
  GetSystem<ISoundSystem>()->VolumeGroupAudio(volume);
  StopFades();
}

// --- Fades: the last one counts ---

void SlotSound::StopFades() {
  isLowered_ = false;
  StopRoutine(fading_);
  StopRoutine(std::exchange(ending_, {}));
}

void SlotSound::DealMusic_FadeLoopMusic(float duration, float part) {
  if (isLowered_ || (part < 1 && IsMuted())) return;
  StopRoutine(fading_);
  if (ending_) EndMusic();  // restarts the 5 seconds after which the music ends
  fading_ = StartRoutine(Fade(duration, part));
}
void SlotSound::LowerForBigWin(bool isLow) {
  isUnderBigWin_ = isLow;
  if (!isLow || !IsMuted()) DealMusic_FadeLoopMusic(0.5F, 1);
}
float SlotSound::NormalVolume() const {
  return VolumeOf(AudioKit::MusicName(), true) * (isUnderBigWin_ ? kUnderBigWin : 1);
}

Task<> SlotSound::Fade(float duration, float part) {
  const float before = AudioKit::MusicPlayer()->volume;
  const int steps = int(duration / kFadeStep + 0.001F);
  for (int i = 1; i <= steps; ++i) {
    co_await Seconds(kFadeStep);
    GetSystem<ISoundSystem>()->VolumeGroupAudio(std::lerp(before, part * NormalVolume(), float(i) / float(steps)));
  }
}

// --- Wins: small ones have the machine's own sounds, large ones the common ones and a voice ---

std::string SlotSound::RollupSound(int level, const char* ending) const {
  if (level >= 3) return *ending ? "common_winbgmend" : "common_winbgm";
  return Own("rollup0" + std::to_string(level) + ending);
}

void SlotSound::PlayRollupSound(UIBigWinType type, bool playBgm, bool needFadeMusic) {
  if (type <= UIBigWinType::SMALL && needFadeMusic && !IsMuted()) {
    DealMusic_FadeLoopMusic(0.5F, 0.3F);
    isLowered_ = true;
  }
  const int level = WinLevel(type);
  if (level > 0 && playBgm) {
    const std::string sound = RollupSound(level, "");
    if (level >= 3)
      GetSystem<ISoundSystem>()->PlaySound(sound, true);
    else if (!sound.empty())
      // If the sound is still playing, it starts again from its beginning.
      StopSound(sound), PlaySound(sound, true);
  }
  if (VoiceLevel(type) > 0) PlaySound(kVoices[VoiceLevel(type)]);
}

void SlotSound::StopRollupSound(UIBigWinType type, bool needFadeMusic) {
  if (type <= UIBigWinType::SMALL && std::exchange(isLowered_, false)) DealMusic_FadeLoopMusic(0.5F, 1);
  if (const int level = WinLevel(type); level > 0) {
    for (const char* ending : {"", "_end"}) {
      const std::string sound = RollupSound(level, ending), key = "rollup0" + std::to_string(level) + ending;
      if (sound.empty() && !ThemeAudioList.contains(key)) LogWarning("undefine " + key);
      if (sound.empty()) continue;
      if (!*ending)
        StopSound(sound);
      else if (level >= 3)
        GetSystem<ISoundSystem>()->PlaySound(sound);
      else
        PlaySound(sound);
    }
  }
  if (VoiceLevel(type) > 0) StopSound(kVoices[VoiceLevel(type)]);
  if (needFadeMusic && !IsMuted()) DealMusic_StopNormalLoopMusic();
}
