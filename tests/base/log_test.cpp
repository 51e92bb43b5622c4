#include <gmock/gmock.h>

#include "base/debuger.h"
#include "base/main_thread.h"
#include "engine/log.h"

namespace {

using testing::ElementsAre;

// Collects the lines of the engine's log. Each line begins with the number of its level.
struct Log : testing::Test {
  std::vector<std::string> lines;
  Log() {
    SetLogLevel(LogLevel::Off);
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      lines.push_back(std::to_string(int(level)) + text);
    });
  }
  ~Log() override { SetLogHook({}); }
  std::vector<std::string> Taken() { return std::exchange(lines, {}); }
};

TEST_F(Log, WritesLinesWithLevelAndName) {
  std::vector<std::string> heard;
  const int listener =
      LogManager::Instance().AddLogMessageListener([&](const std::string& line) { heard.push_back(line); });
  Debuger::LogDebug(true);
  Debuger::Log("x");
  Debuger::LogWarningFormat("{0} of {1}", {1, "2"});
  Debuger::LogErrorFormat("{0}");
  EXPECT_THAT(heard, ElementsAre("[DEBUG] Debuger --- True", "[INFO] Debuger --- x", "[WARN] Debuger --- 1 of 2",
                                 "[ERROR] Debuger --- {0}"));
  EXPECT_THAT(Taken(), ElementsAre("1[DEBUG] Debuger --- True", "1[INFO] Debuger --- x", "2[WARN] Debuger --- 1 of 2",
                                   "3[ERROR] Debuger --- {0}"));
  LogManager::Instance().RemoveLogMessageListener(listener);
  Debuger::Log("y");
  EXPECT_EQ(heard.size(), 4u);
}

TEST_F(Log, LinesBelowTheLevelAreLeftOut) {
  ILog& module = LogManager::Instance().GetLogger("Module");
  EXPECT_EQ(&module, &LogManager::Instance().GetLogger("Module"));
  Debuger::SetLogType(Debuger::LogType::error);
  Taken();
  Debuger::Log("no");
  Debuger::LogWarning("no");
  Debuger::LogError("yes");
  module.Log("yes");
  EXPECT_THAT(Taken(), ElementsAre("3[ERROR] Debuger --- yes", "1[INFO] Module --- yes"));
  Debuger::SetLogType(Debuger::LogType::all);
  Debuger::LogDebug("yes");
  EXPECT_THAT(Taken(), ElementsAre("1[DEBUG] Debuger --- yes"));

  module.SetLevel(SDK::LogLevel::FATAL);
  module.LogError("no");
  module.LogFatalFormat("{0}", {"yes"});
  module.SetLevel(SDK::LogLevel::OFF);
  module.LogFatal("no");
  EXPECT_THAT(Taken(), ElementsAre("3[FATAL] Module --- yes"));
}

TEST_F(Log, NeverFailsItsCaller) {
  const int listener = LogManager::Instance().AddLogMessageListener([](const std::string& line) {
    if (line.ends_with("bad")) throw std::runtime_error("listener");
  });
  Debuger::LogFormat("{1}", {0});
  Debuger::LogWarning("bad");
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_TRUE(lines[0].starts_with("3LogFormat Error"));
  EXPECT_EQ(lines[1], "3LogWarning Errorlistener");
  LogManager::Instance().RemoveLogMessageListener(listener);
}

TEST_F(Log, NamesLoggersAfterTheirType) {
  LogManager::Instance().GetLogger<SDK::LogLevel>().Log("x");
  EXPECT_THAT(Taken(), ElementsAre("1[INFO] LogLevel --- x"));
  EXPECT_NE(&LogManager::Instance().GetLogger<SDK::LogLevel>(), &LogManager::Instance().GetLogger<::LogLevel>());
}

struct MainThread : Log {
  std::string story;
  Common::ThreadFunc Tell(char c) {
    return [this, c] { story += c; };
  }
};

TEST_F(MainThread, RunsFiveCallsAFrame) {
  for (char c = 'a'; c < 'd'; ++c) Common::RunOnMainThread(Tell(c));
  Common::RunOnMainThread(nullptr);
  Common::RunOnMainThread([this] {
    story += 'e';
    Common::ChildThreadCall(Tell('f'));
  });
  Common::OnUpdate();
  EXPECT_EQ(story, "abce");
  Common::OnUpdate();
  EXPECT_EQ(story, "abcef");
}

TEST_F(MainThread, AFailingCallEndsOnlyItsFrame) {
  Common::RunOnMainThread([] { throw std::runtime_error("broken"); });
  Common::RunOnMainThread(Tell('a'));
  EXPECT_THROW(Common::OnUpdate(), std::runtime_error);
  EXPECT_EQ(story, "");
  std::thread([&] { Common::RunOnMainThread(Tell('b')); }).join();
  Common::OnUpdate();
  EXPECT_EQ(story, "ab");
}

TEST_F(MainThread, SafeCallsReportAndGoOn) {
  Common::SafeCall({}, Tell('n'));
  Common::SafeCall(Tell('a'), Tell('n'));
  Common::SafeCall([] { throw std::runtime_error("broken"); }, Tell('b'));
  Common::SafeCall([] { throw 1; });
  EXPECT_EQ(story, "ab");
  EXPECT_THAT(Taken(), ElementsAre("3[ERROR] Debuger --- --检测到异常抛出--broken",
                                   "3[ERROR] Debuger --- --检测到异常抛出--unknown failure"));
}

struct Reel {
  static std::string Stop(int) { return Common::GetFunctionName("x"); }
};
TEST_F(MainThread, NamesTheCaller) { EXPECT_TRUE(Reel::Stop(1).ends_with("Reel.Stop------>>x")) << Reel::Stop(1); }

}  // namespace
