#pragma once
// Base class for tests of the SDK's core. The test sets the configuration texts and the native layer's replies.

#include "../engine/world.h"
#include "base/files/file_io.h"
#include "engine/folders.h"
#include "engine/native_layer.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"
#include "startup/sdk/sdk_parts.h"

struct Core : World {
  Core() {
    Folders::SetContent(Folders::Data() + "/content");
    NativeLayer::SetAnswers("");
  }

  // Sets a configuration text that is shipped with the game: "VexoSDK" or "VexoSDK_Module".
  void Ship(const std::string& name, const std::string& text) {
    const std::string path = Folders::Resources() + "/Config/" + name + ".json";
    Files::MakeFolderOf(path);
    Files::Write(path, text);
  }
  // Starts the SDK. Runs no frame, so the start isn't finished yet.
  void Begin(const std::string& product = R"({"gameId": 7, "gameVersion": "100"})",
             const std::string& name = "started") {
    GameSDK::Instance().Initialize(product, false, Teller(name));
  }
  void Start(const std::string& product = R"({"gameId": 7, "gameVersion": "100"})") {
    Begin(product);
    engine.RunFor(0.2);
    EXPECT_EQ(TakeLog(), std::vector<std::string>{"started"});
  }
  BaseGamePlat& Plat() { return GameSDK::GamePlat(); }

  // Returns the calls that the native layer has got since the last call of Asked. An action is written as its number,
  // such as "88 text".
  static std::vector<std::string> Asked() {
    std::vector<std::string> asked;
    for (const NativeCall& call : NativeLayer::Calls())
      asked.push_back((call.call == "action" ? std::to_string(call.code) : call.call) +
                      (call.text.empty() ? "" : " " + call.text));
    NativeLayer::ForgetCalls();
    return asked;
  }
};

using Lines = std::vector<std::string>;
