#pragma once
// Settings that the server drives.

#include <optional>
#include <string>
#include <vector>
#include "base/reflection/members.h"

namespace QHModelData {

// Which pop-ups each moment may show. The lists have a place for every moment: that of its number, counted from 1.
struct ScenePopSort {
  std::vector<int> sceneLst, ctrlTimesLst, ctrlGiftNumLst;
  std::vector<std::vector<int>> sceneGiftLst, scenePopUILst;
  template <class T>
  using Members = MemberTable<&T::sceneLst, &T::ctrlTimesLst, &T::ctrlGiftNumLst, &T::sceneGiftLst, &T::scenePopUILst>;
};

struct SceneGiftData {
  int giftId = 0;
  int ctrlTimes = 0;             // how often a day it may be shown at each moment; -1: always
  std::vector<int> showTimeLst;  // how often it was, a number for each moment
  template <class T>
  using Members = MemberTable<&T::giftId, &T::ctrlTimes, &T::showTimeLst>;
};
struct SceneGiftCfg {
  std::vector<std::string> sceneGiftLst;      // "101_3": a gift and its ctrlTimes
  std::vector<SceneGiftData> resolveGiftLst;  // the same
  template <class T>
  using Members = MemberTable<&T::sceneGiftLst, &T::resolveGiftLst>;
};

}  // namespace QHModelData

struct IQHModel {
  virtual std::optional<QHModelData::ScenePopSort> ScenePopSort() = 0;
  virtual std::optional<QHModelData::SceneGiftCfg> SceneGiftCfg() = 0;

 protected:
  ~IQHModel() = default;
};
