#pragma once
// Stands in while the gifts are not there.

#include "api/shop.h"
#include "ui/panels/layer_manager.h"

class NullGiftSystem : public AbstractSystem, public IGiftSystem {
  void OnInit() override {}
  void LoadLocalValue() override {}
  void SetShowNormalGift() override {}
  void CheckShowLimitGiftChange() override {}
  void SetMonthCard() override {}
  void CheckMonthCardRed() override {}
  bool CheckShowNormalGift() override { return false; }
  void CheckMonthCardChange() override {}
  std::string GetNormalGiftIconPath() override { return "15"; }
  void OpenUINormalGift(int, PopScene) override {}
  void OpenUILimitGift(int, PopScene) override {}
  bool OpenUIMonthCard(int, PopScene) override {
    return bool(LayerManager::OpenPanel(Define::C_Layer::LayerID::UIMonthCard));
  }
  void OpenUIThemeAutoSpin() override { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIThemeAutoSpin); }
};
