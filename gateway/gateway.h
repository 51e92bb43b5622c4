#pragma once
// The stand-in for the game's server. Its parts answer the game's messages. Everything runs on one thread.

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "gateway/strip_unused.h"

// The command of a message. Messages of the lobby (command 320) and of tables (302) also have an inner command.
struct MessageId {
  std::int32_t command = 0, inner = 0;
  auto operator<=>(const MessageId&) const = default;
};
std::string TextOf(MessageId id);  // returns a text such as "302/3001"

// A client's message, taken out of its envelope.
struct GatewayMessage {
  MessageId id;
  std::string body;
};

// The connection to one client.
class GatewayTransport {
 public:
  virtual ~GatewayTransport() = default;
  virtual void Write(std::string_view bytes) = 0;
  virtual void Close() = 0;
  virtual void After(double seconds, std::function<void()> call) = 0;
};

class Gateway;

class GatewayClient : public std::enable_shared_from_this<GatewayClient> {
 public:
  void Send(MessageId id, std::string_view body);
  void Send(MessageId id, const msg::Message& message) { Send(id, StripUnused(message)); }
  void SendError(std::int32_t command, std::int32_t errorCode, std::string errorMsg);
  void SendBytes(std::string_view bytes);  // sends bytes unchanged, even if they are no complete messages
  void Close();
  void After(double seconds, std::function<void()> call);  // `call` isn't called if the connection ends first

  // --- Called by the connection ---
  void Received(std::string_view bytes);
  void Left();  // called when the connection has ended

 private:
  friend class Gateway;
  GatewayClient(Gateway& gateway, std::unique_ptr<GatewayTransport> road) : gateway_(gateway), road_(std::move(road)) {}
  void SendFrame(int type, std::int32_t command, std::string_view body);

  Gateway& gateway_;
  std::unique_ptr<GatewayTransport> road_;  // null after the end of the connection
  std::string unread_;
};

// A part of the gateway, which answers some of the messages.
class GatewayPart {
 public:
  virtual ~GatewayPart() = default;
  virtual void Connected(GatewayClient&) {}
  virtual void Overheard(GatewayClient&, const GatewayMessage&) {}  // called for every message, before any part replies
  virtual bool Received(GatewayClient&, const GatewayMessage&) { return false; }  // true if this part has answered
  virtual void Left(GatewayClient&) {}
  // Called if the changes of the last message could not be saved. Clears all cached data, so that it is read again.
  virtual void Undone() {}
};

// Answers messages by their ID:
//   auto& login = gateway.Add<MessageTable>();
//   login.On<vexosdk::Req_Login>({100}, [](GatewayClient& client, vexosdk::Req_Login& request) { client.Send(...); });
class MessageTable : public GatewayPart {
 public:
  template <class Request, class Call>
  void On(MessageId id, Call call) {
    handlers_[id] = [call = std::move(call)](GatewayClient& client, const GatewayMessage& message) {
      const auto request = msg::Parse<Request>(message.body);
      if (request) call(client, *request);
      return request.has();
    };
  }
  bool Received(GatewayClient& client, const GatewayMessage& message) override;

 private:
  std::map<MessageId, std::function<bool(GatewayClient&, const GatewayMessage&)>> handlers_;
};

// Records messages without answering them. Gets only messages that no part added later has answered.
class RequestLog : public GatewayPart {
 public:
  std::vector<GatewayMessage> messages;
  std::size_t Count(MessageId id) const;
  bool Received(GatewayClient&, const GatewayMessage& message) override;
};

class Gateway {
 public:
  // Message bodies of this size or more are compressed.
  std::size_t zipFrom = 4096;
  // The gateway's time, in Unix milliseconds.
  std::function<std::int64_t()> nowMillis;
  // Values that replace `$name` in scripted replies (conversation.h), computed for each client.
  std::map<std::string, std::function<std::string(const GatewayClient&)>, std::less<>> values;
  // Texts that replace `$name` in scripted replies, the same for all clients. Each text contains one or several fields
  // of a message.
  std::map<std::string, std::string, std::less<>> texts;
  // Additional fields for scripted replies, by message ID. Each function returns serialized fields, which are appended
  // to the reply.
  std::multimap<MessageId, std::function<std::string(const GatewayClient&)>> additions;

  // Runs `handle`, and saves all its changes together. Throws if this fails, and saves nothing. Messages are sent only
  // after saving.
  std::function<void(const std::function<void()>& handle)> runInTransaction;
  // Called with each message to a client, before the message is sent.
  std::function<void(const GatewayClient&, MessageId, std::string_view body)> onSaid;

  Gateway();
  // Adds a part. The part that was added last is asked first, so its replies replace those of older parts.
  template <class Part, class... Args>
  Part& Add(Args&&... args) {
    auto part = std::make_unique<Part>(std::forward<Args>(args)...);
    Part& added = *part;
    parts_.push_front(std::move(part));
    return added;
  }
  std::shared_ptr<GatewayClient> Welcome(std::unique_ptr<GatewayTransport> road);
  std::vector<std::shared_ptr<GatewayClient>> Clients() const { return clients_; }  // all connected clients
  // Runs `handle` as one transaction. If its changes can't be saved, disconnects `client` (may be null) and returns
  // false.
  bool RunInTransaction(GatewayClient* client, const std::function<void()>& handle);
  void Answer(GatewayClient& client, const GatewayMessage& message);

 private:
  friend class GatewayClient;
  void Ask(GatewayClient& client, const GatewayMessage& message);

  std::list<std::unique_ptr<GatewayPart>> parts_;
  std::vector<std::shared_ptr<GatewayClient>> clients_;
  // Messages that are sent once the current transaction is saved; none outside of a transaction.
  std::optional<std::vector<std::pair<std::shared_ptr<GatewayClient>, std::string>>> unsent_;
};
