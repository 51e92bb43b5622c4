#include "engine/audio.h"

#include <SDL2/SDL_mixer.h>

#include <thread>

#include "engine/frame.h"
#include "engine/log.h"
#include "engine/tone.h"
#include "world.h"

using namespace std::string_literals;

namespace {

// `peak`: the loudest sample in the last block for the loudspeaker; `frames`: number of samples that weren't silent
std::atomic<int> peak, frames;
void Hear(void*, std::uint8_t* stream, int bytes) {
  const std::span samples(reinterpret_cast<const std::int16_t*>(stream), std::size_t(bytes) / 2);
  int highest = 0, sounding = 0;
  for (std::size_t i = 0; i < samples.size(); i += kToneChannels) {
    highest = std::max(highest, std::abs(int(samples[i])));
    sounding += samples[i] != 0;
  }
  peak = highest, frames += sounding;
}

struct Loudspeaker : World {
  static constexpr int kPeak = 16000;
  AudioSource* source = Node::Create("source")->Add<AudioSource>();

  Loudspeaker() {
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
    Audio::Open();
    Mix_SetPostMix(Hear, nullptr);
    peak = frames = 0;
  }
  ~Loudspeaker() override {
    Mix_SetPostMix(nullptr, nullptr);
    Audio::Close();
  }

  // Returns a clip whose samples all have the same value, so that its loudness can be measured.
  static AssetRef<AudioClip> Clip(double seconds) {
    const auto samples = std::uint32_t(seconds * kToneRate);
    std::string wave = "RIFF", data;
    const auto add = [&](std::uint32_t value, int bytes) {
      while (bytes--) wave += char(value & 255), value >>= 8;
    };
    add(36 + 4 * samples, 4);
    wave += "WAVEfmt ";
    add(16, 4), add(1, 2), add(kToneChannels, 2), add(kToneRate, 4), add(4 * kToneRate, 4), add(4, 2), add(16, 2);
    wave += "data";
    add(4 * samples, 4);
    for (std::uint32_t i = 0; i < 2 * samples; ++i) add(kPeak, 2);
    return ReadAsset<AudioClip>("level", wave);
  }
  bool Becomes(int loudness) {
    constexpr int kMaxFrames = 2000, kTolerance = kPeak / 50;
    for (int i = 0; i < kMaxFrames; ++i) {
      engine.RunFrame(0.0001);
      if (std::abs(peak - loudness) <= kTolerance) return true;
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    return false;
  }
};

TEST_F(Loudspeaker, IsAsLoudAsTheGameWantsIt) {
  source->clip = Clip(0.5), source->loop = true;
  source->Play();
  EXPECT_TRUE(Becomes(kPeak));
  source->volume = 0.5F;
  EXPECT_TRUE(Becomes(kPeak / 2)) << "while it plays";
  Audio::SetVolume(0.5F);
  EXPECT_TRUE(Becomes(kPeak / 4));
  source->mute = true;
  EXPECT_TRUE(Becomes(0));
  source->mute = false;
  EXPECT_TRUE(Becomes(kPeak / 4));
  source->Pause();
  EXPECT_TRUE(Becomes(0));
  source->Resume();
  EXPECT_TRUE(Becomes(kPeak / 4));
  Audio::SetVolume(1);
  source->PlayOnce(Clip(4), 0.25F);
  EXPECT_TRUE(Becomes(kPeak / 2 + kPeak / 8)) << "both are heard";
  source->Stop();
  EXPECT_TRUE(Becomes(0));
  Audio::Close(), Audio::Open();  // the same happens when the player unplugs the loudspeaker
  Mix_SetPostMix(Hear, nullptr);
  source->Play();
  EXPECT_TRUE(Becomes(kPeak / 2));
  Audio::Hush();
  source->node->SetActive(false);
  EXPECT_TRUE(Becomes(0));
}

TEST_F(Loudspeaker, ASoundThatIsPlayedFasterIsOverSooner) {
  constexpr double kSeconds = 0.2;
  const auto clip = Clip(kSeconds);
  for (const float pitch : {1.F, 2.F, 0.5F}) {
    frames = 0, peak = 0;
    source->pitch = pitch;
    source->PlayOnce(clip);
    EXPECT_TRUE(Becomes(kPeak));
    EXPECT_TRUE(Becomes(0));
    EXPECT_NEAR(frames, kSeconds / pitch * kToneRate, 2) << pitch;
    source->Stop();
  }
}

}  // namespace
