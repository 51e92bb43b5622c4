#include "framework/kit_adapters.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "base/files/file_io.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/preferences.h"
#include "engine/stand_ins.h"
#include "framework/audio_kit.h"
#include "framework/res_kit.h"
#include "framework/stand_in_bundles.h"
#include "framework/ui_kit.h"

using namespace std::string_literals;

namespace {

class UINote : public UIPanel {};

struct Plain : Template {
  Node* Instantiate(Node* parent) const override { return Node::Create(name, parent); }
};

// Runs the engine without content files, so that code has to make all assets.
struct Adapters : testing::Test {
  const std::string folder = testing::TempDir() + "adapters_" + std::to_string(::getpid());
  Engine engine;
  Adapters() {
    Folders::SetContent(folder);
    UseStandIns();
    SetStandInRule(AssetKind::Template, [](const AssetWanted& wanted) -> std::shared_ptr<Asset> {
      return wanted.name == "UIGone" ? nullptr : std::make_shared<Plain>();
    });
    SetStandInRule(AssetKind::Audio, [](const AssetWanted&) {
      auto clip = std::make_shared<AudioClip>();
      clip->length = 0.1f;
      return clip;
    });
    UseStandInBundles();
    ResKit::Init();
    AudioKitWithResKitInit::Init();
    UIKitWithResKitInit::Init();
    UIKit::Root();
  }
  ~Adapters() override { std::filesystem::remove_all(folder); }
  void Frames(int count) {
    while (count-- > 0) engine.RunFrame(0.02);
  }
};

Task<> Open(std::string name, std::string& story) {
  try {
    const Ref<UINote> note = co_await UIKit::OpenPanelAsync<UINote>(UILevel::System, {}, "", name);
    story += note->node->name + " ";
  } catch (const std::exception&) {
    story += "failed ";
  }
}

TEST_F(Adapters, APanelsTemplateIsHeldAsLongAsThePanel) {
  const int before = ResMgr::Instance().Count();
  const Ref<UINote> note = UIKit::OpenPanel<UINote>();
  EXPECT_EQ(note->node->name, "UINote");
  std::string story;
  Open("", story).Detach();
  Open("UIGone", story).Detach();
  Open("UIOtherNote", story).Detach();
  Frames(5);
  EXPECT_EQ(story, "UINote failed UIOtherNote ");
  EXPECT_GT(ResMgr::Instance().Count(), before);
  UIKit::CloseAllPanel();
  Frames(2);
  EXPECT_EQ(ResMgr::Instance().Count(), before);
}

TEST_F(Adapters, AssetsWithoutABundleComeFromTheBuiltInResources) {
  Files::MakeFolder(folder + "/resources/configs");
  Files::Write(folder + "/resources/Country.txt", "US");
  Files::Write(folder + "/resources/configs/Country.txt", "US, CA");
  const Ref<ResLoader> loader = ResLoader::Allocate();
  EXPECT_EQ(loader->LoadSync<TextAsset>("Country")->text, "US");
  EXPECT_EQ(loader->LoadSync<TextAsset>("configs", "Country")->text, "US, CA");
  EXPECT_EQ(loader->LoadSync<TextAsset>("Resources/configs/Country")->text, "US, CA");
  EXPECT_FALSE(loader->LoadSync<TextAsset>("Town"));

  Scenes::Add("Lobby", [] { Node::Create("lobby root"); });
  std::shared_ptr<SceneLoad> load;
  loader->LoadSceneAsync({"Lobby"}, SceneMode::Single, [&](const auto& begun) { load = begun; });
  loader->LoadSceneAsync({"Attic"});
  Frames(10);
  ASSERT_TRUE(load);
  EXPECT_TRUE(load->Done());
  EXPECT_TRUE(Node::FindActive("lobby root"));
}

TEST_F(Adapters, SoundsShareTheirClipUntilAllAreUnloaded) {
  int ended = 0;
  AudioSource* const first = AudioKit::PlaySound("click", false, [&] { ++ended; });
  AudioSource* const second = AudioKit::PlaySound("click", false, [&] { ++ended; });
  EXPECT_NE(first, second);
  EXPECT_EQ(first->clip, second->clip);
  EXPECT_EQ(ResMgr::Instance().GetRes({"click"})->RefCount(), 1);
  Frames(10);
  EXPECT_EQ(ended, 2);
  EXPECT_EQ(AudioKit::PlaySound("coins"), first) << "one that is free plays again";
  AudioKitWithResKitInit::UnloadAll();
  Frames(1);
  EXPECT_FALSE(ResMgr::Instance().GetRes({"click"}));
  EXPECT_TRUE(AudioKit::PlaySound("click"));
}

TEST_F(Adapters, SwitchesAndVolumesAreKeptAndHeard) {
  const std::string data = Folders::Data();
  AudioSource* const music = AudioKit::PlayMusic("lobby_bgm", true, 0.5f);
  AudioKit::Settings().MusicVolume = 0.5f;
  EXPECT_EQ(music->volume, 0.5f) << "the mixer turns it down";
  AudioKit::Settings().IsMusicOn = false;
  EXPECT_TRUE(music->mute);
  AudioKit::Settings().IsSoundOn = false;
  EXPECT_FALSE(AudioKit::PlaySound("click"));
  AudioKit::Settings().IsVoiceOn = false;
  AudioKit::Settings().SoundVolume = 0.25f, AudioKit::Settings().VoiceVolume = 0.75f;
  Frames(30);
  Folders::SetData(data + "/elsewhere");
  EXPECT_FALSE(Preferences::Has("KEY_AUDIO_MANAGER_MUSIC_ON"));
  Folders::SetData(data);  // makes the program read its saved preferences again, as after a restart
  for (const char* const kind : {"MUSIC", "SOUND", "VOICE"})
    EXPECT_EQ(Preferences::GetInt("KEY_AUDIO_MANAGER_"s + kind + "_ON", 1), 0) << kind;
  for (const auto& [kind, volume] : {std::pair("MUSIC", "0.5"), {"SOUND", "0.25"}, {"VOICE", "0.75"}})
    EXPECT_EQ(Preferences::GetText("KEY_AUDIO_MANAGER_"s + kind + "_VOLUME"), volume);
}

}  // namespace
