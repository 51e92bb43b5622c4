#include <gtest/gtest.h>

#include "base/time_units.h"
#include "common.h"
#include "engine/audio.h"
#include "engine/camera.h"
#include "engine/effects.h"
#include "engine/frame.h"
#include "engine/log.h"

using namespace std::string_literals;

namespace {

struct EffectsTest : testing::Test {
  Engine engine;
  EffectsTest() { Audio::MakeMissingSounds(); }
};

TEST_F(EffectsTest, ASilentRunKeepsLengthsPausesAndLoops) {
  auto clip = Resources::Load<AudioClip>("Sounds/spring_hold");
  ASSERT_GT(clip->length, 0.05f);
  auto* source = Node::Create("source")->Add<AudioSource>();
  int ended = 0;
  source->clip = clip;
  source->onEnd = [&] { ++ended; };
  source->Play();
  Time::SetScale(0);  // game time stops, but sound must go on
  engine.RunFrame(clip->length / 2);
  EXPECT_TRUE(source->Playing());
  Audio::SetPaused(true);
  engine.RunFrame(10);
  EXPECT_FALSE(source->Playing());
  EXPECT_NEAR(source->Time(), clip->length / 2, 1e-4);
  source->ignorePause = true;
  engine.RunFrame(clip->length);
  EXPECT_EQ(ended, 1);

  source->loop = true;
  source->Play();
  source->PlayOnce(clip);
  engine.RunFrame(clip->length * 1.5f);
  EXPECT_EQ(source->Voices().size(), 1u);
  EXPECT_NEAR(source->Time(), clip->length / 2, 1e-4);
  EXPECT_EQ(ended, 1);
  source->node->SetActive(false);
  EXPECT_FALSE(source->Playing());
}

TEST_F(EffectsTest, TheGamesLevelsChangeTheVolume) {
  auto mixer = Resources::Load<AudioMixer>("MusicMixer");
  ASSERT_EQ(mixer->FindGroups("Mus"), std::vector<std::string>{"Music"});
  auto* music = Node::Create("music")->Add<AudioSource>();
  music->clip = Resources::Load<AudioClip>("lobby_bgm");
  music->group = {mixer, "Music"};
  music->Play();
  struct Case {
    float master, own, heard;
  };
  for (auto [master, own, heard] : {Case{6, 6, 1}, Case{6, -80, 0}, Case{-80, 6, 0}, Case{6, -14, 0.1f}}) {
    EXPECT_TRUE(mixer->SetLevel("Master", master) && mixer->SetLevel("Music", own));
    EXPECT_NEAR(music->HeardVolume(music->Voices()[0]), heard, 1e-3) << master << " " << own;
  }
  EXPECT_FALSE(mixer->SetLevel("Sound", 0));
}

TEST_F(EffectsTest, ASoundFileHasItsOwnLength) {
  std::string wave = "RIFF\x2c\x11\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0"s;
  auto add = [&](std::uint32_t value, int bytes) {
    while (bytes--) wave += char(value & 255), value >>= 8;
  };
  add(8000, 4), add(8000, 4), add(1, 2), add(8, 2);  // header of a wave file: 8,000 samples a second, one byte each
  wave += "data";
  add(4000, 4);
  wave += std::string(4000, '\x80');
  auto clip = ReadAsset<AudioClip>("half a second", wave);
  ASSERT_TRUE(clip);
  EXPECT_NEAR(clip->length, 0.5f, 0.01f);
  EXPECT_FALSE(ReadAsset<AudioClip>("noise", "no sound at all"));
}

TEST_F(EffectsTest, ParticlesLiveOnAfterTheLastWasBorn) {
  auto* particles = Node::Create("sparks")->Add<ParticleSystem>();
  particles->loop = false;
  particles->duration = 0.5f;
  particles->lifetime = 1;
  particles->perSecond = 10;
  struct Moment {
    double seconds;
    int count;
    bool playing, alive;
  };
  for (auto [seconds, count, playing, alive] :
       {Moment{0.25, 2, true, true}, {0.5, 5, false, true}, {0.5, 2, false, true}, {0.5, 0, false, false}}) {
    engine.RunFrame(seconds);
    std::vector<ParticleSystem::Spark> seen;
    particles->Sparks(seen);
    EXPECT_EQ(particles->Count(), count) << particles->Time();
    EXPECT_EQ(int(seen.size()), count);
    EXPECT_EQ(particles->Playing(), playing);
    EXPECT_EQ(particles->Alive(), alive);
  }
}

TEST_F(EffectsTest, ParticlesFlyEvenlyForDays) {
  auto* particles = Node::Create("rain")->Add<ParticleSystem>();
  particles->SetTime(kWeekSeconds + 0.05);
  std::vector<float> ways;
  for (int i = 0; i < 4; ++i) {
    std::vector<ParticleSystem::Spark> seen;
    particles->Sparks(seen);
    ASSERT_FALSE(seen.empty());
    ways.push_back(Vec2(seen.back().at).Length());
    engine.RunFrame(0.01);
  }
  for (int i = 2; i < 4; ++i) EXPECT_NEAR(ways[i] - ways[i - 1], ways[1] - ways[0], 0.01);
}

TEST_F(EffectsTest, AVideoIsPreparedThenPlaysToItsEnd) {
  std::string story;
  auto* video = Node::Create("video")->Add<VideoPlayer>();
  video->length = 1;
  video->onPrepared = [&] { story += "p"; };
  video->onEnd = [&] { story += "e"; };
  for (int i = 0; i < 3; ++i) engine.RunFrame(0.4);
  EXPECT_EQ(story, "p");
  engine.RunFrame(0.4);
  EXPECT_EQ(story, "pe");
  EXPECT_FALSE(video->Playing());
}

TEST_F(EffectsTest, CamerasDrawByDepthEachWithItsStack) {
  auto camera = [](const char* name, Camera::Role role, float depth) {
    auto* added = Node::Create(name)->Add<Camera>();
    added->role = role;
    added->depth = depth;
    return added;
  };
  auto* above = camera("above", Camera::Role::Base, 5);
  auto* main = camera("main", Camera::Role::Base, -1);
  auto* ui = camera("ui", Camera::Role::Overlay, -9);
  auto* top = camera("top", Camera::Role::Overlay, 0);
  main->node->tag = "MainCamera";
  main->stack = {ui, top};
  auto* loose = camera("loose", Camera::Role::Overlay, -99);
  const std::vector order{main, ui, top, above, loose};
  std::vector sorted{above, loose, top, ui, main};
  std::ranges::sort(sorted, {}, &Camera::DrawnAt);
  EXPECT_EQ(sorted, order);
  EXPECT_EQ(Camera::Main(), main);
  main->node->Destroy();
  EXPECT_EQ(Camera::Main(), nullptr);
}

}  // namespace
