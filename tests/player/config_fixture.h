#pragma once

#include <filesystem>

#include "../ui/panel_fixture.h"
#include "engine/folders.h"
#include "ui/release_manager.h"

// A game with the test's own configuration texts.
struct ConfigFixture : PanelFixture {
  void Ship(const std::string& name, std::string_view json) {
    const std::string content = Folders::Data() + "/content";  // it is removed at the test's end
    std::filesystem::create_directories(content + "/resources/configs_json_abjson");
    ReplaceFile(content + "/resources/configs_json_abjson/" + name + ".json", json);
    Folders::SetContent(content);
    ReleaseManager::Instance().node->Destroy();
    Run(0.02);  // forgets that the text was missing
  }
};
