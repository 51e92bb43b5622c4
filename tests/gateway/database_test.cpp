#include "gateway/database.h"

#include <gtest/gtest.h>

#include <sys/resource.h>
#include <unistd.h>

#include <fcntl.h>
#include <csignal>
#include <filesystem>
#include <functional>

#include "../base/files/temp_folder.h"
#include "../sanitized.h"
#include "engine/folders.h"

using Value = Database::Value;

TEST(DatabaseTest, KeepsAllOfAStepOrNothing) {
  TempFolder folder;
  Database base(folder / "players.db");
  base.Run("CREATE TABLE coins (amount)");
  base.RunInTransaction([&] { base.Run("INSERT INTO coins VALUES (5)"); });
  EXPECT_THROW(base.RunInTransaction([&] {
    base.Run("UPDATE coins SET amount = 2");
    throw std::runtime_error("the disk is full");
  }),
               std::runtime_error);
  EXPECT_EQ(Database(folder / "players.db").Run("SELECT amount FROM coins")[0][0], Value(std::int64_t(5)));
}

TEST(DatabaseTest, SetsADamagedFileAsideAndCreatesANewOne) {
  const std::string damages[] = {std::string(5000, '\0'), std::string(5000, 'x'), "SQLite format 3"};
  TempFolder folder;
  const std::string file = folder / "players.db";
  for (const std::string& damaged : damages) {
    ReplaceFile(file, damaged);
    Database(file).Run("CREATE TABLE coins (amount)");
    EXPECT_TRUE(Database(file).Run("SELECT amount FROM coins").empty());
  }
  // All damaged files are kept, as data may still be recovered from them.
  for (const std::string name : {"", "2", "3"})
    EXPECT_EQ(ReadFile(file + ".damaged" + name), damages[name.empty() ? 0 : name[0] - '1']);
}

// Limits a resource of the process, such as its largest file size (`RLIMIT_FSIZE`), while the object exists.
class Limited {
 public:
  Limited(int what, rlim_t most) : what_(what) {
    std::signal(SIGXFSZ, SIG_IGN);
    getrlimit(what_, &before_);
    const rlimit now{most, before_.rlim_max};
    setrlimit(what_, &now);
  }
  ~Limited() { setrlimit(what_, &before_); }

 private:
  int what_;
  rlimit before_{};
};

struct FileOfAPlayer : testing::Test {
  TempFolder folder;
  const std::string file = folder / "players.db";
  FileOfAPlayer() {
    Database base(file);
    base.Run("CREATE TABLE coins (amount)");
    base.Run("INSERT INTO coins VALUES (5)");
  }
  // Returns whether the database can be opened under this limit. Checks that no data is lost in any case.
  bool OpensAndKeepsAll(const std::function<std::unique_ptr<Limited>()>& limit) {
    bool isOpen = false;
    try {
      const auto limited = limit();
      Database base(file);
      isOpen = true;
    } catch (const std::runtime_error& failure) {
      EXPECT_NE(std::string(failure.what()).find(file), std::string::npos) << failure.what();
    }
    EXPECT_FALSE(std::filesystem::exists(file + ".damaged"));
    EXPECT_EQ(Database(file).Run("SELECT amount FROM coins").at(0)[0], Value(std::int64_t(5)));
    return isOpen;
  }
};

TEST_F(FileOfAPlayer, IsKeptWhenTheDiskIsFull) {
  EXPECT_FALSE(OpensAndKeepsAll([] { return std::make_unique<Limited>(RLIMIT_FSIZE, 16 << 10); }));
}

TEST_F(FileOfAPlayer, IsKeptWithoutFreeFileHandles) {
  if (kNeedsHandles) GTEST_SKIP() << "the sanitizers need some";
  const int next = ::open("/dev/null", O_RDONLY);
  ::close(next);
  int free = 0;
  while (free < 20 && !OpensAndKeepsAll([&] { return std::make_unique<Limited>(RLIMIT_NOFILE, rlim_t(next + free)); }))
    ++free;
  EXPECT_GT(free, 1);
  EXPECT_LT(free, 20);
}

TEST_F(FileOfAPlayer, IsKeptWhileAnotherProgramLocksIt) {
  {
    Database other(file);
    other.Run("PRAGMA locking_mode = EXCLUSIVE");
    other.Run("BEGIN EXCLUSIVE");
    other.Run("UPDATE coins SET amount = 6");
    EXPECT_THROW(Database{file}, std::runtime_error);
    EXPECT_FALSE(std::filesystem::exists(file + ".damaged"));
  }
  EXPECT_EQ(Database(file).Run("SELECT amount FROM coins").at(0)[0], Value(std::int64_t(5)));
}
