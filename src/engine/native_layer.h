#pragma once
// A stand-in for the phone's native layer: four calls with the names and arguments of the real one, a table of replies,
// and a record of the calls.
//
// The table is a text with one reply per line and "#" for comments; by default content/native_layer.txt:
//
//   action 9 = 1.0.0                  what the call returns at once
//   action 9 /old/ = 0.9.0            only when the call's text contains "old"; the first line that fits counts
//   login > 1 {"ret": "1"}            a later reply with code 1 and this data
//   pay 0.5> 1 {text}                 half a second later; {text} is the call's own text
//   action 1156 > 2056 {"sessionId": "{sessionId}"}    {sessionId} is a member of the call's text
//   + 0.2> 2057                       one more reply to the call of the line above
//
// If several lines are for the same call, each call uses the next line, and the last line stays in use.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// Base class of the component that gets the native layer's replies. It is on the node that NativeCall::receiver names.
struct NativeListener {
  virtual ~NativeListener() = default;
  virtual void OnCallBack(const std::string& answer) = 0;  // a JSON object: methodName, callbackId, data, errorCode
};

struct NativeCall {
  std::string call;      // "login", "switchAccount", "pay", "action"
  std::string receiver;  // name of the node whose NativeListener gets the replies
  int code = 0;          // number of the action, if `call` is "action"
  std::string text;
  friend bool operator==(const NativeCall&, const NativeCall&) = default;
};

namespace NativeLayer {

void login(const std::string& receiver, const std::string& method, std::int64_t id);
void switchAccount(const std::string& receiver, const std::string& method, std::int64_t id);
void pay(const std::string& receiver, const std::string& method, const std::string& order, std::int64_t id);
std::string action(const std::string& receiver, const std::string& method, int code, const std::string& text,
                   std::int64_t id);

// sets the table of replies, in the format that is described at the top of this file; invalid lines are logged and
// skipped
void SetAnswers(const std::string& table);

// Sets a function that answers an action, instead of the table of replies.
using ActionRule = std::function<std::string(const NativeCall& call)>;
void SetAction(int code, ActionRule rule);
// Sets a function that handles purchases, instead of the table of replies. With null, the table is used again.
void SetPay(std::function<void(const NativeCall& order)> rule);

// Sends a reply to the game after `seconds` of real time, at least one frame later. Main thread only.
void Answer(const std::string& receiver, const std::string& call, int code, const std::string& data,
            double seconds = 0);

const std::vector<NativeCall>& Calls();  // the latest calls, at least 10,000 if there were so many
void ForgetCalls();

}  // namespace NativeLayer
