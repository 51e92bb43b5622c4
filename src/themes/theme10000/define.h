#pragma once
// The template machine: five reels, thirty lines, free games, five jackpots. All machines of its family are made from
// it.

#include "api/machine_rows.h"
#include "api/slot.h"
#include "slot/config/local_cfg.h"

namespace Theme10000 {

namespace SpecialSymbolId {
constexpr int SCATTER = 20, BONUS = 21, WILD = 1001;
}
constexpr int SPIN_COL = 5, SPIN_ROW = 3, JP_NUM = 5;
constexpr int kSymbols[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, SpecialSymbolId::WILD};

// The machine's configuration, a JSON text.
struct FirstGame : BaseThemeConfig {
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

class ThemeLocalCfg : public AbstractSlotLocalCfg {
 public:
  void LoadResAsync(ResLoader& loader) const;
  float GetShowLineTime(const SlotGame& slot) const override;
  std::string GetLocalThemeLine() const override { return "30LINES"; }

 protected:
  void OnInit() override;
};

// Which reels are slowed down because something may come together on them, and which hold a part of it.
struct Anticipation {
  std::vector<bool> ScatterTingPai = std::vector<bool>(SPIN_COL), ScatterSoundList = ScatterTingPai,
                    BonusTingPai = ScatterTingPai, BonusSoundList = ScatterTingPai;
  bool On(int reel) const;
};
Anticipation Anticipate(const std::vector<std::vector<int>>& reels, bool isPreview);

struct IThemeModel {
  Theme10000::Anticipation Anticipation;
  bool InFree = false;
  Ref<ResLoader> PrefabResLoader;
  std::shared_ptr<ThemeLocalCfg> LocalThemeCfg;
  virtual void SetLocalThemeCfg(const std::string& json) = 0;
  virtual const std::vector<int>& JpWinIndex() const = 0;
  virtual void JpWinIndex(std::vector<int> index) = 0;  // kept for the player

 protected:
  ~IThemeModel() = default;
};

struct IThemeSystem {
  virtual void JpIndexPlus(int jpID) = 0;
  virtual Task<> JpDialog(int jpId, std::int64_t win, std::function<void()> closeBack) = 0;
  virtual void NetMsgReceive(E_FEATURE_GAME eState) = 0;
  virtual std::int64_t GetJpWin(int jpID, const std::vector<msg::Sub<Slot2::TJpWin>>& jpWinList) = 0;
  virtual std::int64_t GetSymbolGold(int symbolID) = 0;
  virtual void ChangeNextSpinStatus(E_FEATURE_GAME curState, bool isReEnter) = 0;

 protected:
  ~IThemeSystem() = default;
};

struct IThemeNet {
 protected:
  ~IThemeNet() = default;
};

}  // namespace Theme10000
