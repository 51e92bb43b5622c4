#pragma once
// The platform: the player's state on the server, and the requests that change it.

#include "app/define/constants.h"
#include "protocol/message.h"

struct IPlatSystem {
  virtual int GetHallSpecialActive() = 0;  // the seasonal event that dresses the lobby; 0: none
  virtual msg::Sub<PlatEvent::HuntInfo> GetCollectSys(int id) = 0;  // none while it is not there; 1: the world hunt
  // Whether the two times fall on different days of the player's.
  virtual bool CheckIsDiffDay(std::int64_t time1, std::int64_t time2, bool isSecond) const = 0;

 protected:
  ~IPlatSystem() = default;
};

struct IPlatModel {
  virtual int GetPlayID(int sceneID) const = 0;  // the machine that this kind of table is; 0: none
  virtual int PerformLevel() const = 0;          // the level that is shown
  virtual msg::Sub<PlatEvent::UserVipInfo> VipInfo() const = 0;
  virtual msg::Sub<PlatEvent::UserStatsInfo> UserStatsInfo() const = 0;
  virtual int HeadFrame() const = 0;
  virtual void HeadFrame(int id) = 0;
  virtual msg::Sub<PlatEvent::HallPlayCfg> GetPlayCfg(int playID) const = 0;  // none for an unknown machine
  virtual void AddPropExpireInfos(const std::vector<msg::Sub<PlatEvent::ExpireProp>>& props) = 0;
  virtual msg::Sub<PlatEvent::UserCommonInfo> UserInfo() const = 0;  // none before the login
  virtual msg::Sub<PlatEvent::PlatCommonCfg> PlatCfg() const = 0;
  virtual bool GetClientStatus(Define::C_Common::ClientStatusType type) const = 0;
  virtual bool IsNewVip() const = 0;
  virtual int PerformPopLevel() const = 0;  // the level that pop-ups after a level-up go by

 protected:
  ~IPlatModel() = default;
};

struct IPlatNet {
  virtual void ReqChoosePropUses(Define::C_Common::PropUsesType type, const std::string& prop) = 0;
  virtual void ReqGetBroadcastList(const std::vector<int>& types, int version) = 0;
  virtual void ReqFristGift() = 0;  // the state of the first purchase: GetFGiftEvent
  virtual void ReqOperClientStatus(Define::C_Common::ClientStatusType type) = 0;  // sets that flag for good
  virtual void ReqSetOpenStore() = 0;                                             // the shop was opened

 protected:
  ~IPlatNet() = default;
};
