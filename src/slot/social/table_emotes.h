#pragma once
// Emojis between the players of a table-wide game: a row of buttons, and a bubble at the picture of the player who has
// sent one. The layout's part is "table_faces".

#include "api/base_classes.h"
#include "api/chat.h"
#include "engine/element.h"

class TableEmotes : public AbstractMonoController {
 public:
  // `heads`: pictures of the visible players, by user ID. `type`: a machine can use a type of message of its own.
  void Init(std::map<std::int64_t, Ref<Node>> heads, ChatMsgType type = ChatMsgType::Emoji);

 private:
  static constexpr int kOffered[] = {1, 2, 3};  // indices in kChatEmotes
  Elements<Button> buttons{*this, "Face{}", int(std::size(kOffered))};
  Prototype<Node> pbBubble{*this, "pbBubble"};

  void OnListenEvent() override;
  void OnListenButton() override;
  void Send(int face);
  void Show(const ChatMsgData& line);

  std::map<std::int64_t, Ref<Node>> heads_;
  std::map<std::int64_t, Ref<Node>> bubbles_;  // shown now, by user ID
  ChatMsgType type_ = ChatMsgType::Emoji;
  double allowedFrom_ = 0;
};
