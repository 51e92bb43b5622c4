#pragma once
// The hunts' buttons beside the reels: points, a switch for the extra stake, and the time left on the last day.

#include "api/constants.h"
#include "engine/frame.h"
#include "features/hunts/hunt_tips.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/message.h"
#include "slot/tools/theme_tool_item.h"
#include "ui/panels/button_request.h"

class HuntTool : public ThemeToolItem {
 protected:
  using Hunt = Define::C_Common::EnumCollectSys;
  struct Look {
    const char *label, *tip;  // names of two templates: the flying points, and the tip after a change of the bet
    const char *appearSound, *flightSound, *landingSound;
  };
  HuntTool(Hunt hunt, const Look& look) : hunt_(hunt), look_(look) {}

  virtual bool Runs() const;
  virtual void UpdatePoint() = 0;
  virtual std::vector<int> PartsOf(const std::vector<int>& points) const { return points; }

  void ShowPoints(const std::string& text);
  void ShowPoints(int all, int needed);
  void OnListenEvent() override;

 private:
  void InitUI() override;
  void OnListenButton() override;
  void ChangeState(bool locked) override;
  void ResetUI();
  void UpdateOpenState(int open);
  void Refresh();
  void CountDown();
  void CycleTips();
  void ShowBetTip();
  Task<> FlyPoints(std::vector<int> parts);
  // `order`: number of the label with these points, from 0; `all`: points of all labels together
  Task<> FlyPoint(int amount, int order, int all);

  Element<Text> points{*this, "nDi/Points"};
  Element<Node> nDi{*this, "nDi"}, timeNode{*this, "nDi/timeNode"};
  Element<Text> TimeTxt{*this, "nDi/timeNode/TimeTxt"};
  Element<Button> BtnOn{*this, "BtnOn"}, BtnOff{*this, "BtnOff"};

  ButtonRequest choice_{*this, PlatEvent::CHANGE_HUNT_SWITCH, {&BtnOn, &BtnOff}};

  const Hunt hunt_;
  const Look look_;
  std::vector<int> newPoints_;  // points that the running spin brings; they are shown once the reels have stopped
  int curSelect_ = 0;           // 1: the player takes part, and pays the extra stake
  TimerId tipCycle_;
  Ref<HuntBetTip> betTip_;
};

class ToolWorldHunt : public HuntTool {
 public:
  ToolWorldHunt();

 private:
  void OnListenEvent() override;
  void UpdatePoint() override;
  int openings_ = -1;  // how often the player could get new cards at the last check; -1: not checked yet
};

class ToolThreeDExtraBet : public HuntTool {
 public:
  ToolThreeDExtraBet();

 private:
  bool Runs() const override;
  void OnListenEvent() override;
  void UpdatePoint() override;
  std::vector<int> PartsOf(const std::vector<int>& points) const override;
  Task<> ShowKeptPrize(int line, std::int64_t win);
};
