#pragma once
// Makes sure that players see every reward once. The server announces most rewards only once. But the player may end
// the game, or close the page that has requested a reward, before seeing it.
//
//   UnseenRewards::Keep("WISH GEM", reward);  // saves the reward as unseen; the server has paid it already
//   co_await Burst();                         // the feature's own animation
//   UnseenRewards::MarkSeen("WISH GEM");      // without this, the reward is shown at the next login
//
// For rewards without an animation of their own, `Show` does all three steps. If the player collects a reward on a
// page, the page shows the reward; if the page was closed before the reply, `ShowIfPageClosed` shows it. The end of a
// season has its own page, which needs the whole message: `SeasonEnd`.
//
// Purchases and the challenge's final prize need none of this: the server repeats them until the player has seen them.

#include "api/service_locator.h"
#include "api/storage.h"
#include "engine/task.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
}

namespace UnseenRewards {

using Reward = msg::Sub<PlatEvent::RewardInfo>;

bool Keep(const std::string& title, const Reward& reward);  // saves a reward as unseen; false if the reward is empty
bool IsKept(const std::string& title, const Reward& reward);
void MarkSeen(const std::string& title);
// shows a reward on the common page for rewards, once no other page covers the game
Task<> Show(std::string title, Reward reward, Object& place);

bool IsPageClosed(std::string_view page);  // true if the page isn't open; false while it is still closing
bool ShowIfPageClosed(std::string_view page, const Reward& reward);

// called at login: shows all rewards that were saved as unseen, once no page covers the lobby
void TellAll(Object& owner);
void Hold(const Reward& reward);  // leaves the reward's coins out of the shown balance, until the player collects them

// News that have their own page, but no reward, such as a new VIP level. They are saved until the player has closed
// that page.
struct News {
  std::string_view key;

  void Keep() const { System<IStorageSystem>()->SetDataById(key, 1); }
  void MarkSeen() const { System<IStorageSystem>()->DeleteDataById(key); }
  // true: the player hasn't seen the news yet
  bool IsLeft() const { return System<IStorageSystem>()->GetDataByIdOr<int>(key) == 1; }
};

template <class T>
struct SeasonEnd {
  std::string_view key;

  void Keep(const T& end) const {
    const std::string bytes = msg::Serialize(end);
    System<IStorageSystem>()->SetDataById(key, std::vector<int>(bytes.begin(), bytes.end()));
  }
  void MarkSeen() const { System<IStorageSystem>()->DeleteDataById(key); }
  msg::Sub<T> Left() const {  // the result that the player hasn't seen yet; null: none
    const auto bytes = System<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(key);
    const msg::Sub<T> end = bytes.empty() ? nullptr : msg::Parse<T>(std::string(bytes.begin(), bytes.end()));
    if (end) Hold(end->rankReward);
    return end;
  }
};

}  // namespace UnseenRewards
