#pragma once
// Answers messages as a text file says. gateway/README.md describes the file's format.

#include <string>
#include <vector>

#include "gateway/gateway.h"

class Conversation : public GatewayPart {
 public:
  // If the text has an error, throws a std::runtime_error with the file, the line and the reason.
  Conversation(Gateway& gateway, const std::string& file);
  Conversation(Gateway& gateway, std::string_view text, const std::string& name);

  void Connected(GatewayClient& client) override;
  bool Received(GatewayClient& client, const GatewayMessage& message) override;

 private:
  struct Body {
    std::string type, text;  // if `type` is empty, the message has no body
    std::string bytes;
  };
  struct Addition {
    MessageId id;
    Body body;
  };
  struct Step {
    enum Kind { Send, Error, Wait, Close } kind = Send;
    MessageId id;
    Body body;
    std::int32_t errorCode = 0;
    std::string errorText;
    double seconds = 0;
  };
  struct Rule {
    bool onConnect = false;
    MessageId id;
    Body pattern;
    std::vector<std::vector<Step>> turns;
    std::size_t turn = 0;
  };
  class Reader;

  void Take(GatewayClient& client, Rule& rule);
  void Play(GatewayClient& client, const std::vector<Step>& steps, std::size_t from);
  void Say(GatewayClient& client, const Step& step) const;
  std::string Encode(const Body& body, const GatewayClient& client) const;
  std::string Additions(MessageId id, const GatewayClient& client) const;

  const Gateway& gateway_;
  // Extra fields for messages, by the message's ID. Conversation files define them after the word "add".
  std::vector<Addition> additions_;
  std::vector<Rule> rules_;
};
