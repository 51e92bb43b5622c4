#include "ui/widgets/free_fall.h"

#include "engine/time.h"

void FreeFall::StartSpin(float startY, float endY, float gravity, float bounce, float delayTime,
                         std::function<void()> fallEnd) {
  _endY = endY, _gravity = gravity, _bounceCount = bounce, _delayTime = delayTime;
  _bounce = _velocity = 0;
  _fallEnd = std::move(fallEnd);
  _fallType = Phase::Falling;
  node->anchoredPosition.y = startY;
}

void FreeFall::OnFrame() {
  if (_fallType == Phase::Idle) return;
  if (_delayTime > 0) {
    _delayTime -= Time::Delta();
    return;
  }
  node->anchoredPosition.y = Step(node->anchoredPosition.y, Time::Delta());
  if (_fallType == Phase::Idle) End();
}

float FreeFall::Step(float y, float seconds) {
  constexpr float kMinSpeed = 40;  // in units per second; the movement ends when it gets slower than this
  const auto land = [this] {
    _fallType = Phase::Idle;
    return _endY;
  };
  switch (_fallType) {
    case Phase::Falling:
      _velocity += _gravity * seconds;
      y -= _velocity * seconds;
      if (y > _endY) return y;
      _fallType = Phase::Sinking;
      return _endY;
    case Phase::Sinking:
      if (_bounceCount <= 0) return land();
      _bounce += _bounceCount;
      _velocity += (_gravity - _bounce) * seconds;
      if (_velocity <= 0) _velocity = 0, _fallType = Phase::SpringingBack;
      return y - _velocity * seconds;
    case Phase::SpringingBack:
      _bounce -= _bounceCount;
      _velocity += (_bounce - _gravity) * seconds;
      y += _velocity * seconds;
      return y >= _endY || _velocity <= kMinSpeed ? land() : y;
    case Phase::Idle:
      break;
  }
  return y;
}

void FreeFall::End() {
  if (const auto end = std::exchange(_fallEnd, nullptr)) end();
}
