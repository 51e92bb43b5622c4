#include "ui/panels/blocking_request.h"

#include "api/answers.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/panels/game.h"
#include "ui/panels/layer_manager.h"

BlockingRequest::BlockingRequest(Object& owner) : owner_(owner) {
  GameApp& game = GameApp::Interface();
  // A refusal can only mean this request: the player can't press anything else while it is pending.
  game.RegisterEvent<RspRspExceptionEvent>(owner, [this] { Lose(); });
  // the connection was lost and is back, but the reply won't come any more
  game.RegisterEvent<NetConnectEvent>(owner, [this] { Lose(); });
}

void BlockingRequest::Begin() {
  End();
  sign_ = LayerManager::OpenPanel(Define::C_Layer::LayerID::UILoading);
  late_ = After(owner_, kResponseTimeout, [this] { Lose(); }, Clocked::Real);
}

void BlockingRequest::End() {
  Cancel(late_);
  if (sign_) sign_->Hide();
  sign_ = nullptr;
}

void BlockingRequest::Lose() {
  if (!late_) return;
  End();
  if (lost) lost();
}
