#pragma once
// Requests to the part of the server that manages players and features.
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

// Requests return at once: the reply arrives as an event. An optional argument of -1 isn't sent.
struct IPlatNet {
  virtual void Send(int cmdId, const msg::Message& request) = 0;  // sends any request
  // True while the reply to the last request with this command is due, even if the page that sent it is closed.
  virtual bool IsAwaited(int cmdId) const = 0;
  // If the connection breaks before a reply arrives, some requests are saved. They are sent again after the next login.
  virtual void TryMapSendMsg() = 0;   // sends the saved requests
  virtual void ClearUnSendMsg() = 0;  // deletes the saved requests

  // Requests that several features need. Each feature's own requests are in its messages.h.
  void ReqGetPlatInfo();
  // requests a player's statistics; a `userID` of 1 stands for the player on this device
  void RsqGetUserStatsInfo(std::int64_t userID);
  void ReqOperClientStatus(Define::C_Common::ClientStatusType type);  // sets this flag permanently on the server
  void ReqDotNoviceGuide(int step);
  void ReqPluginBoot(int type);
  void ReqSendClientVer(int ver, int verType);
  void ReqChangeUserPicUrl(const std::string& picUrl);
  void ReqChoosePropUses(Define::C_Common::PropUsesType type, const std::string& prop);
  void ReqGetBroadcastList(std::vector<int> typeList, int version);
  void ReqLiftTimeAward(int type);
  void ReqGetStoreInfo();
  void ReqFristGift();     // requests the state of the offer for the first purchase; the reply arrives as GetFGiftEvent
  void ReqSetOpenStore();  // reports that the shop was opened
  void ReqSaveInfo();
  void ReqAdvertisement();
  void ReqCLevelAward(int type, int lv, int order = -1, std::string otherMsg = {});
  void ReqActiveSend(int type, std::string data);
  void RsqCollectPass(int level, int isPlus, int type);
  int askedPass = 0;       // type of the last RsqCollectPass; the reply may not say to which pass it belongs
  int askedPassLevel = 0;  // level of the last RsqCollectPass, which no reply has
  void ReqOutNewThemeCard(int themeID);
  void ReqNewIslandPass();
  void ReqGetRankList(Define::C_Common::RankType type, int setRank);  // the reply arrives as RspGetRankListEvent
  void ReqCollectRankReward(Define::C_Common::RankType type);
  void ReqGetUserHuntInfo();

 protected:
  ~IPlatNet() = default;
};
