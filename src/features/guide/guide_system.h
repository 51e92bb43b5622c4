#pragma once
// Leads a new player through his first machine: an award, two spins, his bet. The server keeps how far he has come.

#include "api/bases.h"
#include "api/guide.h"
#include "ui/popup/pop_scene_manager.h"

class GuideSystem : public AbstractSystemEx, public IGuideSystem, public IPopJudge {
 public:
  void Reset() override { AbstractSystemEx::Reset(); }
  bool IsNeedGuide() override;
  void StartGuide(int step) override;
  bool ShowAddBet(GuideAddBet hint) override;

  // Helps a player whose coins have run out.
  std::span<const std::string_view> BindUI() const override;
  bool PopSceneCondition(PopScene popScene, std::string_view UIPanelName, int giftID) override;
  void RegisterToPopScene() override;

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
