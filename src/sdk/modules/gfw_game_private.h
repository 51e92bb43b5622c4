#pragma once
// Sends and receives the lobby's messages. Their commands are in PlatEvent::PLAT_CMD_ID. Each message is sent inside
// another message, whose SDK command is 320.

#include "base/shared_notice.h"
#include "sdk/modules/base_module.h"

class GFW_GamePrivate : public BaseModule {
 public:
  void SendGamePrivate(std::int32_t gameCmdID, std::string_view privateMsg);
  void SendGamePrivate(std::int32_t gameCmdID, const msg::Message& privateMsg);

  // Published for each message from the lobby. The arguments are its command and its bytes, which are valid only during
  // the call.
  static inline SharedNotice<std::int32_t, std::string_view> gamePrivateMsgEvent;

  // Sets which messages from the lobby are delivered even while the network is paused. `arrGameId`: their commands.
  // Call NetWork::RegIngorePauseCmdId(CMD_ID_PRIVATE), too.
  void SetGamePrivateToId(std::vector<std::int32_t> arrGameId) { _arrTopGameID = std::move(arrGameId); }
  bool CheckGamePrivateTopID(std::int32_t cmdId, std::string_view bytes) const;

 private:
  void RegisterNetProcess() override;
  void OnPrivateInfo(std::string_view bytes);

  std::vector<std::int32_t> _arrTopGameID = {10112, 14005, 10305, 10401};
};
