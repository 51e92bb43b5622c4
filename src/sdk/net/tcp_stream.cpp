#include "sdk/net/stream_core.h"

using asio::ip::tcp;

namespace {

class TcpStream final : public QueuedStream {
 public:
  TcpStream(NetThread& thread, TcpSocket socket) : QueuedStream(thread), socket_(std::move(socket)) {}

  void Connect(const std::string& host, int port) {
    LimitConnecting();
    resolver_.async_resolve(tcp::v4(), host, std::to_string(port),
                            [self = Shared(this)](Failure failure, const tcp::resolver::results_type& found) {
                              if (failure) return self->Fail(failure);
                              if (self->Closing()) return;
                              asio::async_connect(self->socket_, found, [self](Failure failure, const tcp::endpoint&) {
                                failure ? self->Fail(failure) : self->Start();
                              });
                            });
  }
  void StartAccepted() override { Start(); }

 private:
  void Start() {
    Failure ignored;
    socket_.set_option(tcp::no_delay(true), ignored);
    Opened();
    Read();
  }
  void Read() {
    socket_.async_read_some(asio::buffer(buffer_), [self = Shared(this)](Failure failure, std::size_t count) {
      if (!failure) {
        self->Tell(self->events_.received, std::string_view(self->buffer_.data(), count));
        return self->Read();
      }
      self->reading_ = false;
      if (self->Closing())
        self->Finish();
      else if (failure == asio::error::eof)
        self->Tell(self->events_.ended, 0, "");
      else
        self->Fail(failure);
    });
  }
  void Write(const std::string& bytes) override {
    asio::async_write(socket_, asio::buffer(bytes),
                      [self = Shared(this)](Failure failure, std::size_t count) { self->Written(failure, count); });
  }
  // Ends the connection without losing data: stops sending, and reads until the other side closes, too.
  void End() override {
    Failure ignored;
    socket_.shutdown(TcpSocket::shutdown_send, ignored);
    if (!reading_) Finish();
  }
  void Drop() override {
    Failure ignored;
    resolver_.cancel();
    socket_.close(ignored);
  }

  TcpResolver resolver_{thread_.io};
  TcpSocket socket_;
  std::vector<char> buffer_ = std::vector<char>(kReadSize);
  bool reading_ = true;
};

}  // namespace

std::shared_ptr<NetStream> ConnectTcp(NetThread& thread, const std::string& host, int port, StreamEvents events) {
  auto stream = std::make_shared<TcpStream>(thread, TcpSocket(thread.core().io));
  stream->SetEvents(std::move(events));
  thread.Post([stream, host, port] { stream->Connect(host, port); });
  return stream;
}

std::shared_ptr<QueuedStream> AcceptTcp(NetThread& thread, TcpSocket socket) {
  return std::make_shared<TcpStream>(thread, std::move(socket));
}
