#include "slot/social/table_emotes.h"

#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/time.h"
#include "engine/tween.h"

void TableEmotes::Init(std::map<std::int64_t, Ref<Node>> heads, Rules rules) {
  constexpr float kDistance = 64;
  heads_ = std::move(heads);
  rules_ = rules;
  for (int i = 0; i < buttons.Count(); ++i) {
    buttons[i]->node->SetActive(i < rules.count);
    buttons[i]->node->anchoredPosition.x = (float(i) - float(rules.count - 1) / 2) * kDistance;
    buttons[i]->node->Get<Image>()->SetSprite(StandInSprite(kChatEmotes[rules.first + i]));
  }
}

void TableEmotes::OnListenButton() {
  for (int i = 0; i < buttons.Count(); ++i) buttons[i]->Click([this, i] { Send(rules_.first + i); });
}
void TableEmotes::OnListenEvent() {
  Listen<OnChatMsgEvent>([this](const OnChatMsgEvent& event) { Show(event.data); });
}

// Sends an emoji, unless the last one was sent just before.
void TableEmotes::Send(int emoji) {
  if (Time::RealNow() < allowedFrom_) return;
  allowedFrom_ = Time::RealNow() + rules_.interval;
  GetArchitecture().SendEvent(SayToAllEvent{std::to_string(emoji), rules_.type});
}

void TableEmotes::Show(const ChatMsgData& line) {
  constexpr float kGrowTime = 0.4F, kShowTime = 2, kBubbleOffset = 30;
  const auto head = heads_.find(line.fromUserID);
  const int face = ParseNumber<int>(line.sContent).value_or(-1);
  const bool isFace = line.type == int(ChatMsgType::Emoji) || line.type == int(ChatMsgType::Social);
  if (!isFace || head == heads_.end() || !head->second || face < 0 || face >= std::ssize(kChatEmotes)) return;
  Ref<Node>& bubble = bubbles_[line.fromUserID];
  if (bubble) bubble->Destroy();
  bubble = pbBubble.Make();
  bubble->FindDeep("Picture")->Get<Image>()->SetSprite(StandInSprite(kChatEmotes[face]));
  bubble->SetPosition(head->second->Position() + Vec3{0, kBubbleOffset, 0});
  bubble->scale = {0, 0, 1};
  Sequence(*bubble)
      ->Append(ScaleTo(*bubble, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendInterval(kShowTime)
      ->Append(ScaleTo(*bubble, 0, kGrowTime)->SetEase(Ease::InBack))
      ->AppendCallback([bubble] { bubble->DestroyLater(); });
}
