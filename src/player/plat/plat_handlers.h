#pragma once
// Handlers for the server's replies and notices in the lobby's envelope: tables with one row for each command.
//
//   {GET_MISSION_INFO, Relay<&RspMissionInfoEvent::msg>}            an event carries the message
//   {RANK_END, Relay<&RankMachineEndEvent::msg, KeepRankEnd>}       after KeepRankEnd(message)
//   {RANK_POINT_OUT, Announce<RankMachineOutPointEvent, RankMachineOutPoint, KeepPoint>}   the event carries nothing
//   {GET_RANK_LIST, Handle<TakeRankList>}                             TakeRankList(message) does it all
//
// If a message is malformed or lacks a necessary part, its handler throws, which is logged. So handlers should read
// everything they need before they change anything.

#include "api/answers.h"
#include "engine/log.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserCommonInfo;
}

void AddPlayerAnswers();  // handlers that belong to no feature

// ---- Building blocks for handlers ----

namespace PlatMessages {

void Ask(int cmdId, const msg::Message& request);

// An optional argument of a request; -1: left out.
inline msg::Field<std::int32_t> Given(int argument) {
  return argument == -1 ? msg::Field<std::int32_t>() : msg::Field<std::int32_t>(argument);
}

template <class T>
const msg::Sub<T>& Need(const msg::Sub<T>& part) {
  (void)*part;  // throws if the part is missing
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

// The tables contain addresses of functions. With lambdas as template arguments, the linker could mix up those of
// several files.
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
