#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/social.h"
#include "framework/architecture.h"

class NullChatSystem : public AbstractSystem, public IChatSystem {
  void OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>&, const std::shared_ptr<PlayerInfo>&) override {}
  void ControlChatEnter(bool) override {}
  void OnInit() override {}
};

class NullSocialSystem : public AbstractSystem, public ISocialSystem {
  bool HasSocialPlaying() const override { return false; }
  msg::Sub<PlatEvent::SocialCfg> GetSocialCfg() override { return {}; }
  void OnInit() override {}
  void ExitSocial() override {}
};

class NullPlayerModel : public AbstractModel, public IPlayerModel {
  void ResetData() override {}
  void OnPlayerEnter(const std::shared_ptr<PlayerInfo>&, bool) override {}
  void OnPlayerUpdate(const std::shared_ptr<PlayerInfo>&) override {}
  void OnTrustee(std::int64_t) override {}
  void OnPlayerReady(std::int64_t) override {}
  void OnPlayerLeave(std::int64_t, bool) override {}
  void OnPlayerPropUses(const std::vector<msg::Sub<Slot2::TUserPropUses>>&) override {}
  void OnNotifyWinContent(const PlayerWinContentData&) override {}
  int GetViewIDByUserID(std::int64_t) const override { return -1; }
  std::shared_ptr<PlayerInfo> GetPlayerInfoByUserID(std::int64_t) const override { return nullptr; }
  void OnInit() override {}
};

class NullChatModel : public AbstractModel, public IChatModel {
  void OnInit() override {}
};

class NullSocialModel : public AbstractModel, public ISocialModel {
  void OnInit() override {}
  void Reset() override {}
};

class NullSocialNet : public AbstractNetEx, public ISocialNet {
  void OnInit() override {}
};
