#pragma once

#include <deque>

#include "api/social.h"
#include "sdk/modules/table_info.h"

struct PlayerData : PlayerInfo {
  explicit PlayerData(const PlayerInfo& info) : PlayerInfo(info) {}
  int viewSeatID = 0;  // position on the screen; 0: the player of this device
  bool isTrustee = false, isReady = false;
  std::deque<PlayerWinContentData> winList;  // wins that are still to be shown
  std::string ipLocation;                    // the country's code
  std::vector<std::string> propUses;  // IDs of the props that the player uses, by purpose; the first one is the frame
  int Frame() const;                  // ID of the frame around the player's picture; 0: none
};
using PlayerDataRef = std::shared_ptr<PlayerData>;

// The players at the table. On the screen, the player of this device always has the first seat.
class PlayerModel : public AbstractModel, public IPlayerModel {
 public:
  static PlayerModel& Instance();

  void ResetData() override;
  void OnPlayerEnter(const std::shared_ptr<PlayerInfo>& player, bool isLocal) override;
  void OnPlayerUpdate(const std::shared_ptr<PlayerInfo>&) override {}
  void OnTrustee(std::int64_t userID) override;
  void OnPlayerReady(std::int64_t userID) override;
  void OnPlayerLeave(std::int64_t userID, bool isLocal) override;
  void OnPlayerPropUses(const std::vector<msg::Sub<Slot2::TUserPropUses>>& props) override;
  void OnNotifyWinContent(const PlayerWinContentData& win) override;
  int GetViewIDByUserID(std::int64_t userID) const override;
  std::shared_ptr<PlayerInfo> GetPlayerInfoByUserID(std::int64_t userID) const override;

  const std::vector<PlayerDataRef>& PlayersInfo() const { return players_; }
  PlayerDataRef GetPlayerInfoByViewID(int viewID) const;  // returns null if the seat is free
  std::optional<PlayerWinContentData> GetOneWinContent(
      std::int64_t userID);  // removes and returns the player's oldest unseen win

 private:
  void OnInit() override { ResetData(); }
  PlayerDataRef Find(std::int64_t userID) const;

  std::vector<PlayerDataRef> players_;
  int mySeatID_ = -1, seats_ = 0;
};
