#include "told.h"

#include "protocol/all_schemas.h"
#include "protocol/fields.h"

using nlohmann::json;

Teller::Teller(std::int32_t gameType) {
  const std::string name = "Theme" + std::to_string(gameType) + ".proto";
  for (const msg::FileType* const file : kAllSchemas)
    if (file->name == name) own_ = file->messages;
}

// Returns the machine's own message inside `part`. In a "Slot2.TFreeGame", this is for example a
// "Slot2.TPiggyFreeGame".
json Teller::Own(const msg::Message& part, const std::string& bytes) const {
  const std::string_view name = msg::TypeOf(part).name.substr(std::string_view("Slot2.T").size());
  const auto type = std::ranges::find_if(own_, [&](const auto* own) { return own->name.ends_with(name); });
  const msg::Any own = type == own_.end() ? msg::Any() : msg::Parse(**type, bytes);
  return own ? (*this)(*own.get()) : json();
}

json Teller::operator()(const msg::Message& message) const {
  json told = json::object();
  for (const msg::FieldInfo& field : msg::TypeOf(message).fields) {
    const std::string_view name = field.name;
    if (name == "upWheel" || name == "downWheel") continue;  // skips the symbols above and below the visible rows
    if (field.kind == msg::Kind::Bytes) {
      told["own"] = Own(message, msg::Access::At<msg::Value<std::string>>(message, field).value);
    } else if (field.kind != msg::Kind::Message) {
      msg::WithType(field.kind, [&]<class T>(const T&) {
        if (field.repeated)
          told[field.name] = msg::Access::At<std::vector<T>>(message, field);
        else
          told[field.name] = msg::Access::At<msg::Value<T>>(message, field).value;
      });
    } else if (field.repeated) {
      json& list = told[field.name] = json::array();
      for (const msg::Any& part : msg::Access::Items(message, field)) list.push_back((*this)(*part.get()));
    } else if (const auto& part = msg::Access::At<msg::Any>(message, field)) {
      told[field.name] = (*this)(*part.get());
    }
  }
  return told;
}
