#include "engine/program.h"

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

// Measures the time that has passed, including the time in which the computer slept. The steady clock stops during
// sleep, so the system's clock is read, too.
class WallClock {
 public:
  double TimePassed() {
    // seconds; a smaller difference between the two clocks is a correction of the system's clock, not sleep
    constexpr double kSlept = 1;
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
  double awake_ = 0, asleep_ = 0;  // seconds since the start, in which the computer was awake and asleep
};

// Reads commands line by line, from a file or from the standard input. A game with a window keeps running while it
// waits for a line.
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

// Runs the game in steps of 1/60 second. With a window, or at a given speed, the steps follow the real clock.
class Player : public Driver {
 public:
  Player(Window* window, double speed) : window_(window), speed_(speed) {}

  void Frame() override {
    if (speed_ > 0)
      KeepPace();
    else if (!window_)
      Web::Settle();  // waits for the replies to all web requests
    Driver::Frame();
    ahead_ += kFrame;
    if (window_ && (speed_ <= 0 || ahead_ > -kFrame / 2 || ++unseen_ > kMaxUnseen)) Look();
  }

 private:
  static constexpr int kMaxUnseen = 20;

  void Look() {
    unseen_ = 0;
    if (!window_->Pump()) throw WindowClosed();
    if (window_->Minimised()) Rest();
    window_->Show();
  }
  // Pauses the game and its sound while the window is minimised, as a phone does.
  void Rest() {
    Application::SetPaused(true);
    Audio::Hush();
    while (window_->Minimised())
      if (!window_->Await()) throw WindowClosed();
    KeepPace();
    Application::SetPaused(false);
  }
  void KeepPace() {
    ahead_ -= clock_.TimePassed() * speed_;
    // After a long pause, the game continues where it was. Only the device's clock is set forward.
    if (const double most = -0.25 * std::max(1., speed_); ahead_ < most) {
      Time::SetWallMillis(Time::WallMillis() + std::llround((most - ahead_) * 1000));
      ahead_ = most;
    }
    if (ahead_ > 0) std::this_thread::sleep_for(std::chrono::duration<double>(ahead_ / speed_));
  }

  Window* window_;
  const double speed_;
  double ahead_ = 0;  // by how many seconds the game's time is ahead of the real clock
  int unseen_ = 0;
  WallClock clock_;
};

// Runs the drive commands until none is left, or until one of them ends the game.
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
      throw DriveFailure("line " + std::to_string(number) + ": " + *line + ": " + failure.reason);
    }
  }
}

// Returns the default data folder: beside the content if files can be written there, else in the user's own folder.
std::string DefaultData(const std::string& program) {
  const std::string beside = Folders::Content() + "/../data";
  std::error_code failed;
  std::filesystem::create_directories(beside, failed);
  if (!failed && ::access(beside.c_str(), W_OK) == 0) return beside;
  return FolderOfUser(program);
}

// Prints why the program failed. Players who don't see the terminal get a window with the message.
void TellFailure(const ProgramOptions& options, const char* why) {
  std::fprintf(stderr, "%s\n", why);
  if (!options.headless && options.drive.empty() && !::isatty(STDERR_FILENO)) ShowMessage(options.title, why);
}

}  // namespace

int RunProgram(const ProgramOptions& options, const std::function<void()>& start) {
  if (options.headless && options.drive.empty()) {
    std::fputs("without a window the game needs commands: --drive FILE, or --drive - for the standard input\n", stderr);
    return 2;
  }
  // Returns the memory of large pictures to the system as soon as it is freed.
  mallopt(M_MMAP_THRESHOLD, 128 << 10);
  try {
    // Without a window and without --data, the game writes only into a temporary folder.
    if (!options.data.empty())
      Folders::SetData(options.data);
    else if (!options.headless)
      Folders::SetData(DefaultData(options.title));
    const bool isKept = !options.data.empty() || !options.headless;
    if (isKept && !Folders::ClaimData())
      throw std::runtime_error(
          "the game already runs with the folder " + Folders::Data() +
          ". Two at once would lose spins: end the other one, or choose another folder with --data");
    std::optional<Lines> lines;
    if (!options.drive.empty()) lines.emplace(options.drive);
    Random::Seed(options.seed);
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
