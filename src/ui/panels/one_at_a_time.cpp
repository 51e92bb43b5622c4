#include "ui/panels/one_at_a_time.h"

#include "api/answers.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "protocol/PlatData/errors.msg.h"

OneAtATime::OneAtATime(Object& page, int cmdId, std::vector<const Element<Button>*> buttons)
    : page_(page), buttons_(std::move(buttons)) {
  GameApp& game = GameApp::Interface();
  game.RegisterEvent<RspGetPlatInfoEvent>(page, [this, cmdId] {
    const PlatHandler* const answer = FindAnswer(cmdId);
    if (!answer || !answer->isAskedAgain) Lose();  // else the game has asked once more, and the answer is on its way
  });
  game.RegisterEvent<RspRspExceptionEvent>(page, [this, cmdId](const RspRspExceptionEvent& event) {
    if (event.Msg->cmd == cmdId) Lose();
  });
}

bool OneAtATime::Begin() {
  if (isOn_) return false;
  Set(true);
  late_ = After(page_, kLatestAnswer, [this] { Lose(); }, Clocked::Real);
  return true;
}

bool OneAtATime::End() {
  if (!isOn_) return false;
  Set(false);
  return true;
}

void OneAtATime::Lose() {
  if (End() && lost) lost();
}

void OneAtATime::Set(bool isOn) {
  isOn_ = isOn;
  Cancel(late_);
  for (const Element<Button>* const button : buttons_) (*button)->SetInteractable(!isOn);
}
