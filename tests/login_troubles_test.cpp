// Whatever happens to the gateway's words while the player logs in, he gets in, or is told and can go on.

#include "engine/input.h"
#include "game_fixture.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"

namespace {

enum class Trouble { Cut, Lost, Late, Twice, Garbled };
constexpr const char* kNames[] = {"cut", "lost", "late", "twice", "garbled"};

// What happens to which frame from the gateway.
struct Plan {
  Trouble trouble;
  int frame;
  int heard = 0;
};
std::optional<Plan> plan;

class TroubledSocket : public BaseUDSocket {
 public:
  explicit TroubledSocket(std::shared_ptr<BaseUDSocket> road) : road_(std::move(road)) {
    road_->ConnectServer.Add([this] { ConnectServer(); });
    road_->ConnectError.Add([this] { ConnectError(); });
    road_->DisConnectServer.Add([this] { DisConnectServer(); });
    road_->NetDataRecv = [this](std::string_view bytes) { Hear(std::string(bytes)); };
  }
  bool Connect(const std::string& ip, std::int32_t port) override { return road_->Connect(ip, port); }
  void Close() override { road_->Close(); }
  bool SendMsg(std::string_view bytes) override { return road_->SendMsg(bytes); }
  bool GetIsConnected() const override { return road_->GetIsConnected(); }

 private:
  void Hear(std::string bytes) {
    if (!plan || ++plan->heard != plan->frame) return NetDataRecv(bytes);
    constexpr std::size_t kHead = 16;
    switch (plan->trouble) {
      case Trouble::Cut:
        return road_->Close();
      case Trouble::Lost:
        return;
      case Trouble::Late:
        ::After(
            time_, 5, [this, bytes] { NetDataRecv(bytes); }, Clocked::Real);
        return;
      case Trouble::Twice:
        NetDataRecv(bytes);
        return NetDataRecv(bytes);
      case Trouble::Garbled:
        std::fill(bytes.begin() + std::min(kHead, bytes.size()), bytes.end(), '\xff');
        return NetDataRecv(bytes);
    }
  }
  std::shared_ptr<BaseUDSocket> road_;
  Object time_;
};

struct LoginTroubles : WholeGame {
  LoginTroubles() {
    linkHost.makeSocket = [make = linkHost.makeSocket] { return std::make_shared<TroubledSocket>(make()); };
  }
  // As a player who presses what he is offered.
  bool GetsIn() {
    for (int seconds = 0; seconds < 120; ++seconds) {
      if (game.Sees("GameEntry_1000")) return true;
      for (const char* const offered : {"UINetTip/btnSure", "UITip/btnSure", "BtnLogin", "BtnLater"})
        if (game.Sees(offered)) {
          game.TapAt(Input::WorldToScreen(game.Find(offered).WorldRect().Center()));
          break;
        }
      game.Wait(1);
    }
    return false;
  }
};

TEST_F(LoginTroubles, EndInTheLobby) {
  game.Until("BtnLogin");
  plan = {.trouble = Trouble::Lost, .frame = -1};
  ASSERT_TRUE(GetsIn());
  const int frames = plan->heard;
  for (int frame = 1; frame <= frames; ++frame)
    for (int trouble = 0; trouble < 5; ++trouble) {
      plan.reset();
      NativeLayer::Answer("VexoSDK", "action", 123, "out");
      game.Until("BtnLater");
      plan = {.trouble = Trouble(trouble), .frame = frame};
      ASSERT_TRUE(GetsIn()) << kNames[trouble] << " " << frame << game.Tree();
    }
}

}  // namespace
