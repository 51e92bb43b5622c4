#include "gateway/gateway.h"

#include <zlib.h>

#include "base/time_units.h"
#include "engine/log.h"
#include "engine/time.h"
#include "protocol/SDK_EmptyBody.msg.h"
#include "protocol/SDK_Game.msg.h"
#include "protocol/SDK_Normal.msg.h"
#include "protocol/SDK_Table.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/net_msg.h"

namespace {

std::string Zip(std::string_view content) {
  z_stream stream{};
  constexpr int kGzip = 16, kMemory = 8;
  if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, kGzip + MAX_WBITS, kMemory, Z_DEFAULT_STRATEGY) != Z_OK)
    throw std::bad_alloc();
  std::string zipped(deflateBound(&stream, content.size()), '\0');
  stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(content.data()));
  stream.avail_in = uInt(content.size());
  stream.next_out = reinterpret_cast<Bytef*>(zipped.data());
  stream.avail_out = uInt(zipped.size());
  deflate(&stream, Z_FINISH);
  zipped.resize(stream.total_out);
  deflateEnd(&stream);
  return zipped;
}

template <class Envelope>
void Open(GatewayMessage& message) {
  const auto envelope = msg::Parse<Envelope>(message.body);
  if (!envelope) return;
  message.id.inner = envelope->gameCmdID;
  message.body = envelope->paramBytes;
}

template <class Envelope>
std::string Wrap(MessageId id, std::string_view body) {
  Envelope envelope;
  envelope.gameCmdID = id.inner;
  envelope.paramBytes = std::string(body);
  return msg::Serialize(envelope);
}

// Answers heartbeats, if no other part does.
struct HeartBeatAnswer : GatewayPart {
  bool Received(GatewayClient& client, const GatewayMessage& message) override {
    if (message.id != MessageId{vexosdk::CMD_ID_ALIVE}) return false;
    client.Send(message.id, vexosdk::EmptyBody{.option = 0});
    return true;
  }
};

// Returns the device's clock. If it shows a date after 2036, an earlier date is used, because messages can't contain
// times after January 2038.
std::function<std::int64_t()> WallClock() {
  constexpr std::int64_t kMade = 1'796'601'600'000, kFar = 10 * 365 * kDayMillis, kRound = 84 * kDayMillis;
  const std::int64_t since = Time::WallMillis() - kMade;
  const std::int64_t ahead = since < kFar ? 0 : since - since % kRound + kRound;
  return [ahead] { return Time::WallMillis() - ahead; };
}

}  // namespace

std::string TextOf(MessageId id) {
  return std::to_string(id.command) + (id.inner ? '/' + std::to_string(id.inner) : "");
}

// ---- A client ----

void GatewayClient::Send(MessageId id, std::string_view body) {
  if (gateway_.onSaid) gateway_.onSaid(*this, id, body);
  if (id.command == vexosdk::CMD_ID_PRIVATE)
    SendFrame(MSG_TYPE_RSP, id.command, Wrap<vexosdk::GamePrivateMsg>(id, body));
  else if (id.command == vexosdk::CMD_ID_GAME_MESSAGE)
    SendFrame(MSG_TYPE_RSP, id.command, Wrap<vexosdk::Pro_GameMsg>(id, body));
  else
    SendFrame(MSG_TYPE_RSP, id.command, body);
}

void GatewayClient::SendError(std::int32_t command, std::int32_t errorCode, std::string errorMsg) {
  vexosdk::ErrorMes error;
  error.errorCode = errorCode;
  error.errorMsg = std::move(errorMsg);
  SendFrame(MSG_TYPE_ERROR, command, msg::Serialize(error));
}

void GatewayClient::SendFrame(int type, std::int32_t command, std::string_view body) {
  NetMsg frame;
  const bool zip = body.size() >= gateway_.zipFrom;
  frame.msgBody = zip ? Zip(body) : std::string(body);
  frame.msgHead.mLen = std::int32_t(MsgHead::protoLen + frame.msgBody.size());
  frame.msgHead.mType = std::uint8_t(type);
  frame.msgHead.mOption = zip ? kOptionGzip : 0;
  frame.msgHead.mCmd = command;
  SendBytes(frame.ObjectToBytes());
}

void GatewayClient::SendBytes(std::string_view bytes) {
  if (road_ && gateway_.unsent_)
    gateway_.unsent_->emplace_back(shared_from_this(), bytes);
  else if (road_)
    road_->Write(bytes);
}

void GatewayClient::Close() {
  if (road_) road_->Close();
  Left();
}

void GatewayClient::After(double seconds, std::function<void()> call) {
  if (!road_) return;
  road_->After(seconds, [client = weak_from_this(), call = std::move(call)] {
    const auto present = client.lock();
    if (present && present->road_) call();
  });
}

void GatewayClient::Received(std::string_view bytes) {
  unread_ += bytes;
  std::string_view rest = unread_;
  std::vector<GatewayMessage> messages;
  NetMsg frame;
  NetMsg::Cut cut = NetMsg::Cut::Incomplete;
  while (!rest.empty() && (cut = frame.BytesToObject(false, rest)) == NetMsg::Cut::Whole) {
    GatewayMessage message{{frame.msgHead.mCmd}, std::move(frame.msgBody)};
    if (message.id.command == vexosdk::CMD_ID_PRIVATE) Open<vexosdk::GamePrivateMsg>(message);
    if (message.id.command == vexosdk::CMD_ID_GAME_MESSAGE) Open<vexosdk::Pro_GameMsg>(message);
    messages.push_back(std::move(message));
  }
  unread_ = std::string(rest);
  const auto present = shared_from_this();
  for (const GatewayMessage& message : messages)
    if (road_) gateway_.Answer(*this, message);
  if (cut == NetMsg::Cut::Malformed) Close();
}

void GatewayClient::Left() {
  if (!std::exchange(road_, nullptr)) return;
  const auto present = shared_from_this();
  std::erase(gateway_.clients_, present);
  gateway_.RunInTransaction(this, [this] {
    for (auto& part : gateway_.parts_) part->Left(*this);
  });
}

// ---- Parts ----

bool MessageTable::Received(GatewayClient& client, const GatewayMessage& message) {
  const auto handler = handlers_.find(message.id);
  return handler != handlers_.end() && handler->second(client, message);
}

bool RequestLog::Received(GatewayClient&, const GatewayMessage& message) {
  messages.push_back(message);
  return false;
}

std::size_t RequestLog::Count(MessageId id) const {
  return std::size_t(std::ranges::count(messages, id, &GatewayMessage::id));
}

// ---- The gateway ----

Gateway::Gateway() : nowMillis(WallClock()) {
  values["now"] = [this](const GatewayClient&) { return std::to_string(nowMillis() / 1000); };
  values["nowMillis"] = [this](const GatewayClient&) { return std::to_string(nowMillis()); };
  Add<HeartBeatAnswer>();
}

std::shared_ptr<GatewayClient> Gateway::Welcome(std::unique_ptr<GatewayTransport> road) {
  const std::shared_ptr<GatewayClient> client(new GatewayClient(*this, std::move(road)));
  clients_.push_back(client);
  for (auto& part : parts_) part->Connected(*client);
  return client;
}

void Gateway::Answer(GatewayClient& client, const GatewayMessage& message) {
  RunInTransaction(&client, [&] { Ask(client, message); });
}

// Messages are sent only after all changes are saved. So players never see coins that are lost in a crash.
bool Gateway::RunInTransaction(GatewayClient* client, const std::function<void()>& handle) {
  if (!runInTransaction || unsent_) {
    handle();
    return true;
  }
  unsent_.emplace();
  try {
    runInTransaction(handle);
    const auto kept = *std::exchange(unsent_, std::nullopt);
    for (const auto& [to, bytes] : kept) to->SendBytes(bytes);
    return true;
  } catch (const std::exception& error) {
    unsent_.reset();
    LogError(std::string("gateway: what was played can't be kept, so it didn't happen: ") + error.what());
    for (auto& part : parts_) part->Undone();
    if (client) client->Close();
    return false;
  }
}

void Gateway::Ask(GatewayClient& client, const GatewayMessage& message) {
  for (auto& part : parts_) part->Overheard(client, message);
  for (auto& part : parts_)
    if (part->Received(client, message)) return;
  LogInfo("gateway: nobody answers " + TextOf(message.id));
}
