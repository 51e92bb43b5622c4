#include "sdk/net/stream_core.h"

using asio::ip::tcp;

struct NetListener::Core : std::enable_shared_from_this<Core> {
  NetThread& thread;
  asio::basic_socket_acceptor<tcp, Loop> acceptor{thread.core().io};
  std::function<std::shared_ptr<QueuedStream>(NetThread&, TcpSocket)> accept;
  Accepting accepting;

  Core(NetThread& thread, Accepting accepting) : thread(thread), accepting(std::move(accepting)) {}
  void Next() {
    acceptor.async_accept([self = shared_from_this()](Failure failure, TcpSocket socket) {
      if (!self->acceptor.is_open()) return;
      if (failure) return self->NextLater();
      auto stream = self->accept(self->thread, std::move(socket));
      stream->SetEvents(self->accepting(stream));
      stream->StartAccepted();
      self->Next();
    });
  }
  // Accepts connections again after a short pause, because the process has run out of file handles.
  void NextLater() {
    constexpr double kPause = 0.1;
    thread.After(kPause, [self = shared_from_this()] {
      if (self->acceptor.is_open()) self->Next();
    });
  }
};

NetListener::NetListener(NetThread& thread, Wire wire, int port, Accepting accepting, const Certificate& certificate)
    : core_(std::make_shared<Core>(thread, std::move(accepting))) {
  if (wire == Wire::SecureWebSocket)
    core_->accept = SecureAcceptor(certificate);
  else
    core_->accept = wire == Wire::Tcp ? AcceptTcp : AcceptWebSocket;
  const tcp::endpoint at(asio::ip::address_v4::loopback(), std::uint16_t(port));
  core_->acceptor.open(at.protocol());
  core_->acceptor.set_option(tcp::acceptor::reuse_address(true));
  core_->acceptor.bind(at);
  core_->acceptor.listen();
  port_ = core_->acceptor.local_endpoint().port();
  thread.Post([core = core_] { core->Next(); });
}

NetListener::~NetListener() {
  asio::post(core_->thread.core().io, [core = core_] { core->acceptor.close(); });
}
