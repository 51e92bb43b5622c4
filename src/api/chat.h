#pragma once
// What is said at a machine's table.

#include <cstdint>
#include <string>

enum class ChatMsgType { Text = 1, Emoji, Voice, Social };

// Faces are sent by their numbers.
inline constexpr const char* kChatFaces[] = {"😀", "😂", "😍", "😎", "😭", "😡", "👍", "👏", "🎉", "🍀", "😴", "🙏"};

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

struct SayToAllEvent {  // by the player
  std::string content;
  ChatMsgType type = ChatMsgType::Text;
};
