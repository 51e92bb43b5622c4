#pragma once
// Callbacks for a game. The table module (gfw_table.h) calls them to report what happens at the game's table.

#include "engine/object.h"
#include "protocol/message.h"

namespace vexosdk {
struct Ans_Pro_Chat;
struct Ans_Pro_Gift;
struct Pro_DissolveInfo;
}  // namespace vexosdk

class GFW_Table;
struct PlayerInfo;

class IGame {
 public:
  virtual void OnPlayerEnter(bool isPlayer, const std::shared_ptr<PlayerInfo>& player) = 0;
  virtual void OnPlayerUpdate(const std::shared_ptr<PlayerInfo>& player) = 0;
  virtual void OnGameStart() = 0;
  virtual void OnTrustee(std::int64_t userId, bool isSign) = 0;
  virtual void OnPlayerReady(std::int64_t userId) = 0;
  virtual void OnPlayerChat(std::int64_t fromUserId, const std::string& chatMsg) = 0;
  // Called for every chat message. OnPlayerChat is called only for messages in a speech bubble.
  virtual void OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>& msg) = 0;
  virtual void OnInteractiveExpr(const msg::Sub<vexosdk::Ans_Pro_Gift>& msg) = 0;
  virtual void OnPlayerLeave(std::int64_t userId) = 0;
  // The server's reply to something that the player has done. `actionId` says what it was
  // (GFW_Table::PlayerActionIDEnum).
  virtual void OnActionResult(std::int32_t actionId, std::int32_t retCode, const std::string& retMsg) = 0;
  virtual void OnGameEnd() = 0;
  virtual void OnKicked(std::int32_t retConde, const std::string& retMsg) = 0;
  // A message about the game itself. `cmdId` is its command (Slot2::GAME_CMD_ID). `bytes` are valid only during the
  // call.
  virtual void OnGameMessage(std::int32_t cmdId, std::string_view bytes) = 0;
  virtual void OnDissolveRet(std::int32_t retCode, std::int32_t nextTime) = 0;
  virtual void OnNotifyDissolve(std::int32_t result,
                                const std::vector<msg::Sub<vexosdk::Pro_DissolveInfo>>& dissolveList) = 0;

 protected:
  ~IGame() = default;
};

// A game derives from this class, and overrides only the callbacks that it needs.
class BaseGame : public Object, public IGame {
 public:
  // Makes this the game that receives the callbacks. Also delivers the messages that were held back since the player
  // entered the table.
  void Register();
  void UnRegister();
  GFW_Table* Table() const { return _table; }  // null before Register

  void OnPlayerEnter(bool, const std::shared_ptr<PlayerInfo>&) override {}
  void OnPlayerUpdate(const std::shared_ptr<PlayerInfo>&) override {}
  void OnGameStart() override {}
  void OnTrustee(std::int64_t, bool) override {}
  void OnPlayerReady(std::int64_t) override {}
  void OnPlayerChat(std::int64_t, const std::string&) override {}
  void OnChatMessage(const msg::Sub<vexosdk::Ans_Pro_Chat>&) override {}
  void OnInteractiveExpr(const msg::Sub<vexosdk::Ans_Pro_Gift>&) override {}
  void OnPlayerLeave(std::int64_t) override {}
  void OnActionResult(std::int32_t, std::int32_t, const std::string&) override {}
  void OnGameEnd() override {}
  void OnKicked(std::int32_t, const std::string&) override {}
  void OnGameMessage(std::int32_t, std::string_view) override {}
  void OnDissolveRet(std::int32_t, std::int32_t) override {}
  void OnNotifyDissolve(std::int32_t, const std::vector<msg::Sub<vexosdk::Pro_DissolveInfo>>&) override {}

 protected:
  GFW_Table* _table = nullptr;
};
