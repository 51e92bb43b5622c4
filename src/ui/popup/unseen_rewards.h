#pragma once
// Makes sure that players see every reward, even if they end the game or close a page too early.
//
//   UnseenRewards::Keep("WISH GEM", reward);  // saves the reward as unseen; the server has paid it already
//   co_await Burst();                         // the feature's own animation
//   UnseenRewards::MarkSeen("WISH GEM");      // without this, the reward is shown at the next login
//
// For rewards without an animation of their own, `Show` does all three steps.

#include "api/service_locator.h"
#include "api/storage.h"
#include "engine/task.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
}

namespace UnseenRewards {

using Reward = msg::Sub<PlatEvent::RewardInfo>;

// saves a reward as unseen; returns false if the reward is empty
bool Keep(const std::string& title, const Reward& reward);
// If another reward is open, saves this one until it is shown, too. Does nothing if a feature has saved rewards under a
// title, as this one may be among them. Returns true if the reward was saved.
bool KeepBehindOpenReward(const Reward& reward);
bool IsKept(const std::string& title, const Reward& reward);
// `left`: the part of the reward that the player still hasn't seen
void MarkSeen(const std::string& title, const Reward& left = nullptr);
// shows a reward on the common page for rewards
Task<> Show(std::string title, Reward reward, Object& place);

bool IsPageClosed(std::string_view page);  // false while the page is still closing
bool ShowIfPageClosed(std::string_view page, const Reward& reward);

// called at login: shows all unseen rewards
void TellAll(Object& owner);
// shows the unseen rewards with this title, after the page that was showing them has been closed
void TellLeft(const std::string& title, Object& owner);
void Hold(const Reward& reward);  // hides the reward's coins from the shown balance, until they are collected

// News without a reward, such as a new VIP level. They are saved until the player has seen them.
struct News {
  std::string_view key;

  void Keep() const { System<IStorageSystem>()->SetDataById(key, 1); }
  void MarkSeen() const { System<IStorageSystem>()->DeleteDataById(key); }
  // True if the player hasn't seen the news yet.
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
  msg::Sub<T> Left() const {  // returns the unseen result, or null if there is none
    const auto bytes = System<IStorageSystem>()->GetDataByIdOr<std::vector<int>>(key);
    const msg::Sub<T> end = bytes.empty() ? nullptr : msg::Parse<T>(std::string(bytes.begin(), bytes.end()));
    if (end) Hold(end->rankReward);
    return end;
  }
};

}  // namespace UnseenRewards
