#include "gateway/database.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "../base/files/temp_folder.h"
#include "engine/folders.h"

using Value = Database::Value;

TEST(DatabaseTest, KeepsAllOfAStepOrNothing) {
  TempFolder folder;
  Database base(folder / "players.db");
  base.Run("CREATE TABLE coins (amount)");
  base.AsOne([&] { base.Run("INSERT INTO coins VALUES (5)"); });
  EXPECT_THROW(base.AsOne([&] {
    base.Run("UPDATE coins SET amount = 2");
    throw std::runtime_error("the disk is full");
  }),
               std::runtime_error);
  EXPECT_EQ(Database(folder / "players.db").Run("SELECT amount FROM coins")[0][0], Value(std::int64_t(5)));
}

TEST(DatabaseTest, SetsADamagedFileAsideAndBeginsAnew) {
  for (const std::string& damaged : {std::string(5000, '\0'), std::string(5000, 'x'), std::string("SQLite format 3")}) {
    TempFolder folder;
    const std::string file = folder / "players.db";
    ReplaceFile(file, damaged);
    Database(file).Run("CREATE TABLE coins (amount)");
    EXPECT_EQ(ReadFile(file + ".damaged"), damaged);
    EXPECT_TRUE(Database(file).Run("SELECT amount FROM coins").empty());
  }
}
