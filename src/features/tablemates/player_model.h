#pragma once

#include <deque>

#include "api/social.h"
#include "sdk/modules/table_info.h"

// One who sits at the table.
struct PlayerData : PlayerInfo {
  explicit PlayerData(const PlayerInfo& info) : PlayerInfo(info) {}
  int viewSeatID = 0;  // on the screen; 0: the player himself
  bool isTrustee = false, isReady = false;
  std::deque<PlayerWinContentData> winList;  // that have still to be shown
  std::string ipLocation;                    // his country
  std::vector<std::string> propUses;         // by their use, from 1 on
  int Frame() const;                         // around his picture
};
using PlayerDataRef = std::shared_ptr<PlayerData>;

// Who sits where. Seats on the screen are counted from the player's own.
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
  PlayerDataRef GetPlayerInfoByViewID(int viewID) const;                      // or none
  std::optional<PlayerWinContentData> GetOneWinContent(std::int64_t userID);  // the oldest, which is gone then

 private:
  void OnInit() override { ResetData(); }
  PlayerDataRef Find(std::int64_t userID) const;

  std::vector<PlayerDataRef> players_;
  int mySeatID_ = -1, seats_ = 0;
};
