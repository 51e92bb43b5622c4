#include "base/files/zip_helper.h"

#include <gmock/gmock.h>

#include "base/files/data_module.h"
#include "base/files/zip_archive.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "temp_folder.h"

namespace {

using namespace ZipHelper;
using testing::ElementsAre;

struct Zips : testing::Test {
  TempFolder at;
  Engine engine;
  Zips() { SetLogLevel(LogLevel::Off); }

  std::string Pack(std::initializer_list<std::pair<std::string, std::string>> files) {
    ZipWriter archive(at / "a.zip", 6);
    for (const auto& [name, bytes] : files) archive.AddBytes(name, bytes);
    archive.Close();
    return at / "a.zip";
  }
  std::string NamesIn(const std::string& archive) {
    std::string names;
    const ZipReader reader(archive);
    for (const ZipEntry& entry : reader.Entries()) names += (names.empty() ? "" : ",") + entry.name;
    return names;
  }
  std::string Result;
  UnZipFunc Tell() {
    return [this](int ret, std::int64_t size) { Result = std::to_string(ret) + " " + std::to_string(size); };
  }
};

TEST_F(Zips, PackFoldersWithoutMetaFilesAndTheArchiveItself) {
  for (const char* name : {"in/b", "in/a/c", "in/a/c.meta", "in/.svn/x", "in/old.zip"}) at.Put(name, name);
  ZipFileDirectory(at / "in", at / "in/old.zip", Encrypt::No, "", Meta::Skip);
  EXPECT_EQ(NamesIn(at / "in/old.zip"), "b,a/c");
  EXPECT_TRUE(UnZip(at / "in/old.zip", at / "out"));
  EXPECT_EQ(at.Get("out/a/c"), "in/a/c");

  ZipList({at / "in/b", at / "in/none", at / "in/a/c"}, at / "list.zip", at / "in/", Encrypt::Yes, "", Meta::Include,
          9);
  EXPECT_TRUE(UnZip(at / "list.zip", at / "list"));
  EXPECT_EQ(at.Names("list"), "a/c,b");
  EXPECT_EQ(DataModule::ReadFileAndDecryp(at / "list/a/c"), "in/a/c");

  CreateZipFile(at / "in/a/", at / "plain.zip");
  EXPECT_EQ(NamesIn(at / "plain.zip"), "c,c.meta");
}

TEST_F(Zips, PackNothingIntoAnArchiveToo) {
  std::filesystem::create_directory(at / "empty");
  ZipFileDirectory(at / "empty", at / "a.zip", "", Meta::Skip);
  EXPECT_EQ(NamesIn(at / "a.zip"), "");
}

TEST_F(Zips, KeepSecretsBehindAPassword) {
  at.Put("a", "secret");
  ZipFile(at / "a", at / "a.zip", "pw");
  UnZip(at / "a.zip", at / "out", -1, Existing::Replace, "", Tell());
  EXPECT_EQ(Result, "0 0");
  UnZip(at / "a.zip", at / "out", -1, Existing::Replace, "pw", Tell());
  EXPECT_EQ(Result + at.Get("out/a"), "1 6secret");
}

TEST_F(Zips, StopAtTheSizeLimitAndRemoveTheirFiles) {
  const std::string archive = Pack({{"a", "1234"}, {"sub/b", "1234"}, {"c", "1234"}});
  const struct {
    std::int64_t limit;
    const char* result;
    const char* files;
  } cases[] = {{-1, "1 12", "a,c,sub/b"}, {12, "1 12", "a,c,sub/b"}, {11, "-1 12", ""}, {3, "-1 4", ""}};
  for (const auto& c : cases) {
    UnZip(archive, at / "out", c.limit, Existing::Replace, "", Tell());
    EXPECT_EQ(Result, c.result);
    EXPECT_EQ(at.Names("out"), c.files);
    std::filesystem::remove_all(at / "out");
  }
  std::filesystem::create_directories(at / "some");
  ZipReader reader(archive, "", 7);
  EXPECT_EQ(reader.Extract(reader.Entries()[0], at / "some/first"), 4);
  EXPECT_THROW(reader.Extract(reader.Entries()[1], at / "some/second"), IoError);
  EXPECT_EQ(at.Names("some"), "first");

  at.Put("out/a", "mine");
  UnZip(archive, at / "out", 11, Existing::Keep, "", Tell());
  EXPECT_EQ(at.Names("out"), "a");
  EXPECT_EQ(at.Get("out/a"), "mine");
}

TEST_F(Zips, DoNotBelieveClaimedSizes) {
  const std::string archive = Pack({{"a", std::string(1 << 20, 'x')}});
  std::string bytes = Files::Read(archive);
  const std::string_view real("\0\0\x10\0", 4), claimed("\1\0\0\0", 4);
  bytes.replace(bytes.find("PK\1\2") + 24, 4, claimed);
  bytes.replace(bytes.find("PK\3\4") + 22, 4, claimed);
  ASSERT_EQ(bytes.find(real), std::string::npos);
  Files::Write(archive, bytes);
  UnZip(archive, at / "out", 1000, Existing::Replace, "", Tell());
  EXPECT_FALSE(Result.starts_with("1 ")) << Result;
  std::uintmax_t left = 0;
  if (FileUtil::FileIsExit(at / "out/a")) left = std::filesystem::file_size(at / "out/a");
  EXPECT_LE(left, 1000u);
}

TEST_F(Zips, RefuseNamesThatLeaveTheFolder) {
  for (const char* name : {"../evil", "sub/../../evil", "/evil", "..\\evil", "C:/evil", ".."}) {
    const std::string archive = Pack({{"good/a", "a"}, {name, "evil"}});
    EXPECT_FALSE(UnZip(archive, at / "out/x")) << name;
    UnZip(archive, at / "out/x", -1, Existing::Replace, "", Tell());
    EXPECT_EQ(Result, "0 0") << name;
    EXPECT_THROW(FileUtil::UnZipFile(archive, at / "out/x/"), IoError) << name;
    EXPECT_EQ(at.Names("out"), "") << name;
  }
  EXPECT_TRUE(UnZip(Pack({{"a..b/..c", ""}}), at / "out"));
}

struct Unpacking : Zips {
  std::vector<std::string> told;
  Task<> Run(std::string archive, std::string folder) {
    return UnZipAsync(
        archive, folder,
        [this](int finished, int total) { told.push_back(std::to_string(finished) + "/" + std::to_string(total)); },
        [this] { told.push_back("error"); });
  }
  void Frames(Task<>& task) {
    for (int i = 0; i < 300 && !task.Done(); ++i) engine.RunFrame(0.01);
    EXPECT_TRUE(task.Done());
  }
};

TEST_F(Unpacking, IsSpreadOverFrames) {
  ZipWriter archive(at / "pack.zip", 0);
  for (int i = 0; i < 250; ++i) archive.AddBytes("f/" + std::to_string(i), "x");
  archive.Close();
  Task<> task = Run(at / "pack.zip", "");
  EXPECT_THAT(told, ElementsAre());
  engine.RunFrame(0.01);
  EXPECT_THAT(told, ElementsAre("4/250"));
  Frames(task);
  ASSERT_EQ(told.size(), 63u);
  EXPECT_EQ(told[61] + " " + told[62], "248/250 250/250");
  EXPECT_EQ(at.Get("pack/f/249"), "x");
}

TEST_F(Unpacking, TellsTheEndOfAnArchiveWithoutFiles) {
  Task<> task = Run(Pack({{"only/", ""}}), at / "out");
  Frames(task);
  EXPECT_THAT(told, ElementsAre("0/0"));
  EXPECT_TRUE(FileUtil::DirectoryIsExit(at / "out/only"));
}

TEST_F(Unpacking, TellsFailuresOnceAndFails) {
  at.Put("broken.zip", "no archive");
  at.Put("file", "");
  const std::string good = Pack({{"a", "a"}});
  for (const auto& [archive, folder] : {std::pair<std::string, std::string>{"", "x"},
                                        {at / "none.zip", at / "x"},
                                        {at / "broken.zip", at / "x"},
                                        {good, at / "file/x"}}) {
    Task<> task = Run(archive, folder);
    EXPECT_TRUE(task.Done());
    EXPECT_THAT(std::exchange(told, {}), ElementsAre("error")) << archive;
    EXPECT_ANY_THROW(task.await_resume());
  }
}

TEST_F(Zips, PackBesideTheMainThread) {
  at.Put("in/a", "a");
  at.Put("in/sub/b", "b");
  std::vector<std::string> told;
  const auto tell = [&](const std::string& path, bool success) {
    told.push_back(Files::NameOf(path) + (success ? "+" : "-"));
  };
  const auto wait = [&](std::size_t count) {
    for (int i = 0; i < 1000 && told.size() < count; ++i) {
      Engine::RunPosted(0.01);
      engine.RunFrame(0.01);
    }
  };
  CompressFolderCoroutine(at / "in", at / "folder.zip", tell);
  wait(1);
  CompressFolderCoroutine(at / "none", at / "none.zip", tell);
  wait(2);
  CompressFileAsync(at / "in/sub/b", at / "file.zip", tell);
  wait(3);
  CompressFilesToZipSequentially({at / "in/none", at / "in/a"}, tell);
  EXPECT_THAT(told, ElementsAre("folder.zip+", "none.zip-", "file.zip+", "none-", "a+"));
  EXPECT_EQ(NamesIn(at / "folder.zip"), "a,sub/b");
  EXPECT_EQ(NamesIn(at / "file.zip") + NamesIn(at / "in/a.zip"), "ba");
  EXPECT_EQ(at.Names("in"), "a,a.zip,sub/b");
}

}  // namespace
