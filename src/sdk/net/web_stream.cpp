#include "sdk/net/web_stream.h"

using PlainStream = WebStream<TcpSocket>;

std::shared_ptr<NetStream> ConnectWebSocket(NetThread& thread, const std::string& text, StreamEvents events) {
  const WebAddress address(text);
  if (address.secure) return ConnectSecurely(thread, address, std::move(events));
  return Open(std::make_shared<PlainStream>(thread, TcpSocket(thread.core().io)), thread, address, std::move(events));
}

std::shared_ptr<QueuedStream> AcceptWebSocket(NetThread& thread, TcpSocket socket) {
  return std::make_shared<PlainStream>(thread, std::move(socket));
}
