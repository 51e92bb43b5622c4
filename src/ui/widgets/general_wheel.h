#pragma once

#include "api/base_classes.h"

// Is notified of the phases of a spin.
struct IGeneralWheelTypeBack {
  virtual void StartSpin() {}
  virtual void StartAddSpeed() {}
  virtual void StartConstantSpeed() {}
  virtual void StartReduceSpeed() {}
  virtual void SpinEnd() = 0;

 protected:
  ~IGeneralWheelTypeBack() = default;
};

// The settings of one spin. A step takes 0.02 seconds.
struct GeneralWheelType {
  int maxSpeedFps = 0;         // number of steps for one turn at top speed
  int addSpeedTurnNum = 0;     // number of turns until top speed
  int constantSpeedNum = 0;    // number of whole turns at top speed
  int reduceSpeedTurnNum = 0;  // number of turns in which the wheel slows down
  int resultRotate = 0;        // degrees at which the wheel stops
  Ref<Node> wheelGroup;        // the node that turns
  Ref<IGeneralWheelTypeBack> generalWheelBack;
  bool isAnticlockwise = true;
};

// The pointer at the rim. Each peg that passes kicks it aside.
struct GeneralPointerType {
  Ref<Node> pointer;                   // at rest, its angle is 0 degrees
  float pointUpAccelerationMin = 800;  // acceleration of the pointer's fall back, in degrees per second squared
  float pointUpTimeMin = 0.08f, pointUpTimeMax = 0.4f;  // seconds of a kick, on a fast wheel and on a slow one
  float pointUpDisMax = 70, pointUpDisMin = 40;         // degrees of a kick
  float noCollideRotate = 30;        // if the pointer is turned further than this, pegs don't touch it
  std::vector<float> collideRotate;  // angles of the pegs in degrees, in the order in which they pass
};

enum class WheelSpinType {
  START_SPIN,
  START_ADD_SPEED,
  ADD_SPEED,
  START_CONSTANT_SPEED,
  CONSTANT_SPEED,
  START_REDUCE_SPEED,
  REDUCE_SPEED,
  SPIN_END
};

// Spins a prize wheel to a given result:
//
//   wheel->InitWheel({.maxSpeedFps = 28, .addSpeedTurnNum = 1, .constantSpeedNum = 4, .reduceSpeedTurnNum = 2,
//                     .resultRotate = angle, .wheelGroup = disc, .generalWheelBack = {this, *this}});
class GeneralWheel : public AbstractMonoController {
 public:
  void InitWheel(GeneralWheelType wheel, std::optional<GeneralPointerType> pointer = {});  // starts with the next step
  void SetWaitTime(float seconds) { _waitTime = seconds; }  // the wheel pauses for that time
  void SetWheelSpinType(WheelSpinType type) { _type = type; }
  bool IsSpinning() const { return _isSpin; }

  void OnFixedFrame() override;

 protected:
  // The phases. Derived wheels override those that differ.
  virtual void StartSpin();
  virtual void StartAddSpeed();
  virtual void AddSpeed();
  virtual void StartConstantSpeed();
  virtual void ConstantSpeed();
  virtual void StartReduceSpeed();
  virtual void ReduceSpeed();
  virtual void SpinEnd();

  GeneralWheelType _wheelType;
  std::optional<GeneralPointerType> _pointerType;

 private:
  void UpdateWheel();
  void Tell(void (IGeneralWheelTypeBack::*phase)());
  void Turn(float degrees, float speed);  // `speed`: 1 is top speed
  void CheckPointerMove(float ratio);
  Task<> PointerMove(GeneralPointerType kicked, float speed, float side);

  float _maxSpeed = 0, _waitTime = 0;  // degrees per second; seconds
  bool _isSpin = false;
  WheelSpinType _type = WheelSpinType::START_SPIN;
  int _spinTime = 0, _addSpeedTime = 0, _constantSpeedTime = 0, _reduceSpeedTime = 0;  // steps
  int _constantMove = 0;                                                               // degrees
  float _speedRatio = 1;
  int _collideIndex = -1;
  RoutineId _pointerMoveCoroutine;
};
