#pragma once
// A websocket, with or without TLS. Each kind has its own source file, because the templates compile slowly.

#include <boost/asio/ssl.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <charconv>

#include "sdk/net/stream_core.h"

namespace beast = boost::beast;
namespace websocket = beast::websocket;
namespace ssl = asio::ssl;
using asio::ip::tcp;

struct WebAddress {
  std::string host, target = "/";
  int port;
  bool secure;

  explicit WebAddress(std::string_view text) : secure(text.starts_with("wss://")) {
    port = secure ? 443 : 80;
    text.remove_prefix(std::min(text.size(), text.find("://") + 3));
    if (const std::size_t path = text.find_first_of("/?"); path != text.npos) {
      target = (text[path] == '?' ? "/" : "") + std::string(text.substr(path));
      text = text.substr(0, path);
    }
    const std::size_t colon = text.rfind(':');
    if (colon != text.npos && text.find(']', colon) == text.npos) {
      std::from_chars(text.data() + colon + 1, text.data() + text.size(), port);
      text = text.substr(0, colon);
    }
    if (text.starts_with('[') && text.ends_with(']')) text = text.substr(1, text.size() - 2);
    host = text;
  }
};

// `Next` is the connection below the websocket: a TCP socket, or TLS over TCP.
template <class Next>
class WebStream final : public QueuedStream {
  static constexpr bool kSecure = !std::is_same_v<Next, TcpSocket>;
  // messages aren't compressed, because compression would need a lot of code
  static constexpr bool kCompressed = false;
  using Socket = websocket::stream<Next, kCompressed>;

 public:
  WebStream(NetThread& thread, TcpSocket socket, std::shared_ptr<ssl::context> context = nullptr)
      : QueuedStream(thread), context_(std::move(context)), socket_(Layers(std::move(socket))) {
    socket_.binary(true);
  }

  void Connect(const WebAddress& address) {
    LimitConnecting();
    resolver_.async_resolve(
        address.host, std::to_string(address.port), Step([this, address](const tcp::resolver::results_type& found) {
          asio::async_connect(Lowest(), found, Step([this, address](const tcp::endpoint&) { Secure(address); }));
        }));
  }
  void StartAccepted() override {
    LimitConnecting();
    if constexpr (kSecure)
      socket_.next_layer().async_handshake(ssl::stream_base::server, Step([this] { Accept(); }));
    else
      Accept();
  }

 private:
  // Makes a handler for the end of an operation. It calls `next`, unless the operation failed or the connection is
  // closing.
  template <class Call>
  auto Step(Call next) {
    return [self = Shared(this), next = std::move(next)](Failure failure, auto&&... results) mutable {
      if (failure) return self->Fail(failure);
      if (!self->Closing()) next(std::forward<decltype(results)>(results)...);
    };
  }
  Socket Layers(TcpSocket socket) {
    if constexpr (kSecure)
      return Socket(std::move(socket), *context_);
    else
      return Socket(std::move(socket));
  }
  auto& Lowest() { return beast::get_lowest_layer(socket_); }

  void Secure(const WebAddress& address) {
    Failure ignored;
    Lowest().set_option(tcp::no_delay(true), ignored);
    if constexpr (kSecure) {
      auto& secure = socket_.next_layer();
      SSL_set_tlsext_host_name(secure.native_handle(), address.host.c_str());
      secure.set_verify_callback(ssl::host_name_verification(address.host));
      secure.async_handshake(ssl::stream_base::client, Step([this, address] { Greet(address); }));
    } else {
      Greet(address);
    }
  }
  void Greet(const WebAddress& address) {
    const std::string host = address.host.find(':') == address.host.npos ? address.host : '[' + address.host + ']';
    socket_.async_handshake(host + ':' + std::to_string(address.port), address.target, Step([this] { Start(); }));
  }
  void Accept() {
    Failure ignored;
    Lowest().set_option(tcp::no_delay(true), ignored);
    socket_.async_accept(Step([this] { Start(); }));
  }
  void Start() {
    Opened();
    Read();
  }

  void Read() {
    socket_.async_read(buffer_, [self = Shared(this)](Failure failure, std::size_t) { self->OnRead(failure); });
  }
  void OnRead(Failure failure) {
    if (Closing()) return;  // while closing, the websocket library itself reads the remaining messages
    if (failure == websocket::error::closed) {
      const websocket::close_reason reason = socket_.reason();
      Tell(events_.ended, int(reason.code), std::string(reason.reason.data(), reason.reason.size()));
      return Finish();
    }
    if (failure) return Fail(failure);
    const auto data = buffer_.data();
    Tell(socket_.got_text() ? events_.text : events_.received,
         std::string_view(static_cast<const char*>(data.data()), data.size()));
    buffer_.consume(data.size());
    Read();
  }
  void Write(const std::string& bytes) override {
    socket_.async_write(asio::buffer(bytes),
                        [self = Shared(this)](Failure failure, std::size_t count) { self->Written(failure, count); });
  }
  void End() override {
    socket_.async_close(websocket::close_code::normal, [self = Shared(this)](Failure) { self->Finish(); });
  }
  void Drop() override {
    Failure ignored;
    resolver_.cancel();
    Lowest().close(ignored);
  }

  std::shared_ptr<ssl::context> context_;
  TcpResolver resolver_{thread_.io};
  Socket socket_;
  beast::flat_buffer buffer_;
};

template <class Next>
std::shared_ptr<NetStream> Open(std::shared_ptr<WebStream<Next>> stream, NetThread& thread, const WebAddress& address,
                                StreamEvents events) {
  stream->SetEvents(std::move(events));
  thread.Post([stream, address] { stream->Connect(address); });
  return stream;
}

std::shared_ptr<NetStream> ConnectSecurely(NetThread& thread, const WebAddress& address, StreamEvents events);
