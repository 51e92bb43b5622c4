#pragma once

#include <deque>

#include "api/social.h"
#include "sdk/modules/table_info.h"

// A player at the table.
struct PlayerData : PlayerInfo {
  explicit PlayerData(const PlayerInfo& info) : PlayerInfo(info) {}
  int viewSeatID = 0;  // seat on the screen; 0: the own player
  bool isTrustee = false, isReady = false;
  std::deque<PlayerWinContentData> winList;  // wins that are still to be shown
  std::string ipLocation;                    // the country's code
  std::vector<std::string> propUses;         // props in use, by purpose; the first is the frame
  int Frame() const;                         // around the player's picture
};
using PlayerDataRef = std::shared_ptr<PlayerData>;

// The players at a table. Seats on the screen are counted from the own one.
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
  PlayerDataRef GetPlayerInfoByViewID(int viewID) const;                      // null: the seat is free
  std::optional<PlayerWinContentData> GetOneWinContent(std::int64_t userID);  // removes and returns the oldest one

 private:
  void OnInit() override { ResetData(); }
  PlayerDataRef Find(std::int64_t userID) const;

  std::vector<PlayerDataRef> players_;
  int mySeatID_ = -1, seats_ = 0;
};
