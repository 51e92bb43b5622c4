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
constexpr float kUsualVolume = 0.5F;
constexpr float kFadeStep = 0.1F;

float VolumeOf(const std::string& name, bool isMusic) {
  const auto& cfg = AbstractSlotLocalCfg::instance;
  return cfg ? cfg->GetSoundVolume(name, isMusic) : kUsualVolume;
}
float MusicVolumeNow() { return VolumeOf(AudioKit::MusicName(), true); }

// By a jackpot or a late reel, which let it come back themselves: a small win's count leaves it so.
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
  GetSystem<ISoundSystem>()->PlaySound(name, single, loop, volume);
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
void SlotSound::PlayCommonBell() {
  const std::string own = Own("bell");
  PlaySoundNoMusic(own.empty() ? kBell : own);
}
void SlotSound::PlaySoundNoMusic(const std::string& name) {
  StopAllLoopMusic();
  PlaySound(name);
}

// --- Music ---

void SlotSound::PlayMusic(const std::string& name, bool loop) {
  StopFades();  // they belong to the track before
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
  if (AudioKit::MusicName().empty()) return;
  if (!mainGameMusicPlay_ && !takesFades_) StopFades();  // else a win gives it back first
  DealMusic_FadeLoopMusic(2, 1, 0, 5, [this] {
    mainGameMusicPlay_ = false;
    StopMusic();
  });
}

void SlotSound::DealMusic_PlayFreeSpinLoopMusic(const std::string& name) {
  StopFades();
  curFreeBgm = name;
  DealMusic_PlayNormalLoopMusic(name);
}
void SlotSound::DealMusic_EnterBonusGame(const std::string& name) {
  StopFades();
  curBonusBgm = name;
  DealMusic_PlayNormalLoopMusic(name);
}
void SlotSound::DealMusic_ExitBonusGame(const std::string& name) { DealMusic_PlayNormalLoopMusic(name); }

void SlotSound::DealMusic_MuteLoopMusic() { DealMusic_SetLoopMusic(0); }
void SlotSound::DealMusic_OutMuteLoopMusic() { DealMusic_SetLoopMusic(MusicVolumeNow()); }
void SlotSound::DealMusic_SetLoopMusic(float volume) {
  GetSystem<ISoundSystem>()->VolumeGroupAudio(volume);
  StopFades();
}

// --- Fades, one after the other ---

void SlotSound::StopFades() {
  ++run_;
  isFading_ = false;
  takesFades_ = true;
  fades_ = {};
  waiting_.reset();
}

void SlotSound::DealMusic_FadeLoopMusic(float duration, float begin, float end, float delay,
                                        std::function<void()> callBack) {
  if (!takesFades_ || (end > 0 && end < begin && IsMuted())) return;  // what is silent isn't lowered
  fades_.push({duration, begin, end, delay, std::move(callBack)});
  if (waiting_ && delay == 0) {  // a win's display gives the music back before that ends
    fades_.push(*std::exchange(waiting_, std::nullopt));
    isFading_ = false;
  }
  if (!isFading_) NextFade();
}

void SlotSound::FadeAtOnce(float beginVolume, float endVolume) {
  StopFades();
  DealMusic_FadeLoopMusic(2, beginVolume, endVolume);
}

void SlotSound::NextFade() {
  isFading_ = false;
  if (fades_.empty()) return;
  Fade fade = std::move(fades_.front());
  fades_.pop();
  const float volume = MusicVolumeNow();
  if (std::abs(fade.begin - fade.end) * volume < 0.01F) return;
  isFading_ = true;
  StartRoutine(Run(std::move(fade), volume, ++run_));
}

Task<> SlotSound::Run(Fade fade, float volume, int run) {
  if (fade.delay > 0) {
    waiting_ = fade;
    co_await Seconds(fade.delay);
    if (run != run_) co_return;
    waiting_.reset();
  }
  const int steps = int(fade.duration / kFadeStep + 0.001F);
  for (int i = 1; i <= steps; ++i) {
    co_await Seconds(kFadeStep);
    if (run != run_) co_return;
    const float part = fade.begin + (fade.end - fade.begin) / float(steps) * float(i);
    GetSystem<ISoundSystem>()->VolumeGroupAudio(part * volume);
  }
  if (run != run_) co_return;
  if (fade.callBack) fade.callBack();
  NextFade();
}

// --- Wins: small ones have the machine's own sounds, large ones the common ones and a voice ---

std::string SlotSound::RollupSound(int level, const char* ending) const {
  if (level >= 3) return *ending ? "common_winbgmend" : "common_winbgm";
  return Own("rollup0" + std::to_string(level) + ending);
}

void SlotSound::PlayRollupSound(UIBigWinType type, bool playBgm, bool needFadeMusic) {
  if (type <= UIBigWinType::SMALL && needFadeMusic && !IsMuted()) {
    DealMusic_FadeLoopMusic(0.5F, 1, 0.3F);
    takesFades_ = false;
  }
  const int level = WinLevel(type);
  if (level > 0 && playBgm) {
    const std::string sound = RollupSound(level, "");
    if (level >= 3)
      GetSystem<ISoundSystem>()->PlaySound(sound, true);
    else if (!sound.empty())
      StopSound(sound), PlaySound(sound, true);  // coins that come one after the other are counted anew
  }
  if (VoiceLevel(type) > 0) PlaySound(kVoices[VoiceLevel(type)]);
}

void SlotSound::StopRollupSound(UIBigWinType type, bool needFadeMusic) {
  if (type <= UIBigWinType::SMALL && needFadeMusic && !takesFades_) {  // its count has lowered the music
    takesFades_ = true;
    DealMusic_FadeLoopMusic(0.5F, 0.3F, 1);
  }
  if (const int level = WinLevel(type); level > 0) {
    for (const char* ending : {"", "_end"}) {
      const std::string sound = RollupSound(level, ending);
      if (sound.empty())
        LogWarning("undefine rollup0" + std::to_string(level) + ending);
      else if (!*ending)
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
