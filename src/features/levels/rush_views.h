#pragma once
// Base classes for panels of level rushes, which reward players who reach certain levels in time.

#include "ui/popup/pop_back_view.h"
#include "ui/widgets/goods_cell.h"

namespace PlatEvent {
struct LevelRushTask;
struct RewardInfo;
}  // namespace PlatEvent

// Base class for pages of level rushes. A page shows the levels to reach, each with a box of rewards, and the time
// left.
class RushMain : public PopBackView {
 protected:
  static constexpr int kBoxes = 3;
  using Tasks = std::vector<msg::Sub<PlatEvent::LevelRushTask>>;

  RushMain() { NeedOpenAnim = BNeedShowSound = true; }
  // Shows the tasks and their boxes. `level`: a level that the player has just reached; 0: none.
  void ShowTasks(const Tasks& tasks, int level = 0);
  void ShowClosedBoxes();  // shows what is in each closed box, one after another
  // `after`: seconds until the contents appear; `showTime`: seconds for which they stay
  void ShowContents(int index, float after, float showTime);
  // Returns the index of the last task that the player has fulfilled; -1: none.
  int LastReached(const Tasks& tasks, int level = 0);
  void OpenBox(int index, bool isOpen);
  bool IsClosed(int index) { return boxes_[index]->Find("spBox")->ActiveSelf(); }
  void CountDown(std::int64_t end, std::function<void()> over);
  void OnListenButton() override;

  virtual int Rules() const = 0;  // returns the ID of the panel with the rules

  float tipTime_ = 2;  // seconds for which a box's contents are shown
  const char* aim_ = "REACH LV";
  bool showsOpenBoxes_ = true;  // true: the player can press an open box to see its contents

  Element<Button> BtnClose{*this, "BtnClose"}, BtnRule{*this, "BtnRule"};
  Element<Text> lEndTime{*this, "lEndTime"};
  Elements<Node> boxes_{*this, "box{}", kBoxes};
};

// A banner that slides in, stays for some seconds, and slides out.
class RushBanner : public SystemView {
 protected:
  void OnOpen() override { Slide(); }
  void OnShow() override;
  void OnListenButton() override;
  virtual void OnPress() {}
  virtual void OnSlidIn() {}
  virtual void OnSlidOut() {}
  struct Way {
    Vec2 away;
    float showTime, exitTime;  // seconds for which the banner stays, and in which it slides out
  };
  static constexpr Way kFromAbove{{0, 900}, 4, 0.6F}, kFromTheLeft{{-1000, 0}, 3, 0.8F};
  void Slide();
  void ShowGoods(const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods);
  // Shows the rewards for a level. If the player has reached several levels at once, shows the total.
  void ShowReached(const std::vector<msg::Sub<PlatEvent::LevelRushTask>>& tasks, int level,
                   const msg::Sub<PlatEvent::RewardInfo>& reward);
  void FlyCoins(const msg::Sub<PlatEvent::RewardInfo>& reward);
  Vec2 AtLevelBar(Node& target) const;  // moves `target` to the level bar, and returns its new position
  void OnClose() override;

  Element<Button> root{*this, "root"};
  Element<Text> lLevel{*this, "lLevel"}, lWords{*this, "lWords"};
  Elements<GoodsCell> gold_{*this, "Gold{}", 2};
  Way way_ = kFromAbove;

 private:
  bool isGone_ = false;
};
