#pragma once
// Faces that the players of a table's game show each other: a row of buttons, and a bubble at the head of whoever has
// pressed one. Its layout is the part "table_faces".

#include "api/bases.h"
#include "api/chat.h"
#include "engine/element.h"

class TableFaces : public AbstractMonoController {
 public:
  // `heads`: of those who are seen, by who they are. A machine may send them as words of its own.
  void Init(std::map<std::int64_t, Ref<Node>> heads, ChatMsgType type = ChatMsgType::Emoji);

 private:
  static constexpr int kOffered[] = {1, 3, 4, 6};  // among the chat's faces
  Elements<Button> buttons{*this, "Face{}", int(std::size(kOffered))};
  Prototype<Node> pbBubble{*this, "pbBubble"};

  void OnListenEvent() override;
  void OnListenButton() override;
  void Send(int face);
  void Show(const ChatMsgData& line);

  std::map<std::int64_t, Ref<Node>> heads_;
  std::map<std::int64_t, Ref<Node>> bubbles_;  // that are seen now
  ChatMsgType type_ = ChatMsgType::Emoji;
  double allowedFrom_ = 0;
};
