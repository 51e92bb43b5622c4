#include "base/files/file_util.h"

#include <gmock/gmock.h>

#include "base/files/zip_archive.h"
#include "base/main_thread.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "temp_folder.h"

namespace {

using namespace FileUtil;
using testing::ElementsAre;

struct FileTools : testing::Test {
  TempFolder at;
  std::vector<std::string> errors;
  FileTools() {
    SetLogLevel(LogLevel::Off);
    SetLogHook([this](LogLevel, const std::string& text, const std::string&) { errors.push_back(text); });
  }
  ~FileTools() override { SetLogHook({}); }
};

TEST_F(FileTools, DecodeTextsWithAndWithoutMark) {
  const struct {
    std::string_view bytes, text;
  } cases[] = {{"\xEF\xBB\xBF"
                "a",
                "a"},
               {"\xEF\xBB\xBF", "\uFEFF"},
               {"ab", "ab"},
               {"a\xFF", "a\uFFFD"}};
  for (const auto& c : cases) EXPECT_EQ(GetUTF8String(c.bytes), c.text);

  at.Put("a.txt", "abcdef");
  EXPECT_EQ(ReadFile(at / "a.txt", Bom::Present), "def");
  at.Put("a.txt", "ab");
  EXPECT_THROW(ReadFile(at / "a.txt", Bom::Present), std::out_of_range);
  EXPECT_THROW(FileStreamReadFile(at / "none"), FileNotFound);
  EXPECT_THROW(FileStreamReadFile(at.path), IoError);
  try {
    ReadFile(at / "none");
    ADD_FAILURE();
  } catch (const std::runtime_error& failure) {
    EXPECT_TRUE(std::string_view(failure.what()).starts_with("ReadFile Exception : readfile faild :"));
  }
}

TEST_F(FileTools, ReplaceTheOldContent) {
  WriteToFile(at / "new/folder/a", "long text");
  WriteToFile(at / "new/folder/a", "new");
  EXPECT_TRUE(WriteToFileAppend(at / "new/folder/a", "er"));
  EXPECT_TRUE(WriteToFileAppend(at / "other/a", "x"));
  EXPECT_EQ(at.Get("new/folder/a") + at.Get("other/a"), "newerx");
  EXPECT_THAT(errors, ElementsAre());

  // fails, because "other" is a file and can't contain a folder.
  EXPECT_THROW(WriteToFile(at / "other/a/b", "x"), std::runtime_error);
  EXPECT_FALSE(WriteToFileAppend(at / "other/a/b", "x"));
  EXPECT_THAT(errors, ElementsAre(testing::HasSubstr("[SDK]:[FileUtil] -> write file faild = ")));
}

TEST_F(FileTools, MoveAndCopy) {
  at.Put("a", "a");
  at.Put("b", "b");
  EXPECT_FALSE(CopyTo(at / "a", at / "b", Existing::Keep));
  EXPECT_EQ(at.Get("b"), "b");
  EXPECT_TRUE(CopyTo(at / "a", at / "b", Existing::Replace));
  EXPECT_TRUE(CopyTo(at / "a", at / "sub/c", Existing::Keep));
  EXPECT_TRUE(MoveTo(at / "a", at / "sub/c"));
  EXPECT_FALSE(MoveTo(at / "a", at / "d"));
  EXPECT_EQ(at.Names(), "b,sub/c");
  EXPECT_THAT(errors, ElementsAre());

  // Copying a file onto itself fails, but must not delete it.
  EXPECT_FALSE(CopyTo(at / "b", at / "b", Existing::Replace));
  EXPECT_EQ(at.Get("b"), "a");
}

TEST_F(FileTools, CopyByPostfix) {
  for (const char* name : {"in/a.png", "in/b.jpg", "in/c.txt", "in/sub/d.png"}) at.Put(name, name);
  EXPECT_TRUE(CopyToByDirectory(at / "in", at / "some", Existing::Replace, ".png|.jpg", '|'));
  EXPECT_TRUE(CopyToByDirectory(at / "in", at / "all", Existing::Replace, "", '|'));
  EXPECT_EQ(at.Names("some"), "a.png,b.jpg");
  EXPECT_EQ(at.Names("all"), "a.png,b.jpg,c.txt");
  EXPECT_FALSE(CopyToByDirectory(at / "none", at / "x", Existing::Replace, "", '|'));
}

TEST_F(FileTools, ListOnlyTheWantedFiles) {
  for (const char* name : {"b", "a.png", "a.meta", ".DS_Store", "skip/c", "sub/d", "x.png/e"}) at.Put(name, "");
  Texts files;
  Recursive(at.path, files, {".png"}, {"skip"});
  EXPECT_THAT(files, ElementsAre(at / "b", at / "sub/d"));
  EXPECT_EQ(GetFiles(at.path).size(), 5u);
  EXPECT_THROW(GetFiles(at / "none"), FileNotFound);
}

TEST_F(FileTools, DeleteEmptyFoldersFromTheInside) {
  for (const char* name : {"root/a/b/c.meta", "root/a/d.meta", "root/kept/e/f", "root/g.meta"}) at.Put(name, "");
  KillEmptyDires(at / "root");
  EXPECT_EQ(at.Names(), "root/g.meta,root/kept/e/f");
  DeleteFile(at / "root/kept/e/f");
  KillEmptyDires(at / "root");
  EXPECT_FALSE(DirectoryIsExit(at / "root"));
}

TEST_F(FileTools, DeleteFoldersOnlyWithTheirContentsWhenAsked) {
  at.Put("full/a", "");
  DeleteDire(at / "full", Contents::Keep);
  EXPECT_THAT(errors, ElementsAre("[ERROR] Debuger --- Delete Directory  error: " + (at / "full")));
  DeleteDire(at / "full", Contents::Delete);
  EXPECT_FALSE(DirectoryIsExit(at / "full"));
  EXPECT_TRUE(CreateDirectory(at / "new/folder"));
  EXPECT_FALSE(CreateDirectory(at / "new/folder"));
}

TEST_F(FileTools, UnpackOnlyFilesInFolders) {
  ZipWriter archive(at / "a.zip", 6);
  for (const char* name : {"a.txt", "sub/b.txt", "other/c.txt"}) archive.AddBytes(name, name);
  archive.Close();
  UnZipFile(at / "a.zip", at / "out/");
  EXPECT_EQ(at.Names("out"), "other/c.txt,sub/b.txt");
  UnZipFile(at / "a.zip", at / "some/", "the");
  EXPECT_EQ(at.Names("some"), "other/c.txt");
}

struct Background : FileTools {
  Engine engine;
  void FramesUntil(const std::function<bool()>& holds) {
    for (int i = 0; i < 1000 && !holds(); ++i) {
      Engine::RunPosted(0.01);
      engine.RunFrame(0.01);
      Common::OnUpdate();
    }
    EXPECT_TRUE(holds());
  }
};

TEST_F(Background, ReadsAndWritesReachTheMainThread) {
  std::string story;
  const auto main = std::this_thread::get_id();
  const auto tell = [&](std::string text) {
    EXPECT_TRUE(std::this_thread::get_id() == main);
    story += text + ";";
  };
  Task<> write = Write(at / "a", "\xEF\xBB\xBFtext");
  FramesUntil([&] { return write.Done(); });
  Read(at / "a", tell).Detach();
  FramesUntil([&] { return !story.empty(); });
  TaskRunReadStr(at / "a", Bom::Present, tell).Detach();
  FramesUntil([&] { return story.ends_with("text;text;"); });
  TaskRunWrite(at / "sub/b", "new", tell).Detach();
  FramesUntil([&] { return story.ends_with("sub/b;"); });
  EXPECT_EQ(at.Get("sub/b"), "new");

  std::atomic<bool> elsewhere = false;
  TaskRunRead(at / "a", [&](const std::string&) { elsewhere = std::this_thread::get_id() != main; }).Detach();
  FramesUntil([&] { return elsewhere.load(); });
}

TEST_F(Background, FailuresReachTheAwaitingTask) {
  std::string caught;
  const auto read = [](std::string path, std::string& caught) -> Task<> {
    try {
      co_await Read(path);
    } catch (const FileNotFound&) {
      caught = "not found";
    }
  };
  Task<> reading = read(at / "none", caught);
  FramesUntil([&] { return reading.Done(); });
  EXPECT_EQ(caught, "not found");
}

}  // namespace
