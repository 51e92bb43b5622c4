#include "sdk/modules/table_info.h"

#include "protocol/SDK_Table.msg.h"

PlayerInfo::PlayerInfo(const vexosdk::Ans_TablePlayerInfo& player)
    : seatID(player.seatID),
      userID(player.userID),
      nickName(player.nickName),
      headUrl(player.headUrl),
      isAdmin(player.isAdmin),
      win(player.win),
      loss(player.loss),
      equal(player.equal),
      esc(player.esc),
      bean(player.bean),
      points(player.points),
      sex(player.sex),
      achieveID(player.achieveID),
      gameBoxID(player.gameBoxID),
      vipLv(player.vipLv),
      gradeLv(player.gradeLv),
      activeVaule(player.curAcitveVal),
      matchPoints(player.matchPoints),
      matchRank(player.matchRank),
      matchWeekRank(player.matchWeekRank),
      gameGd(player.gameGd),
      achieveid(player.achieveID),
      picUrl(player.picUrl2),
      glamourVal(player.glamourVal),
      openID(player.openID),
      platType(player.platType),
      ipInfo(player.ipInfo),
      fingerBean(player.fingerBean),
      vipInfo{player.vipNewLv, player.vipNewExPara1, player.vipNewExpire},
      diyExtendFlag(player.diyExtendFlag),
      gameInfos(player.gameInfos),
      extend(player.extend) {
  for (const auto& gift : player.myGiftList)
    vGiftList.push_back({gift->id, gift->SendNum, gift->ReceiveNum, gift->RemainNum});
  for (const auto& goods : player.goods) tGoodsInfos.push_back({goods->goodsType, goods->nowNum});
  if (const auto& section = player.userSectionInfo) sectionInfo = {section->sectionID, section->level};
  if (const auto& role = player.roleInfo) roleInfo = {role->roleID, role->level, role->skinID};
}

void PlayerInfo::Update(const vexosdk::Ans_TablePlayerInfo& change) {
  bean = change.bean;
  points = change.points;
  gameGd = change.gameGd;
  matchPoints = change.matchPoints;
  picUrl = change.picUrl2;
}
