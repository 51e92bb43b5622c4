// The gallery shows the widgets that several parts of the game use. It can be used in a window, or by commands:
//
//   build/dev/tests/gallery/gallery
//   printf 'tap Toasts\ntap Long\nshot toast.png\n' | build/dev/tests/gallery/gallery --headless --drive -

#include <CLI/CLI.hpp>

#include "api/game_app.h"
#include "engine/program.h"
#include "framework/kit_adapters.h"
#include "framework/res_kit.h"
#include "framework/stand_in_bundles.h"
#include "gallery.h"
#include "game/game_nets.h"

int main(int count, char** arguments) {
  CLI::App app("The game's shared widgets.", "gallery");
  ProgramOptions options;
  std::pair<int, int> screen{options.width, options.height};
  app.add_flag("--headless", options.headless, "no window; game time runs as fast as it can");
  app.add_option("--drive", options.drive, "commands as for the game; - reads them from the standard input");
  app.add_option("--screen", screen, "width and height of the device's screen in pixels")->check(CLI::Range(100, 8000));
  CLI11_PARSE(app, count, arguments);
  std::tie(options.width, options.height) = screen;
  return RunProgram(options, [] {
    UseStandInBundles();
    UseGameNets();
    ResKit::Init();
    UIKitWithResKitInit::Init();
    GameApp::Interface();
    OpenGallery();
  });
}
