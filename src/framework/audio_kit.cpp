#include "framework/audio_kit.h"

#include "base/numbers.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/preferences.h"

namespace {

struct Channel {
  Ref<AudioSource> source;
  std::string name;
  bool free = false;
};

// Has all sources of music and sounds. They are on a node that stays when the scene changes.
class Players : public Component {
 public:
  AudioSettings settings;
  Channel music;
  std::vector<Channel> sounds;
  AudioGroup soundGroup;
  bool forbidden = false;
  std::function<void()> later;  // starts the music that was requested while all sound was forbidden

  static Players& Instance();

  AudioSource* NewSource() { return Node::Create("Sound", node)->Add<AudioSource>(); }
  void Switch() {
    if (music.source) Switch(music);
    for (Channel& sound : sounds) Switch(sound);
  }
  void Switch(Channel& channel) const {
    channel.source->mute = !(&channel == &music ? settings.IsMusicOn : settings.IsSoundOn);
  }

  void OnWake() override {
    Keep(settings.IsMusicOn, "KEY_AUDIO_MANAGER_MUSIC_ON");
    Keep(settings.IsSoundOn, "KEY_AUDIO_MANAGER_SOUND_ON");
    Keep(settings.IsVoiceOn, "KEY_AUDIO_MANAGER_VOICE_ON");
    Keep(settings.MusicVolume, "KEY_AUDIO_MANAGER_MUSIC_VOLUME");
    Keep(settings.SoundVolume, "KEY_AUDIO_MANAGER_SOUND_VOLUME");
    Keep(settings.VoiceVolume, "KEY_AUDIO_MANAGER_VOICE_VOLUME");
  }

 private:
  void Keep(BindableProperty<bool>& value, const char* key) {
    value = Preferences::GetInt(key, 1) == 1;
    value.Register(*this, [this, key](bool on) {
      Preferences::SetInt(key, on ? 1 : 0);
      Preferences::Save();
      Switch();
    });
  }
  // Loads a saved volume. Saves changes after a delay, since a slider changes the volume in every frame.
  void Keep(BindableProperty<float>& value, const char* key) {
    value = std::clamp(NumberOr<float>(Preferences::GetText(key), 1), 0.0f, 1.0f);
    value.Register(*this, [this, key](float volume) {
      constexpr double kSaveDelay = 0.5;
      Preferences::SetText(key, TextOf(volume));
      Cancel(saves_);
      saves_ = After(*this, kSaveDelay, [] { Preferences::Save(); }, Clocked::Real);
    });
  }
  TimerId saves_;
};

Ref<Players> players;
AudioKit::ClipLoader loadClip = [](const std::string& name) { return Resources::Load<AudioClip>(name); };

Players& Players::Instance() {
  if (!players) {
    Node* const node = Node::Create("AudioKit");
    node->KeepAcrossScenes();
    players = node->Add<Players>();
  }
  return *players;
}

AudioSource* Play(Channel& channel, const std::string& name, bool loop, float volume) {
  AssetRef<AudioClip> clip = loadClip(name);
  if (!clip) return nullptr;
  channel.source->Stop();
  channel.source->clip = std::move(clip);
  channel.source->loop = loop;
  channel.source->volume = volume < 0 ? 1 : volume;
  channel.name = name;
  channel.free = false;
  Players::Instance().Switch(channel);
  channel.source->Play();
  return channel.source.Get();
}

void Stop(Channel& channel) {
  channel.source->Stop();
  channel.source->clip = nullptr;
  channel.free = true;
}

}  // namespace

AudioSettings& AudioKit::Settings() { return Players::Instance().settings; }
void AudioKit::SetForbidAllSound(bool forbid) {
  Players& all = Players::Instance();
  all.forbidden = forbid;
  if (forbid) return;
  if (const auto later = std::exchange(all.later, {})) later();
}
void AudioKit::SetClipLoader(ClipLoader load) { loadClip = std::move(load); }
void AudioKit::SetMusicGroup(AudioGroup group) { MusicPlayer()->group = std::move(group); }

void AudioKit::SetSoundGroup(AudioGroup group) {
  Players& all = Players::Instance();
  all.soundGroup = std::move(group);
  for (const Channel& sound : all.sounds) sound.source->group = all.soundGroup;
}

AudioSource* AudioKit::MusicPlayer() {
  Players& all = Players::Instance();
  if (!all.music.source) all.music.source = all.NewSource();
  return all.music.source.Get();
}

AudioSource* AudioKit::PlayMusic(const std::string& name, bool loop, float volume) {
  if (name.empty()) return nullptr;
  Players& all = Players::Instance();
  if (all.forbidden) {
    all.later = [=] { PlayMusic(name, loop, volume); };
    return nullptr;
  }
  MusicPlayer();
  return Play(all.music, name, loop, volume);
}
void AudioKit::StopMusic() {
  MusicPlayer();
  Players& all = Players::Instance();
  Stop(all.music);
  all.music.name.clear();
  all.later = {};
}
void AudioKit::PauseMusic() { MusicPlayer()->Pause(); }
void AudioKit::ResumeMusic() { MusicPlayer()->Resume(); }
const std::string& AudioKit::MusicName() { return Players::Instance().music.name; }

AudioSource* AudioKit::PlaySound(const std::string& name, bool loop, std::function<void()> onEnd, float volume) {
  Players& all = Players::Instance();
  if (name.empty() || all.forbidden || !all.settings.IsSoundOn) return nullptr;
  auto channel = std::ranges::find(all.sounds, true, &Channel::free);
  if (channel == all.sounds.end()) {
    all.sounds.push_back({all.NewSource()});
    channel = all.sounds.end() - 1;
    channel->source->group = all.soundGroup;
  }
  const std::size_t index = std::size_t(channel - all.sounds.begin());
  AudioSource* const source = Play(*channel, name, loop, volume);
  if (source)
    source->onEnd = [index, onEnd = std::move(onEnd)] {
      const auto ended = onEnd;  // a copy, because Stop destroys this callback
      Stop(Players::Instance().sounds[index]);
      if (ended) ended();
    };
  return source;
}

void AudioKit::StopSound(const std::string& name) {
  for (Channel& sound : Players::Instance().sounds)
    if (!sound.free && sound.name == name) Stop(sound);
}
void AudioKit::StopAllSound() {
  for (Channel& sound : Players::Instance().sounds)
    if (!sound.free) Stop(sound);
}
