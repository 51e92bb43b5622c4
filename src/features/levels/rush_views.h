#pragma once
// What the screens of both level rushes share.

#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"

namespace PlatEvent {
struct LevelRushTask;
struct RewardInfo;
}  // namespace PlatEvent

// The levels to reach, each with a box of rewards, and the time that is left.
class RushMain : public PopBackView {
 protected:
  static constexpr int kBoxes = 3;
  using Tasks = std::vector<msg::Sub<PlatEvent::LevelRushTask>>;

  RushMain() { NeedOpenAnim = BNeedShowSound = true; }
  // The bar above may still be showing the levels up to the one that was reached.
  void ShowTasks(const Tasks& tasks, int level = 0);
  void TellOfClosedBoxes();                             // one after the other
  void TellOfBox(int index, float after, float stays);  // seconds
  int Reached(const Tasks& tasks, int level = 0);       // the last one that is; -1: none
  void OpenBox(int index, bool isOpen);
  bool IsClosed(int index) { return boxes_[index]->Find("spBox")->ActiveSelf(); }
  void CountDown(std::int64_t end, std::function<void()> over);
  void OnListenButton() override;

  virtual int Rules() const = 0;  // the panel that explains it

  float tipStays_ = 2;  // seconds
  const char* aim_ = "REACH LV";
  bool tellsOfOpen_ = true;  // a press on an open box says what was in it

  Element<Button> BtnClose{*this, "BtnClose"}, BtnRule{*this, "BtnRule"};
  Element<Text> lEndTime{*this, "lEndTime"};
  Elements<Node> boxes_{*this, "box{}", kBoxes};
};

// Slides in, stays for a while and goes again.
class RushBanner : public SystemView {
 protected:
  void OnOpen() override { Slide(); }
  void OnShow() override;
  void OnListenButton() override;
  virtual void Press() {}  // on the banner
  virtual void Arrived() {}
  virtual void Gone() {}
  struct Way {
    Vec2 away;
    float stays, leaves;  // seconds
  };
  static constexpr Way kFromAbove{{0, 900}, 4, 0.6F}, kFromTheLeft{{-1000, 0}, 3, 0.8F};
  void Slide();
  void ShowGoods(const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);
  // Of the last level that was reached; several may have been at once, and what they bring is shown together.
  void ShowReached(const std::vector<msg::Sub<PlatEvent::LevelRushTask>>& tasks, int level,
                   const msg::Sub<PlatEvent::RewardInfo>& reward);
  void FlyCoins(const msg::Sub<PlatEvent::RewardInfo>& reward);
  Vec2 AtLevelBar(Node& target) const;  // moves it there
  void OnClose() override;

  Element<Button> root{*this, "root"};
  Element<Text> lLevel{*this, "lLevel"}, lWords{*this, "lWords"};
  Elements<GoodsCell> gold_{*this, "Gold{}", 2};
  Way way_ = kFromAbove;

 private:
  bool isGone_ = false;
};
