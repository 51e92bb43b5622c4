#include "engine/audio.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_mixer.h>

#include <future>

#include "engine/log.h"
#include "engine/time.h"
#include "engine/tone.h"

struct ClipSound {
  Tune tune;                          // notes of a generated sound; rendered when the sound is first played
  std::vector<std::int16_t> samples;  // left and right channel alternate
  std::future<std::vector<std::int16_t>> rendered = {};
  AssetRef<AudioClip> repeating = {};  // the tune that is played instead if the sound repeats, see Repeating()

  // The samples; null while a long tune is still being rendered on another thread.
  std::vector<std::int16_t>* Samples() {
    // seconds; a shorter sound is rendered at once, which takes less than a millisecond
    constexpr float kAtOnce = 0.5f;
    if (!samples.empty()) return &samples;
    if (!rendered.valid())
      rendered = std::async(tune.length > kAtOnce ? std::launch::async : std::launch::deferred, Render, tune);
    if (rendered.wait_for(std::chrono::seconds(0)) == std::future_status::timeout) return nullptr;
    samples = rendered.get();
    return &samples;
  }
};

namespace {

constexpr int kChannels = 48;
constexpr int kNotReady = -2;  // returned by SoundDevice::Play instead of a number, while the sound isn't rendered yet
// The highest level in decibels: 6 for all sounds ("Master"), and 6 more for a group of sounds.
constexpr float kMaxDecibels = 12;

struct Channel {
  // number of the voice that plays on this channel; -1 if there is none, or if it was stopped and fades out
  int ticket = -1;
  Mix_Chunk chunk;
  AssetRef<AudioClip> clip;  // the clip that is played; this reference keeps its samples in memory
  std::vector<std::int16_t> pitched;
  bool isSilent = false;  // true if the sound has faded out
};

// Fades out a stopped sound, which would click otherwise.
void FadeAway(int, void* stream, int bytes, void* channel) {
  const std::span samples(static_cast<std::int16_t*>(stream), std::size_t(bytes) / 2);
  const bool wasSilent = std::exchange(static_cast<Channel*>(channel)->isSilent, true);
  for (std::size_t i = 0; i < samples.size(); ++i)
    samples[i] = wasSilent ? std::int16_t(0) : std::int16_t(samples[i] * int(samples.size() - i) / int(samples.size()));
}

struct SoundDevice {
  bool open = false;
  bool silent = false;  // true if the device makes no sound, and is only used to decode sound files
  Channel channels[kChannels];

  int tickets = 0;

  ~SoundDevice() { Close(); }
  bool Open(const char* driver) {
    if (driver)
      SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, driver, SDL_HINT_OVERRIDE);
    else
      SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    SDL_InitSubSystem(SDL_INIT_AUDIO);
    if (Mix_OpenAudioDevice(kToneRate, AUDIO_S16SYS, kToneChannels, 1024, nullptr, 0) != 0) {
      LogWarning("no sound: " + std::string(SDL_GetError()));
      SDL_QuitSubSystem(SDL_INIT_AUDIO);
      return false;
    }
    Mix_AllocateChannels(kChannels);
    silent = driver;
    return open = true;
  }
  void Close() {
    if (!std::exchange(open, false)) return;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    for (Channel& channel : channels) channel = {};
  }
  // Plays a voice, and returns the voice's number. Returns -1 if nothing can be heard, and kNotReady if the sound isn't
  // rendered yet.
  int Play(const AudioSource::Voice& voice, float volume) {
    if (!open || silent || !voice.clip->sound) return -1;
    auto* samples = voice.clip->sound->Samples();
    if (!samples) return kNotReady;
    const int free = Mix_GroupAvailable(-1);
    if (free < 0) return -1;
    Channel& channel = channels[free];
    channel.clip = voice.clip;
    channel.isSilent = false;
    if (voice.pitch != 1) {
      const auto count = std::size_t(float(samples->size() / kToneChannels) / voice.pitch);
      channel.pitched.resize(count * kToneChannels);
      for (std::size_t i = 0; i < channel.pitched.size(); ++i)
        channel.pitched[i] = (*samples)[std::size_t(float(i / 2) * voice.pitch) * 2 + i % 2];
      samples = &channel.pitched;
    }
    channel.chunk = {0, reinterpret_cast<Uint8*>(samples->data()), Uint32(samples->size() * 2), MIX_MAX_VOLUME};
    Mix_Volume(free, int(volume * MIX_MAX_VOLUME));
    if (Mix_PlayChannel(free, &channel.chunk, voice.loop ? -1 : 0) < 0) return -1;
    return channel.ticket = free + kChannels * (tickets = (tickets + 1) % 1'000'000);
  }
  void Change(int ticket, float volume, bool held) {
    const int at = Find(ticket);
    if (at < 0) return;
    Mix_Volume(at, int(volume * MIX_MAX_VOLUME));
    held ? Mix_Pause(at) : Mix_Resume(at);
  }
  void Halt(int ticket) {
    constexpr int kFades = 50;  // length of the fade-out in milliseconds: two buffers of the mixer
    const int at = Find(ticket);
    if (at < 0) return;
    channels[at].ticket = -1;
    if (Mix_Paused(at) || !Mix_Playing(at)) return void(Mix_HaltChannel(at));
    Mix_RegisterEffect(at, FadeAway, nullptr, &channels[at]);
    Mix_ExpireChannel(at, kFades);
  }
  bool HasLost(int ticket) const { return open && !silent && Find(ticket) < 0; }
  int Find(int ticket) const {
    return open && ticket >= 0 && channels[ticket % kChannels].ticket == ticket ? ticket % kChannels : -1;
  }
};
SoundDevice device;

bool allPaused = false;
float allVolume = 1;

std::shared_ptr<AudioClip> MakeClip(Tune tune) {
  auto clip = std::make_shared<AudioClip>();
  clip->sound = std::make_shared<ClipSound>(std::move(tune));
  clip->length = clip->sound->tune.length;
  return clip;
}

// Returns the sound for a repeating clip. Without a sound file, this is a tune, as repeated sounds are usually music.
const AssetRef<AudioClip>& Repeating(const AssetRef<AudioClip>& clip) {
  if (!clip->sound || clip->sound->tune.notes.empty()) return clip;
  if (!clip->sound->repeating) {
    auto music = MakeClip(TuneOf(clip->name, true));
    music->name = clip->name;
    clip->sound->repeating = std::move(music);
  }
  return clip->sound->repeating;
}

}  // namespace

bool AudioMixer::SetLevel(std::string_view parameter, float decibels) const {
  auto found = levels_.find(parameter);
  if (found == levels_.end()) return false;
  found->second = decibels;
  return true;
}

float AudioMixer::Level(std::string_view parameter) const {
  auto found = levels_.find(parameter);
  return found == levels_.end() ? 0 : found->second;
}

std::vector<std::string> AudioMixer::FindGroups(std::string_view part) const {
  std::vector<std::string> found;
  std::ranges::copy_if(groups, std::back_inserter(found), [&](const auto& g) { return g.find(part) != g.npos; });
  return found;
}

float AudioMixer::Loudness(std::string_view group) const {
  const float master = Level("Master"), own = Level(group);
  return master <= -80 || own <= -80 ? 0 : std::pow(10.0f, (master + own) / 20);
}

void AudioSource::Play() {
  std::erase_if(voices_, [](Voice& voice) {
    if (!voice.once) device.Halt(voice.ticket);
    return !voice.once;
  });
  paused_ = false;
  if (clip) Begin({loop ? Repeating(clip) : clip, 1, pitch, false, loop});
}

void AudioSource::PlayOnce(AssetRef<AudioClip> once, float loudness) {
  if (once) Begin({std::move(once), loudness, pitch, true, false});
}

void AudioSource::Begin(Voice voice) {
  if (!Running()) return;
  voice.ticket = device.Play(voice, HeardVolume(voice));
  voices_.push_back(std::move(voice));
}

void AudioSource::Stop() {
  for (const Voice& voice : std::exchange(voices_, {})) device.Halt(voice.ticket);
  paused_ = false;
}

bool AudioSource::Held() const { return paused_ || (allPaused && !ignorePause); }
bool AudioSource::Playing() const { return !voices_.empty() && !Held(); }

float AudioSource::Time() const {
  auto main = std::ranges::find(voices_, false, &Voice::once);
  return main == voices_.end() ? 0 : main->time;
}

float AudioSource::HeardVolume(const Voice& voice) const {
  if (mute || Held()) return 0;
  float heard = volume * voice.loudness * allVolume;
  if (group.mixer) heard *= group.mixer->Loudness(group.name) / std::pow(10.0f, kMaxDecibels / 20);
  return std::clamp(heard, 0.0f, 1.0f);
}

void AudioSource::CopyFrom(const Component& other) {
  const auto& from = static_cast<const AudioSource&>(other);
  std::tie(clip, volume, pitch, loop, mute, ignorePause, playOnWake, group) =
      std::tie(from.clip, from.volume, from.pitch, from.loop, from.mute, from.ignorePause, from.playOnWake, from.group);
}

void AudioSource::OnEnable() {
  if (playOnWake) Play();
}
void AudioSource::OnDisable() { Stop(); }

void AudioSource::OnFrame() {
  if (voices_.empty()) return;
  const bool held = Held();
  bool ended = false;
  std::erase_if(voices_, [&](Voice& voice) {
    if (!held) voice.time += Time::RealDelta() * voice.pitch;
    const float length = voice.clip->length;
    if (voice.time >= length) {
      if (!voice.loop || length <= 0) {
        device.Halt(voice.ticket);
        ended |= !voice.once;
        return true;
      }
      voice.time = std::fmod(voice.time, length);
    }
    // After the sound device was lost and is back, looping sounds start again.
    const bool isBack = voice.loop && !held && device.HasLost(voice.ticket);
    if (isBack || voice.ticket == kNotReady) voice.ticket = device.Play(voice, HeardVolume(voice));
    device.Change(voice.ticket, HeardVolume(voice), held);
    return false;
  });
  if (auto call = onEnd; ended && call) call();
}

void Audio::Hush() {
  if (!device.open) return;
  for (int i = 0; i < kChannels; ++i)
    // a stopped sound that still fades out ends now, since only playing sounds continue after the pause
    if (device.channels[i].ticket < 0) Mix_HaltChannel(i);
  Mix_Pause(-1);
}

bool Audio::Open() {
  if (device.open && !device.silent) return true;
  device.Close();
  return device.Open(nullptr);
}
void Audio::Close() { device.Close(); }
void Audio::SetPaused(bool paused) { allPaused = paused; }
bool Audio::Paused() { return allPaused; }
void Audio::SetVolume(float volume) { allVolume = volume; }
float Audio::Volume() { return allVolume; }

void Audio::MakeMissingSounds() {
  SetStandInRule(AssetKind::Audio, [](const AssetWanted& wanted) { return MakeClip(TuneOf(wanted.name)); });
  SetStandInRule(AssetKind::Mixer, [](const AssetWanted& wanted) {
    return ReadAudioMixer(wanted, wanted.name.substr(0, wanted.name.rfind("Mixer")));
  });
}

std::shared_ptr<Asset> ReadAudioClip(const AssetWanted& wanted, std::string bytes) {
  if (!device.open && !device.Open("dummy")) return nullptr;
  Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1);
  if (!chunk) {
    LogError("the sound " + wanted.name + " cannot be read: " + SDL_GetError());
    return nullptr;
  }
  auto clip = std::make_shared<AudioClip>();
  clip->sound = std::make_shared<ClipSound>();
  auto* samples = reinterpret_cast<const std::int16_t*>(chunk->abuf);
  clip->sound->samples.assign(samples, samples + chunk->alen / sizeof *samples);
  clip->length = float(clip->sound->samples.size()) / kToneRate / kToneChannels;
  Mix_FreeChunk(chunk);
  return clip;
}

std::shared_ptr<Asset> ReadAudioMixer(const AssetWanted&, std::string bytes) {
  auto mixer = std::make_shared<AudioMixer>();
  mixer->Expose("Master");
  std::istringstream lines(bytes);
  for (std::string group; std::getline(lines, group);) {
    if (group.empty()) continue;
    mixer->groups.push_back(group);
    mixer->Expose(group);
  }
  return mixer;
}
