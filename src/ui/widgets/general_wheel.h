#pragma once

#include "api/base_classes.h"

// Interface for code that must know when the phases of a spin begin and end.
struct IGeneralWheelTypeBack {
  virtual void StartSpin() {}
  virtual void StartAddSpeed() {}
  virtual void StartConstantSpeed() {}
  virtual void StartReduceSpeed() {}
  virtual void SpinEnd() = 0;

 protected:
  ~IGeneralWheelTypeBack() = default;
};

// The settings of a spin. The wheel moves in steps of 0.02 seconds.
struct GeneralWheelType {
  int maxSpeedFps = 0;         // steps for one turn at top speed; a lower number is faster
  int addSpeedTurnNum = 0;     // number of turns until the wheel has its top speed
  int constantSpeedNum = 0;    // number of whole turns at top speed
  int reduceSpeedTurnNum = 0;  // number of turns in which the wheel slows down and stops
  int resultRotate = 0;        // rotation of the wheel when it has stopped, in degrees
  Ref<Node> wheelGroup;        // the node that turns
  Ref<IGeneralWheelTypeBack> generalWheelBack;
  bool isAnticlockwise = true;
};

// The pointer at the wheel's rim. The wheel has pegs, and each peg that passes kicks the pointer aside.
struct GeneralPointerType {
  Ref<Node> pointer;                   // the pointer's node; its rotation is 0 while the pointer rests
  float pointUpAccelerationMin = 800;  // acceleration of the returning pointer, in degrees per second squared
  // seconds for which a peg pushes the pointer aside: Min on a fast wheel, Max on a slow one
  float pointUpTimeMin = 0.08f, pointUpTimeMax = 0.4f;
  // how far a peg turns the pointer, in degrees: Max on a fast wheel, Min on a slow one
  float pointUpDisMax = 70, pointUpDisMin = 40;
  float noCollideRotate = 30;  // in degrees; pegs don't touch a pointer that is turned further than this
  // for each peg: rotation of the wheel at which the peg reaches the pointer, in degrees
  std::vector<float> collideRotate;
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

// Spins a prize wheel, which stops at a given result:
//
//   wheel->InitWheel({.maxSpeedFps = 28, .addSpeedTurnNum = 1, .constantSpeedNum = 4, .reduceSpeedTurnNum = 2,
//                     .resultRotate = angle, .wheelGroup = disc, .generalWheelBack = {this, *this}});
class GeneralWheel : public AbstractMonoController {
 public:
  // Prepares a spin to the result in `wheel`. The wheel starts to turn with the next call of OnFixedFrame.
  void InitWheel(GeneralWheelType wheel, std::optional<GeneralPointerType> pointer = {});
  void SetWaitTime(float seconds) { _waitTime = seconds; }  // pauses the wheel for this time
  void SetWheelSpinType(WheelSpinType type) { _type = type; }
  bool IsSpinning() const { return _isSpin; }

  void OnFixedFrame() override;

 protected:
  // The phases of a spin. A special wheel can override them.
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

  float _maxSpeed = 0, _waitTime = 0;  // top speed in degrees per second, and remaining pause in seconds
  bool _isSpin = false;
  WheelSpinType _type = WheelSpinType::START_SPIN;
  // lengths of the phases, as numbers of steps; `_spinTime`: steps in the current phase
  int _spinTime = 0, _addSpeedTime = 0, _constantSpeedTime = 0, _reduceSpeedTime = 0;
  int _constantMove = 0;  // how far the wheel turns at constant speed, in degrees
  float _speedRatio = 1;
  int _collideIndex = -1;
  RoutineId _pointerMoveCoroutine;
};
