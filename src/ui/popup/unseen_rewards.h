#pragma once
// Makes sure that players see every reward once, even if they end the game or close a page too early. The server has
// paid the reward already. Use the first way that fits:
//
// 1. The reward has no page of its own: shows it on the common page for rewards.
//      UnseenRewards::Show("ACCOUNT LINKED", reward, *this).Detach();
// 2. The page that has requested the reward shows it. The reply's handler does so if that page was closed meanwhile.
//      UnseenRewards::ShowIfPageClosed("UIPuzzle", reward);
// 3. The feature has an animation of its own, or the reward has to wait.
//      UnseenRewards::Keep("WISH GEM", reward);      // saves the reward as unseen
//      co_await Burst();                             // the feature's own animation
//      UnseenRewards::MarkSeen("WISH GEM", reward);  // without this, the reward is shown at the next login
// 4. Not only a reward is shown: `SeasonEnd` for a season's result, `News` for an event without a reward.
//
// Purchases need none of these: the server reports each again until the player has collected it (`IPayments`).

#include <functional>

#include "api/service_locator.h"
#include "api/storage.h"
#include "engine/task.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
}

namespace UnseenRewards {

using Reward = msg::Sub<PlatEvent::RewardInfo>;

// shows a reward on the common page for rewards
Task<> Show(std::string title, Reward reward, Object& place);
// shows a reward if the page isn't open; returns true if it does
bool ShowIfPageClosed(std::string_view page, const Reward& reward);
bool IsPageClosed(std::string_view page);  // false while the page is still closing

// saves a reward as unseen; returns false if the reward is empty
bool Keep(const std::string& title, const Reward& reward);
// Removes this saved reward. `left`: the part that the player still hasn't seen.
void MarkSeen(const std::string& title, const Reward& seen, const Reward& left = nullptr);
// Removes the oldest saved reward with this title. Only for titles that never have two unseen rewards at once.
void MarkSeen(const std::string& title);
bool IsKept(const std::string& title, const Reward& reward);
// Returns what is still unseen once the reward's page has closed: the stamps, which follow on a page of their own.
Reward StampsOf(const Reward& reward);
// shows the unseen rewards with this title, after the page that was showing them has been closed
void TellLeft(const std::string& title, Object& owner);
void Hold(const Reward& reward);  // hides the reward's coins from the shown balance, until they are collected

// --- For NotifySystem ---

void TellAll(Object& owner);  // called at login: shows all unseen rewards
// If another reward is open, saves this one until it is shown, too, unless a feature has saved it already. Returns the
// function that marks it as seen. Of a feature's reward, the function leaves the stamps, which are shown next.
std::function<void()> KeepBehindOpenReward(const Reward& reward);

// --- More than a reward ---

// News without a reward, such as a new VIP level. They are saved until the player has seen them.
struct News {
  std::string_view key;

  void Keep() const { System<IStorageSystem>()->SetDataById(key, 1); }
  void MarkSeen() const { System<IStorageSystem>()->DeleteDataById(key); }
  // True if the player hasn't seen the news yet.
  bool IsLeft() const { return System<IStorageSystem>()->GetDataByIdOr<int>(key) == 1; }
};

// A season's result with its reward. It is saved until the player has seen it.
template <class T>
struct SeasonEnd {
  std::string_view key;

  void Keep(const T& end) const {
    const std::string bytes = msg::Serialize(end);
    System<IStorageSystem>()->SetDataById(key, std::vector<int>(bytes.begin(), bytes.end()));
  }
  void MarkSeen() const { System<IStorageSystem>()->DeleteDataById(key); }
  msg::Sub<T> Left() const {  // returns the unseen result, or null if there is none
    const auto bytes = System<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(key);
    const msg::Sub<T> end = bytes.empty() ? nullptr : msg::Parse<T>(std::string(bytes.begin(), bytes.end()));
    if (end) Hold(end->rankReward);
    return end;
  }
};

}  // namespace UnseenRewards
