#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/stamp.h"
#include "framework/architecture.h"

class NullStampSystem : public AbstractSystem, public IStampSystem {
  void OnInit() override {}
  int CheckTypeStampNum(const std::vector<msg::Sub<PlatEvent::StampInfo>>&, int, int) override { return 0; }
  void SaveLocalStampDataByStampPackage(const msg::Sub<PlatEvent::StampPackage>&) override {}
  void AddMagiStamp(const msg::Sub<PlatEvent::PropExpireInfo>&) override {}
  void ReSetStampLocalData() override {}
  bool CheckIsNewStamp() const override { return false; }
  int GetSeasonXZType(int season) override { return -season - 60; }
  void OpenStampPanel(int) override {}
  void CheckXZSeasonInBack(int) override {}
  void CheckeReset() override {}
};

class NullStampModel : public AbstractModel, public IStampModel {
  void OnInit() override {}
  bool& IsChangeMagic() override { return isChangeMagic; }
  bool isChangeMagic = false;
  void TakeConfig(const std::string&) override {}
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect>& AlbumCollect() override { return albumCollect_; }
  void UpdateStampInfo(std::int64_t, int) override {}
  msg::Sub<PlatEvent::Rsp_NotifyAlbumCollect> albumCollect_;
  int CurSeason() const override { return 1; }
};
