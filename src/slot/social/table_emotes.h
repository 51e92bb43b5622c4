#pragma once
// Emojis that the players of a table-wide game send to each other.

#include "api/base_classes.h"
#include "api/chat.h"
#include "engine/element.h"

class TableEmotes : public AbstractMonoController {
 public:
  struct Rules {
    int first = 1, count = 3;  // the offered emojis, as indices in kChatEmotes
    double interval = 4;       // seconds until the player can send another emoji
    ChatMsgType type = ChatMsgType::Emoji;
  };
  // `heads`: pictures of the visible players, by user ID.
  void Init(std::map<std::int64_t, Ref<Node>> heads, Rules rules);

 private:
  Elements<Button> buttons{*this, "Face{}", 4};
  Prototype<Node> pbBubble{*this, "pbBubble"};

  void OnListenEvent() override;
  void OnListenButton() override;
  void Send(int emoji);
  void Show(const ChatMsgData& line);

  std::map<std::int64_t, Ref<Node>> heads_;
  std::map<std::int64_t, Ref<Node>> bubbles_;  // the bubbles that are shown now, by user ID
  Rules rules_;
  double allowedFrom_ = 0;
};
