#include "../engine/world.h"

#include <filesystem>
#include <thread>

#include "engine/folders.h"
#include "engine/preferences.h"
#include "startup/base_config_manager.h"
#include "startup/sdk/domain_manager.h"
#include "startup/sdk/event_manager.h"
#include "startup/sdk/prefs.h"
#include "startup/sdk/text_files.h"
#include "startup/sdk/thread_manager.h"

namespace {

struct SdkTools : World {};

// Settings are read only once in a process. So each text has its own test.
struct Settings : World {
  BaseConfigManager& Read(const std::string& text) {
    const std::string content = Folders::Data() + "/content";
    std::filesystem::create_directories(content + "/resources/Config");
    ReplaceFile(content + "/resources/Config/BaseVexoSDK.json", text);
    Folders::SetContent(content);
    BaseConfigManager& settings = BaseConfigManager::Instance();
    settings.OnInit();
    return settings;
  }
};

TEST_F(Settings, AreReadOnceAndMissingOnesKeepTheirDefaults) {
  BaseConfigManager& settings =
      Read(R"({"url": {"pay": "https://{0}/pay"}, "rgType": "2", "checkType": "x", "isCheckNetWork": true})");
  EXPECT_TRUE(settings.IsCheckNetWork);
  EXPECT_TRUE(settings.IsGameTrusteeResoure);
  EXPECT_EQ(settings.RgType, 2);
  EXPECT_EQ(settings.CheckType, 0);
  EXPECT_EQ(settings.GetUrl("pay"), "https://{0}/pay");
  EXPECT_EQ(settings.GetUrl("buy"), "");
  settings.RgType = 5;
  settings.OnInit();
  EXPECT_EQ(settings.RgType, 5);
}

TEST_F(Settings, StayAsTheyAreWhenTheTextIsDamaged) {
  BaseConfigManager& settings = Read(R"({"rgType": 2)");
  EXPECT_EQ(settings.RgType, 0);
  EXPECT_EQ(failures.size(), 1u);
  EXPECT_EQ(settings.GetUrl("pay"), "");
}

TEST_F(SdkTools, EventsReachTheirListenersThroughChanges) {
  EventManager& events = EventManager::Instance();
  const auto listen = [&](const char* event, std::string name) {
    return events.AddListenerEvent(event,
                                   [name](const std::any& param) { Tell(name + std::any_cast<const char*>(param)); });
  };
  EXPECT_EQ(listen("A", "one"), 1);
  EXPECT_EQ(events.AddListenerEvent("A", nullptr), 2);
  EXPECT_EQ(listen("B", "other"), 3);
  events.AddListenerEvent("A", [&](const std::any&) {
    // Removes this listener. The next listener moves up to this place in the list, and so isn't called this time.
    events.RemoveEvent(1);
    listen("A", "joined");
    throw std::runtime_error("broken");
  });
  listen("A", "next");
  events.DispatchEvent("A", "!");
  EXPECT_EQ(TakeLog(), (std::vector<std::string>{"one!", "joined!"}));
  events.RemoveEvent(1);
  events.DispatchEvent("nobody");
  events.DispatchEvent("B", "?");
  EXPECT_EQ(TakeLog(), std::vector<std::string>{"other?"});
}

TEST_F(SdkTools, WorkersLeaveTheListAndAreAskedToStop) {
  ThreadManager& threads = ThreadManager::Instance();
  const auto until = [](const auto& holds) {
    for (int i = 0; i < 5000 && !holds(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return holds();
  };
  std::atomic<int> sum = 0;
  threads.CreateThread([&](const std::any& param, auto) { sum += std::any_cast<int>(param); }, 7);
  EXPECT_TRUE(until([&] { return threads.Count() == 0; }));
  EXPECT_EQ(sum, 7);
  const auto goesOn = [&](const std::any&, std::stop_token stop) {
    while (!stop.stop_requested()) std::this_thread::yield();
    ++sum;
  };
  threads.CloseThread(threads.CreateThread(goesOn));
  threads.CreateThread(goesOn);
  Node::FindActive("__ThreadManager__")->Destroy();  // the same happens when the application ends
  EXPECT_TRUE(until([&] { return sum == 9; }));
  EXPECT_EQ(threads.Count(), 0);
}

TEST_F(SdkTools, ValuesAreKeptApartForEachDomain) {
  Prefs::SetItem("k", "early");
  DomainManager::Instance().SetDomain("10000");
  EXPECT_EQ(Prefs::GetItem("k", "none"), "none");
  Prefs::SetItem("k", "1");
  EXPECT_EQ(Preferences::GetText("10000-k"), "1");
  EXPECT_EQ(Preferences::GetText("domain-0-k"), "early");
  Prefs::RemoveItem("k");
  EXPECT_FALSE(Prefs::HasItem("k"));
}

TEST_F(SdkTools, IniTexts) {
  using Sections = std::map<std::string, IniFile::Section>;
  const struct {
    std::string text;
    Sections sections;
  } cases[] = {
      {"[a]\r\nx = 1\r\n\r\n# no\ny=2=3\n", {{"a", {{"x", "1"}, {"y", "2=3"}}}}},
      {"[a]\nx = 1\n[ b]\n[a]\nz=4", {{"a", {{"z", "4"}}}, {" b", {}}}},
      {"[a]\n;x=1\nno value", {{"a", {{";x", "1"}}}}},
      {"", {}},
  };
  for (const auto& c : cases) EXPECT_EQ(IniFile::ReadWholeIni(c.text), c.sections) << c.text;
  EXPECT_EQ(failures.size(), 1u);
  EXPECT_THROW(IniFile::ReadWholeIni("x=1\n[a]"), std::exception);
}

TEST_F(SdkTools, SmallFilesAreReadWithoutFrames) {
  const std::string path = Folders::Persistent() + "/small.txt";
  ReplaceFile(path, "\xEF\xBB\xBFtext ");
  EXPECT_EQ(FileHelper::ReadFile(path, false), "text ");
  EXPECT_TRUE(failures.empty());
  EXPECT_EQ(FileHelper::ReadFile(path + "x", true), "");
  EXPECT_EQ(failures.back(), "err! text is empty!");
}

}  // namespace
