#include <CLI/CLI.hpp>

#include "engine/log.h"
#include "engine/program.h"
#include "game/start_game.h"

int main(int count, char** arguments) {
  CLI::App app("The game, in a window or without one.", "game");
  ProgramOptions options{.title = "Velmora", .icon = "🎰"};
  std::string gateway, logLevel = "warning";
  const std::map<std::string, LogLevel> levels = {{"debug", LogLevel::Debug},
                                                  {"info", LogLevel::Info},
                                                  {"warning", LogLevel::Warning},
                                                  {"error", LogLevel::Error},
                                                  {"off", LogLevel::Off}};
  app.add_flag("--headless", options.headless, "no window; game time runs as fast as it can");
  app.add_option("--drive", options.drive, "play by the commands of this file; - reads them from the standard input");
  app.add_option("--gateway", gateway, "HOST:PORT or a ws:// or wss:// address in place of the gateway inside");
  app.add_option("--speed", options.speed, "game seconds a second")->check(CLI::Range(0.01, 1000.0));
  app.add_option(
      "--data", options.data,
      "folder for all that the game keeps; otherwise data/ beside ./play, and headless one that ends with it");
  app.add_option("--seed", options.seed, "number that all chance starts from");
  app.add_option("--log", logLevel, "debug, info, warning, error or off")->check(CLI::IsMember(levels));
  std::pair<int, int> screen{options.width, options.height};
  app.add_option("--screen", screen, "width and height of the device's screen in pixels")
      ->delimiter(',')
      ->type_name("WIDTH,HEIGHT")
      ->check(CLI::Range(100, 8000));
  CLI11_PARSE(app, count, arguments);

  SetLogLevel(levels.at(logLevel));
  std::tie(options.width, options.height) = screen;
  // If the gateway is another program, runs at normal speed, because that gateway runs in real time.
  if (!gateway.empty() && options.speed == 0) options.speed = 1;
  return RunProgram(options, [&] { StartGame(gateway); });
}
