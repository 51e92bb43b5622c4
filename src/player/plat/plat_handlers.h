#pragma once
// What is asked of the platform, and what becomes of its answers and notices: tables with one row for each id.
//
//   {GET_MISSION_INFO, Relay<&RspMissionInfoEvent::msg>}            an event carries the message
//   {RANK_END, Relay<&RankMachineEndEvent::msg, KeepRankEnd>}       after KeepRankEnd(message)
//   {RANK_POINT_OUT, Announce<RankMachineOutPointEvent, RankMachineOutPoint, KeepPoint>}   the event carries nothing
//   {GET_RANK_LIST, Handle<TakeRankList>}                             TakeRankList(message) does it all
//
// A message that is malformed or lacks a part that is needed ends its handler with a log line. So handlers read what
// they need before they change anything.

#include "api/answers.h"
#include "engine/log.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserCommonInfo;
}

void AddPlayerAnswers();  // those that belong to no feature

// ---- What handlers are made of ----

namespace PlatMessages {

void Ask(int cmdId, const msg::Message& request);

// An optional argument: -1 stands for none.
inline msg::Field<std::int32_t> Given(int argument) {
  return argument == -1 ? msg::Field<std::int32_t>() : msg::Field<std::int32_t>(argument);
}

template <class T>
const msg::Sub<T>& Need(const msg::Sub<T>& part) {
  (void)*part;  // fails on an absent one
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

// Functions stand in the tables by their addresses: lambdas themselves, as template arguments, get mixed up when
// several files are linked.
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
