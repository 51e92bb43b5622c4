#include "slot/social/table_faces.h"

#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/time.h"
#include "engine/tween.h"

void TableFaces::Init(std::map<std::int64_t, Ref<Node>> heads, ChatMsgType type) {
  heads_ = std::move(heads);
  type_ = type;
  for (int i = 0; i < buttons.Count(); ++i)
    buttons[i]->node->Get<Image>()->SetSprite(StandInSprite(kChatFaces[kOffered[i]]));
}

void TableFaces::OnListenButton() {
  for (int i = 0; i < buttons.Count(); ++i) buttons[i]->Click([this, i] { Send(kOffered[i]); });
}
void TableFaces::OnListenEvent() {
  Listen<OnChatMsgEvent>([this](const OnChatMsgEvent& event) { Show(event.data); });
}

// Sends an emoji, at most one in 4 seconds. Uses real time, because game time is stopped.
void TableFaces::Send(int face) {
  constexpr double kPause = 4;
  if (Time::RealNow() < allowedFrom_) return;
  allowedFrom_ = Time::RealNow() + kPause;
  GetArchitecture().SendEvent(SayToAllEvent{std::to_string(face), type_});
}

void TableFaces::Show(const ChatMsgData& line) {
  constexpr float kGrows = 0.4F, kSeen = 2, kAbove = 30;
  const auto head = heads_.find(line.fromUserID);
  const int face = ParseNumber<int>(line.sContent).value_or(-1);
  const bool isFace = line.type == int(ChatMsgType::Emoji) || line.type == int(ChatMsgType::Social);
  if (!isFace || head == heads_.end() || !head->second || face < 0 || face >= std::ssize(kChatFaces)) return;
  Ref<Node>& bubble = bubbles_[line.fromUserID];
  if (bubble) bubble->Destroy();
  bubble = pbBubble.Make();
  bubble->FindDeep("Picture")->Get<Image>()->SetSprite(StandInSprite(kChatFaces[face]));
  bubble->SetPosition(head->second->Position() + Vec3{0, kAbove, 0});
  bubble->scale = {0, 0, 1};
  Sequence(*bubble)
      ->Append(ScaleTo(*bubble, 1, kGrows)->SetEase(Ease::OutBack))
      ->AppendInterval(kSeen)
      ->Append(ScaleTo(*bubble, 0, kGrows)->SetEase(Ease::InBack))
      ->AppendCallback([bubble] { bubble->DestroyLater(); });
}
