#pragma once
// The stand-in for the game's server. It knows no sockets: whoever carries the bytes brings them to a GatewayClient and
// takes away what that says. What it answers stands in its parts, each written in C++ or played from a text file. All
// of it runs on one thread.

#include <functional>
#include <list>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "gateway/needed.h"

// Names a message: by the command of its frame and, inside the two envelopes, by the command that these carry
// (320: lobby, 302: tables).
struct MessageId {
  std::int32_t command = 0, inner = 0;
  auto operator<=>(const MessageId&) const = default;
};
std::string TextOf(MessageId id);  // 302/3001

// What a client said, out of its envelope.
struct GatewayMessage {
  MessageId id;
  std::string body;
};

// The road to one client.
class GatewayRoad {
 public:
  virtual ~GatewayRoad() = default;
  virtual void Write(std::string_view bytes) = 0;
  virtual void Close() = 0;
  virtual void After(double seconds, std::function<void()> call) = 0;
};

class Gateway;

class GatewayClient : public std::enable_shared_from_this<GatewayClient> {
 public:
  void Send(MessageId id, std::string_view body);
  void Send(MessageId id, const msg::Message& message) { Send(id, Needed(message)); }
  void SendError(std::int32_t command, std::int32_t errorCode, std::string errorMsg);
  void SendBytes(std::string_view bytes);  // as they are, whole frames or not
  void Close();
  void After(double seconds, std::function<void()> call);  // unless the connection ends before

  // --- For its road ---
  void Received(std::string_view bytes);
  void Left();  // the connection is over

 private:
  friend class Gateway;
  GatewayClient(Gateway& gateway, std::unique_ptr<GatewayRoad> road) : gateway_(gateway), road_(std::move(road)) {}
  void SendFrame(int type, std::int32_t command, std::string_view body);

  Gateway& gateway_;
  std::unique_ptr<GatewayRoad> road_;  // none once the connection is over
  std::string unread_;
};

// One matter that the gateway knows about. It may keep what it likes of its clients.
class GatewayPart {
 public:
  virtual ~GatewayPart() = default;
  virtual void Connected(GatewayClient&) {}
  virtual void Overheard(GatewayClient&, const GatewayMessage&) {}                // before anybody answers
  virtual bool Received(GatewayClient&, const GatewayMessage&) { return false; }  // false: others are asked
  virtual void Left(GatewayClient&) {}
  virtual void Undone() {}  // what the last message changed could not be kept: what is in memory is read anew
};

// Answers by message:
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

// Keeps all that the clients said, and leaves the answering to the parts before it.
class Heard : public GatewayPart {
 public:
  std::vector<GatewayMessage> messages;
  std::size_t Count(MessageId id) const;
  bool Received(GatewayClient&, const GatewayMessage& message) override;
};

class Gateway {
 public:
  // Bodies from this size on travel compressed.
  std::size_t zipFrom = 4096;
  // The wall clock, in milliseconds since 1970.
  std::function<std::int64_t()> nowMillis;
  // What conversations call $name.
  std::map<std::string, std::function<std::string(const GatewayClient&)>, std::less<>> values;
  // The same for what stays as it is, and may be more than one value.
  std::map<std::string, std::string, std::less<>> texts;
  // What parts add to a message of a conversation, in the wire's form. A sub-message that comes twice is one.
  std::multimap<MessageId, std::function<std::string(const GatewayClient&)>> additions;

  // Keeps what `handle` changes as a whole, or throws. Nobody hears of it before.
  std::function<void(const std::function<void()>& handle)> keepAsOne;
  // Hears what clients are told, before it goes out.
  std::function<void(const GatewayClient&, MessageId, std::string_view body)> onSaid;

  Gateway();
  // The latest part is asked first: it can answer in place of those before it.
  template <class Part, class... Args>
  Part& Add(Args&&... args) {
    auto part = std::make_unique<Part>(std::forward<Args>(args)...);
    Part& added = *part;
    parts_.push_front(std::move(part));
    return added;
  }
  std::shared_ptr<GatewayClient> Welcome(std::unique_ptr<GatewayRoad> road);
  std::vector<std::shared_ptr<GatewayClient>> Clients() const { return clients_; }  // who are connected
  // For what no message asks for: it happens as a whole, or not at all, and then this is false and the client, if there
  // is one, has to come again.
  bool AsOne(GatewayClient* client, const std::function<void()>& handle);
  void Answer(GatewayClient& client, const GatewayMessage& message);

 private:
  friend class GatewayClient;
  void Ask(GatewayClient& client, const GatewayMessage& message);

  std::list<std::unique_ptr<GatewayPart>> parts_;
  std::vector<std::shared_ptr<GatewayClient>> clients_;
  // While a message is handled: what is to be sent once all is kept.
  std::optional<std::vector<std::pair<std::shared_ptr<GatewayClient>, std::string>>> unsent_;
};
