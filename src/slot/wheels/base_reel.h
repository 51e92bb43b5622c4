#pragma once
// A strip of icons that rolls like a reel and stops at a chosen icon. Used for bonus wheels and small reels.

#include <functional>
#include <string>
#include <vector>

#include "engine/frame.h"
#include "engine/task.h"

class BaseReel : public Component {
 public:
  enum class RotatingState {
    Ready,
    BounceUp,
    SpeedUp,
    MaxSpeed,
    SpeedDown,
    BottomStop,
    BounceDown,
    SpinOver,
    Continue
  };
  enum class DirectionType { Horizontal = 1, Vertical, VerticalReverse };  // the icons roll to the right, down, or up

  struct ReelIconCfg {
    std::string key;  // several icons may have the same key
    Ref<Node> node;
  };

  // Distances in units, times in seconds.
  struct ReelCfg {
    int itemCount = 0;  // number of icons that fit into the window
    std::string key;    // key of the icon that lands in the middle
    // Number of cells that roll by before the stop, for the direction Horizontal. If this is 0, the whole strip rolls
    // by twice.
    int finshRollSumLength = 0;
    Vec2 cellSize;
    float delayBeforeSpin = 0;
    float upBounce = 10, upBounceTime = 0.2F;
    float speedUpTime = 0.5F, rotateTime = 2, maxSpeed = 60;
    float downBounce = 10, speedDownTime = 0.25F, downBounceTime = 0.25F;
    float downStopTime = 0;  // seconds between the landing and the bounce
    // Where the icon lands, for the direction Vertical:
    //  - 0: in its place
    //  - 1: half a cell too high or too low, from where it slides back
    //  - 2: up to half a cell too high or too low, by chance
    int deltaType = 0;
    float addEndPos = 0, addStartPos = 0;
    // True if `addEndPos`, which moves the place where the reel stops, also counts for the direction Horizontal.
    bool specailHorizontal = false;
    // For the direction Horizontal: the smallest number of cells that roll by before the stop.
    int needAddExtraRoll = 0;
    // Negative acceleration with which the reel stops. If this is 0, the reel stops within speedDownTime.
    float downAcceleration = 0;
    DirectionType direction = DirectionType::Vertical;
    int startIndex = 0;  // index of the icon with which the strip begins
  };

  // Returns the settings of a bonus wheel that looks like a reel. It turns for 3 seconds, then slows down for 4
  // seconds, and doesn't bounce.
  static ReelCfg BonusWheel(int itemCount, Vec2 cellSize, float maxSpeed);

  void Init(std::vector<ReelIconCfg> items, ReelCfg data, std::function<void()> onSpinStoped);
  // Changes the `key`, `addEndPos` and `startIndex` of the settings, if `data` has values for them.
  void ResetCurData(const ReelCfg* data, std::function<void()> callFunc = {});
  void StartSpin();
  void PlayIdleAnim(float continueSpeed);  // rolls until StopIdleAnim
  void StopIdleAnim();

  RotatingState State() const { return state_; }
  bool IsSpinning() const { return isSpinning_; }
  Node* GetNode(const std::string& awardType) const;
  void SetWinNodeVisible(const std::string& awardType, bool isShow);

 private:
  double Cell() const { return cfg_.direction == DirectionType::Horizontal ? cfg_.cellSize.x : cfg_.cellSize.y; }
  double Home() const { return cfg_.direction == DirectionType::VerticalReverse ? Cell() / 2 : -Cell() / 2; }
  double PhaseTime() const;
  double WayAt(double time) const;  // distance since the phase began
  void Roll();
  void Step(double seconds);
  void NextPhase();
  void Enter(RotatingState state);
  void BeginStop();
  double CellsToStop() const;
  void Move(double way);
  void Place();
  void UndoOffset();

  ReelCfg cfg_;
  // all icons on the strip; the one that came into the window last is the first in this list
  std::vector<ReelIconCfg> icons_;
  std::function<void()> onSpinStoped_;
  RotatingState state_ = RotatingState::Ready;
  bool isSpinning_ = false;
  TimerId timer_;
  double lead_ = 0;  // position of the first icon, in the direction of the roll
  double phaseTime_ = 0;
  double stopWay_ = 0, stopTime_ = 0, landingOffset_ = 0;
  float continueSpeed_ = 0;
};

// Lets the cells of a column fall into the gaps below them. The cells are the children of `reel`, the lowest first.
class BaseReelEliminate : public Component {
 public:
  Ref<Node> reel;
  void SetReel(Node& column) { reel = &column; }
  // Moves the cells 0 to startY down by `moveNum` cells, and hides the cell with the number startY - hide.
  Task<> MoveCell(int startY, int moveNum, float cellHeight, float moveTime, int hide);
  void HideCell(int hide);
};
