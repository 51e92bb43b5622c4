#include "base/main_thread.h"
#include "core_fixture.h"
#include "startup/base_game_sdk.h"
#include "startup/sdk/config_manager.h"
#include "startup/sdk/domain_manager.h"
#include "startup/sdk/module_data_manager.h"
#include "startup/sdk/single_collocation.h"
#include "startup/version_file.h"

namespace {

struct SdkCore : Core {};

TEST_F(SdkCore, StartsAfterTheBaseSdkAndCallsBackOnce) {
  Ship("VexoSDK", R"({"gameArea": [{"area": [1], "ip": [], "port": []}, {"area": ["7"], "ip": [], "port": []}]})");
  sdkParts.initHttpClient = Teller("http");
  sdkParts.addBundleLoader = [](Node&) { Tell("bundles"); };
  Begin();
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), (Lines{"bundles", "http", "started"}));
  EXPECT_TRUE(failures.empty()) << failures.front();
  EXPECT_EQ(DomainManager::Instance().Domain(), "7");
  EXPECT_EQ(AreaManager::Instance().Area(), "1");
  EXPECT_EQ(App::cfg().gameVersion, "100");
  EXPECT_EQ(VersionFile::LoadLocalGameVersion(7), "100");

  Begin("{}", "again");
  EXPECT_EQ(TakeLog(), Lines{"again"});
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), Lines{});
}

TEST_F(SdkCore, StartsAlsoWithDamagedTexts) {
  Ship("VexoSDK", "{");
  Start("no JSON");
  EXPECT_THAT(failures, testing::Contains(testing::StartsWith("VexoSDK StartUp error")));
}

struct Scripts : Component, IFramework {
  void Initialize() override { Tell("scripts"); }
  void AddFramework(const Add& add) override { add(typeid(std::string), std::make_shared<std::string>("tool")); }
};

TEST_F(SdkCore, ScriptingStartsBeforeTheGameGoesOn) {
  sdkParts.frameworks.Add("LuaFramework.Lua_Main", [](Node& node) { return node.Add<Scripts>(); });
  GameSDK::Instance().Initialize("{}", true, [] { Tell(*GameSDK::GetFrameWork<std::string>()); });
  engine.RunFor(0.2);
  EXPECT_EQ(TakeLog(), (Lines{"scripts", "tool"}));
  EXPECT_EQ(GameSDK::GetFrameWork<int>(), nullptr);
}

TEST_F(SdkCore, EachFrameCallsItsSubscribersAndThenTheOtherThreadsCalls) {
  Start();
  VexoSDK& sdk = VexoSDK::Instance();
  sdk.onUpdate.Add([](float seconds) {
    Tell("first " + TextOf(seconds));
    throw std::runtime_error("broken");
  });
  const int second = sdk.onUpdate.Add([](float) { Tell("second"); });
  for (int i = 0; i < 6; ++i) Common::RunOnMainThread(Teller("queued"));
  engine.RunFrame(0.5);
  EXPECT_EQ(TakeLog(), (Lines{"first 0.5", "second", "queued", "queued", "queued", "queued", "queued"}));
  sdk.onUpdate.Remove(second);
  Time::SetScale(0);
  engine.RunFrame(0.5);
  EXPECT_EQ(TakeLog(), (Lines{"first 0", "queued"}));
}

TEST(SdkCoreEnd, TheNetworkEndsBeforeItsWorkersAreStopped) {
  told.clear();
  {
    Engine engine;
    sdkParts.endNetwork = Teller("network");
    GameSDK::OnApplicationQuitEvent.Add(Teller("quit"));
    GameSDK::Instance();
    EXPECT_EQ(TakeLog(), Lines{});
  }
  EXPECT_EQ(TakeLog(), (Lines{"network", "quit"}));
}

// --- Settings. They are read only once in a process, so each text has its own test. ---

using Servers = std::vector<std::pair<std::string, int>>;
Servers ListOf(const ConfigManager::Servers* servers) {
  return servers ? Servers(servers->begin(), servers->end()) : Servers();
}

TEST_F(SdkCore, SettingsOfAreas) {
  Ship("VexoSDK", R"({"debug": true, "socketType": "2", "logType": 3, "gameArea": [
      {"area": [7, "8"], "ip": ["b", "a"], "port": [1, "2"], "d_ip": ["d"], "d_port": [3]},
      {"area": [9], "ip": [], "port": [], "d_ip": ["unseen"], "d_port": [4]},
      {"area": [10], "ip": ["x"], "port": []}]})");
  Start();
  ConfigManager& config = ConfigManager::Instance();
  EXPECT_EQ(config.SDKVersion, "");
  EXPECT_EQ(config.SocketType, 2);
  EXPECT_EQ(ListOf(config.GetDefaultIP(8)), (Servers{{"b", 1}, {"a", 2}}));
  EXPECT_EQ(ListOf(config.GetDebugIP(7)), (Servers{{"d", 3}}));
  for (int game : {9, 10, 11}) EXPECT_EQ(config.GetDefaultIP(game), nullptr) << game;
  EXPECT_EQ(config.GetDebugIP(9), nullptr);
  EXPECT_EQ(config.GetGameArea(11), -1);

  config.SetDebugIP("new", 5);
  EXPECT_EQ(ListOf(config.GetDebugIP(7)), (Servers{{"d", 3}, {"new", 5}}));
  config.IsDebug = false;
  EXPECT_EQ(config.GetDebugIP(7), nullptr);
}

struct BadSettings : Core, testing::WithParamInterface<const char*> {};

TEST_P(BadSettings, StopTheReadingAndKeepTheSettingsBefore) {
  Ship("VexoSDK", R"({"version": "5", "socketType": 1, )" + std::string(GetParam()) + "}");
  ConfigManager& config = ConfigManager::Instance();
  EXPECT_ANY_THROW(config.OnInit());
  EXPECT_EQ(config.SDKVersion, "5");
  EXPECT_EQ(config.SocketType, 0);
  config.OnInit();
}
INSTANTIATE_TEST_SUITE_P(, BadSettings,
                         testing::Values(R"("debug": 1)", R"("gameArea": [{"ip": [], "port": []}])",
                                         R"("gameArea": [{"area": [7, 7], "ip": [], "port": []}])",
                                         R"("gameArea": [{"area": [7], "ip": ["a", "a"], "port": [1, 2]}])",
                                         R"("gameArea": [{"area": [7], "ip": ["a"], "port": ["x"]}])"));

struct ProDebug {
  const char* name;
  bool debug;
  std::int32_t platType;
  std::string userId;
  bool encrypt;
};
void PrintTo(const ProDebug& row, std::ostream* out) { *out << row.name; }
struct SettingsForDevelopers : Core, testing::WithParamInterface<ProDebug> {};

TEST_P(SettingsForDevelopers, CountInDebugModeOnly) {
  const ProDebug& row = GetParam();
  Ship("VexoSDK", std::string(R"({"pro_debug": {"plattype": 1, "userId": 42, "isHttpEncrypt": 0}, "debug": )") +
                      (row.debug ? "true}" : "false}"));
  ConfigManager::Instance().OnInit();
  EXPECT_EQ(Plat().PlatType, row.platType);
  EXPECT_EQ(Plat().DefaultUserId, row.userId);
  EXPECT_EQ(ConfigManager::Instance().IsHttpEncrypt, row.encrypt);
}
INSTANTIATE_TEST_SUITE_P(, SettingsForDevelopers,
                         testing::Values(ProDebug{"Debug", true, 1, "42", false},
                                         ProDebug{"Release", false, 102, "436643", true}),
                         [](const auto& info) { return info.param.name; });

// --- Modules ---

struct TestModule : IModule {
  explicit TestModule(std::string name) : name(std::move(name)) { Tell("new " + this->name); }
  void OnCreated() override { Tell("created " + name); }
  void OnInit() override { Tell("init " + name); }
  void OnUpdateDataModel(const std::string& last, const std::string& now, bool isMain) override {
    Tell(name + " " + last + ">" + now + (isMain ? " main" : ""));
  }
  void OnUpdateDataModelFinish(const std::string&, const std::string&, bool) override { Tell(name + " done"); }
  std::string name;
};
struct GFW_One : TestModule {
  GFW_One() : TestModule("one") {}
};
struct GFW_Late : TestModule {
  GFW_Late() : TestModule("late") {}
};
struct GFW_Two : TestModule {
  GFW_Two() : TestModule("two") {}
  void OnUpdateDataModel(const std::string& last, const std::string& now, bool isMain) override {
    TestModule::OnUpdateDataModel(last, now, isMain);
    GameSDK::ModuleMgr().Module<GFW_Late>();
  }
};
constexpr ModuleClass kModules[] = {ModuleOf<GFW_One>("FrameWork.Scripts.Module.GFW_One"),
                                    ModuleOf<GFW_Late>("FrameWork.Scripts.Module.GFW_Late"),
                                    ModuleOf<GFW_Two>("Game.GFW_Two")};

TEST_F(SdkCore, ModulesAreMadeInOrderAndDisabledOnesOnDemand) {
  Ship("VexoSDK", R"({"disableModule": ["Late", "Two"]})");
  sdkParts.modules = kModules;
  Start();
  ModuleManager& modules = GameSDK::ModuleMgr();
  EXPECT_EQ(TakeLog(), (Lines{"new one", "created one", "new two", "created two", "init one", "init two"}));
  EXPECT_EQ(modules.GetModule("GFW_Two"), &modules.Module<GFW_Two>());
  EXPECT_EQ(modules.GetModule("GFW_None"), nullptr);
  EXPECT_EQ(TakeLog(), Lines{});

  DomainManager::Instance().SetDomain("8");
  EXPECT_EQ(TakeLog(), (Lines{"one 7>8", "two 7>8", "new late", "created late", "init late", "one done", "two done",
                              "late done"}));
  EXPECT_EQ(modules.GetModule("GFW_Late"), &modules.Module<GFW_Late>());
}

// --- Domains and areas ---

struct TestData : IModuleData {
  void Dispose() override { Tell("disposed"); }
};

TEST_F(SdkCore, DataOfOtherDomainsEndsWhenTheMainOneComesBack) {
  DomainManager& domains = DomainManager::Instance();
  ModuleDataManager& datas = ModuleDataManager::Instance();
  domains.domainChangeEvent.Add([](const std::string& last, const std::string& now, bool isMain) {
    Tell(last + ">" + now + (isMain ? " main" : ""));
  });
  domains.SetDomain("10000");
  const auto first = datas.GetData<TestData>();
  domains.SetDomain("10001");
  domains.SetDomain("10001");
  const auto second = datas.GetData<TestData>();
  EXPECT_NE(first, second);
  domains.SetDomain("10002");
  domains.SetDomain("10001");
  EXPECT_EQ(datas.GetData<TestData>(), second);
  EXPECT_EQ(TakeLog(), (Lines{"10000>10001", "10001>10002", "10002>10001"}));
  domains.SetDomain("10000");
  EXPECT_EQ(TakeLog(), (Lines{"disposed", "10001>10000 main"}));
  EXPECT_EQ(datas.GetData<TestData>(), first);
}

class Link : public BaseSingleCollocation<Link> {
 public:
  bool disposed = false;

 private:
  friend TSingleton;
  Link() : BaseSingleCollocation(CollocationType::area) {}
  void OnDispose() override { disposed = true; }
};

TEST_F(SdkCore, EachAreaHasItsOwnSingleton) {
  AreaManager& areas = AreaManager::Instance();
  areas.SetArea("A");
  Link& a = Link::Instance();
  areas.SetArea("B");
  Link& b = Link::Instance();
  EXPECT_NE(&a, &b);
  EXPECT_FALSE(a.Active());
  EXPECT_TRUE(b.Active());
  areas.SetArea("C");
  areas.SetArea("B");
  EXPECT_EQ(&Link::Instance(), &b);
  areas.SetArea("A");
  EXPECT_EQ(&Link::Instance(), &a);
  EXPECT_TRUE(a.Active());
  EXPECT_TRUE(b.disposed);
  EXPECT_FALSE(a.disposed);
  areas.SetArea("B");
  EXPECT_FALSE(Link::Instance().disposed);
}

}  // namespace
