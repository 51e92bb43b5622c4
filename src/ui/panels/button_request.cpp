#include "ui/panels/button_request.h"

#include "api/answers.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/scene.h"
#include "protocol/PlatData/errors.msg.h"

// True if the game itself repeats the request after a reconnect. After a logout, no request is repeated.
static bool IsAskedAgain(int cmdId) {
  const PlatHandler* const answer = FindPlatHandler(cmdId);
  return answer && answer->isResent && !GameApp::Interface().GetSystem<ISceneSystem>()->IsAtLogin();
}

ButtonRequest::ButtonRequest(Object& page, int cmdId, std::vector<const Element<Button>*> buttons)
    : page_(page), buttons_(std::move(buttons)) {
  GameApp& game = GameApp::Interface();
  const auto waitForLogin = [this, cmdId] {
    if (IsAskedAgain(cmdId)) Cancel(late_);
  };
  game.RegisterEvent<NetConnectEvent>(page, waitForLogin);
  game.RegisterEvent<NetDisConnectEvent>(page, waitForLogin);
  game.RegisterEvent<RspGetPlatInfoEvent>(page, [this, cmdId] {
    if (!IsAskedAgain(cmdId)) return Lose();
    if (isOn_) Wait();  // the game has repeated the request, so the time-out starts again
  });
  game.RegisterEvent<RspRspExceptionEvent>(page, [this, cmdId](const RspRspExceptionEvent& event) {
    if (event.Msg->cmd == cmdId) Lose();
  });
}

bool ButtonRequest::Begin() {
  if (isOn_) return false;
  Set(true);
  Wait();
  return true;
}

bool ButtonRequest::End() {
  if (!isOn_) return false;
  Set(false);
  return true;
}

void ButtonRequest::Wait() {
  Cancel(late_);
  late_ = After(page_, kResponseTimeout, [this] { Lose(); }, Clocked::Real);
}

void ButtonRequest::Lose() {
  if (End() && lost) lost();
}

void ButtonRequest::Set(bool isOn) {
  isOn_ = isOn;
  Cancel(late_);
  for (const Element<Button>* const button : buttons_) (*button)->SetInteractable(!isOn);
}
