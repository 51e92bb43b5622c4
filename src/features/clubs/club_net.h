#pragma once

#include "player/plat/plat_handlers.h"
#include "protocol/Club.msg.h"

std::span<const PlatHandler> ClubHandlers();
std::span<const PlatHandler> ClubAnswers();

// Sends the clubs' requests, keeps the replies in ClubModel, and sends an event for each.
class ClubNet : public AbstractNetEx {
 public:
  ClubNet();  // subscribes to the server's messages

  void ReqGetClubInfo();
  void ReqOperClubInfo(const PlatEvent::Req_OperClubInfo& request);  // founds or changes a club
  void ReqJoinClubInfo(std::int64_t clubID);
  void ReqExitClubInfo();
  void ReqSearchClubInfo(const std::string& text);
  void ReqSearchPlayer(std::int64_t userID);
  void ReqInviteClubPlayer(std::int64_t userID, std::int64_t clubID);
  void ReqOperClubInvite(bool agree, std::int64_t clubID);
  void ReqOperClubMem(int oper, std::int64_t userID);
  void ReqSyncClubChat(const PlatEvent::Req_SyncClubChat& request);
  void ReqOperClubChat(int oper, std::int64_t msgID);
  void ReqCollectClubPassAward();

 private:
  void OnInit() override {}
  void Receive(int command, std::string_view body);
};
