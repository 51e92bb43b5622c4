#include "device.h"
#include "engine/bundle.h"
#include "resources/ab_aes.h"
#include "resources/ab_loader.h"
#include "resources/ab_platform.h"
#include "resources/ab_version.h"

namespace {

using Bundles = OnDevice;

TEST_F(Bundles, PlacesFollowTheGameAndItsVersion) {
  ABPlatform& platform = ABPlatform::Instance();
  platform.Initialize(7, "", "http://x/{0}/a");
  EXPECT_EQ(platform.LastSeverVersion, "1");
  platform.Initialize(9, "12", "");
  const std::string kept = Folders::Persistent(), come = Folders::Shipped();
  EXPECT_EQ(platform.GetServerUrl_CurPlatform("b"), "http://x/0/a/Android_Assetbundles/b");
  EXPECT_EQ(platform.GetPersistentFile_CurPlatform("b"), kept + "/9/Android_Assetbundles/b");
  EXPECT_EQ(platform.GetStreamingFile_CurPlatform("b"), come + "/Assetbundles/9/Android_Assetbundles/b");
  EXPECT_EQ(platform.GetPersistentTmpFile_CurPlatformToVersion("b"), kept + "/__tmp_cache/Android_Assetbundles/12/b");
  EXPECT_EQ(platform.GetAssetbundleManifestUrl(), come + "/Assetbundles/9/Android_Assetbundles/Android_Assetbundles");
}

struct Loader : OnDevice {
  ABLoader& loader = *Node::Create("loader")->Add<ABLoader>();

  void Add(const std::string& name, std::vector<std::string> needs = {}) {
    ABPlatform::Instance().Initialize(kGame, "1", "");
    const BundleItem item{"text", AssetKind::Text, "of " + name};
    Put(ABPlatform::Instance().GetPersistentFile_CurPlatform(name), PackBundle(name, {&item, 1}));
    ABVersionEntry entry;
    entry.N = name;
    entry.D = std::move(needs);
    ABLoaderVersion::Instance().AddEntry(LoaderSpace::Persistent, entry);
  }
  // Returns how often each bundle is in use. "*" after the number: the bundle is loaded.
  static std::string Uses(std::initializer_list<const char*> names) {
    std::string uses;
    for (const char* name : names) {
      const ABLoadEntry* entry = ABLoaderVersion::Instance().TryGetValue(name);
      uses += std::to_string(entry->RefCount) + (entry->CacheAsset ? "* " : " ");
    }
    return uses;
  }
};

TEST_F(Loader, ABundlesDependenciesStayAsLongAsTheyAreUsed) {
  Add("machine", {"common", "sounds"});
  Add("lobby", {"common"});
  Add("common");
  Add("sounds", {"machine"});  // "machine" and "sounds" need each other
  for (const char* name : {"machine", "machine", "lobby"})
    (void)loader.LoadAsset(name, "text", false, [](const ABLoader::LoaderRequest& request) {
      const auto text = std::dynamic_pointer_cast<const TextAsset>(request.Asset);
      Tell(text ? text->text : "nothing");
    });
  engine.RunFor(0.5);
  EXPECT_THAT(TakeLog(), testing::UnorderedElementsAre("of machine", "of machine", "of lobby"));
  EXPECT_EQ(Uses({"machine", "sounds", "common", "lobby"}), "2* 2* 3* 1* ");
  loader.UnloadAsset("machine");
  loader.UnloadAsset("machine");
  loader.UnloadAsset("machine");  // unloaded more often than it was loaded; must have no effect
  EXPECT_EQ(Uses({"machine", "sounds", "common", "lobby"}), "0 0 1* 1* ");
  loader.UnloadAllLoadedAssetbundles();
  EXPECT_EQ(Uses({"machine", "sounds", "common", "lobby"}), "0 0 0 0 ");
}

TEST_F(Loader, RequestsForMissingBundlesAlsoEnd) {
  Add("here");
  std::filesystem::remove(ABPlatform::Instance().GetPersistentFile_CurPlatform("here"));
  for (const char* name : {"here", "unknown"})
    (void)loader.LoadAllAssets(
        name, false, [](const auto& request) { Tell(request.Path + " " + std::to_string(request.AllAssets.size())); });
  engine.RunFor(0.5);
  EXPECT_THAT(TakeLog(), testing::UnorderedElementsAre("here 0", "unknown 0"));
  EXPECT_THAT(failures, testing::Contains("Can not find assetbundle: -- unknown"));
}

TEST_F(Bundles, ListsOfVersionsAreSavedAndReadAndNotTrusted) {
  ABVersion version;
  version.Entries.emplace();
  const auto entry = std::make_shared<ABVersionEntry>();
  entry->N = "a";
  entry->S = 5;
  entry->D = Lines{"b"};
  version.Entries->Add("a", entry);
  const std::string path = Folders::Data() + "/ABVersion.Bin";
  version.Save(path);
  const std::string bytes = Files::Read(path);
  const auto load = [&](const std::string& content) {
    Put(path, content);
    std::string read = "running";
    const auto loading = ABVersion::Load(path);
    RunUntil([&] { return loading.Done(); });
    try {
      const auto request = loading.Result();
      if (!request->Version->Entries) return std::string("none");
      const auto a = request->Version->GetEntry("a");
      return std::to_string(request->Version->Entries->Count()) + (a ? " " + a->D->at(0) : "");
    } catch (const std::exception&) {
      return std::string("damaged");
    }
  };
  EXPECT_EQ(load(bytes), "1 b");
  EXPECT_EQ(load(std::string(1, '\0')), "none");
  EXPECT_EQ(load(""), "0");
  EXPECT_EQ(load("\1\xff\xff\xff\x7f"), "damaged");  // a list that claims to have two billion entries
  EXPECT_EQ(load(bytes.substr(0, bytes.size() - 1)), "damaged");
}

TEST_F(Bundles, EncryptedFiles) {
  const std::string path = Folders::Data() + "/secret";
  Put(path, "hello");
  ABAes::AESFileEncrypt(path, "pw");
  const std::string encrypted = "AESEncrypt\x68\x3b\x63\x5e\xaf\xc7\x5c\x96\x7e\xf2\xb9\x48\x40\x8a\x62\x3a";
  EXPECT_EQ(Files::Read(path), encrypted);
  ABAes::AESFileEncrypt(path, "pw");
  ABAes::AESFileDecrypt(path, "another");
  EXPECT_EQ(Files::Read(path), encrypted);
  EXPECT_EQ(failures.size(), 1u);
  EXPECT_EQ(ABAes::AESFileByteDecrypt(path, "pw"), "hello");
  ABAes::AESFileDecrypt(path, "pw");
  EXPECT_EQ(Files::Read(path), "hello");
  EXPECT_FALSE(ABAes::AESFileByteDecrypt(path, "pw"));
  for (const char* text : {"a", "ab", "abc", "a text of more than one block"})
    EXPECT_EQ(ABAes::AESDecryptText(ABAes::AESEncryptText(text, "pw"), "pw"), text);
  for (const char* damaged : {"", "abc", "====", "AAAA"})
    EXPECT_THROW(ABAes::AESDecryptText(damaged, "pw"), std::runtime_error) << damaged;
}

TEST_F(Bundles, FilesAreDigestedAndVerified) {
  EXPECT_EQ(BaseFileUtil::StringCRC32("abc"), "c2412435");
  const std::string path = Folders::Data() + "/abc";
  using Result = EFileVerifyResult;
  EXPECT_EQ(BaseFileUtil::FileVerify(path, "", false), Result::DataFileNotExisted);
  Put(path, "abc");
  EXPECT_EQ(BaseFileUtil::FileMd5(path), "900150983cd24fb0d6963f7d28e17f72");
  EXPECT_EQ(BaseFileUtil::FileVerify(path, "wrong", false), Result::Succeed);
  EXPECT_EQ(BaseFileUtil::FileVerify(path, "c2412435", true), Result::Succeed);
  for (const char* crc : {"C2412435", "352441c2"})
    EXPECT_EQ(BaseFileUtil::FileVerify(path, crc, true), Result::FileCrcError);
}

TEST_F(Bundles, FilesAreCopiedThroughTheWeb) {
  const std::string from = Folders::Data() + "/from", to = Folders::Data() + "/to/file";
  Put(from, "content");
  Put(to, "old");
  const auto tell = [](const WebRequest* request) {
    Tell(!request ? "busy" : request->Failed() ? "failed" : "copied");
  };
  BaseFileUtil& files = BaseFileUtil::Instance();
  files.CopyAsynNewFile(from + "x", to, tell);
  files.CopyAsyn(from, to + "2", {}, tell);
  files.CopyAsyn(from, to + "3", {}, tell);
  EXPECT_EQ(TakeLog(), Lines{"busy"});
  RunUntil([] { return Web::Running() == 0; });
  EXPECT_EQ(TakeLog(), (Lines{"failed", "copied"}));
  EXPECT_EQ(Files::Read(to), "old");
  EXPECT_EQ(Files::Read(to + "2"), "content");
  files.CopyAsyn(from, to + "3", {}, tell);
  files.Dispose(from);
  RunUntil([] { return Web::Running() == 0; });
  EXPECT_TRUE(TakeLog().empty());
  BaseFileUtil::CopyNewFile(from, to, {}, tell);
  EXPECT_EQ(Files::Read(to), "content");
}

}  // namespace
