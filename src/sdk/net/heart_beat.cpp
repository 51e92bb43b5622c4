#include "sdk/net/heart_beat.h"

#include "base/debuger.h"
#include "protocol/SDK_EmptyBody.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/link_host.h"
#include "sdk/net/proto_helper.h"
#include "sdk/net/tcp_client.h"

HeartBeat::~HeartBeat() {
  Debuger::LogDebug("释放心跳 ============================");
  linkHost.onUpdate.Remove(onUpdate_);
}

void HeartBeat::RegistTCP(TCPClient* tcp) {
  if (!tcp) return;
  _tcp = tcp;
  Reset();
  linkHost.onUpdate.Remove(onUpdate_);
  onUpdate_ = linkHost.onUpdate.Add([this](float deltaTime) { OnUpdate(deltaTime); });
  _reqId = GetRoute(0);
}

void HeartBeat::SetVisible(bool isVisible) {
  Debuger::LogDebug(std::string("心跳状态改变 ============================") + (isVisible ? "True" : "False"));
  _bIsVisible = isVisible;
  Reset();
}

void HeartBeat::Reset() {
  _timeOutCount = 0;
  _sendHearBeatCount = 0;
}

void HeartBeat::ReqHeart() {
  if (!_tcp) return;
  const std::string body = ProtoHelper::Serialize(vexosdk::EmptyBody{.option = 0});
  _tcp->SendMsg(vexosdk::CMD_ID_ALIVE, _reqId, kOptionPlain, body, 0);
}

void HeartBeat::OnNetClose() {
  Reset();
  // Must be the last line: a listener may delete the client, and this object with it.
  if (_tcp) _tcp->OnClose(false, 0);
}

void HeartBeat::OnUpdate(float deltaTime) {
  if (!_bIsVisible) return;
  if (_timeOutCount < ALIVE_TIME_SPACE) {
    _timeOutCount += deltaTime;
    return;
  }
  _timeOutCount = 0;
  if (++_sendHearBeatCount <= ALIVE_TIME_OUT)
    ReqHeart();
  else
    OnNetClose();
}
