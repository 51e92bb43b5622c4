#pragma once
// Shows which jackpots of a machine are open at the current bet, and tells when one opens or closes.

#include <cstdint>
#include <string>

#include "api/base_classes.h"
#include "engine/ui.h"

class Tween;

enum class LockType { MASK, GREY };  // locked jackpots are covered, or turn gray

// Each list has one entry for each jackpot, the smallest jackpot first. Missing entries are ignored.
struct JackpotLockTipData {
  std::vector<Ref<Node>> ObjectMask;
  std::vector<Ref<Image>> Bg;
  Color BgColor;
  float BgBrightness = 1;
  std::vector<Ref<Text>> Text;
  Color TextColor;
  std::vector<Ref<Node>> ObjectUnlock, ObjectLock;  // tips for a jackpot that a new bet has opened, or locked
  std::int64_t LastBet = 0;
  std::vector<Ref<Node>> UnlockEffect, LockEffect;
  ::LockType LockType{};
  std::string LockSound, UnlockSound;
};

class JackpotLockTip : public AbstractMonoController {
 public:
  void InitLockTip(JackpotLockTipData data);
  void UpdateBet(std::int64_t newBet, const std::vector<std::int64_t>& unlockJpList);
  void ShowTip(Node& tip);  // shows `tip` for some seconds, and closes a tip that is still open
  void HideTip(Node& tip);
  void SetBgLock(int index, bool isLock);

 protected:
  void OnListenEvent() override;  // closes the tip when the reels start

 private:
  void Tell(const std::vector<std::size_t>& changed, const std::vector<Ref<Node>>& tips,
            const std::vector<Ref<Node>>& effects, const std::string& sound);

  JackpotLockTipData data_;
  bool isInit_ = false;
  Ref<Tween> showTipSequence_;
  Ref<Node> showingTip_;
};
