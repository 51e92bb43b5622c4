#include "../engine/world.h"

#include <filesystem>
#include <thread>

#include "base/files/file_io.h"
#include "base/texts.h"
#include "engine/device.h"
#include "engine/driver.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "engine/preferences.h"
#include "engine/scenes.h"
#include "engine/stand_ins.h"
#include "engine/templates.h"
#include "engine/web_server.h"
#include "startup/base_game_sdk.h"
#include "startup/first_scene.h"
#include "startup/game_env.h"
#include "startup/login_pictures.h"
#include "startup/sdk/sdk_parts.h"
#include "startup/slot_report.h"
#include "startup/start_progress.h"
#include "startup/ui_login_effect.h"

namespace {

AssetRef<TextAsset> Text(std::string text) {
  auto asset = std::make_shared<TextAsset>();
  asset->text = std::move(text);
  return asset;
}

template <class T>
T* Put(const std::function<void(T&)>& fill = {}) {
  Node* node = Node::Create("node");
  node->SetActive(false);
  T* component = node->Add<T>();
  if (fill) fill(*component);
  node->SetActive(true);
  return component;
}

struct FirstScene : World {};

TEST_F(FirstScene, FirstStepsAreReportedOnce) {
  Preferences::SetText("slots_gsdk_userid", "42");
  const auto config = [](SlotReport& report) { report.gameCfg = Text(R"({"gameName": "slots"})"); };
  SlotReport* report = Put<SlotReport>(config);
  report->ReportUserActionNotInit(SlotReport::UserAction::NeedHot);  // stored, and sent once there is an AotReport
  Put<AotReport>();
  const Ref<SlotReport> second = Put<SlotReport>(config);
  EXPECT_FALSE(second);
  engine.RunFrame(0.1);
  report->ReportUserActionNotInit(SlotReport::UserAction::EnterFirstScene);
  report->ReportUserActionNotInit(SlotReport::UserAction::NeedHot);
  std::vector<std::string> sent;
  for (const NativeCall& call : NativeLayer::Calls()) {
    EXPECT_EQ(call.code, 70);
    std::vector<std::string> fields = Split(call.text, '|');
    EXPECT_GT(std::stoll(fields.at(2)), 1'600'000'000);
    fields[2] = "time";
    std::string line;
    for (const std::string& field : fields) line += field + "|";
    sent.push_back(line);
  }
  EXPECT_EQ(sent, (std::vector<std::string>{"V5UD|android|time|42|1017|UserAction|EnterFirstScene|1|",
                                            "V5UD|android|time|42|1017|UserAction|NeedHot|2|"}));
}

TEST_F(FirstScene, FormsGoOutWithoutTheirEmptyFields) {
  WebServer server([](const WebCall& call) -> WebAnswer {
    return {.status = call.path == "/no" ? 500 : 200, .body = call.method + " " + call.body};
  });
  std::vector<AotReport::ReportWebData> answers;
  for (const char* path : {"/", "/no"})
    AotReport::HttpRequest(server.Address() + path, {{"a", "1 2"}, {"token", ""}}, [&](const auto& answer) {
      answers.push_back(answer);
    }).Detach();
  for (int i = 0; i < 3000 && answers.size() < 2; ++i) {
    engine.RunFrame(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  ASSERT_EQ(answers.size(), 2u);
  if (!answers[0].isSuccess) std::swap(answers[0], answers[1]);
  EXPECT_TRUE(answers[0].isSuccess && !answers[1].isSuccess);
  EXPECT_EQ(answers[0].msg, "POST a=1%202");
  EXPECT_EQ(answers[0].param, R"({"a":"1 2","token":""})");
}

TEST_F(FirstScene, TheBuildsFlagsSwitchTheLogViewer) {
  struct Viewer : Component {};
  const struct {
    const char* text;
    bool release;
  } cases[] = {{R"({"isRelease": false, "isAAB": false})", false}, {R"({"gameId": 7})", true}, {"", true}};
  for (const auto& c : cases) {
    Viewer* viewer = Put<Viewer>();
    const GameEnv* env = Put<GameEnv>([&](GameEnv& env) {
      env.proCfg = Text(c.text);
      env.compReporter = viewer;
    });
    EXPECT_EQ(env->isRelease(), c.release);
    EXPECT_TRUE(env->isUseAAB());
    EXPECT_EQ(viewer->Enabled(), !c.release);
  }
}

TEST_F(FirstScene, TheCanvasFitsAnUprightScreen) {
  AdaptCanvas* plain = Put<AdaptCanvas>();
  engine.RunFrame(0.1);
  // The canvas has no CanvasScaler, so AdaptCanvas must do nothing.
  EXPECT_EQ(ScreenSettings().orientation, ScreenOrientation::Auto);
  plain->node->Destroy();

  Node* node = Node::Create("canvas");
  auto* scaler = node->Add<CanvasScaler>();
  auto* adapt = node->Add<AdaptCanvas>();
  engine.RunFrame(0.1);
  EXPECT_EQ(scaler->Reference(), (Vec2{720, 1560}));
  EXPECT_EQ(scaler->Match(), 1);
  EXPECT_EQ(ScreenSettings().orientation, ScreenOrientation::Portrait);
  const struct {
    Vec2 size;
    float match;
    bool fixedWidth, taller;
  } cases[] = {
      {{1080, 2400}, 1, false, true}, {{1080, 1920}, 1, false, false}, {{1080, 2340}, 1, false, false},
      {{2400, 1080}, 0, false, true}, {{2400, 1080}, 1, false, false}, {{2400, 1080}, 1, true, true},
  };
  for (const auto& c : cases) {
    node->SetSize(c.size);
    scaler->SetReference({720, 1560}, c.match);
    EXPECT_EQ(adapt->IsMoreHeight(720, 1560, c.fixedWidth), c.taller) << c.size.x << " " << c.match << c.fixedWidth;
  }
}

TEST_F(FirstScene, OldLoginPicturesGoByTheServersMonth) {
  sdkParts.serverTime = [] { return 1742040000; };  // 15 March 2025
  const std::string folder = Folders::Persistent() + "/ExImg/";
  const std::string address = "https://127.0.0.1/a.png";
  const std::string file = LoginPictures::GetLocalFilePath(address, LoginPictures::Kept::ThisMonth);
  EXPECT_EQ(file, folder + "2025_03/" + std::to_string(LoginPictures::HashOf(address)) + ".png");
  // The hash is the name of the picture's file. So it must be the same in all versions of the game.
  EXPECT_EQ(LoginPictures::HashOf("123456789"), -873187034);
  LoginPictures::GetLocalFilePath(address, LoginPictures::Kept::ForGood);
  for (const char* month : {"2025_04", "2025_02", "2024_12"}) Files::MakeFolder(folder + month);
  LoginPictures::CleanupOldExImg();
  std::string left;
  for (const Files::Entry& entry : Files::List(folder)) left += Files::NameOf(entry.path) + " ";
  EXPECT_EQ(left, "2025_03 2025_04 Permanent ");
}

TEST_F(FirstScene, TheLoginScreenShowsTheStoredPicture) {
  UseStandIns();
  const std::string picture = Folders::Persistent() + "/picture.png", damaged = Folders::Persistent() + "/damaged.png";
  Driver game;
  game.Shot(picture);
  Files::Write(damaged, "no picture");
  const struct {
    std::string file;
    bool shown;
  } cases[] = {{picture, true}, {damaged, false}, {"", false}};
  for (const auto& c : cases) {
    Preferences::SetText("LoginExImg", "address");
    Preferences::SetText("LoginExImgLocalPath", c.file);
    Node* canvas = AddCanvas("Login");
    auto* effect = canvas->Add<UILoginEffect>();
    engine.RunFrame(0.001);  // the first frame arranges the screen's elements
    Node* background = canvas->FindDeep("effectNode");
    for (int i = 0; i < 3000 && background->ActiveSelf() && !Preferences::GetText("LoginExImg").empty(); ++i) {
      engine.RunFrame(0.001);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(background->ActiveSelf(), !c.shown);
    EXPECT_EQ(Preferences::GetText("LoginExImg"), c.shown ? "address" : "") << c.file;
    EXPECT_EQ(UILoginEffect::Instance(), effect);
    canvas->Destroy();
  }
}

// --- The whole start, with the shipped files ---

struct GameStart : Component {
  void OnStart() override {
    const std::string product = Resources::Load<TextAsset>("Config/Product")->text;
    BaseGameSDK::Instance().Initialize(product, false, [] { StartProgress::Tell("Started"); });
  }
};

struct Shipped : World {
  Driver game;
  Shipped() {
    UseStandIns();
    Templates::Add<GameStart>("GameStart");
    AddFirstScene();
  }
};

TEST_F(Shipped, TheTextsLeadToTheStartOfTheGame) {
  Scenes::Load("FirstScene");
  game.Expect("StartScreen/status", "Loading ...");
  game.Expect("StartScreen/status", "Started");
  EXPECT_EQ(failures, std::vector<std::string>{});
  // The versions are equal, so nothing has to be cleared. Only the file with the version was written.
  std::vector<std::string> files;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(Folders::Persistent()))
    if (entry.is_regular_file()) files.push_back(Files::NameOf(entry.path().native()));
  EXPECT_EQ(files, std::vector<std::string>{"gameVersion.json"});
}

TEST_F(Shipped, AMissingPartIsReportedOnTheScreen) {
  const std::string content = Folders::Data() + "/content";
  Files::MakeFolder(content);
  std::filesystem::create_symlink(Folders::Resources(), content + "/resources");
  Folders::SetContent(content);  // this folder lacks the shipped bundles
  Scenes::Load("FirstScene");
  game.Expect("StartScreen/status", "A part of the game is missing. Please install it again.");
}

}  // namespace
