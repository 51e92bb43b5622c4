#pragma once
// Handlers for the replies and notices that the server sends for the lobby. They are listed in tables, with a row for
// each command:
//
//   {GET_MISSION_INFO, Relay<&RspMissionInfoEvent::msg>}            sends an event with the message
//   {RANK_END, Relay<&RankMachineEndEvent::msg, KeepRankEnd>}       calls KeepRankEnd(message) before the event
//   {GET_RANK_LIST, Handle<TakeRankList>}                           only calls TakeRankList(message)
//   {RANK_POINT_OUT, Announce<RankMachineOutPointEvent, RankMachineOutPoint, KeepPoint>}
//                                                                   calls KeepPoint(message), then sends an empty event
//
// If a message is malformed, or lacks a necessary part, its handler throws, and the error is logged. So a handler
// should read everything that it needs before it changes anything.

#include "api/answers.h"
#include "engine/log.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserCommonInfo;
}

void AddPlayerAnswers();  // registers the handlers that don't belong to a feature

// ---- Building blocks for handlers ----

namespace PlatMessages {

void Ask(int cmdId, const msg::Message& request);
// Sends the request, unless the reply to the last one with this command is due. The player may have closed the page
// since then, and pressed again where the page still offers the same.
void AskOnce(int cmdId, const msg::Message& request);

// Converts an optional argument of a request into a field. If the argument is -1, the field isn't sent.
inline msg::Field<std::int32_t> Given(int argument) {
  return argument == -1 ? msg::Field<std::int32_t>() : msg::Field<std::int32_t>(argument);
}

template <class T>
const msg::Sub<T>& Need(const msg::Sub<T>& part) {
  (void)*part;  // the dereference throws if the part is missing
  return part;
}

PlatEvent::UserCommonInfo& Player();

template <class Event>
void Tell(const Event& event = {}) {
  GameApp::Interface().SendEvent(event);
}

template <class T>
T MessageOf(void (*handler)(const msg::Sub<T>& msg));
template <class Event, class T>
T MessageOf(msg::Sub<T> Event::* field);
template <class Event, class T>
Event EventOf(msg::Sub<T> Event::* field);

// These are functions and no lambdas, because the linker could mix up the lambdas of several files.
template <class T, void (*kHandler)(const msg::Sub<T>& msg)>
void Handle(std::string_view body) {
  kHandler(Need(msg::Parse<T>(body)));
}
template <auto* kHandler>
void Handle(std::string_view body) {
  Handle<decltype(MessageOf(kHandler)), kHandler>(body);
}

template <auto kField, void (*kUpdate)(const msg::Sub<decltype(MessageOf(kField))>& msg) = nullptr>
void Relay(std::string_view body) {
  const auto message = Need(msg::Parse<decltype(MessageOf(kField))>(body));
  if constexpr (kUpdate != nullptr) kUpdate(message);
  decltype(EventOf(kField)) event;
  event.*kField = message;
  Tell(event);
}

template <class Event, class T, void (*kUpdate)(const msg::Sub<T>& msg) = nullptr>
void Announce(std::string_view body) {
  const auto message = Need(msg::Parse<T>(body));
  if constexpr (kUpdate != nullptr) kUpdate(message);
  Tell<Event>();
}

}  // namespace PlatMessages
