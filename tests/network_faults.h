#pragma once
// Connections to the gateway with a fault. One of the gateway's messages is lost, late, doubled or damaged, or the
// connection breaks.

#include "engine/frame.h"
#include "engine/stand_ins.h"
#include "protocol/command_ids.h"
#include "sdk/net/link_host.h"
#include "sdk/net/net_msg.h"
#include "sdk/net/sockets.h"

enum class NetworkFault { Cut, Lost, Late, Twice, Garbled, Dead };
constexpr const char* kTroubles[] = {"cut", "lost", "late", "twice", "garbled", "dead"};

// A fault that happens at one of the gateway's messages. `frame`: the number of this message, from 1.
struct Plan {
  NetworkFault trouble;
  int frame;
  int heard = 0;
};
inline std::optional<Plan> plan;
// Broken connections that the gateway still believes to be open.
inline std::vector<std::shared_ptr<BaseUDSocket>> dead;

class FaultySocket : public BaseUDSocket {
 public:
  explicit FaultySocket(std::shared_ptr<BaseUDSocket> socket) : socket_(std::move(socket)) {
    socket_->ConnectServer.Add([this] { ConnectServer(); });
    socket_->ConnectError.Add([this] { ConnectError(); });
    socket_->DisConnectServer.Add([this] {
      late_.reset();
      DisConnectServer();
    });
    socket_->NetDataRecv = [this](std::string_view bytes) { Hear(std::string(bytes)); };
  }
  // Removes all callbacks from `socket_`, because a test may keep it for longer than this object.
  ~FaultySocket() override {
    socket_->ConnectServer.Clear();
    socket_->ConnectError.Clear();
    socket_->DisConnectServer.Clear();
    socket_->NetDataRecv = [](std::string_view) {};
    isDead_ ? dead.push_back(socket_) : socket_->Close();
  }
  bool Connect(const std::string& ip, std::int32_t port) override { return socket_->Connect(ip, port); }
  void Close() override {
    if (!isDead_) socket_->Close();
  }
  bool SendMsg(std::string_view bytes) override { return isDead_ || socket_->SendMsg(bytes); }
  bool GetIsConnected() const override { return socket_->GetIsConnected(); }

 protected:
  virtual void Hear(std::string bytes) {
    if (isDead_) return;
    if (late_) return late_->push_back(std::move(bytes));
    if (!plan || IsHeartbeat(bytes) || ++plan->heard != plan->frame) return NetDataRecv(bytes);
    constexpr std::size_t kHead = 16;
    switch (plan->trouble) {
      case NetworkFault::Cut:
        return socket_->Close();
      case NetworkFault::Lost:
        return;
      case NetworkFault::Late:  // this message and all later ones arrive five seconds later
        late_ = {bytes};
        ::After(
            time_, 5,
            [this] {
              for (const std::string& word : std::exchange(late_, {}).value_or(std::vector<std::string>()))
                NetDataRecv(word);
            },
            Clocked::Real);
        return;
      case NetworkFault::Twice:
        NetDataRecv(bytes);
        return NetDataRecv(bytes);
      case NetworkFault::Dead:
        isDead_ = true;
        return;
      case NetworkFault::Garbled:
        std::fill(bytes.begin() + std::min(kHead, bytes.size()), bytes.end(), '\xff');
        return NetDataRecv(bytes);
    }
  }

 private:
  static bool IsHeartbeat(std::string_view bytes) {
    MsgHead head;
    return head.decodeHead(bytes) && head.mCmd == vexosdk::CMD_ID_ALIVE;
  }

  std::shared_ptr<BaseUDSocket> socket_;
  std::optional<std::vector<std::string>> late_;
  bool isDead_ = false;
  Object time_;
};

// Gives each new connection the fault in `plan`.
inline void InjectNetworkFaults() {
  Engine::Current().At(FrameStep::Quit, [] { dead.clear(); });
  linkHost.makeSocket = [make = linkHost.makeSocket] { return std::make_shared<FaultySocket>(make()); };
}
