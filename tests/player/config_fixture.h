#pragma once

#include <filesystem>

#include "../ui/panel_fixture.h"
#include "engine/folders.h"
#include "ui/release_manager.h"

// A game whose configuration texts are set by the test.
struct ConfigFixture : PanelFixture {
  void Ship(const std::string& name, std::string_view json) {
    const std::string content = Folders::Data() + "/content";  // this folder is removed at the end of the test
    std::filesystem::create_directories(content + "/resources/configs_json_abjson");
    ReplaceFile(content + "/resources/configs_json_abjson/" + name + ".json", json);
    Folders::SetContent(content);
    ReleaseManager::Instance().node->Destroy();
    Run(0.02);  // removes the old ReleaseManager, which still says that the text is missing
  }
};
