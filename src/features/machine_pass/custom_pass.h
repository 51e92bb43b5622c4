#pragma once
// A level of a machine's pass: its rewards on the free track, and on the plus track, which is for sale.

namespace PlatEvent {
struct GoodsCfg;
struct PassInfo;
struct PassRewardCfg;
struct UserPassInfo;
}  // namespace PlatEvent

enum class CustomPassCollectState { NoCollect, CanCollect, Collected };
enum class CustomPassLockState { Lock, UnLock };
enum CustomPassTrack { kFreeTrack, kPlusTrack };

struct CustomPassEntity {
  CustomPassCollectState normalPassState{}, plusPassState{};
  // Whether the player still has to buy the plus track.
  CustomPassLockState plusLockState{};
  int level = 0;
  bool infi = false;  // true: the last level, whose plus reward can be won again and again
  std::vector<msg::Sub<PlatEvent::PassRewardCfg>> allRewardCfg;  // rewards of this level, one entry for each track

  std::vector<msg::Sub<PlatEvent::GoodsCfg>> Goods(CustomPassTrack track) const;
};

struct CustomPassSystem {
  static bool IsCollected(const PlatEvent::UserPassInfo& userPass, CustomPassTrack track, int level);
  static void UnpackData(CustomPassEntity& self, const PlatEvent::UserPassInfo& userPass,
                         const PlatEvent::PassInfo& passCfg, int level);
};
