#include <gtest/gtest.h>

#include <filesystem>

#include "common.h"
#include "engine/application.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/preferences.h"

namespace {

// Makes the program read its saved preferences again, as after a restart. They are read when the data folder changes.
void StartAgain() {
  const std::string data = Folders::Data();
  Folders::SetData(data + "/elsewhere");
  EXPECT_FALSE(Preferences::Has("coins"));
  Folders::SetData(data);
}

TEST(Preferences, ValuesComeBackAndADamagedLineCostsOnlyItself) {
  const std::string text = "tab\t\"quote\" \\ line\nbreak 中 🎰";
  Preferences::SetInt("coins", std::numeric_limits<std::int32_t>::min());
  Preferences::SetText("a \"name\"", text);
  Preferences::SetText("empty", "");
  Preferences::SetInt("gone", 1);
  Preferences::Delete("gone");
  ASSERT_TRUE(Preferences::Save());
  Preferences::SetInt("unsaved", 1);

  const std::string file = Folders::Data() + "/preferences";
  std::string bytes = ReadFile(file).value();
  ASSERT_TRUE(ReplaceFile(file, "[\"big\",99999999999]\n[\"cut\",\"off\n\xff\xfe\n{}\n" + bytes + "[\"half"));
  int reported = 0;
  SetLogHook([&](LogLevel level, const std::string&, const std::string&) { reported += level == LogLevel::Error; });
  StartAgain();
  EXPECT_EQ(Preferences::GetInt("coins"), std::numeric_limits<std::int32_t>::min());
  EXPECT_EQ(Preferences::GetText("a \"name\""), text);
  EXPECT_TRUE(Preferences::Has("empty"));
  EXPECT_EQ(Preferences::GetText("coins", "a number"), "a number");
  for (const char* key : {"gone", "unsaved", "big", "cut"}) EXPECT_FALSE(Preferences::Has(key)) << key;
  EXPECT_EQ(reported, 5);
  SetLogHook(nullptr);
}

TEST(Preferences, AnUnwritableFolderIsReportedAndKeepsTheOldFile) {
  Preferences::SetInt("coins", 5);
  ASSERT_TRUE(Preferences::Save());
  std::filesystem::create_directory(Folders::Data() + "/preferences.new");
  Preferences::SetInt("coins", 6);
  EXPECT_FALSE(Preferences::Save());
  StartAgain();
  EXPECT_EQ(Preferences::GetInt("coins"), 5);
}

TEST(Application, ReportsEachChangeOnceAndSavesWhenItQuits) {
  Engine engine;
  std::string story;
  auto* gone = Node::Create("gone");
  auto* stays = Node::Create("stays");
  Application::OnPause(*stays, [&](bool paused) {
    story += paused ? "p" : "r";
    gone->Destroy();  // its callback must not be called any more
  });
  Application::OnPause(*gone, [&](bool) { story += "dead"; });
  Application::OnQuit(*stays, [] { throw std::runtime_error("a listener that fails"); });
  Application::OnQuit(*stays, [&] {
    story += "q";
    Preferences::SetInt("coins", 7);
  });
  for (bool paused : {true, true, false}) Application::SetPaused(paused);
  Application::Quit();
  Application::Quit();
  EXPECT_EQ(story, "prq");
  StartAgain();
  EXPECT_EQ(Preferences::GetInt("coins"), 7);
}

}  // namespace
