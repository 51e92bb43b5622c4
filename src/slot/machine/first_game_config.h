#pragma once
// The content of every machine's "FirstGame.json".

#include "slot/config/config_rows.h"

struct FirstGameConfig : BaseThemeConfig {
  std::vector<BaseFixReel> FixReel;
  std::vector<BaseRandomReel> RandomReel;
  std::vector<BaseJpMultipleConfig> JpMultipleConfig;
  std::vector<BaseSymbolReplaceConfig> SymbolReplaceConfig;
  std::vector<BaseLineWinConfig> LineWinConfig;
  std::vector<BasePayTableMultiple> PayTableMultiple;
  std::vector<BaseUpDownConfig> UpDownConfig;
  template <class T>
  using Members = MemberTable<Inherits<BaseThemeConfig>, &T::FixReel, &T::RandomReel, &T::JpMultipleConfig,
                              &T::SymbolReplaceConfig, &T::LineWinConfig, &T::PayTableMultiple, &T::UpDownConfig>;
};
