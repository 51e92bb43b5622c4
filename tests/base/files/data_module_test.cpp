#include "base/files/data_module.h"

#include <gmock/gmock.h>

#include "base/files/zip_archive.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/web_server.h"
#include "temp_folder.h"

namespace {

using namespace DataModule;
using testing::ElementsAre;

struct DataFiles : testing::Test {
  TempFolder at;
  DataFiles() { SetLogLevel(LogLevel::Off); }
};

TEST_F(DataFiles, HaveAMarkerAndWholeBlocks) {
  const struct {
    std::size_t plain, encrypted;
  } cases[] = {{0, 16}, {5, 16}, {8, 24}, {13, 24}};
  for (const auto& c : cases) {
    const std::string plain(c.plain, 'x');
    const std::string encrypted = EncryptBytesBackBytes(plain);
    EXPECT_EQ(encrypted.size(), c.encrypted);
    EXPECT_TRUE(encrypted.starts_with(" vexgame"));
    EXPECT_EQ(EncryptBytesBackBytes(encrypted), encrypted);
    EXPECT_EQ(ReadFileAndDecrypByByteBackByte(encrypted), plain);
    EXPECT_EQ(ReadFileAndDecrypByByteBackByte(plain), plain);
  }
}

// Checks the encryption with a published example of DES. The XOR cancels out what DataModule does before it encrypts.
TEST_F(DataFiles, AreSingleDes) {
  SetKeys("\x13\x34\x57\x79\x9B\xBC\xDF\xF1");
  std::string block = "\x01\x23\x45\x67\x89\xAB\xCD\xEF";
  for (std::size_t i = 0; i < 8; ++i) block[i] ^= "\x13\x34\x57\x79\x9B\xBC\xDF\xF1"[i];
  EXPECT_EQ(EncryptBytesBackBytes(block).substr(8, 8), "\x85\xE8\x13\x54\x0F\x0A\xB4\x05");
}

TEST_F(DataFiles, ReportDamage) {
  const std::string encrypted = EncryptBytesBackBytes("some text");
  EXPECT_THROW(ReadFileAndDecrypByByteBackByte(encrypted.substr(0, 20)), CipherError);
  EXPECT_THROW(ReadFileAndDecrypByByteBackByte(" vexgame"), CipherError);
  SetKeys("otherkey");
  EXPECT_THROW(ReadFileAndDecrypByByteBackByte(encrypted), CipherError);
}

TEST_F(DataFiles, AreReadLikePlainOnes) {
  at.Put("plain", "\xEF\xBB\xBFtext");
  WriteFileAndEncrypt(at / "secret", Files::Read(at / "plain"));
  for (const char* name : {"plain", "secret"}) {
    EXPECT_EQ(ReadFileAndDecryp(at / name), "text");
    EXPECT_EQ(ReadFileAndDecrypBackByte(at / name), "text");
    EXPECT_EQ(GetMD5FromFileAndDecrypt(at / name), GetMD5FromFile(at / "plain"));
  }
  EXPECT_NE(GetMD5FromFile(at / "secret"), GetMD5FromFile(at / "plain"));
  WriteFileAndEncrypt(at / "plain");
  EXPECT_EQ(at.Get("plain"), at.Get("secret"));
  EXPECT_THROW(ReadFileAndDecryp(at / "none"), IoError);
  EXPECT_THROW(GetMD5FromFile(at / "none"), std::runtime_error);
}

TEST_F(DataFiles, AreStoredInFolders) {
  Folders::SetData(at / "data");
  EXPECT_EQ(JudgeAndCreatePersisDircetory(""), Folders::Persistent());
  const std::string folder = JudgeAndCreatePersisDircetory("/cache");
  EXPECT_TRUE(FileUtil::DirectoryIsExit(folder));
  Files::Write(folder + "/a", "");
  DeleteAllFiles(folder);
  DeleteAllFiles(folder);
  EXPECT_FALSE(FileUtil::DirectoryIsExit(folder));
}

struct Downloads : DataFiles {
  Engine engine;
  WebServer server{[this](const WebCall& call) { return ServeFile(at / "served", call); }};
};

TEST_F(Downloads, LeaveAFileOnlyIfTheySucceed) {
  at.Put("served/a", "text");
  EXPECT_TRUE(DownLoadFile(server.Address() + "/a", at / "new/a"));
  EXPECT_FALSE(DownLoadFile(server.Address() + "/none", at / "new/b"));
  EXPECT_TRUE(DownLoadFileAndEncrypt(server.Address() + "/a", at / "new/c"));
  EXPECT_FALSE(DownLoadFileAndEncrypt(server.Address() + "/none", at / "new/d"));
  EXPECT_EQ(at.Names("new"), "a,c");
  EXPECT_EQ(at.Get("new/a") + ReadFileAndDecryp(at / "new/c"), "texttext");
}

TEST_F(Downloads, ReportOnceAndUnpack) {
  at.Put("served/a", "text");
  ZipWriter archive(at / "served/b.zip", 6);
  archive.AddBytes("sub/b", "bbb");
  archive.Close();
  std::vector<std::string> told;
  const auto tell = [&](bool ret, const std::string& file, int code, std::int64_t size) {
    told.push_back(std::to_string(ret) + " " + Files::NameOf(file) + " " + std::to_string(code) + " " +
                   std::to_string(size));
  };
  const auto settle = [&] {
    Web::Settle();
    engine.RunFrame(0.01);
    return std::exchange(told, {});
  };
  DownLoadFileAsync(server.Address() + "/a", at / "a", tell);
  EXPECT_THAT(settle(), ElementsAre("1 a 1 0"));
  DownLoadFileAsync(server.Address() + "/none", at / "none", tell);
  EXPECT_THAT(settle(), ElementsAre("0 none -2 0"));
  DownLoadFileAsyncAndUnGZip(server.Address() + "/b.zip", at / "b.zip", -1, at / "out", tell);
  EXPECT_THAT(settle(), ElementsAre("1 out 1 3"));
  DownLoadFileAsyncAndUnGZip(server.Address() + "/b.zip", at / "b.zip", 2, at / "out2", tell);
  EXPECT_THAT(settle(), ElementsAre("0 out2 -1 0"));
  EXPECT_EQ(at.Names(), "a,out/sub/b,served/a,served/b.zip");
}

}  // namespace
