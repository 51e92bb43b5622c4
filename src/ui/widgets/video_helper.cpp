#include "ui/widgets/video_helper.h"

#include "engine/frame.h"
#include "engine/tween.h"

void VideoHelper::Prepare(std::function<void()> prepared) {
  waiting_.push_back(std::move(prepared));
  Player().onPrepared = [self = Ref(this)] {
    if (self) self->PlaySoon();
  };
  if (Player().Prepared())
    PlaySoon();
  else
    Player().Prepare();
}

void VideoHelper::PlaySoon() {
  constexpr float kFirstPicture = 0.2f;  // seconds after which the video can show its first picture
  Sequence(*node)->AppendInterval(kFirstPicture)->AppendCallback([this, calls = std::exchange(waiting_, {})] {
    Play();
    for (const auto& call : calls)
      if (call) Guarded("prepared video", call);
  });
}

void VideoHelper::Play() { Player().Play(); }

void VideoHelper::OnDestroy() {
  if (auto* player = node->Get<VideoPlayer>()) player->Stop();
}
