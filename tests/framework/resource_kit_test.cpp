#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>

#include "base/files/file_io.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/picture.h"
#include "engine/stand_ins.h"
#include "framework/res_kit.h"
#include "framework/res_loader.h"

namespace {

// Creates the files of two asset bundles: "fruit", and "box", which "fruit" needs.
struct ResourceKit : testing::Test {
  const std::string folder = testing::TempDir() + "resource_kit_" + std::to_string(::getpid());
  const std::string shipped = folder + "/content/shipped", updated = folder + "/data/persistent";
  std::vector<std::string> errors;
  Engine engine;

  ResourceKit() {
    Folders::SetContent(folder + "/content");
    Folders::SetData(folder + "/data");
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      if (level >= LogLevel::Error) errors.push_back(text);
    });
    AssetDataGroup group{"fruit"};
    group.AddAssetBundleName("box", {});
    const int fruit = group.AddAssetBundleName("fruit", {"box"});
    for (const char* name : {"Apple", "Pear", "Lost"}) group.AddAsset(name, fruit, AssetKind::Text);
    const int gone = group.AddAssetBundleName("gone", {});
    for (const char* name : {"Nail", "Screw"}) group.AddAsset(name, gone, AssetKind::Text);
    WriteConfig(Folders::Shipped(), group);
    WriteBundle(Folders::Shipped(), "box", {});
    WriteBundle(Folders::Shipped(), "fruit", {{"apple", AssetKind::Text, "red"}, {"pear", AssetKind::Text, "green"}});
  }
  ~ResourceKit() override {
    SetLogHook(nullptr);
    std::filesystem::remove_all(folder);
  }

  static std::string BundleFolder(const std::string& under) { return under + "/AssetBundles/Android/"; }
  static void WriteConfig(const std::string& under, AssetDataGroup group) {
    ResDatas datas;
    datas.Add(std::move(group));
    Files::MakeFolder(BundleFolder(under));
    Files::Write(BundleFolder(under) + std::string(ResDatas::kFileName), datas.ToText());
  }
  static void WriteBundle(const std::string& under, const std::string& name, std::vector<BundleItem> items) {
    Files::MakeFolder(BundleFolder(under));
    Files::Write(BundleFolder(under) + name, PackBundle(name, items));
  }
  static std::string Text(const AssetRef<TextAsset>& asset) { return asset ? asset->text : "(none)"; }
  void Frames(int count) {
    while (count-- > 0) engine.RunFrame(0.02);
  }
};

TEST_F(ResourceKit, SharedAssetsAreUnloadedWithTheirLastLoader) {
  ResKit::Init();
  const Ref<ResLoader> first = ResLoader::Allocate();
  Object* panel = new Object;
  const Ref<ResLoader> second = ResLoader::Allocate(*panel);
  EXPECT_EQ(Text(first->LoadSync<TextAsset>("APPLE")), "red");
  EXPECT_EQ(Text(second->LoadSync<TextAsset>("Apple")), "red");
  EXPECT_EQ(Text(second->LoadSync<TextAsset>("apple")), "red");
  const auto apple = ResMgr::Instance().GetRes({"apple"});
  EXPECT_EQ(apple->RefCount(), 2);
  first->Recycle2Cache();
  EXPECT_FALSE(first);
  EXPECT_EQ(apple->State(), ResState::Ready);
  panel->Destroy();
  EXPECT_FALSE(second);
  EXPECT_EQ(apple->State(), ResState::Waiting);
  EXPECT_EQ(ResMgr::Instance().Count(), 3);
  Frames(1);
  EXPECT_EQ(ResMgr::Instance().Count(), 0);
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(ResourceKit, AQueueLoadsOverFramesAndAnswersEachRequestOnce) {
  ResKit::Init();
  const Ref<ResLoader> loader = ResLoader::Allocate();
  std::string story;
  const auto tell = [&](bool loaded, Res* res) {
    story += res ? res->AssetName() : "unknown";
    story += loaded ? "+ " : "- ";
  };
  for (const char* name : {"apple", "pear", "lost", "nail", "stone"}) loader->Add2Load(name, tell);
  EXPECT_EQ(story, "unknown- ");
  loader->LoadAsync([&] { story += "all "; });
  EXPECT_LT(loader->Progress(), 1);
  Frames(5);
  EXPECT_EQ(loader->Progress(), 1);
  EXPECT_EQ(story, "unknown- nail- apple+ pear+ lost- all ");
  loader->LoadAsync([&] { story += "again "; });
  EXPECT_TRUE(story.ends_with("all again "));
}

TEST_F(ResourceKit, BundlesThatNeedEachOtherDontWaitForEver) {
  AssetDataGroup group{"pair"};
  group.AddAsset("Left", group.AddAssetBundleName("x", {"y"}), AssetKind::Text);
  group.AddAsset("Right", group.AddAssetBundleName("y", {"x"}), AssetKind::Text);
  WriteConfig(Folders::Shipped(), group);
  WriteBundle(Folders::Shipped(), "x", {{"left", AssetKind::Text, "1"}});
  WriteBundle(Folders::Shipped(), "y", {{"right", AssetKind::Text, "2"}});
  ResKit::Init();
  const Ref<ResLoader> loader = ResLoader::Allocate();
  std::string story;
  for (const char* name : {"left", "right"})
    loader->Add2Load(name, [&](bool, Res* res) { story += Text(res->Asset<TextAsset>()) + " "; });
  loader->LoadAsync([&] { story += "all"; });
  Frames(10);
  EXPECT_EQ(story, "1 2 all");
}

TEST_F(ResourceKit, AssetsThatFailedAtOnceAlsoAnswerInAQueue) {
  ResKit::Init();
  const Ref<ResLoader> loader = ResLoader::Allocate();
  EXPECT_FALSE(loader->LoadSync<TextAsset>("nail"));
  std::string story;
  for (const char* name : {"nail", "screw", "apple"})
    loader->Add2Load(name, [&](bool loaded, Res* res) { story += res->AssetName() + (loaded ? "+ " : "- "); });
  loader->LoadAsync([&] { story += "all"; });
  Frames(10);
  EXPECT_THAT(story, testing::AllOf(testing::HasSubstr("nail- "), testing::HasSubstr("screw- "),
                                    testing::HasSubstr("apple+ "), testing::EndsWith("all")));
}

TEST_F(ResourceKit, AtMostEightLoadsRunBesideEachOther) {
  AssetDataGroup group{"many"};
  const int crate = group.AddAssetBundleName("crate", {});
  std::vector<BundleItem> items;
  for (int i = 0; i < 10; ++i) {
    items.push_back({"nut" + std::to_string(i), AssetKind::Text, "brown"});
    group.AddAsset(items.back().name, crate, AssetKind::Text);
  }
  WriteConfig(Folders::Shipped(), group);
  WriteBundle(Folders::Shipped(), "crate", items);
  ResKit::Init();
  const Ref<ResLoader> loader = ResLoader::Allocate();
  std::vector<int> perFrame;
  for (const BundleItem& item : items) loader->Add2Load(item.name, [&](bool, Res*) { ++perFrame.back(); });
  loader->LoadAsync();
  for (int i = 0; i < 8; ++i) {
    perFrame.push_back(0);
    Frames(1);
  }
  std::erase(perFrame, 0);
  EXPECT_EQ(perFrame, (std::vector{8, 2}));
}

TEST_F(ResourceKit, AnImmediateLoadDoesNotWaitForAQueuedOne) {
  ResKit::Init();
  const Ref<ResLoader> patient = ResLoader::Allocate(), hasty = ResLoader::Allocate();
  int answers = 0;
  patient->Add2Load("apple", [&](bool loaded, Res*) { answers += loaded ? 1 : 100; });
  patient->LoadAsync([&] { answers += 10; });
  EXPECT_EQ(Text(hasty->LoadSync<TextAsset>("apple")), "red");
  Frames(5);
  EXPECT_EQ(answers, 11);

  const auto held = std::make_shared<int>();
  patient->Add2Load("pear", [&, held](bool loaded, Res*) { answers += loaded ? 1 : 100; });
  patient->LoadAsync();
  EXPECT_EQ(Text(patient->LoadSync<TextAsset>("pear")), "green");
  Frames(5);
  EXPECT_EQ(answers, 12);
  EXPECT_EQ(held.use_count(), 1) << "the loader keeps no callback that was called";
}

TEST_F(ResourceKit, ALoaderThatEndsWhileItLoadsIsSilentAndLeavesNothing) {
  ResKit::Init();
  Ref<ResLoader> loader = ResLoader::Allocate();
  std::string story;
  loader->Add2Load("apple", [&](bool, Res*) {
    story += "apple ";
    loader->Recycle2Cache();
  });
  loader->Add2Load("pear", [&](bool, Res*) { story += "pear "; });
  loader->LoadAsync([&] { story += "all "; });
  Frames(5);
  EXPECT_EQ(story, "apple ");
  loader = ResLoader::Allocate();
  loader->Add2Load("pear");
  loader->LoadAsync([&] { story += "all "; });
  loader->ReleaseRes("Pear");
  loader->ReleaseRes("fruit");
  loader->ReleaseRes("box");
  Frames(5);
  EXPECT_EQ(story, "apple ");
  ResMgr::Instance().mIsResMapDirty = true;
  Frames(1);
  EXPECT_EQ(ResMgr::Instance().Count(), 0);
}

TEST_F(ResourceKit, AnUpdateReplacesTheConfigurationAndItsBundles) {
  AssetDataGroup group{"update"};
  group.AddAsset("Apple", group.AddAssetBundleName("fruit", {}), AssetKind::Text);
  WriteConfig(Folders::Persistent(), group);
  WriteBundle(Folders::Persistent(), "fruit", {{"apple", AssetKind::Text, "golden"}});
  Files::MakeFolder(Folders::Persistent() + "/AssetBundles/other");
  Files::Write(Folders::Persistent() + "/AssetBundles/other/asset_bundle_config.bin", "{\"groups\": [{\"mKey\"");
  ResKit::Init();
  const Ref<ResLoader> loader = ResLoader::Allocate();
  EXPECT_EQ(Text(loader->LoadSync<TextAsset>("apple")), "golden");
  EXPECT_EQ(Text(loader->LoadSync<TextAsset>("pear")), "(none)");
  EXPECT_THAT(errors, testing::ElementsAre(testing::StartsWith("Failed Deserialize AssetDataTable:"),
                                           testing::StartsWith("Failed to Create Res."),
                                           testing::StartsWith("Failed to Load Res:AssetName:pear")));
}

TEST_F(ResourceKit, APictureComesFromAnyFile) {
  UseStandIns();
  ResKit::Init();
  const std::string file = folder + "/Card.png";
  Picture(8, 4).Save(file);
  EXPECT_TRUE(ResLoader::Allocate()->LoadSync<Sprite>("localimage:" + file));
  EXPECT_TRUE(errors.empty());
  EXPECT_FALSE(ResLoader::Allocate()->LoadSync<Sprite>("localimage:" + file + ".gone"));
  EXPECT_FALSE(errors.empty());
}

TEST_F(ResourceKit, TheAssetPackHasBundlesThatAreNowhereElse) {
  Files::Write(
      Folders::Content() + "/install.pack",
      PackBundle("install", std::vector<BundleItem>{
                                {"gone", AssetKind::Bundle,
                                 PackBundle("gone", std::vector<BundleItem>{{"nail", AssetKind::Text, "iron"}})}}));
  AssetBundlePathHelper::mIsUseAAB = true;
  ResKit::Init();
  Frames(3);
  const Ref<ResLoader> loader = ResLoader::Allocate();
  EXPECT_EQ(Text(loader->LoadSync<TextAsset>("nail")), "iron");
  EXPECT_EQ(Text(loader->LoadSync<TextAsset>("apple")), "red");
  loader->Recycle2Cache();
  Frames(1);
  std::string text;
  const Ref<ResLoader> later = ResLoader::Allocate();
  later->Add2Load("nail", [&](bool, Res* res) { text = Text(res->Asset<TextAsset>()); });
  later->LoadAsync();
  Frames(5);
  EXPECT_EQ(text, "iron");
}

}  // namespace
