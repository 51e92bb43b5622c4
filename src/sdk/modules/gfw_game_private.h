#pragma once
// The road of the lobby's messages (PlatEvent::PLAT_CMD_ID): they travel in an envelope of their own.

#include "base/shared_notice.h"
#include "sdk/modules/base_module.h"

class GFW_GamePrivate : public BaseModule {
 public:
  void SendGamePrivate(std::int32_t gameCmdID, std::string_view privateMsg);
  void SendGamePrivate(std::int32_t gameCmdID, const msg::Message& privateMsg);

  // Every message that comes, for everybody. The bytes are only there during the call.
  static inline SharedNotice<std::int32_t, std::string_view> gamePrivateMsgEvent;

  // The messages that may pass a pause of the network which lets SDK command 320 through. They stay until others are
  // set.
  void SetGamePrivateToId(std::vector<std::int32_t> arrGameId) { _arrTopGameID = std::move(arrGameId); }
  bool CheckGamePrivateTopID(std::int32_t cmdId, std::string_view bytes) const;

 private:
  void RegisterNetProcess() override;
  void OnPrivateInfo(std::string_view bytes);

  std::vector<std::int32_t> _arrTopGameID = {10112, 14005, 10305, 10401};
};
