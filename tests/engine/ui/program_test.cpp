#include "engine/program.h"

#include <sys/wait.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/element.h"
#include "engine/frame.h"
#include "engine/random.h"
#include "engine/tween.h"
#include "world.h"

namespace {

namespace fs = std::filesystem;

struct Game : Component {
  Element<Text> coins{*this, "coins"};
  Element<Button> spin{*this, "spin"};
  Element<Image> gem{*this, "gem"};
  Element<ScrollView> list{*this, "list"};

  void OnWake() override {
    coins->SetText("0");
    RotateTo(*gem->node, {0, 0, 360}, 0.7f)->SetLoops(-1);
    for (int i = 0; i < 20; ++i) AddButton(list->content.Get(), "row" + std::to_string(i), {400, 70});
    spin->Click([this] {
      coins->SetText(std::to_string(Random::Int(0, 1'000'000)));
      AnchorMoveTo(*gem->node, {float(Random::Int(0, 400)), -200}, 3);
    });
  }
};

void Start() {
  Node* canvas = AddCanvas("Game");
  Node* screen = Node::Create("Screen", canvas);
  screen->Fill();
  screen->Add<Game>();
}

struct Programs : testing::Test {
  fs::path folder = fs::temp_directory_path() / ("program" + std::to_string(::getpid()));
  Programs() {
    fs::create_directories(folder);
    ::setenv("SDL_VIDEODRIVER", "dummy", 1);
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
  }
  ~Programs() override { fs::remove_all(folder); }

  struct Ended {
    int status;
    std::string printed, failed;
  };
  // Runs the program in a separate process, and returns what it printed.
  Ended Run(const std::string& commands, ProgramOptions options) {
    const auto file = [&](const char* name) { return (folder / name).string(); };
    std::ofstream(file("drive")) << commands;
    options.drive = file("drive");
    options.data = file("data");
    const pid_t child = ::fork();
    if (child == 0) {
      if (!std::freopen(file("out").c_str(), "w", stdout) || !std::freopen(file("err").c_str(), "w", stderr))
        ::_exit(99);
      const int status = RunProgram(options, Start);
      std::fflush(nullptr);
      ::_exit(status);
    }
    int status = 0;
    ::waitpid(child, &status, 0);
    const auto read = [&](const char* name) {
      std::ifstream from(file(name));
      return std::string(std::istreambuf_iterator<char>(from), {});
    };
    return {WIFEXITED(status) ? WEXITSTATUS(status) : -1, read("out"), read("err")};
  }
};

TEST_F(Programs, AWindowMakesNoDifferenceToTheGame) {
  const std::string commands =
      "wait 0.5\ntap spin\nwait 1\ndrag list 0 130\ntap spin\nwait 0.31\ntree\nprint coins\nquit\n";
  const Ended headless = Run(commands, {.headless = true, .seed = 7});
  const Ended windowed = Run(commands, {.speed = 20, .seed = 7});
  EXPECT_EQ(headless.status, 0) << headless.failed;
  EXPECT_EQ(windowed.status, 0) << windowed.failed;
  EXPECT_THAT(headless.printed, testing::HasSubstr("spin  Button"));
  EXPECT_EQ(headless.printed, windowed.printed);
  EXPECT_NE(headless.printed, Run(commands, {.headless = true, .seed = 8}).printed);
}

TEST_F(Programs, AFailingCommandEndsItWithTheReason) {
  const Ended ended = Run("wait 0.1\n\ntap nowhere\nprint coins\n", {.headless = true});
  EXPECT_EQ(ended.status, 1);
  EXPECT_EQ(ended.printed, "");
  EXPECT_THAT(ended.failed, testing::HasSubstr("line 3: tap nowhere: \"nowhere\" is not to be seen"));
}

}  // namespace
