#pragma once
// Makes sure that players see every reward, and only once. The server announces most rewards only once, but the player
// may end the game, or close the page that requested a reward, before seeing it.
//
//   UnseenRewards::Keep("WISH GEM", reward);  // saves the reward as unseen; the server has paid it already
//   co_await Burst();                         // the feature's own animation
//   UnseenRewards::MarkSeen("WISH GEM");      // without this, the reward is shown at the next login
//
// `Show` does all three for rewards without an animation of their own. If the player collects a reward on a page, that
// page shows it; `ShowIfPageClosed` shows it if the page was closed before the reply. The end of a season has its own
// page, which needs the whole message: `SeasonEnd`.
//
// Some rewards need none of this, because the server repeats them until the player has seen them: purchases, and the
// challenge's final prize.

#include "api/service_locator.h"
#include "api/storage.h"
#include "engine/task.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
}

namespace UnseenRewards {

using Reward = msg::Sub<PlatEvent::RewardInfo>;

bool Keep(const std::string& title, const Reward& reward);  // false if the reward is empty
bool IsKept(const std::string& title, const Reward& reward);
void MarkSeen(const std::string& title);
Task<> Show(std::string title, Reward reward, Object& place);  // on the usual award page, after other pages

bool IsPageClosed(std::string_view page);  // false while the page is still closing
bool ShowIfPageClosed(std::string_view page, const Reward& reward);

void TellAll(Object& owner);      // at login: shows all saved rewards, once nothing else covers the lobby
void Hold(const Reward& reward);  // takes coins out of the shown balance until they are collected

// News without a reward that has a page of its own, such as a new VIP tier. It is saved until the player has closed
// that page.
struct News {
  std::string_view key;

  void Keep() const { System<IStorageSystem>()->SetDataById(key, 1); }
  void MarkSeen() const { System<IStorageSystem>()->DeleteDataById(key); }
  bool IsLeft() const { return System<IStorageSystem>()->GetDataByIdOr<int>(key) == 1; }  // not seen yet
};

template <class T>
struct SeasonEnd {
  std::string_view key;

  void Keep(const T& end) const {
    const std::string bytes = msg::Serialize(end);
    System<IStorageSystem>()->SetDataById(key, std::vector<int>(bytes.begin(), bytes.end()));
  }
  void MarkSeen() const { System<IStorageSystem>()->DeleteDataById(key); }
  msg::Sub<T> Left() const {  // the unseen result; null: none
    const auto bytes = System<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(key);
    const msg::Sub<T> end = bytes.empty() ? nullptr : msg::Parse<T>(std::string(bytes.begin(), bytes.end()));
    if (end) Hold(end->rankReward);
    return end;
  }
};

}  // namespace UnseenRewards
