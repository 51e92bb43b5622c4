#pragma once
// A stand-in for the phone's native layer: four calls with the names and arguments of the real one, a table of answers,
// and a record of what was called.
//
// The table is a text, content/native_layer.txt until another is set; one answer a line, "#" for comments:
//
//   action 9 = 1.0.0                  what the call returns at once
//   action 9 /old/ = 0.9.0            only when the call's text contains "old"; the first line that fits counts
//   login > 1 {"ret": "1"}            a later answer with code 1 and this data
//   pay 0.5> 1 {text}                 half a second later; {text} is the call's own text
//   action 1156 > 2056 {"sessionId": "{sessionId}"}    {sessionId} is a member of the call's text
//   + 0.2> 2057                       one more answer to the call of the line above
//
// Of several lines for the same call, each next call gets the next one, and the last one stays.

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// The component that gets the answers, on the active node with the name that the caller gave.
struct NativeListener {
  virtual ~NativeListener() = default;
  virtual void OnCallBack(const std::string& answer) = 0;  // a JSON object: methodName, callbackId, data, errorCode
};

struct NativeCall {
  std::string call;      // "login", "switchAccount", "pay", "action"
  std::string receiver;  // a node's name
  int code = 0;          // of an action
  std::string text;
  friend bool operator==(const NativeCall&, const NativeCall&) = default;
};

namespace NativeLayer {

void login(const std::string& receiver, const std::string& method, std::int64_t id);
void switchAccount(const std::string& receiver, const std::string& method, std::int64_t id);
void pay(const std::string& receiver, const std::string& method, const std::string& order, std::int64_t id);
std::string action(const std::string& receiver, const std::string& method, int code, const std::string& text,
                   std::int64_t id);

void SetAnswers(const std::string& table);  // a line that says nothing is logged and skipped

// For an action that has to do something; the table is not asked then. Action 410, a web request on the game's behalf,
// is there from the start.
using ActionRule = std::function<std::string(const NativeCall& call)>;
void SetAction(int code, ActionRule rule);
// For purchases, in place of the table; none: the table is asked again.
void SetPay(std::function<void(const NativeCall& order)> rule);

// An answer that the phone gives, `seconds` of real time from now and at least a frame. The main thread only.
void Answer(const std::string& receiver, const std::string& call, int code, const std::string& data,
            double seconds = 0);

const std::vector<NativeCall>& Calls();  // the latest 10,000 at least
void ForgetCalls();

}  // namespace NativeLayer
