#pragma once
// Chat at a machine's table.

#include <cstdint>
#include <string>

enum class ChatMsgType { Text = 1, Emoji, Voice, Social };

// Emojis are sent as their index in this list.
inline constexpr const char* kChatEmotes[] = {"😀", "😂", "😭", "😎", "😍", "😡", "👍", "👏", "🎉", "🍀", "😴", "🙏"};

struct ChatMsgData {
  std::int64_t fromUserID = 0;
  int viewSeatID = 0;
  std::string sContent, fromName;
  int type = 0;
  bool isMan = false;
};
struct OnChatMsgEvent {
  ChatMsgData data;
};

struct SayToAllEvent {  // sent when the player writes to all players at the table
  std::string content;
  ChatMsgType type = ChatMsgType::Text;
};
