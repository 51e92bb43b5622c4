#pragma once
// Shows which jackpots of a machine are open at the current bet, and tells when one opens or closes.

#include <cstdint>
#include <string>

#include "api/bases.h"
#include "engine/ui.h"

class Tween;

enum class LockType { MASK, GREY };  // a cover lies over what is locked, or it loses its colours

// By jackpot, the smallest first; each list may be shorter, or empty.
struct JackpotLockTipData {
  std::vector<Ref<Node>> ObjectMask;
  std::vector<Ref<Image>> Bg;
  Color BgColor;
  float BgBrightness = 1;
  std::vector<Ref<Text>> Text;
  Color TextColor;
  std::vector<Ref<Node>> ObjectUnlock, ObjectLock;  // tips
  std::int64_t LastBet = 0;
  std::vector<Ref<Node>> UnlockEffect, LockEffect;
  ::LockType LockType{};
  std::string LockSound, UnlockSound;
};

class JackpotLockTip : public AbstractMonoController {
 public:
  void InitLockTip(JackpotLockTipData data);
  void UpdateBet(std::int64_t newBet, const std::vector<std::int64_t>& unlockJpList);
  void ShowTip(Node& tip);  // for some seconds; ends the one before it
  void HideTip(Node& tip);
  void SetBgLock(int index, bool isLock);

 protected:
  void OnListenEvent() override;  // the reels need its place

 private:
  void Tell(const std::vector<std::size_t>& changed, const std::vector<Ref<Node>>& tips,
            const std::vector<Ref<Node>>& effects, const std::string& sound);

  JackpotLockTipData data_;
  bool isInit_ = false;
  Ref<Tween> showTipSequence_;
  Ref<Node> showingTip_;
};
