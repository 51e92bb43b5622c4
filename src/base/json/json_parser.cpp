#include "base/json/json_parser.h"

#include "base/json/json_text.h"
#include "base/json/lexical_analysis.h"
#include "base/numbers.h"
#include "engine/log.h"

namespace Tavo::Core {
namespace {

using Type = JsonParser::JsonSymbolType;
using Symbol = JsonParser::JsonSymbolItem;

// Maximum nesting of brackets, because the functions that walk and destroy a tree are recursive.
constexpr int kMaxDepth = 200;

// The symbols read so far that don't belong to a closed object or array yet.
class Stack {
 public:
  void Open(Symbol symbol) {
    if (++depth_ > kMaxDepth) throw JsonError("too deep");
    symbols_.push_back(std::move(symbol));
  }
  void Push(Symbol symbol) { symbols_.push_back(std::move(symbol)); }
  bool IsEmpty() const { return symbols_.empty(); }

  // Removes the last `opener` and all symbols after it. Returns the elements among them, the last one first.
  std::vector<JsonNodePtr> Close(Type opener) {
    std::vector<JsonNodePtr> elements;
    while (!IsEmpty()) {
      const Symbol symbol = Pop();
      if (symbol.type == opener) return elements;
      if (symbol.type == Type::Element) elements.push_back(symbol.node);
    }
    throw JsonError("a bracket is closed that was not opened");
  }

  // Adds a value to the array or object that is being read.
  void AddValue(JsonNodePtr node) {
    if (IsEmpty()) return Push({"", Type::Value, std::move(node)});
    const Type before = symbols_.back().type;
    if (before == Type::ArrayStart || before == Type::ObjSplit) return Push({"", Type::Element, std::move(node)});
    Pop();
    if (before != Type::ElementSplit) {
      LogError("Json grammar error!");
    } else if (!IsEmpty()) {
      const Symbol key = Pop();
      if (key.type != Type::Key) return;
      auto entry = std::make_shared<JsonClass>();
      entry->Add(key.value, std::move(node));
      Push({"", Type::Element, std::move(entry)});
    }
  }

  JsonNodePtr Result() const {
    if (IsEmpty()) throw JsonError("the text holds no value");
    return symbols_.back().node;
  }

 private:
  Symbol Pop() {
    Symbol symbol = std::move(symbols_.back());
    symbols_.pop_back();
    if (symbol.type == Type::ObjStart || symbol.type == Type::ArrayStart) --depth_;
    return symbol;
  }
  std::vector<Symbol> symbols_;
  int depth_ = 0;
};

// Joins elements, each an object with one entry, into one object. `lastFirst`: the elements, the last one in the text
// first. If a key occurs twice, the value that comes first in the text is used.
JsonNodePtr ObjectOf(const std::vector<JsonNodePtr>& lastFirst) {
  Dict<std::string, JsonNodePtr> backwards;
  for (const JsonNodePtr& element : lastFirst) {
    const std::string key = element->Key();
    if (key.empty())
      LogError("JsonClass dict cannot Add empty string key.");
    else
      backwards.Set(key, element->Item(key));
  }
  auto object = std::make_shared<JsonClass>();
  const std::vector<std::pair<std::string, JsonNodePtr>> entries(backwards.begin(), backwards.end());
  for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry) object->dict.Add(entry->first, entry->second);
  return object;
}

JsonNodePtr ArrayOf(const std::vector<JsonNodePtr>& lastFirst) {
  auto array = std::make_shared<JsonArray>();
  array->list.assign(lastFirst.rbegin(), lastFirst.rend());
  return array;
}

}  // namespace

JsonParser::JsonParser(std::string_view text) : originData(TrimBlanks(text)) {}

std::size_t JsonParser::SkipBlanks(std::size_t place) const {
  std::size_t end = place;
  return LexicalAnalysis::isSpecialSymbol(originData, place, end).empty() ? place : end;
}

// Reads the symbol at `place`, and moves `place` behind the symbol. Skips characters that begin no symbol.
JsonParser::JsonSymbolItem JsonParser::buildSymbolItem(std::size_t& place) const {
  switch (originData[place]) {
    case '{':
      return ++place, Symbol{"{", Type::ObjStart, std::make_shared<JsonClass>()};
    case '}':
      return ++place, Symbol{"}", Type::ObjEnd, nullptr};
    case '[':
      return ++place, Symbol{"[", Type::ArrayStart, std::make_shared<JsonArray>()};
    case ']':
      return ++place, Symbol{"]", Type::ArrayEnd, nullptr};
    case ',':
      return ++place, Symbol{",", Type::ObjSplit, nullptr};
    case ':':
      return ++place, Symbol{":", Type::ElementSplit, nullptr};
    default:
      break;
  }
  std::size_t end = place;
  std::string_view text = LexicalAnalysis::isKeyword(originData, place, end);
  if (text.empty()) text = LexicalAnalysis::isDigit(originData, place, end);
  if (text.empty()) {
    text = LexicalAnalysis::isString(originData, place, end);
    if (text.empty()) return ++place, Symbol{};
    text = text.substr(1, text.size() - 2);
  }
  place = SkipBlanks(end);
  if (place < originData.size() && originData[place] == ':') return {std::string(text), Type::Key, nullptr};
  return {std::string(text), Type::Value, std::make_shared<JsonData>(std::string(text))};
}

JsonNodePtr JsonParser::Parser() const {
  Stack stack;
  for (std::size_t place = 0; place < originData.size();) {
    std::size_t end = place;
    if (const std::size_t next = SkipBlanks(place); next != place) {
      place = next;
      continue;
    }
    if (!LexicalAnalysis::isComment(originData, place, end).empty()) {
      place = end;
      continue;
    }
    Symbol symbol = buildSymbolItem(place);
    switch (symbol.type) {
      case Type::ObjStart:
      case Type::ArrayStart:
        stack.Open(std::move(symbol));
        break;
      case Type::ObjSplit:
      case Type::ElementSplit:
      case Type::Key:
        stack.Push(std::move(symbol));
        break;
      case Type::ObjEnd:
        stack.AddValue(ObjectOf(stack.Close(Type::ObjStart)));
        break;
      case Type::ArrayEnd:
        stack.AddValue(ArrayOf(stack.Close(Type::ArrayStart)));
        break;
      case Type::Value:
        stack.AddValue(std::move(symbol.node));
        break;
      default:
        break;
    }
  }
  return stack.Result();
}

std::string JsonParser::PretreatmentProc() const {
  std::string text;
  for (std::size_t place = 0; place < originData.size();) {
    std::size_t end = place;
    if (!LexicalAnalysis::isSpecialSymbol(originData, place, end).empty() ||
        !LexicalAnalysis::isComment(originData, place, end).empty()) {
      place = end;
      continue;
    }
    const std::string_view quoted = LexicalAnalysis::isString(originData, place, end);
    text += quoted.empty() ? std::string_view(originData).substr(place, 1) : quoted;
    place += quoted.empty() ? 1 : quoted.size();
  }
  return text;
}

}  // namespace Tavo::Core
