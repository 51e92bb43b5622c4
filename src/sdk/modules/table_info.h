#pragma once
// The table at which the player sits, and all players at this table.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "protocol/message.h"

namespace vexosdk {
struct Ans_TablePlayerInfo;
}

struct PlayerInfo {
  struct Gift {
    std::int32_t id = 0, SendNum = 0, ReceiveNum = 0, RemainNum = 0;
  };
  struct PointLv {
    std::int64_t currExp = 0, nextLvNeedExp = 0;
    std::int32_t lv = 0;
    std::string lvName;
  };
  struct VIPInfo {
    std::int32_t lv = 0, ext = 0, expire = 0;
  };
  struct UserSectionInfo {
    std::int32_t sectionID = 0, level = 0;
  };
  struct RoleInfo {
    std::int32_t roleID = 0, level = 0, skinID = 0;
  };
  struct TGoodsInfo {
    std::int32_t goodsType = 0;
    std::int64_t nowNum = 0;
  };

  PlayerInfo() = default;
  explicit PlayerInfo(const vexosdk::Ans_TablePlayerInfo& player);
  // Updates bean, points, matchPoints, gameGd and picUrl.
  void Update(const vexosdk::Ans_TablePlayerInfo& change);

  std::int32_t seatID = 0;
  std::int64_t userID = 0;
  std::string nickName, headUrl;
  std::int32_t isAdmin = 0;
  std::int32_t win = 0, loss = 0, equal = 0, esc = 0;
  std::int64_t bean = 0, points = 0;
  std::int32_t sex = 0;
  std::int32_t achieveID = 0;
  std::int32_t gameBoxID = 0;
  std::int32_t vipLv = 0, gradeLv = 0, activeVaule = 0;
  std::int32_t matchPoints = 0, matchRank = 0, matchWeekRank = 0;
  std::int32_t gameGd = 0;
  std::int32_t achieveid = 0;
  std::vector<Gift> vGiftList;
  std::string picUrl;
  std::int32_t thirdIntExtra = 0;
  std::int32_t glamourVal = 0;
  std::string openID;
  std::int32_t platType = 0;
  std::int32_t cfgLastSendTime = 0;
  std::string merchantName, ipInfo;
  std::int32_t majorGameID = 0;
  std::int64_t newbean = 0, newpoints = 0;
  std::shared_ptr<PointLv> expLv;
  std::int64_t fingerBean = 0;
  VIPInfo vipInfo;
  UserSectionInfo sectionInfo;
  RoleInfo roleInfo;
  std::vector<TGoodsInfo> tGoodsInfos;
  std::vector<std::int32_t> diyExtendFlag;
  std::int32_t lookUserID = 0;
  std::string gameInfos;
  std::int32_t extend = 0;
};
using PlayerInfoRef = std::shared_ptr<PlayerInfo>;

struct TableInfo {
  std::int32_t roomID = 0, tableID = 0, gameID = 0;
  std::int32_t senceID = 0;  // the machine's ID
  std::string tableName;
  std::int32_t tableType = 0, gameType = 0;
  std::vector<PlayerInfoRef> players;  // all players and onlookers; the player of this device comes first
};
using TableInfoRef = std::shared_ptr<TableInfo>;
