#include "sdk/net/web_stream.h"

using SecureStream = WebStream<ssl::stream<TcpSocket>>;

std::shared_ptr<NetStream> ConnectSecurely(NetThread& thread, const WebAddress& address, StreamEvents events) {
  auto context = std::make_shared<ssl::context>(ssl::context::tls_client);
  context->set_default_verify_paths();
  context->set_verify_mode(ssl::verify_peer);
  auto stream = std::make_shared<SecureStream>(thread, TcpSocket(thread.core().io), std::move(context));
  return Open(std::move(stream), thread, address, std::move(events));
}

std::function<std::shared_ptr<QueuedStream>(NetThread&, TcpSocket)> SecureAcceptor(
    const NetListener::Certificate& certificate) {
  auto context = std::make_shared<ssl::context>(ssl::context::tls_server);
  context->use_certificate_chain_file(certificate.chainFile);
  context->use_private_key_file(certificate.keyFile, ssl::context::pem);
  return [context](NetThread& thread, TcpSocket socket) {
    return std::make_shared<SecureStream>(thread, std::move(socket), context);
  };
}
