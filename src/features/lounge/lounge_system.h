#pragma once

#include "api/active.h"
#include "api/game_app.h"
#include "engine/task.h"

enum class PopScene;

namespace PlatEvent {
struct ExpireProp;
}

// The player's pass, as long as it lasts; else none.
msg::Sub<PlatEvent::ExpireProp> LoungePass();
void TellWelcomed();  // he has read it: the server says it no more

class LoungeModel : public AbstractModel, public ILoungeModel {
 public:
  msg::Sub<PlatEvent::Rsp_CheckClientHall>& NewLoungePassInfo() override { return newLoungePassInfo_; }
  bool IsShowLounge() const override { return isShowLounge_; }
  void IsShowLounge(bool show) override;
  void Begin(bool show) { isShowLounge_ = show; }  // before anybody has looked

 private:
  void OnInit() override {}
  bool isShowLounge_ = false;
  msg::Sub<PlatEvent::Rsp_CheckClientHall> newLoungePassInfo_;
};

// Welcomes the player to the lounge, and says when his pass has run out.
class LoungeSystem : public AbstractSystem, public ILoungeSystem {
 public:
  void InitLoungePass(bool init) override;
  void CheckReset() override;

  bool ShowFull(PopScene at);

 private:
  void OnInit() override;
  Task<> TellEnd();

  bool isNew_ = false;  // the pass came while he was here, and he has not been welcomed
};
