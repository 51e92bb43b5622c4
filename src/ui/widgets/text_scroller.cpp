#include "ui/widgets/text_scroller.h"

#include "engine/time.h"

void TextScroller::OnStart() {
  _originalX = node->anchoredPosition.x;
  _maxWidth = node->Parent() ? node->Parent()->Size().x : 0;
}

void TextScroller::OnFrame() {
  const float hidden = node->Size().x - _maxWidth;
  if (hidden <= 0) return;
  if (_curDt < delayTime) {
    _curDt += Time::Delta();
    return;
  }
  float& x = node->anchoredPosition.x;
  if (_movingRight ? x > _originalX - hidden - extraOffset : x < _originalX)
    x += (_movingRight ? -scrollSpeed : scrollSpeed) * Time::Delta();
  else
    _movingRight = !_movingRight;
}

void TextScroller::CopyFrom(const Component& other) {
  const auto& from = static_cast<const TextScroller&>(other);
  scrollSpeed = from.scrollSpeed, extraOffset = from.extraOffset, delayTime = from.delayTime;
}
