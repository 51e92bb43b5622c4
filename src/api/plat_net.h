#pragma once
// Requests to the platform.
//
//   GetNet<IPlatNet>()->ReqGetPlatInfo();
//   Listen<RspGetPlatInfoEvent>([this](const auto& answer) { ... });

#include <cstdint>
#include <string>
#include <vector>

#include "protocol/message.h"

namespace Define::C_Common {
enum class ClientStatusType;
enum class PropUsesType;
enum class RankType;
}  // namespace Define::C_Common

// None of the requests waits: what comes of them arrives as an event. An optional argument of -1 is not sent.
struct IPlatNet {
  virtual void Send(int cmdId, const msg::Message& request) = 0;  // all requests go this way
  // Some requests are sent again after the next login when the connection is lost before their answer.
  virtual void TryMapSendMsg() = 0;   // sends them
  virtual void ClearUnSendMsg() = 0;  // forgets them

  // What more than one feature asks. Each asks for its own things itself (its messages.h).
  void ReqGetPlatInfo();
  void RsqGetUserStatsInfo(std::int64_t userID);                      // 1: the player himself
  void ReqOperClientStatus(Define::C_Common::ClientStatusType type);  // sets that flag for good
  void ReqDotNoviceGuide(int step);
  void ReqPluginBoot(int type);
  void ReqSendClientVer(int ver, int verType);
  void ReqChangeUserPicUrl(const std::string& picUrl);
  void ReqChoosePropUses(Define::C_Common::PropUsesType type, const std::string& prop);
  void ReqGetBroadcastList(std::vector<int> typeList, int version);
  void ReqLiftTimeAward(int type);
  void ReqGetStoreInfo();
  void ReqFristGift();     // the state of the first purchase: GetFGiftEvent
  void ReqSetOpenStore();  // the shop was opened
  void ReqSaveInfo();
  void ReqAdvertisement();
  void ReqCLevelAward(int type, int lv, int order = -1, std::string otherMsg = {});
  void ReqActiveSend(int type, std::string data);
  void RsqCollectPass(int level, int isPlus, int type);
  int askedPass = 0;  // the last type of those, which an answer may leave out
  void ReqOutNewThemeCard(int themeID);
  void ReqNewIslandPass();
  void ReqGetRankList(Define::C_Common::RankType type, int setRank);  // RspGetRankListEvent
  void ReqCollectRankReward(Define::C_Common::RankType type);
  void ReqGetUserHuntInfo();

 protected:
  ~IPlatNet() = default;
};
