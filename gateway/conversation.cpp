#include "gateway/conversation.h"

#include <charconv>
#include <fstream>

#include "gateway/text_form.h"
#include "protocol/descriptors.h"

namespace {

std::string ReadFile(const std::string& file) {
  std::ifstream in(file, std::ios::binary);
  if (!in) throw std::runtime_error(file + ": cannot be read");
  return {std::istreambuf_iterator<char>(in), {}};
}

// Replaces each `$name` by the result of call("name").
template <class Call>
std::string FillIn(std::string_view text, Call call) {
  std::string filled;
  while (true) {
    const std::size_t dollar = text.find('$');
    filled += text.substr(0, dollar);
    if (dollar == text.npos) return filled;
    text.remove_prefix(dollar + 1);
    const auto end = std::ranges::find_if_not(text, [](unsigned char c) { return std::isalnum(c); });
    filled += call(text.substr(0, std::size_t(end - text.begin())));
    text.remove_prefix(std::size_t(end - text.begin()));
  }
}

// Escapes a value, since it may be inside quotes.
std::string Escaped(const std::string& value) {
  std::string escaped;
  for (const char c : value) {
    if (c == '"' || c == '\'' || c == '\\') escaped += '\\';
    escaped += static_cast<unsigned char>(c) < ' ' ? ' ' : c;
  }
  return escaped;
}

}  // namespace

class Conversation::Reader {
 public:
  Reader(Conversation& owner, std::string_view text, const std::string& name)
      : owner_(owner), text_(text), name_(name) {
    BlankComments();
  }

  std::vector<Rule> Read() {
    std::vector<Rule> rules;
    while (!Peek().empty()) {
      const std::string word = Word();
      if (word == "when") {
        rules.push_back(ReadRule());
      } else if (word == "add") {
        const MessageId id = ReadId();
        owner_.additions_.push_back({id, ReadBody()});
      } else if (rules.empty()) {
        Fail("expected \"when\" or \"add\", not \"" + word + '"');
      } else if (word == "next") {
        if (Word() != "time") Fail("expected \"next time\"");
        rules.back().turns.emplace_back();
      } else {
        rules.back().turns.back().push_back(ReadStep(word));
      }
    }
    return rules;
  }

 private:
  Rule ReadRule() {
    Rule rule;
    rule.turns.emplace_back();
    rule.onConnect = Peek() == "connected";
    if (rule.onConnect) {
      Word();
    } else {
      rule.id = ReadId();
      rule.pattern = ReadBody();
    }
    return rule;
  }

  Step ReadStep(const std::string& word) {
    Step step;
    if (word == "send") {
      step.id = ReadId();
      step.body = ReadBody();
    } else if (word == "error") {
      step.kind = Step::Error;
      step.id.command = Number<std::int32_t>(Word());
      step.errorCode = Number<std::int32_t>(Word());
      Peek();
      const std::size_t begin = at_ + 1;
      if (at_ == text_.size() || text_[at_] != '"') Fail("expected a text in quotes");
      SkipQuoted();
      step.errorText = text_.substr(begin, at_++ - begin);
    } else if (word == "wait") {
      step.kind = Step::Wait;
      step.seconds = Number<double>(Word());
    } else if (word == "close") {
      step.kind = Step::Close;
    } else {
      Fail("unknown word \"" + word + '"');
    }
    return step;
  }

  MessageId ReadId() {
    const std::string word = Word();
    const std::size_t slash = word.find('/');
    const auto command = Number<std::int32_t>(word.substr(0, slash));
    return {command, slash == word.npos ? 0 : Number<std::int32_t>(word.substr(slash + 1))};
  }

  // Reads "package.Type { ... }". The braces or the whole body may be missing.
  Body ReadBody() {
    if (Peek().find('.') == std::string_view::npos) return {};
    Body body{.type = Word()};
    int line = Line();
    Peek();
    if (at_ < text_.size() && text_[at_] == '{') {
      line = Line();
      const std::size_t begin = at_;
      for (int depth = 0;; ++at_) {
        if (at_ >= text_.size()) Fail("a \"{\" without its \"}\"", line);
        if (text_[at_] == '"' || text_[at_] == '\'') SkipQuoted();
        if (text_[at_] == '{') ++depth;
        if (text_[at_] == '}' && --depth == 0) break;
      }
      body.text = FillIn(text_.substr(begin + 1, at_++ - begin - 1), [&](std::string_view name) {
        const auto text = owner_.gateway_.texts.find(name);
        return text == owner_.gateway_.texts.end() ? '$' + std::string(name) : text->second;
      });
    }
    try {
      body.bytes = TextForm::Encode(body.type, FillIn(body.text, [&](std::string_view value) {
                                      if (!owner_.gateway_.values.contains(value))
                                        throw TextForm::Mistake(0, "nobody knows $" + std::string(value));
                                      return "0";
                                    }));
    } catch (const TextForm::Mistake& mistake) {
      Fail(mistake.what(), line + mistake.line);
    }
    return body;
  }

  // Returns the next word, up to a space or a brace; empty at the end of the text.
  std::string_view Peek() {
    at_ = std::min(text_.find_first_not_of(" \t\r\n", at_), text_.size());
    return std::string_view(text_).substr(at_, text_.find_first_of(" \t\r\n{", at_) - at_);
  }
  std::string Word() {
    const std::string word(Peek());
    at_ += word.size();
    return word;
  }
  template <class T>
  T Number(const std::string& word) {
    T value{};
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    if (error != std::errc{} || end != word.data() + word.size()) Fail("expected a number, not \"" + word + '"');
    return value;
  }
  // Moves to the closing quote.
  void SkipQuoted() {
    const char quote = text_[at_];
    const int line = Line();
    while (++at_ < text_.size() && text_[at_] != quote) at_ += text_[at_] == '\\';
    if (at_ >= text_.size()) Fail("a text without its end", line);
  }
  void BlankComments() {
    for (; at_ < text_.size(); ++at_) {
      if (text_[at_] == '"' || text_[at_] == '\'') SkipQuoted();
      if (text_[at_] == '#')
        while (at_ < text_.size() && text_[at_] != '\n') text_[at_++] = ' ';
    }
    at_ = 0;
  }
  int Line() const { return 1 + int(std::count(text_.begin(), text_.begin() + std::ptrdiff_t(at_), '\n')); }
  [[noreturn]] void Fail(const std::string& what) const { Fail(what, Line()); }
  [[noreturn]] void Fail(const std::string& what, int line) const {
    throw std::runtime_error(name_ + ':' + std::to_string(line) + ": " + what);
  }

  Conversation& owner_;
  std::string text_;
  const std::string name_;
  std::size_t at_ = 0;
};

Conversation::Conversation(Gateway& gateway, const std::string& file) : Conversation(gateway, ReadFile(file), file) {}

Conversation::Conversation(Gateway& gateway, std::string_view text, const std::string& name)
    : gateway_(gateway), rules_(Reader(*this, text, name).Read()) {
  for (const Addition& added : additions_)
    gateway.additions.emplace(added.id,
                              [this, &added](const GatewayClient& client) { return Encode(added.body, client); });
}

void Conversation::Connected(GatewayClient& client) {
  for (Rule& rule : rules_)
    if (rule.onConnect) Take(client, rule);
}

bool Conversation::Received(GatewayClient& client, const GatewayMessage& message) {
  for (Rule& rule : rules_) {
    if (rule.onConnect || rule.id != message.id) continue;
    const Body& pattern = rule.pattern;
    if (!pattern.type.empty() && !TextForm::Fits(pattern.type, pattern.bytes, message.body)) continue;
    Take(client, rule);
    return true;
  }
  return false;
}

void Conversation::Take(GatewayClient& client, Rule& rule) {
  const std::size_t turn = rule.turn;
  rule.turn = std::min(turn + 1, rule.turns.size() - 1);
  Play(client, rule.turns[turn], 0);
}

void Conversation::Play(GatewayClient& client, const std::vector<Step>& steps, std::size_t from) {
  for (std::size_t i = from; i < steps.size(); ++i) {
    const Step& step = steps[i];
    switch (step.kind) {
      case Step::Send:
        Say(client, step);
        break;
      case Step::Error:
        client.SendError(step.id.command, step.errorCode, step.errorText);
        break;
      case Step::Close:
        return client.Close();
      case Step::Wait:
        return client.After(step.seconds, [this, &client, &steps, i] { Play(client, steps, i + 1); });
    }
  }
}

void Conversation::Say(GatewayClient& client, const Step& step) const {
  const std::string said = Encode(step.body, client) + Additions(step.id, client);
  const msg::MessageType* const type = msg::FindType(step.body.type);
  client.Send(step.id, type ? StripUnused(*type, said) : said);
}

std::string Conversation::Additions(MessageId id, const GatewayClient& client) const {
  std::string bytes;
  const auto [begin, end] = gateway_.additions.equal_range(id);
  for (auto addition = begin; addition != end; ++addition) bytes += addition->second(client);
  return bytes;
}

std::string Conversation::Encode(const Body& body, const GatewayClient& client) const {
  if (body.text.find('$') == body.text.npos) return body.bytes;
  return TextForm::Encode(body.type, FillIn(body.text, [&](std::string_view value) {
                            return Escaped(gateway_.values.find(value)->second(client));
                          }));
}
