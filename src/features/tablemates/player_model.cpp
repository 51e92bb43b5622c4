#include "features/tablemates/player_model.h"

#include "api/game_app.h"
#include "api/json.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "protocol/ThemeCommon/table_news.msg.h"

namespace {

struct PlayerGpsInfoData {
  std::string ipLocation;
  template <class T>
  using Members = MemberTable<&T::ipLocation>;
};

// Returns the country's code, such as "US". `ipInfo` is a JSON record with the player's location, or only the code.
std::string CountryIn(const std::string& ipInfo) {
  constexpr std::size_t kMaxCodeLength = 5;
  if (!ipInfo.starts_with('{')) return ipInfo.size() <= kMaxCodeLength ? ipInfo : "";
  const auto place = GameApp::Interface().GetUtility<IJson>()->Decode<PlayerGpsInfoData>(ipInfo);
  return place ? place->ipLocation : "";
}

}  // namespace

int PlayerData::Frame() const { return propUses.empty() ? 0 : ParseNumber<int>(propUses.front()).value_or(0); }

PlayerModel& PlayerModel::Instance() {
  return static_cast<PlayerModel&>(*GameApp::Interface().GetModel<IPlayerModel>());
}

void PlayerModel::ResetData() {
  seats_ = std::max(0, TotalPlayer);
  mySeatID_ = -1;
  players_.clear();
}

PlayerDataRef PlayerModel::Find(std::int64_t userID) const {
  const auto found = std::ranges::find(players_, userID, [](const auto& player) { return player->userID; });
  return found == players_.end() ? nullptr : *found;
}

// The player of this device must enter first, because the other players' positions are counted from that seat.
void PlayerModel::OnPlayerEnter(const std::shared_ptr<PlayerInfo>& player, bool isLocal) {
  if (isLocal) mySeatID_ = player->seatID, players_.clear();
  if (seats_ < 1 || mySeatID_ < 0) return LogWarning("a player came to the table before its own");
  std::erase_if(players_, [&](const auto& other) { return other->userID == player->userID; });
  const auto entry = std::make_shared<PlayerData>(*player);
  entry->viewSeatID = (WrapSub<int>(mySeatID_, player->seatID) % seats_ + seats_) % seats_;
  entry->ipLocation = CountryIn(player->ipInfo);
  players_.push_back(entry);
}

void PlayerModel::OnPlayerLeave(std::int64_t userID, bool isLocal) {
  if (isLocal) return players_.clear();
  std::erase_if(players_, [userID](const auto& player) { return player->userID == userID; });
}

void PlayerModel::OnTrustee(std::int64_t userID) {
  if (const PlayerDataRef player = Find(userID)) player->isTrustee = true;
}
void PlayerModel::OnPlayerReady(std::int64_t userID) {
  if (const PlayerDataRef player = Find(userID)) player->isReady = true;
}

void PlayerModel::OnPlayerPropUses(const std::vector<msg::Sub<Slot2::TUserPropUses>>& props) {
  for (const auto& each : props) {
    const PlayerDataRef player = Find(each->iUserID);
    if (!player) continue;
    player->propUses = each->propUses;
    if (!each->ipInfo->empty()) player->ipLocation = CountryIn(each->ipInfo);
  }
}

void PlayerModel::OnNotifyWinContent(const PlayerWinContentData& win) {
  if (const PlayerDataRef player = Find(win.userID)) player->winList.push_back(win);
}
std::optional<PlayerWinContentData> PlayerModel::GetOneWinContent(std::int64_t userID) {
  const PlayerDataRef player = Find(userID);
  if (!player || player->winList.empty()) return {};
  const PlayerWinContentData win = player->winList.front();
  player->winList.pop_front();
  return win;
}

int PlayerModel::GetViewIDByUserID(std::int64_t userID) const {
  const PlayerDataRef player = Find(userID);
  return player ? player->viewSeatID : -1;
}
std::shared_ptr<PlayerInfo> PlayerModel::GetPlayerInfoByUserID(std::int64_t userID) const { return Find(userID); }
PlayerDataRef PlayerModel::GetPlayerInfoByViewID(int viewID) const {
  const auto found = std::ranges::find(players_, viewID, [](const auto& player) { return player->viewSeatID; });
  return found == players_.end() ? nullptr : *found;
}
