#pragma once
// The state of a level in a machine's pass: on the free track, and on the plus track, which is bought.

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
  CustomPassLockState plusLockState{};  // a locked reward can be due, too
  int level = 0;
  bool infi = false;                                             // the last level, which is reached again and again
  std::vector<msg::Sub<PlatEvent::PassRewardCfg>> allRewardCfg;  // the level's rewards, by track

  std::vector<msg::Sub<PlatEvent::GoodsCfg>> Goods(CustomPassTrack track) const;
};

struct CustomPassSystem {
  static bool IsCollected(const PlatEvent::UserPassInfo& userPass, CustomPassTrack track, int level);
  static void UnpackData(CustomPassEntity& self, const PlatEvent::UserPassInfo& userPass,
                         const PlatEvent::PassInfo& passCfg, int level);
};
