#pragma once
// What libprotobuf knows of the messages, made when it is first asked for. A library of its own, protocol_descriptors:
// the messages themselves do without libprotobuf.

#include "protocol/message.h"

namespace google::protobuf {
class Descriptor;
class FileDescriptor;
}  // namespace google::protobuf

namespace msg {

const google::protobuf::FileDescriptor& DescriptorOf(const FileType& file);
const google::protobuf::Descriptor& DescriptorOf(const MessageType& type);

// By the name with its package, "Slot2.Rsp_Spin"; null when there is none.
const MessageType* FindType(std::string_view name);

// A message written in Protocol Buffers' text form, `betCoin: 30000 themeInfo { ngWin: 5 }`. Throws
// std::invalid_argument, which says where and why, when it is none.
Any FromText(const MessageType& type, std::string_view text);

}  // namespace msg
