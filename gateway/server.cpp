#include "gateway/server.h"

#include <future>

#include "engine/log.h"

namespace {

struct SocketRoad : GatewayTransport {
  SocketRoad(NetThread& thread, std::shared_ptr<NetStream> stream) : thread(thread), stream(std::move(stream)) {}
  ~SocketRoad() override { stream->Close(); }
  void Write(std::string_view bytes) override {
    if (!stream->Send(bytes)) LogWarning("gateway: a client does not read, its message is lost");
  }
  void Close() override { stream->Close(); }
  void After(double seconds, std::function<void()> call) override { thread.After(seconds, std::move(call)); }

  NetThread& thread;
  std::shared_ptr<NetStream> stream;
};

}  // namespace

GatewayServer::~GatewayServer() {
  Do([this](Gateway& gateway) {
    listeners_.clear();
    for (const auto& client : gateway.Clients()) client->Close();
  });
  thread_.Stop();
}

int GatewayServer::Listen(Wire wire, int port, const NetListener::Certificate& certificate) {
  auto accept = [this](std::shared_ptr<NetStream> stream) {
    auto client = std::make_shared<std::shared_ptr<GatewayClient>>();
    StreamEvents events;
    events.opened = [this, client, stream = std::weak_ptr(stream)] {
      *client = gateway_.Welcome(std::make_unique<SocketRoad>(thread_, stream.lock()));
    };
    events.received = [client](std::string_view bytes) { (*client)->Received(bytes); };
    events.ended = [client](int, const std::string&) { (*client)->Close(); };
    events.failed = [client](int, const std::string&) {
      if (*client) (*client)->Left();
    };
    return events;
  };
  listeners_.push_back(std::make_unique<NetListener>(thread_, wire, port, accept, certificate));
  return listeners_.back()->Port();
}

void GatewayServer::Do(const std::function<void(Gateway&)>& call) {
  std::promise<void> done;
  thread_.Post([&] {
    try {
      call(gateway_);
      done.set_value();
    } catch (...) {
      done.set_exception(std::current_exception());
    }
  });
  done.get_future().get();
}
