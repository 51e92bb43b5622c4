// Makes messages with random content, and gives them to libprotobuf. The game's own code for messages must give the
// same results as libprotobuf.
#pragma once

#include <google/protobuf/dynamic_message.h>
#include <google/protobuf/stubs/logging.h>

#include <memory>
#include <random>
#include <stdexcept>
#include <string>
#include <vector>

#include "protocol/all_schemas.h"
#include "protocol/descriptors.h"

namespace pb = google::protobuf;

class Oracle {
 public:
  struct Type {
    const msg::MessageType* ours;
    const pb::Descriptor* theirs;
  };

  Oracle() {
    pb::SetLogHandler(nullptr);  // turns off libprotobuf's warnings about texts that aren't UTF-8
    for (const msg::FileType* file : kAllSchemas)
      for (const msg::MessageType* type : file->messages) types.push_back({type, &msg::DescriptorOf(*type)});
  }

  std::unique_ptr<pb::Message> New(const pb::Descriptor* type) {
    return std::unique_ptr<pb::Message>(factory_.GetPrototype(type)->New());
  }

  // Sets the fields of a message to random values. `chance` is the probability that a field is set. Sub-messages are at
  // most `depth` levels deep.
  void Fill(pb::Message& message, int depth, double chance, int maxList, bool unknownFields = true) {
    const pb::Reflection& r = *message.GetReflection();
    const auto pick = [&](int n) { return std::uniform_int_distribution(0, n - 1)(random); };
    const auto number = [&] {  // a random number: small, of any size, or negative
      const auto bits = static_cast<std::int64_t>(random());
      return pick(4) ? (bits & 0xFFFFF) >> pick(20) : pick(2) ? bits : -pick(1000);
    };
    const auto text = [&] { return std::string(pick(20), static_cast<char>('a' + pick(26))); };
    for (int i = 0; i < message.GetDescriptor()->field_count(); ++i) {
      const pb::FieldDescriptor* f = message.GetDescriptor()->field(i);
      if (!std::bernoulli_distribution(chance)(random)) continue;
      const bool list = f->is_repeated();
      for (int n = list ? pick(maxList + 1) : 1; n > 0; --n) {
        switch (f->cpp_type()) {
          case pb::FieldDescriptor::CPPTYPE_INT32: {
            const auto v = static_cast<std::int32_t>(number());
            list ? r.AddInt32(&message, f, v) : r.SetInt32(&message, f, v);
            break;
          }
          case pb::FieldDescriptor::CPPTYPE_INT64:
            list ? r.AddInt64(&message, f, number()) : r.SetInt64(&message, f, number());
            break;
          case pb::FieldDescriptor::CPPTYPE_BOOL:
            list ? r.AddBool(&message, f, pick(2)) : r.SetBool(&message, f, pick(2));
            break;
          case pb::FieldDescriptor::CPPTYPE_FLOAT:
            list ? r.AddFloat(&message, f, number() / 8.f) : r.SetFloat(&message, f, number() / 8.f);
            break;
          case pb::FieldDescriptor::CPPTYPE_DOUBLE:
            list ? r.AddDouble(&message, f, number() / 8.) : r.SetDouble(&message, f, number() / 8.);
            break;
          case pb::FieldDescriptor::CPPTYPE_STRING:
            list ? r.AddString(&message, f, text()) : r.SetString(&message, f, text());
            break;
          case pb::FieldDescriptor::CPPTYPE_ENUM: {
            const pb::EnumValueDescriptor* v = f->enum_type()->value(pick(f->enum_type()->value_count()));
            list ? r.AddEnum(&message, f, v) : r.SetEnum(&message, f, v);
            break;
          }
          case pb::FieldDescriptor::CPPTYPE_MESSAGE:
            if (depth > 0)
              Fill(list ? *r.AddMessage(&message, f) : *r.MutableMessage(&message, f), depth - 1, chance, maxList,
                   unknownFields);
            break;
          default:
            throw std::logic_error("type not in the schemas");
        }
      }
    }
    // Adds one or two unknown fields to a quarter of the messages.
    for (int n = unknownFields ? pick(8) : 0; n > 5; --n) {
      pb::UnknownFieldSet& unknown = *r.MutableUnknownFields(&message);
      switch (pick(5)) {
        case 0:
          unknown.AddVarint(1000 + n, random());
          break;
        case 1:
          unknown.AddFixed32(1000 + n, 7);
          break;
        case 2:
          unknown.AddFixed64(1000 + n, random());
          break;
        case 3:
          unknown.AddLengthDelimited(1000 + n, text());
          break;
        case 4:
          unknown.AddGroup(1000 + n)->AddVarint(1, 5);
          break;
      }
    }
  }

  std::vector<Type> types;
  std::mt19937_64 random{1};

 private:
  pb::DynamicMessageFactory factory_;
};
