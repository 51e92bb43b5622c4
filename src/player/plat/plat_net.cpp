#include "player/plat/plat_net.h"

#include "api/connection.h"
#include "api/game_app.h"
#include "api/scene.h"
#include "engine/time.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "sdk/modules/gfw_game_private.h"

using namespace PlatEvent;

PlatNet::PlatNet() {
  AddPlayerAnswers();
  GFW_GamePrivate::gamePrivateMsgEvent.Add(*this,
                                           [this](int cmdId, std::string_view body) { HandlePlatRes(cmdId, body); });
  const auto doubtAll = [this] {
    for (Pending& pending : mapSendMsg) pending.isMaybeLost = true;
    awaited_.clear();
  };
  GameApp::Interface().RegisterEvent<NetConnectEvent>(*this, doubtAll);
  GameApp::Interface().RegisterEvent<NetDisConnectEvent>(*this, doubtAll);
}

void PlatNet::Send(int cmdId, const msg::Message& request) {
  const std::string bytes = msg::Serialize(request);
  if (const PlatHandler* const answer = FindPlatHandler(cmdId); answer && answer->isResent) {
    if (std::ranges::count(mapSendMsg, cmdId, &Pending::cmdId) != 0)
      LogInfo("SendGamePrivate exist cmdId:" + std::to_string(cmdId));
    else if (!GetSystem<ISceneSystem>()->IsAtLogin())
      mapSendMsg.push_back({cmdId, bytes});
  }
  Transmit(cmdId, bytes);
}

void PlatNet::Transmit(int cmdId, const std::string& request) {
  awaited_[cmdId] = Time::RealNow() + kResponseTimeout;
  BaseModule::Module<GFW_GamePrivate>().SendGamePrivate(cmdId, request);
}

bool PlatNet::IsAwaited(int cmdId) const {
  const auto found = awaited_.find(cmdId);
  return found != awaited_.end() && Time::RealNow() < found->second;
}

void PlatNet::TryMapSendMsg() {
  // Repeats only requests that may be lost, because they were sent before a disconnect. Repeating others might charge
  // the player twice.
  std::vector<Pending> lost;
  std::ranges::copy_if(mapSendMsg, std::back_inserter(lost), &Pending::isMaybeLost);
  std::erase_if(mapSendMsg, &Pending::isMaybeLost);  // forgets these requests, so that none is repeated a second time
  for (const Pending& pending : lost) {
    LogInfo("SendGamePrivate exist cmdId:" + std::to_string(pending.cmdId));
    repeated_.push_back(pending.cmdId);
    Transmit(pending.cmdId, pending.request);
  }
}

void PlatNet::HandlePlatRes(int cmdId, std::string_view body) {
  LogInfo("gamePrivateMsgEvent 320, " + std::to_string(cmdId));
  const auto refusal = cmdId == NOTIFY_EXCEPTION ? msg::Parse<Rsp_Exception>(body) : nullptr;
  const int answered = refusal ? *refusal->cmd : cmdId;
  std::erase_if(mapSendMsg, [&](const Pending& pending) { return pending.cmdId == answered; });
  awaited_.erase(answered);
  // The server refuses a repeated request if it has handled the first one. The player sees no error message then.
  if (std::erase(repeated_, answered) > 0 && refusal)
    return GameApp::Interface().SendEvent(RspRspExceptionEvent{.Msg = refusal});
  if (cmdId == NOTIFY_ENTER_TABLE_FAILED) return LogError("进桌失败");
  const PlatHandler* const handler = FindPlatHandler(cmdId);
  if (!handler) return;  // another module handles this message
  try {
    handler->handle(body);
  } catch (...) {
    LogException(std::current_exception(), "platform message " + std::to_string(cmdId));
  }
}
