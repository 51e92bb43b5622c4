#include "ui/widgets/general_wheel.h"

#include "engine/frame.h"

namespace {

constexpr float kStep = Time::kFixedStep;

float Angle(const Ref<Node>& node) {  // the node's rotation in degrees, from 0 to below 360
  const float angle = node ? std::fmod(node->rotation.z, 360.f) : 0;
  return angle < 0 ? angle + 360 : angle;
}

void Rotate(const Ref<Node>& node, float degrees) {
  if (node) node->rotation.z = std::fmod(node->rotation.z + degrees, 360.f);
}

float Part(int of, int all) { return all > 0 ? std::clamp(float(of) / float(all), 0.f, 1.f) : 1; }

}  // namespace

void GeneralWheel::InitWheel(GeneralWheelType wheel, std::optional<GeneralPointerType> pointer) {
  _wheelType = std::move(wheel);
  const int fps = _wheelType.maxSpeedFps;
  _maxSpeed = 360 / (float(fps) * kStep);
  // While the wheel gets faster or slower, a turn takes twice as long as at top speed.
  _addSpeedTime = 2 * fps * _wheelType.addSpeedTurnNum;
  _reduceSpeedTime = 2 * fps * _wheelType.reduceSpeedTurnNum;
  _isSpin = true;
  _type = WheelSpinType::START_SPIN;
  _waitTime = 0;
  const int stands = int(Angle(_wheelType.wheelGroup)), turns = 360 * _wheelType.constantSpeedNum;
  const int way = _wheelType.resultRotate - stands;
  _constantMove = (_wheelType.isAnticlockwise ? way : -way) + turns;
  if (_constantMove < 1) _constantMove += 360;
  _pointerType = std::move(pointer);
  _speedRatio = 0;
  _collideIndex = 0;
}

void GeneralWheel::OnFixedFrame() {
  if (!_isSpin) return;
  if (_waitTime > 0)
    _waitTime -= kStep;
  else
    UpdateWheel();
}

// Runs the current phase of the spin. Some phases only start the next one, which then runs in the same step.
void GeneralWheel::UpdateWheel() {
  for (;;) switch (_type) {
      case WheelSpinType::START_SPIN:
        StartSpin();
        break;
      case WheelSpinType::START_ADD_SPEED:
        StartAddSpeed();
        break;
      case WheelSpinType::START_CONSTANT_SPEED:
        StartConstantSpeed();
        break;
      case WheelSpinType::START_REDUCE_SPEED:
        StartReduceSpeed();
        break;
      case WheelSpinType::ADD_SPEED:
        return AddSpeed();
      case WheelSpinType::CONSTANT_SPEED:
        return ConstantSpeed();
      case WheelSpinType::REDUCE_SPEED:
        return ReduceSpeed();
      case WheelSpinType::SPIN_END:
        return SpinEnd();
    }
}

void GeneralWheel::Tell(void (IGeneralWheelTypeBack::*phase)()) {
  if (IGeneralWheelTypeBack* back = _wheelType.generalWheelBack.Get()) (back->*phase)();
}

void GeneralWheel::Turn(float degrees, float speed) {
  Rotate(_wheelType.wheelGroup, _wheelType.isAnticlockwise ? degrees : -degrees);
  if (_pointerType) CheckPointerMove(speed);
}

// --- The phases of a spin ---

void GeneralWheel::StartSpin() {
  _type = WheelSpinType::START_ADD_SPEED;
  Tell(&IGeneralWheelTypeBack::StartSpin);
}

void GeneralWheel::StartAddSpeed() {
  _type = WheelSpinType::ADD_SPEED;
  _spinTime = 0;
  Tell(&IGeneralWheelTypeBack::StartAddSpeed);
}

void GeneralWheel::AddSpeed() {
  if (_spinTime >= _addSpeedTime) {
    _type = WheelSpinType::START_CONSTANT_SPEED;
    return;
  }
  const float speed = Part(_spinTime++, _addSpeedTime);
  Turn(kStep * _maxSpeed * speed, speed);
}

void GeneralWheel::StartConstantSpeed() {
  _type = WheelSpinType::CONSTANT_SPEED;
  _constantSpeedTime = int(float(_constantMove) / _maxSpeed / kStep);
  _spinTime = 0;
  Tell(&IGeneralWheelTypeBack::StartConstantSpeed);
}

void GeneralWheel::ConstantSpeed() {
  if (_spinTime >= _constantSpeedTime) {
    _type = WheelSpinType::START_REDUCE_SPEED;
    return;
  }
  ++_spinTime;
  // The speed differs slightly from the top speed, so that the wheel reaches its result after a whole number of steps.
  Turn(float(_constantMove) / float(_constantSpeedTime), 1);
}

void GeneralWheel::StartReduceSpeed() {
  _type = WheelSpinType::REDUCE_SPEED;
  _spinTime = 0;
  Tell(&IGeneralWheelTypeBack::StartReduceSpeed);
}

void GeneralWheel::ReduceSpeed() {
  if (_spinTime < _reduceSpeedTime) {
    const float speed = 1 - Part(_spinTime++, _reduceSpeedTime);
    Turn(kStep * _maxSpeed * speed, speed);
    if (_spinTime < _reduceSpeedTime) return;
  } else {
    _type = WheelSpinType::SPIN_END;
  }
  if (_wheelType.wheelGroup) _wheelType.wheelGroup->rotation = {0, 0, float(_wheelType.resultRotate)};
}

void GeneralWheel::SpinEnd() {
  _isSpin = false;
  Tell(&IGeneralWheelTypeBack::SpinEnd);
}

// --- The pointer ---

void GeneralWheel::CheckPointerMove(float ratio) {
  _speedRatio = ratio;
  const float wheel = Angle(_wheelType.wheelGroup);
  const auto& pegs = _pointerType->collideRotate;
  const auto ahead = std::ranges::find_if_not(
      pegs, [&](float peg) { return _wheelType.isAnticlockwise ? wheel >= peg : wheel <= peg; });
  const int index = int(ahead - pegs.begin());
  if (std::exchange(_collideIndex, index) == index) return;
  const float pointer = Angle(_pointerType->pointer), out = _pointerType->noCollideRotate;
  if (pointer > out && pointer < 360 - out) return;
  StopRoutine(_pointerMoveCoroutine);
  _pointerMoveCoroutine =
      StartRoutine(PointerMove(*_pointerType, _speedRatio, _wheelType.isAnticlockwise ? -1.f : 1.f));
}

// Lets a peg of the wheel kick the pointer aside.
Task<> GeneralWheel::PointerMove(GeneralPointerType kicked, float speed, float side) {
  const Ref<Node> pointer = kicked.pointer;
  const auto deflection = [&] {
    const float angle = Angle(pointer);
    return angle == 0 ? 0 : side < 0 ? 360 - angle : angle;
  };
  const float reach = std::lerp(kicked.pointUpDisMin, kicked.pointUpDisMax, speed);
  const float nominal = std::lerp(kicked.pointUpTimeMax, kicked.pointUpTimeMin, speed);
  const float push = 2 * reach / (nominal * nominal);
  const float outTime = std::sqrt(2 * std::max(0.f, reach - deflection()) / push);
  for (float t = 0; t < outTime; t += Time::Delta(), co_await NextFrame())
    Rotate(pointer, side * Time::Delta() * push * outTime * (1 - t / outTime));

  const float fall = kicked.pointUpAccelerationMin, backTime = std::sqrt(2 * deflection() / fall);
  for (float t = 0; t < backTime; t += Time::Delta(), co_await NextFrame()) {
    Rotate(pointer, -side * Time::Delta() * fall * backTime * (1 - t / backTime));
    // the pointer has fallen too far, so it returns to its rest position
    if (deflection() > 180 && pointer) pointer->rotation = {};
  }
}
