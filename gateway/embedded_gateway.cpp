#include "gateway/embedded_gateway.h"

#include "engine/frame.h"
#include "sdk/net/link_host.h"
#include "sdk/net/sockets.h"

namespace {

class InsideSocket;

// Delivers the gateway's messages at the beginning of the next frame.
struct InsideRoad : GatewayTransport {
  explicit InsideRoad(std::weak_ptr<InsideSocket> socket) : socket(std::move(socket)) {}
  void Write(std::string_view bytes) override;
  void Close() override;
  void After(double seconds, std::function<void()> call) override {
    ::After(time, seconds, std::move(call), Clocked::Real);
  }
  std::weak_ptr<InsideSocket> socket;
  Object time;
};

class InsideSocket : public BaseUDSocket, public std::enable_shared_from_this<InsideSocket> {
 public:
  explicit InsideSocket(std::weak_ptr<Gateway> gateway) : gateway_(std::move(gateway)) {}
  ~InsideSocket() override { Leave(); }

  bool Connect(const std::string&, std::int32_t) override {
    NextFrame([this] {
      const auto gateway = gateway_.lock();
      if (!gateway) return ConnectError();
      client_ = gateway->Welcome(std::make_unique<InsideRoad>(weak_from_this()));
      ConnectServer();
    });
    return true;
  }
  void Close() override {
    if (!client_) return;
    Leave();
    DisConnectServer();
  }
  bool SendMsg(std::string_view bytes) override {
    if (bytes.empty() || !client_) return false;
    Engine::Post([client = client_, copy = std::string(bytes)] { client->Received(copy); });
    if (NetDataSend) NetDataSend(bytes.size());
    return true;
  }
  bool GetIsConnected() const override { return client_ != nullptr; }

  template <class Call>
  void NextFrame(Call call) {
    Engine::Post([socket = weak_from_this(), call = std::move(call)] {
      if (const auto present = socket.lock()) call();
    });
  }

 private:
  // Ends the connection. Messages that were sent before still arrive.
  void Leave() {
    if (client_) Engine::Post([client = std::exchange(client_, nullptr)] { client->Left(); });
  }

  std::weak_ptr<Gateway> gateway_;
  std::shared_ptr<GatewayClient> client_;
};

void InsideRoad::Write(std::string_view bytes) {
  if (const auto to = socket.lock())
    to->NextFrame([to = to.get(), copy = std::string(bytes)] {
      if (to->GetIsConnected() && to->NetDataRecv) to->NetDataRecv(copy);
    });
}

void InsideRoad::Close() {
  if (const auto to = socket.lock()) to->NextFrame([to = to.get()] { to->Close(); });
}

}  // namespace

EmbeddedGateway::EmbeddedGateway() : gateway_(std::make_shared<Gateway>()) {
  linkHost.makeSocket = [gateway = std::weak_ptr(gateway_)] { return std::make_shared<InsideSocket>(gateway); };
}

EmbeddedGateway::~EmbeddedGateway() {
  linkHost.makeSocket = nullptr;
  for (const auto& client : gateway_->Clients()) client->Close();
}
