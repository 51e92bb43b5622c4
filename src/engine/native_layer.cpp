#include "engine/native_layer.h"

#include <nlohmann/json.hpp>

#include "engine/folders.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/web.h"

using nlohmann::json;

namespace {

struct Later {
  double seconds;
  int code;
  std::string data;
};

struct Row {
  std::string call;
  int code = 0;
  std::string part;  // the reply is used only for calls whose text contains this
  std::optional<std::string> now;
  std::vector<Later> later;
  bool used = false;

  auto Key() const { return std::tie(call, code, part); }
  bool Fits(const NativeCall& asked) const {
    return call == asked.call && code == asked.code && asked.text.find(part) != std::string::npos;
  }
};

// Reads a line of the table of replies (see native_layer.h), and adds it to `rows`. Returns false if the line is
// invalid.
bool ReadLine(const std::string& line, std::vector<Row>& rows) {
  std::istringstream in(line);
  std::string word, rest;
  Row row;
  in >> row.call;
  if (row.call == "action") in >> row.code;
  in >> word;
  if (word.size() > 1 && word.front() == '/' && word.back() == '/') {
    row.part = word.substr(1, word.size() - 2);
    in >> word;
  }
  int code = 0;
  const bool later = word.ends_with('>');
  if (later) in >> code;
  if (!in || (!later && word != "=")) return false;
  std::getline(in >> std::ws, rest);

  const bool more = row.call == "+";
  if (more && (rows.empty() || !later)) return false;
  if (!more) rows.push_back(std::move(row));
  if (later)
    rows.back().later.push_back({std::atof(word.c_str()), code, rest});
  else
    rows.back().now = rest;
  return true;
}

std::vector<Row> ReadTable(const std::string& text) {
  std::vector<Row> rows;
  std::istringstream lines(text);
  for (std::string line; std::getline(lines, line);)
    if (!line.empty() && line[0] != '#' && !ReadLine(line, rows))
      LogError("the native layer's table has a line that says nothing: " + line);
  return rows;
}

std::vector<Row>& Table() {
  static std::vector<Row> table = ReadTable(ReadFile(Folders::Content() + "/native_layer.txt").value_or(""));
  return table;
}

// Fills in a reply's data: {text} becomes the text of the call, and {member} the value of that member in the call's
// JSON.
std::string FillIn(const std::string& data, const std::string& text) {
  const json call = json::parse(text, nullptr, false);
  std::string filled;
  for (std::size_t at = 0; at < data.size();) {
    const auto end = data.find_first_not_of("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_", at + 1);
    if (data[at] != '{' || end == at + 1 || end == data.npos || data[end] != '}') {
      filled += data[at++];
      continue;
    }
    const std::string name = data.substr(at + 1, end - at - 1);
    at = end + 1;
    if (name == "text")
      filled += text;
    else if (call.is_object() && call.contains(name)) {
      std::string value = call[name].dump();
      filled += call[name].is_string() ? value.substr(1, value.size() - 2) : value;
    }
  }
  return filled;
}

Task<> Deliver(std::string receiver, std::string answer, double seconds) {
  if (seconds > 0)
    co_await RealSeconds(seconds);
  else
    co_await NextFrame();
  Node* node = Node::FindActive(receiver);
  std::vector<Ref<Component>> listeners;
  if (node)
    for (Component* component : node->Components())
      if (dynamic_cast<NativeListener*>(component)) listeners.emplace_back(component);
  if (listeners.empty()) LogWarning("nobody hears the native layer's answer to " + receiver);
  for (const auto& listener : listeners)
    if (listener) Guarded("OnCallBack", [&] { dynamic_cast<NativeListener&>(*listener).OnCallBack(answer); });
}

void Send(const NativeCall& call, std::int64_t id, int code, const std::string& data, double seconds) {
  const nlohmann::ordered_json answer{
      {"methodName", call.call}, {"callbackId", id}, {"data", data}, {"errorCode", std::to_string(code)}};
  Deliver(call.receiver, answer.dump(-1, ' ', false, json::error_handler_t::replace), seconds).Detach();
}

// Sends a web request for the game. On a phone, native code sends some of the game's requests.
std::string RequestForTheGame(const NativeCall& call) {
  const json asked = json::parse(call.text, nullptr, false);
  if (!asked.is_object() || !asked.contains("url") || !asked["url"].is_string()) return {};
  WebFields fields;
  if (asked.contains("param"))
    for (const auto& [name, value] : asked["param"].items())
      fields.emplace_back(name, value.is_string() ? value.get<std::string>() : value.dump());
  auto request = Web::PostForm(asked["url"], fields, 10);
  request->OnDone([request = request.get(), receiver = call.receiver, asked] {
    const json result{{"url", asked["url"]},
                      {"urlTag", asked.value("urlTag", json())},
                      {"state", request->Failed() ? 0 : 1},
                      {"data", request->Body()}};
    NativeLayer::Answer(receiver, "action", 2032, result.dump(-1, ' ', false, json::error_handler_t::replace));
  });
  return {};
}

std::map<int, NativeLayer::ActionRule>& Rules() {
  static std::map<int, NativeLayer::ActionRule> rules{{410, RequestForTheGame}};
  return rules;
}

std::function<void(const NativeCall&)>& PayRule() {
  static std::function<void(const NativeCall&)> rule;
  return rule;
}

std::vector<NativeCall>& Record() {
  static std::vector<NativeCall> record;
  return record;
}

std::string Call(NativeCall call, std::int64_t id) {
  constexpr std::size_t kMaxCalls = 10'000;
  auto& record = Record();
  if (record.size() == 2 * kMaxCalls) record.erase(record.begin(), record.begin() + kMaxCalls);
  record.push_back(call);

  if (auto rule = Rules().find(call.code); call.call == "action" && rule != Rules().end())
    return NativeLayer::ActionRule(rule->second)(call);
  if (const auto rule = PayRule(); call.call == "pay" && rule) {
    rule(call);
    return {};
  }
  auto& table = Table();
  auto first = std::ranges::find_if(table, [&](const Row& row) { return row.Fits(call); });
  if (first == table.end()) return {};
  Row* row = &*first;
  for (Row& other : table)
    if (other.Key() == first->Key()) {
      row = &other;
      if (!other.used) break;
    }
  row->used = true;
  for (const Later& later : row->later) Send(call, id, later.code, FillIn(later.data, call.text), later.seconds);
  return row->now ? FillIn(*row->now, call.text) : "";
}

}  // namespace

void NativeLayer::login(const std::string& receiver, const std::string&, std::int64_t id) {
  Call({"login", receiver, 0, {}}, id);
}
void NativeLayer::switchAccount(const std::string& receiver, const std::string&, std::int64_t id) {
  Call({"switchAccount", receiver, 0, {}}, id);
}
void NativeLayer::pay(const std::string& receiver, const std::string&, const std::string& order, std::int64_t id) {
  Call({"pay", receiver, 0, order}, id);
}
std::string NativeLayer::action(const std::string& receiver, const std::string&, int code, const std::string& text,
                                std::int64_t id) {
  return Call({"action", receiver, code, text}, id);
}

void NativeLayer::SetAnswers(const std::string& table) { Table() = ReadTable(table); }
void NativeLayer::SetAction(int code, ActionRule rule) { Rules()[code] = std::move(rule); }

void NativeLayer::SetPay(std::function<void(const NativeCall&)> rule) { PayRule() = std::move(rule); }

void NativeLayer::Answer(const std::string& receiver, const std::string& call, int code, const std::string& data,
                         double seconds) {
  Send({call, receiver, 0, {}}, 0, code, data, seconds);
}

const std::vector<NativeCall>& NativeLayer::Calls() { return Record(); }
void NativeLayer::ForgetCalls() { Record().clear(); }
