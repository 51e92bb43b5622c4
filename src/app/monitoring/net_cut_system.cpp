#include "app/monitoring/net_cut_system.h"

#include "api/panels/game.h"
#include "engine/folders.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

// Covers the whole screen while the game reconnects, so that the player can't press anything.
class UINetCut : public SystemView {
  Element<Text> tip{*this, "tip"};

 public:
  UINetCut() {
    BNeedShowSound = true;
    NeedStopSpin = false;
  }
  void OnOpen() override {
    const bool hasRoom = GetSystem<INetCutSystem>()->HasDiskSpace();
    tip->SetText(hasRoom ? "Connecting ..." : "This device has no room left.\nFree some space to play on.");
  }
};
template const PanelClass& PanelOf<UINetCut>();

void NetCutSystem::ShowLoading() { LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetCut); }
void NetCutSystem::HideLoading() { UIKit::ClosePanel<UINetCut>(); }

bool NetCutSystem::HasDiskSpace() const {
  constexpr std::size_t kTrialSize = 256 << 10;
  const std::string trial = Folders::Data() + "/trial";
  const bool written = ReplaceFile(trial, std::string(kTrialSize, '\0'));
  std::remove(trial.c_str());
  return written;
}
