#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/slot.h"
#include "base/texts.h"
#include "engine/ui.h"
#include "framework/architecture.h"

class NullBetSystem : public AbstractSystem, public IBetSystem {
  void OnInit() override {}
};

class NullJackPotSystem : public AbstractSystem, public IJackPotSystem {
  void OnInit() override {}
};

class NullSlotGameSystem : public AbstractSystem, public ISlotGameSystem {
  void OnInit() override {}
  std::string TransGoldByType(const std::string& gold, EGoldShowType, int) override { return GroupedText(gold); }
  void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType) override { text.SetText(GroupedText(gold)); }
  E_FEATURE_GAME LocalCurStatus() const override { return E_FEATURE_GAME::FeatureNone; }
};

class NullFreeGameSystem : public AbstractSystem, public IFreeGameSystem {
  void OnInit() override {}
};

class NullReSpinGameSystem : public AbstractSystem, public IReSpinGameSystem {
  void OnInit() override {}
};

class NullAutoSpinSystem : public AbstractSystem, public IAutoSpinSystem {
  void OnInit() override {}
};

class NullSpinFinishSystem : public AbstractSystem, public ISpinFinishSystem {
  void OnInit() override {}
};

class NullReSpinGmaeModel : public AbstractModel, public IReSpinGmaeModel {
  void OnInit() override {}
};

class NullJackPotModel : public AbstractModel, public IJackPotModel {
  void OnInit() override {}
};

class NullSlotGameModel : public AbstractModel, public ISlotGameModel {
  void OnInit() override {}
  std::int64_t LastBet() const override { return 0; }
};

class NullFreeGameModel : public AbstractModel, public IFreeGameModel {
  void OnInit() override {}
};

class NullTableModel : public AbstractModel, public ITableModel {
  void OnInit() override {}
  int GetCurThemeId() const override { return 0; }
};

class NullAutoSpinModel : public AbstractModel, public IAutoSpinModel {
  void OnInit() override {}
};
