#include "engine/program.h"
#include "engine/draw/studio.h"

#include <poll.h>
#include <unistd.h>

#include <fcntl.h>
#include <malloc.h>
#include <cstdio>
#include <filesystem>
#include <thread>

#include "engine/application.h"
#include "engine/audio.h"
#include "engine/device.h"
#include "engine/driver.h"
#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/random.h"
#include "engine/stand_ins.h"
#include "engine/web.h"
#include "engine/window.h"

namespace {

constexpr double kFrame = 1.0 / 60;

// Seconds since the last look, with those in which the computer slept: they only show on the system's own clock. Who
// sets that back changes nothing.
class WallClock {
 public:
  double Passed() {
    constexpr double kSlept = 1;  // less than that is a correction
    const double awake = Since(steady_), asleep = Since(system_) - awake;
    const double passed = awake - std::exchange(awake_, awake);
    return asleep < asleep_ + kSlept ? passed : passed + asleep - std::exchange(asleep_, asleep);
  }

 private:
  template <class Clock>
  static double Since(std::chrono::time_point<Clock> start) {
    return std::chrono::duration<double>(Clock::now() - start).count();
  }
  std::chrono::steady_clock::time_point steady_ = std::chrono::steady_clock::now();
  std::chrono::system_clock::time_point system_ = std::chrono::system_clock::now();
  double awake_ = 0, asleep_ = 0;  // since the start
};

// Lines of a file or of the standard input, taken without waiting when somebody looks at a window meanwhile.
class Lines {
 public:
  explicit Lines(const std::string& file)
      : from_(file == "-" ? STDIN_FILENO : ::open(file.c_str(), O_RDONLY | O_CLOEXEC)) {
    if (from_ < 0) throw std::runtime_error("the drive file " + file + " cannot be read");
  }
  ~Lines() {
    if (from_ != STDIN_FILENO) ::close(from_);
  }
  bool AtEnd() const { return ended_ && buffer_.empty(); }
  std::optional<std::string> Next(bool wait) {
    for (;;) {
      if (const auto end = buffer_.find('\n'); end != buffer_.npos || (ended_ && !buffer_.empty())) {
        std::string line = buffer_.substr(0, end);
        buffer_.erase(0, std::min(buffer_.size(), line.size() + 1));
        return line;
      }
      pollfd ready{from_, POLLIN, 0};
      if (ended_ || (!wait && ::poll(&ready, 1, 0) <= 0)) return {};
      char bytes[4096];
      const auto count = ::read(from_, bytes, sizeof bytes);
      ended_ = count <= 0;
      if (count > 0) buffer_.append(bytes, std::size_t(count));
    }
  }

 private:
  int from_;
  std::string buffer_;
  bool ended_ = false;
};

struct WindowClosed {};

// The game always runs in steps of a sixtieth of a second, so that what happens does not depend on who looks on. In a
// window, or at a given speed, the steps keep pace with the wall clock.
class Player : public Driver {
 public:
  Player(Window* window, double speed) : window_(window), speed_(speed) {}

  void Frame() override {
    if (speed_ > 0)
      KeepPace();
    else if (!window_)
      Web::Settle();  // no frame runs ahead of an answer
    Driver::Frame();
    ahead_ += kFrame;
    if (window_ && (speed_ <= 0 || ahead_ > -kFrame / 2 || ++unseen_ > kMostUnseen)) Look();
  }

 private:
  static constexpr int kMostUnseen = 20;

  void Look() {
    unseen_ = 0;
    if (!window_->Pump()) throw WindowClosed();
    if (window_->Minimised()) Rest();
    window_->Show();
  }
  // A game that nobody sees halts, as on a phone: it stakes no coins and makes no sound.
  void Rest() {
    Application::SetPaused(true);
    Audio::Hush();
    while (window_->Minimised())
      if (!window_->Await()) throw WindowClosed();
    KeepPace();
    Application::SetPaused(false);
  }
  void KeepPace() {
    ahead_ -= clock_.Passed() * speed_;
    // After a long halt the game goes on from where it stood, and only its clock is put forward.
    if (const double most = -0.25 * std::max(1., speed_); ahead_ < most) {
      Time::SetWallMillis(Time::WallMillis() + std::llround((most - ahead_) * 1000));
      ahead_ = most;
    }
    if (ahead_ > 0) std::this_thread::sleep_for(std::chrono::duration<double>(ahead_ / speed_));
  }

  Window* window_;
  const double speed_;
  double ahead_ = 0;  // game seconds that the game is ahead of the wall clock
  int unseen_ = 0;
  WallClock clock_;
};

// Until there are no more commands, or one of them ends the game.
void Drive(Player& player, Lines& lines, bool window) {
  int number = 0;
  while (!Application::Quitting() && !lines.AtEnd()) {
    const auto line = lines.Next(!window);
    if (!line) {
      if (window) player.Frame();
      continue;
    }
    ++number;
    try {
      const bool goOn = player.Run(*line, [](const std::string& text) {
        std::fputs(text.c_str(), stdout);
        std::fflush(stdout);
      });
      if (!goOn) return Application::Quit();
    } catch (const DriveFailure& failure) {
      throw DriveFailure("line " + std::to_string(number) + ": " + *line + ": " + failure.what());
    }
  }
}

// Beside the content, as long as that folder is the player's own; else among his own files.
std::string UsualData(const std::string& program) {
  const std::string beside = Folders::Content() + "/../data";
  std::error_code failed;
  std::filesystem::create_directories(beside, failed);
  if (!failed && ::access(beside.c_str(), W_OK) == 0) return beside;
  return FolderOfUser(program);
}

// Who has started the game by its icon sees no terminal.
void TellFailure(const ProgramOptions& options, const char* why) {
  std::fprintf(stderr, "%s\n", why);
  if (!options.headless && options.drive.empty() && !::isatty(STDERR_FILENO)) ShowMessage(options.title, why);
}

// Whatever ends the program: nobody draws any more while it falls apart.
struct PicturesRest {
  ~PicturesRest() { Studio::The().Rest(); }
};

}  // namespace

int RunProgram(const ProgramOptions& options, const std::function<void()>& start) {
  if (options.headless && options.drive.empty()) {
    std::fputs("without a window the game needs commands: --drive FILE, or --drive - for the standard input\n", stderr);
    return 2;
  }
  // Pictures come and go by the megabyte. What they leave is given back at once, not kept for the next one.
  mallopt(M_MMAP_THRESHOLD, 128 << 10);
  try {
    // What nobody looks at leaves nothing behind, unless it is told where.
    if (!options.data.empty())
      Folders::SetData(options.data);
    else if (!options.headless)
      Folders::SetData(UsualData(options.title));
    const bool isKept = !options.data.empty() || !options.headless;
    if (isKept && !Folders::ClaimData())
      throw std::runtime_error(
          "the game already runs with the folder " + Folders::Data() +
          ". Two at once would lose spins: end the other one, or choose another folder with --data");
    std::optional<Lines> lines;
    if (!options.drive.empty()) lines.emplace(options.drive);
    Random::Seed(options.seed);
    const PicturesRest rest;
    Engine engine;
    UseStandIns();
    Device().screenWidth = options.width, Device().screenHeight = options.height;
    std::optional<Window> window;
    if (!options.headless) {
      window.emplace(options.title, options.icon, options.width, options.height);
      Audio::Open();
    }
    const double speed = options.speed > 0 ? options.speed : options.headless ? 0 : 1;
    Player player(window ? &*window : nullptr, speed);
    start();
    try {
      if (lines) Drive(player, *lines, window.has_value());
      while (window && !Application::Quitting()) player.Frame();
    } catch (const WindowClosed&) {
    }
    Application::Quit();
    return 0;
  } catch (const std::exception& failure) {
    TellFailure(options, failure.what());
    return 1;
  }
}
