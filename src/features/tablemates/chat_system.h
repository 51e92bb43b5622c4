#pragma once

#include "api/chat.h"
#include "api/social.h"
#include "engine/node.h"

enum class ChatInteractiveType { DianZan = 101 };  // a like

// Short texts and likes between the players at a table.
class ChatSystem : public AbstractSystem, public IChatSystem {
 public:
  static ChatSystem& Instance();
  static constexpr std::int64_t kEverybody = -1;

  void SendChatMsg(const std::string& content, ChatMsgType type, std::int64_t ToUserID = kEverybody);
  // Sends a like to another player. Returns false if the player has already done so in the last 24 hours.
  bool SendLike(std::int64_t ToUserID);
  void OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>& msg, const std::shared_ptr<PlayerInfo>& player) override;
  void OpenUIChat();
  void ControlChatEnter(bool bShow) override;

  Ref<Node> chatEnter;  // the chat's button in a machine

 private:
  void OnInit() override;
  void ShowChatMsg(const ChatMsgData& line);
};
