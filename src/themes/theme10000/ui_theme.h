#pragma once

#include "slot/machine/spin_steps.h"
#include "slot/machine/theme_view.h"
#include "themes/theme10000/define.h"
#include "themes/theme10000/jackpots.h"

namespace Theme10000 {

class UITheme_10000;

// What the base game and the free game have in common.
class ReelTheme : public IThemeNew {
 public:
  explicit ReelTheme(UITheme_10000& view) : view_(view) {}
  void HandleSpinStart() override;
  void OnReelFallBottom(int col) override;
  void OnReelFastFallBottom(int col) override;

 protected:
  static void HoldAfterLines(SlotGame& board);
  std::vector<SlotStopSpinCfg> GetStopSpinConfig(const SlotGame& slot) const;
  UITheme_10000& view_;
};

class NgTheme_10000 : public ReelTheme {
 public:
  using ReelTheme::ReelTheme;
  Task<> HandleServerSpinResult(bool isReEnter) override;
  Task<> HandleChangeState(E_FEATURE_GAME, TURN_SPIN_STATUS, bool isReEnter) override {
    return HandleServerSpinResult(isReEnter);
  }
  Task<> HandleSpinEnd(SlotGame& slot, bool isReEnter) override;

 private:
  Task<> ShowJackpots();
};

class FgTheme_10000 : public ReelTheme {
 public:
  using ReelTheme::ReelTheme;
  Task<> HandleServerSpinResult(bool isReEnter) override;
  Task<> HandleChangeState(E_FEATURE_GAME lastState, TURN_SPIN_STATUS turnState, bool isReEnter) override;
  Task<> HandleSpinEnd(SlotGame& slot, bool isReEnter) override;
  void ChangeThemeBoard(bool isInit) override;
  void StopShowFreeLine();

 private:
  void TellFreeTimes();
  void SetServerResult(SlotGame& slot, bool isReEnter);
  Task<> ShowFreeLine(bool isReEnter, const SlotGame& slot);
  void FreeEnd(SlotGame& slot, bool isReEnter);

  std::shared_ptr<Promised<bool>> freeLines_;  // the lines are being shown
  double linesShownAt_ = 0;
};

// This machine has no bonus game of its own; those made from it fill this in.
class BgTheme_10000 : public IThemeNew {
 public:
  Task<> HandleServerSpinResult(bool) override { co_return; }
  Task<> HandleChangeState(E_FEATURE_GAME, TURN_SPIN_STATUS, bool) override { co_return; }
  Task<> HandleSpinEnd(SlotGame&, bool) override { co_return; }
};

class UITheme_10000 : public AbstractThemeViewNew {
 public:
  void ShowTingPai(int reel, bool active);
  // The symbols that brought a feature come forward, with a bell.
  Task<> ShowEnterSpecialAnimAsync(bool isReEnter, SlotGame& board);
  const Theme10000::Anticipation& Anticipation() const { return GetModel<IThemeModel>()->Anticipation; }
  using AbstractThemeViewNew::ShowBigWinEffectAnim;

 protected:
  void RegisterTheme() override;
  void InitSymbolList(SlotGame& slot) override;
  void UpdateReelList(SlotGame& slot, int wheelId) override;
  IThemeNew* NgTheme() override { return &ng_; }
  IThemeNew* FgTheme() override { return &fg_; }
  IThemeNew* BgTheme() override { return &bg_; }
  void OpenPayTable() override;
  void QuickFunc() override;

 private:
  Elements<Node> boards{*this, "Board{}", 3};
  Element<Image> spinMask{*this, "spinButtonMask"};
  Element<Node> jpNode{*this, "jpNode"};
  Prototype<Node> tingPaiPrefab{*this, "tingPai"};

  NgTheme_10000 ng_{*this};
  FgTheme_10000 fg_{*this};
  BgTheme_10000 bg_;
  ReelLight tingPai_{tingPaiPrefab};  // over the reel that is slowed down
};

}  // namespace Theme10000
