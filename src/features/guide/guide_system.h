#pragma once
// Guides a new player through the first machine: an award, two spins, and the bet. The server keeps the progress.

#include "api/base_classes.h"
#include "api/game_app.h"
#include "api/guide.h"

enum class PopScene;

class GuideSystem : public AbstractSystemEx, public IGuideSystem {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }
  bool IsNeedGuide() override;
  void StartGuide(int step) override;
  bool ShowAddBet(GuideAddBet hint) override;

  // Requests coins for a player who can't afford the lowest bet. Returns true if it has sent the request.
  bool ShowAward(PopScene at);

 protected:
  void OnInit() override;
  void OnReset() override { currentStep_ = 0; }

 private:
  enum Step { kStart = 1, kFirstSpin, kSecondSpin, kChangeBet, kEnd };
  void OnEnterMachine();
  void OnSpinShown(bool isReEnter);
  void OnPause(bool needPause);
  void NextStep();
  void ReportGuideStep();
  void Begin(int step);
  void GiveStartAward();

  int currentStep_ = 0;  // 0: the guide doesn't run
  int nextStep_ = kStart;
  std::int64_t userID_ = 0;  // the player who is being guided
  bool needPauseGuide_ = false, needResumeGuide_ = false;
};
