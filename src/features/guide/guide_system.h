#pragma once
// Leads a new player through his first machine: an award, two spins, his bet. The server keeps how far he has come.

#include "api/bases.h"
#include "api/game_app.h"
#include "api/guide.h"

enum class PopScene;

class GuideSystem : public AbstractSystemEx, public IGuideSystem {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }
  bool IsNeedGuide() override;
  void StartGuide(int step) override;
  bool ShowAddBet(GuideAddBet hint) override;

  // Helps a player whose coins have run out.
  bool ShowAward(PopScene at);  // for who has run out of coins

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
  std::int64_t userID_ = 0;  // whom it leads
  bool needPauseGuide_ = false, needResumeGuide_ = false;
};
