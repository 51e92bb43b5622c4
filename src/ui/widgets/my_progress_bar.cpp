#include "ui/widgets/my_progress_bar.h"

#include "base/texts.h"
#include "engine/twin.h"

void MyProgressBar::Init(std::function<void()> _cb, float _speed) {
  allprogress = nowprogress = 0;
  speed = _speed;
  SetSlider();
  cb = std::move(_cb);
}

void MyProgressBar::OnFrame() {
  if (nowprogress >= 100 || nowprogress >= allprogress) return;
  nowprogress = std::min(100.f, nowprogress + speed);
  SetSlider();
  if (const auto full = cb; nowprogress >= 100 && full) full();
}

void MyProgressBar::SetSlider() {
  if (slider) slider->SetValue(nowprogress / 100);
  if (!lab_progressText) return;
  std::string percent = FixedText(nowprogress, 1);
  if (percent.ends_with(".0")) percent.resize(percent.size() - 2);
  lab_progressText->SetText(percent + "%");
}

void MyProgressBar::CopyFrom(const Component& other) {
  const auto& from = static_cast<const MyProgressBar&>(other);
  slider = TwinOf(from.slider, from, *this), lab_progressText = TwinOf(from.lab_progressText, from, *this);
  speed = from.speed;
}
