#include "engine/preferences.h"

#include <nlohmann/json.hpp>

#include "engine/folders.h"
#include "engine/log.h"

namespace {

using Value = std::variant<std::string, std::int32_t>;

// The file has one value per line, ["name", value], so that a damaged line affects no other value.
struct Store {
  std::string folder;
  std::map<std::string, Value, std::less<>> values;
  bool changed = false;

  std::string File() const { return folder + "/preferences"; }

  void Read() {
    std::istringstream lines(ReadFile(File()).value_or(""));
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
      auto entry = nlohmann::json::parse(line, nullptr, false);
      if (entry.is_array() && entry.size() == 2 && entry[0].is_string()) {
        if (entry[1].is_string()) {
          values[entry[0]] = entry[1].get<std::string>();
          continue;
        }
        if (entry[1].is_number_integer() && std::in_range<std::int32_t>(entry[1].get<std::int64_t>())) {
          values[entry[0]] = entry[1].get<std::int32_t>();
          continue;
        }
      }
      LogError("preferences: line " + std::to_string(number) + " of " + File() + " is damaged; its value is lost");
    }
  }
  void Set(std::string_view key, Value value) {
    auto found = values.find(key);
    if (found != values.end() && found->second == value) return;
    values.insert_or_assign(std::string(key), std::move(value));
    changed = true;
  }
};

Store& Current() {
  static Store store;
  if (store.folder != Folders::Data()) {
    store = {.folder = Folders::Data()};
    store.Read();
  }
  return store;
}

template <class T>
T Get(std::string_view key, T otherwise) {
  auto& values = Current().values;
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : otherwise;
}

}  // namespace

std::string Preferences::GetText(std::string_view key, std::string_view otherwise) {
  return Get<std::string>(key, std::string(otherwise));
}
std::int32_t Preferences::GetInt(std::string_view key, std::int32_t otherwise) { return Get(key, otherwise); }
void Preferences::SetText(std::string_view key, std::string_view value) { Current().Set(key, std::string(value)); }
void Preferences::SetInt(std::string_view key, std::int32_t value) { Current().Set(key, value); }
bool Preferences::Has(std::string_view key) { return Current().values.contains(key); }

void Preferences::Delete(std::string_view key) {
  Store& store = Current();
  auto found = store.values.find(key);
  if (found == store.values.end()) return;
  store.values.erase(found);
  store.changed = true;
}

void Preferences::Clear() {
  Store& store = Current();
  store.changed |= !store.values.empty();
  store.values.clear();
}

bool Preferences::Save() {
  Store& store = Current();
  if (!store.changed) return true;
  std::string text;
  for (const auto& [key, value] : store.values) {
    auto entry = nlohmann::json::array({key, nullptr});
    std::visit([&](const auto& v) { entry[1] = v; }, value);
    text += entry.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace) + "\n";
  }
  if (!ReplaceFile(store.File(), text)) {
    LogError("preferences: " + store.File() + " could not be written");
    return false;
  }
  store.changed = false;
  return true;
}
