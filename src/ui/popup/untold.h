#pragma once
// What the player has won or been given he is told of, once. The server says most of it only once, and he may end the
// game, or leave the page that asked, before he has seen it.
//
//   Untold::Keep("WISH GEM", reward);  // he has it already
//   co_await Burst();
//   Untold::Saw("WISH GEM");  // else it comes at his next login
//
// `Show` does all three for what has no show of its own. What he has pressed for is shown by the page that he pressed
// on, and `ShowIfLeft` does so where that is closed by then. How a season has ended stands on a page of its own, which
// needs the whole message: SeasonEnd.
//
// What the server itself keeps until he has seen it needs nothing here: purchases, and the challenge's final prize.

#include "api/parts.h"
#include "api/storage.h"
#include "engine/task.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
}

namespace Untold {

using Reward = msg::Sub<PlatEvent::RewardInfo>;

bool Keep(const std::string& title, const Reward& reward);  // false: there is nothing in it
bool IsKept(const std::string& title, const Reward& reward);
void Saw(const std::string& title);
Task<> Show(std::string title, Reward reward, Object& place);  // on the common award page, in its turn

bool HasLeft(std::string_view page);  // one that is just closing still hears of it
bool ShowIfLeft(std::string_view page, const Reward& reward);

void TellAll(Object& owner);      // at a login: as soon as the lobby is there, and nothing else is shown
void Hold(const Reward& reward);  // he owns these coins already; they are out of sight until he collects them

// What is no award and has a page of its own, such as a new VIP tier: kept until that has closed.
struct News {
  std::string_view key;

  void Keep() const { System<IStorageSystem>()->SetDataById(key, 1); }
  void Saw() const { System<IStorageSystem>()->DeleteDataById(key); }
  bool IsLeft() const { return System<IStorageSystem>()->GetDataByIdOr<int>(key) == 1; }  // also at a login
};

template <class T>
struct SeasonEnd {
  std::string_view key;

  void Keep(const T& end) const {
    const std::string bytes = msg::Serialize(end);
    System<IStorageSystem>()->SetDataById(key, std::vector<int>(bytes.begin(), bytes.end()));
  }
  void Saw() const { System<IStorageSystem>()->DeleteDataById(key); }
  msg::Sub<T> Left() const {  // at a login
    const auto bytes = System<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(key);
    const msg::Sub<T> end = bytes.empty() ? nullptr : msg::Parse<T>(std::string(bytes.begin(), bytes.end()));
    if (end) Hold(end->rankReward);
    return end;
  }
};

}  // namespace Untold
