#include "sdk/modules/gfw_game_private.h"

#include "protocol/SDK_Game.msg.h"
#include "protocol/command_ids.h"

using namespace vexosdk;

void GFW_GamePrivate::SendGamePrivate(std::int32_t gameCmdID, std::string_view privateMsg) {
  GamePrivateMsg envelope;
  envelope.gameCmdID = gameCmdID;
  envelope.paramBytes = std::string(privateMsg);
  Log->LogDebugFormat(" send GamePrivat cmdId :{0}", {gameCmdID});
  SendMsg(CMD_ID_PRIVATE, envelope);
}

void GFW_GamePrivate::SendGamePrivate(std::int32_t gameCmdID, const msg::Message& privateMsg) {
  SendGamePrivate(gameCmdID, msg::Serialize(privateMsg));
}

void GFW_GamePrivate::RegisterNetProcess() {
  SystemDicProcess = {{CMD_ID_PRIVATE, Handler(&GFW_GamePrivate::OnPrivateInfo)}};
}

void GFW_GamePrivate::OnPrivateInfo(std::string_view bytes) {
  // Null for malformed bytes. The next line then throws, and the caller logs the exception.
  const auto envelope = NetMsgDeserialize<GamePrivateMsg>(bytes);
  Log->LogDebugFormat(" recv GamePrivat cmdId :{0}", {*envelope->gameCmdID});
  gamePrivateMsgEvent(envelope->gameCmdID, *envelope->paramBytes);
}

bool GFW_GamePrivate::CheckGamePrivateTopID(std::int32_t, std::string_view bytes) const {
  const auto envelope = NetMsgDeserialize<GamePrivateMsg>(bytes);
  return envelope && std::ranges::count(_arrTopGameID, *envelope->gameCmdID) != 0;
}
