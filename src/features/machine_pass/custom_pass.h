#pragma once
// How one level of a machine's pass stands for the player, on its free track and on the one that is bought.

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
  CustomPassLockState plusLockState{};  // a locked reward can wait all the same
  int level = 0;
  bool infi = false;                                             // the last one: it is reached again and again
  std::vector<msg::Sub<PlatEvent::PassRewardCfg>> allRewardCfg;  // its own

  std::vector<msg::Sub<PlatEvent::GoodsCfg>> Goods(CustomPassTrack track) const;
};

struct CustomPassSystem {
  static bool IsCollected(const PlatEvent::UserPassInfo& his, CustomPassTrack track, int level);
  static void UnpackData(CustomPassEntity& self, const PlatEvent::UserPassInfo& his, const PlatEvent::PassInfo& passCfg,
                         int level);
};
