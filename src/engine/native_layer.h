#pragma once
// A stand-in for the phone's native layer: four calls with the names and arguments of the real one, a table of answers,
// and a record of what was called.
//
// The table is a text, one answer a line, "#" for comments. The first line that fits a call counts; each may be there
// more than once, then the next call gets the next of them, and the last one stays.
//
//   action 9 = 1.0.0                    what the call returns at once
//   action 9 /old/ = 0.9.0              only when the call's text contains "old"
//   action 1156 > 2056 {}               a later answer: method "action", code 2056
//   login > 1 {"ret": "1"}              a later answer: method "login", code 1
//   pay 0.5> 1 {text}                   half a second of game time later; {text} is the call's own text
//   pay > 2                             code 2 without data

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

// The component that answers are given to, on the node with the name that the caller gave.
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

void SetAnswers(const std::string& table);  // replaces the table; a line that says nothing is logged and skipped
// For an action that has to do something. Its answer goes before the table's.
using ActionRule = std::function<std::string(const NativeCall& call)>;
void SetAction(int code, ActionRule rule);

// An answer from the phone itself, in the order of these calls and on the main thread; `seconds` of game time later.
void Answer(const std::string& receiver, const std::string& method, int code, const std::string& data,
            double seconds = 0);

const std::vector<NativeCall>& Calls();  // the last 10,000
void ForgetCalls();

}  // namespace NativeLayer
