#include "player/net/achieve_net.h"

#include "engine/log.h"
#include "protocol/AchieveSystem.msg.h"
#include "sdk/modules/gfw_game_private.h"

static constexpr std::int32_t kAchievePoint = 15030;

void AchieveNet::RegisterNetProcess() {
  GFW_GamePrivate::gamePrivateMsgEvent.Add(*this, [](std::int32_t command, std::string_view bytes) {
    if (command == kAchievePoint && !msg::Parse<PlatEvent::Rsp_GetAchievePoint>(bytes))
      LogError("achievement points: not readable");
  });
}

void AchieveNet::ReqGetAchievePoint() {
  Module<GFW_GamePrivate>().SendGamePrivate(kAchievePoint, PlatEvent::Req_GetAchievePoint{});
}
