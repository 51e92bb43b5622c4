#pragma once
// Descriptors of the messages, with which libprotobuf can read them. They are made at the first call. They are in a
// separate library, protocol_descriptors, because the messages themselves don't need libprotobuf.

#include "protocol/message.h"

namespace google::protobuf {
class Descriptor;
class FileDescriptor;
}  // namespace google::protobuf

namespace msg {

const google::protobuf::FileDescriptor& DescriptorOf(const FileType& file);
const google::protobuf::Descriptor& DescriptorOf(const MessageType& type);

// The message type with this full name, such as "Slot2.Rsp_Spin". Null if there is none.
const MessageType* FindType(std::string_view name);

// Parses a message in the text format of Protocol Buffers, such as `betCoin: 30000 themeInfo { ngWin: 5 }`. Throws
// std::invalid_argument, with the position and the reason of the first error.
Any FromText(const MessageType& type, std::string_view text);

}  // namespace msg
