#include "app/watch/net_cut_system.h"

#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

// Lies over everything while the game reconnects. It has no buttons.
class UINetCut : public SystemView {
  Element<Text> tip{*this, "tip"};

 public:
  UINetCut() {
    BNeedShowSound = true;
    NeedStopSpin = false;
  }
  void OnOpen() override { tip->SetText("Connecting ..."); }
};
template const PanelClass& PanelOf<UINetCut>();

void NetCutSystem::ShowLoading() { LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetCut); }
void NetCutSystem::HideLoading() { UIKit::ClosePanel<UINetCut>(); }
