#pragma once

#include "api/active.h"
#include "api/game_app.h"
#include "engine/task.h"

enum class PopScene;

namespace PlatEvent {
struct ExpireProp;
struct Rsp_CheckClientHall;
}  // namespace PlatEvent

// Returns the player's lounge pass, or null if the player has none, or the pass has expired.
msg::Sub<PlatEvent::ExpireProp> LoungePass();
void ConfirmWelcome();  // tells the server that the player has read the welcome

class LoungeModel : public AbstractModel, public ILoungeModel {
 public:
  static LoungeModel& Instance();
  msg::Sub<PlatEvent::Rsp_CheckClientHall> NewLoungePassInfo;  // a pass that the player got when entering the lobby
  bool IsShowLounge() const override { return isShowLounge_; }
  void IsShowLounge(bool show) override;
  void Begin(bool show) { isShowLounge_ = show; }  // sets the state at login, without sending an event

 private:
  void OnInit() override {}
  bool isShowLounge_ = false;
};

// Welcomes the player to the lounge, and says when the pass has expired.
class LoungeSystem : public AbstractSystem, public ILoungeSystem {
 public:
  void InitLoungePass(bool init) override;
  void CheckReset() override;

  bool ShowFull(PopScene at);

 private:
  void OnInit() override;
  Task<> ShowExpiry();

  bool isNew_ = false;  // the player has got a pass during play, and hasn't seen the welcome yet
};
