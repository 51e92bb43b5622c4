#pragma once

#include "api/broadcast.h"
#include "engine/frame.h"
#include "framework/architecture.h"
#include "protocol/message.h"

namespace PlatEvent {
struct Rsp_GetBroadcastList;
struct WinBroadMsgInfo;
}  // namespace PlatEvent

// The component that fills the banner with a message. It is in the banner's template.
struct IBroadWorldHunt {
  virtual void UpdateUI(const PlatEvent::WinBroadMsgInfo& message) = 0;

 protected:
  ~IBroadWorldHunt() = default;
};

class BroadCastSystem : public AbstractSystem, public IBroadCastSystem {
 public:
  void ReqGetBroadcastList() override;

 private:
  using Message = msg::Sub<PlatEvent::WinBroadMsgInfo>;
  void OnInit() override;
  void Receive(const PlatEvent::Rsp_GetBroadcastList& list);
  void CheckBroadWorldHunt();
  bool Qualifies(const PlatEvent::WinBroadMsgInfo& message, bool last, std::int64_t now);
  Task<> ShowBroadWorldHunt(Message message);
  Node* FindParent();  // returns the node that gets the banner; null: no banner can be shown now
  bool MachineIsBusy();
  bool MayShow(int winType);

  std::vector<Message> listMsg;
  Ref<Node> _pbUIBroadWorldHunt;
  std::int64_t _lastTimeStamp = 0;      // due time of the last message that was shown or dropped, in milliseconds
  std::int64_t _lastLocalShowTime = 0;  // when the last banner closed, in milliseconds
  bool showing_ = false;
  TimerId nextCheck_;
};
