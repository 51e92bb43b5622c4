#include "../startup/killed.h"
#include "device.h"

namespace {

TEST_F(Downloads, AreWholeWheneverTheProgramIsKilled) {
  const FileItem old = site.Add("10001", "machine/a", "old");
  for (const char* name : {"machine/a", "machine/b"}) site.Add("10001", name, std::string("new ") + name);
  const auto prepare = [&] {
    std::filesystem::remove_all(Folders::Persistent());
    Put(persistent + old.Name, "old");
    Put(persistent + "files.txt", ListText({{old.Name, old}}));
  };
  const auto start = [&] {
    Check();
    if (assets.ModuleCheckXz(kGame, "10001")) Module("10001");
  };
  const auto look = [&] {
    ExpectWhole();
    return Files::Read(persistent + "files.txt");
  };
  const auto killed = [&] {
    // The file is replaced before the list. So the file may already be new while the list is still old.
    EXPECT_THAT(Files::Read(persistent + "machine/a"), testing::AnyOf("old", "new machine/a"));
    const FileItems listed = ParseXZFilesToData(Files::Read(persistent + "files.txt"));
    EXPECT_TRUE(listed.Contains("machine/a"));
    if (listed.Contains("machine/b")) {
      EXPECT_EQ(Files::Read(persistent + "machine/b"), "new machine/b");
    }
  };
  for (const char* how : {"files", "archive"}) {
    SCOPED_TRACE(how);
    if (how == std::string("archive")) site.Pack("10001");
    const int kills = KillEverywhere(prepare, start, look, killed);
    if (kills == 0) GTEST_SKIP() << "this system lets no process be traced";
    EXPECT_GT(kills, 10);
    EXPECT_EQ(look(), site.List());
  }
}

}  // namespace
