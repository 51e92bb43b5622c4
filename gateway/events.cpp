#include "gateway/events.h"

#include "engine/log.h"
#include "gateway/play/wishes.h"
#include "protocol/SDK_Login.msg.h"
#include "protocol/command_ids.h"

Events::Events(const std::string& file) : wishes_(std::make_unique<Wishes>()) { wishes_->Watch(file); }
Events::~Events() = default;

void Events::Overheard(GatewayClient& client, const GatewayMessage& message) {
  if (message.id == MessageId{vexosdk::CMD_ID_LOGIN} && msg::Parse<vexosdk::Req_Login>(message.body)) Watch(client);
}

void Events::Watch(GatewayClient& client) {
  Take(client);
  client.After(1, [this, &client] { Watch(client); });
}

void Events::Take(GatewayClient& client) {
  while (const auto wish = wishes_->Next()) {
    const auto call = calls_.find(wish->what);
    if (call == calls_.end())
      LogWarning("gateway: nobody knows the event \"" + wish->what + '"');
    else
      call->second(client, *wish);
  }
}
