// A gateway that says what could be true, and isn't: any field of any message may have any value. Nothing may crash or
// freeze for that, and once it speaks the truth again, the player plays on. SECONDS=300 plays longer, for each machine.

#include <chrono>

#include "machines.h"
#include "restless_player.h"
#include "sdk/net/net_msg.h"
#include "troubled_link.h"
#include "wrong_words.h"

namespace {

struct WrongGateway : RestlessPlayer {
  WrongWords words{unsigned(seed)};
  bool lies = false;

  struct Link : TroubledSocket {
    Link(std::shared_ptr<BaseUDSocket> road, WrongGateway& gateway)
        : TroubledSocket(std::move(road)), gateway(gateway) {}
    void Hear(std::string bytes) override { NetDataRecv(gateway.lies ? gateway.Wrong(bytes) : bytes); }
    WrongGateway& gateway;
  };
  WrongGateway() {
    linkHost.makeSocket = [this, make = linkHost.makeSocket] { return std::make_shared<Link>(make(), *this); };
  }

  std::string Wrong(const std::string& bytes) {
    std::string_view rest = bytes;
    NetMsg frame;
    if (words.Any(3) != 0 || frame.BytesToObject(false, rest) != NetMsg::Cut::Whole || !rest.empty()) return bytes;
    if (frame.msgHead.mOption & kOptionGzip) frame.msgBody = UnZip(frame.msgBody, NetMsg::MAX_LEN).value_or("");
    frame.msgHead.mOption = 0;
    for (int changes = 1 + words.Any(3); changes > 0; --changes) frame.msgBody = words.Change(frame.msgBody);
    frame.msgHead.mLen = std::int32_t(MsgHead::protoLen + frame.msgBody.size());
    Note("wrong " + std::to_string(frame.msgHead.mCmd));
    return frame.msgHead.mLen > NetMsg::MAX_LEN ? bytes : frame.ObjectToBytes();
  }

  void PlayOn(const std::string& entry) {
    if (Any(3) == 0 && game.Sees("ButtonSpin") && CanBePressed("ButtonSpin")) return Press(game.Find("ButtonSpin"));
    if (Any(3) == 0 && game.Sees(entry) && CanBePressed(entry)) return Press(game.Find(entry + "/BtnEntry"));
    DoAnything();
  }
};

TEST_F(WrongGateway, NeitherCrashesNorFreezesTheGame) {
  using Clock = std::chrono::steady_clock;
  const int seconds = Wanted("SECONDS", 60);
  game.Until("BtnLogin");
  for (const std::string& machine : AllMachines()) {
    ASSERT_TRUE(GetsToTheLobby()) << Told();
    lies = true;
    for (const double end = Time::RealNow() + seconds; Time::RealNow() < end;) {
      const auto began = Clock::now();
      try {
        PlayOn("GameEntry_" + machine);
      } catch (const DriveFailure&) {  // what he wanted to press has gone
      }
      ASSERT_LT(Clock::now() - began, std::chrono::seconds(10)) << Told();
    }
    lies = false;
    NativeLayer::Answer("VexoSDK", "action", 123, "out");
    ASSERT_TRUE(GetsToTheLobby()) << Told();
    ASSERT_TRUE(SpinsOnceAt("GameEntry_" + machine)) << Told();
  }
}

}  // namespace
