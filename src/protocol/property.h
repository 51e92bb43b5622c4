#pragma once
// Reads a message's fields by name. For code that doesn't know the type of the message:
//
//   for (const msg::Property& section : msg::Properties(answer)) Publish(section.name(), section);
//   ...
//   for (const auto& table : section.as<std::vector<msg::Sub<vexosdk::TableTypeCfg>>>()) Add(table);

#include <optional>
#include <typeinfo>

#include "protocol/fields.h"

namespace msg {

// A field of a message. The message must exist as long as this object.
class Property {
 public:
  Property(const Message& message, const FieldInfo& field) : message_(&message), field_(&field) {}

  std::string_view name() const { return field_->name; }

  // Returns the field's value: a plain value, a Sub or a vector. Throws std::bad_cast if the field has another type.
  template <class T>
  const T& as() const {
    return Held<T>::In(*message_, *field_);
  }

 private:
  static void Require(bool fits) {
    if (!fits) throw std::bad_cast();
  }

  template <class T>
  static bool Fits(const FieldInfo& field) {
    return field.kind != Kind::Message &&
           WithType(field.kind, []<class Actual>(const Actual&) { return std::is_same_v<T, Actual>; });
  }

  template <class T>
  struct Held {
    static const T& In(const Message& message, const FieldInfo& field) {
      Require(!field.repeated && Fits<T>(field));
      return Access::At<Value<T>>(message, field).value;
    }
  };
  template <class T>
  struct Held<Sub<T>> {
    static const Sub<T>& In(const Message& message, const FieldInfo& field) {
      Require(!field.repeated && field.kind == Kind::Message && field.message == &T::kType);
      return Access::At<Sub<T>>(message, field);
    }
  };
  template <class T>
  struct Held<std::vector<T>> {
    static const std::vector<T>& In(const Message& message, const FieldInfo& field) {
      Require(field.repeated && Fits<T>(field));
      return Access::At<std::vector<T>>(message, field);
    }
  };
  template <class T>
  struct Held<std::vector<Sub<T>>> {
    static const std::vector<Sub<T>>& In(const Message& message, const FieldInfo& field) {
      Require(field.repeated && field.kind == Kind::Message && field.message == &T::kType);
      return Access::At<std::vector<Sub<T>>>(message, field);
    }
  };

  const Message* message_;
  const FieldInfo* field_;
};

// Returns all fields of a message, sorted by their numbers in the schema.
inline std::vector<Property> Properties(const Message& message) {
  std::vector<Property> properties;
  for (const FieldInfo& field : TypeOf(message).fields) properties.emplace_back(message, field);
  return properties;
}

inline std::optional<Property> FindProperty(const Message& message, std::string_view name) {
  for (const Property& property : Properties(message))
    if (property.name() == name) return property;
  return std::nullopt;
}

}  // namespace msg
