#include "ui/popup/unseen_rewards.h"

#include "api/notify.h"
#include "api/panels/game.h"
#include "api/user.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

using UnseenRewards::Reward;
using UnseenRewards::StampsOf;

namespace {

constexpr auto kKey = "UntoldAwards";

struct Award {
  std::string title;
  std::vector<int> bytes;  // the encoded reward
  bool operator==(const Award&) const = default;
  template <class T>
  using Members = MemberTable<&T::title, &T::bytes>;
  Reward Given() const { return msg::Parse<PlatEvent::RewardInfo>(std::string(bytes.begin(), bytes.end())); }
};

Award Of(const std::string& title, const Reward& reward) {
  const std::string bytes = msg::Serialize(*reward);
  return {title, {bytes.begin(), bytes.end()}};
}

std::vector<Award> All() { return System<IStorageSystem>()->GetDataByIdOr<std::vector<Award>>(kKey); }

bool IsSaved(const Award& award) { return std::ranges::count(All(), award) > 0; }

// Removes a saved reward, or replaces it with what the player still hasn't seen of it.
void Remove(const Award& seen, const Reward& left = nullptr) {
  std::vector<Award> all = All();
  const auto place = std::ranges::find(all, seen);
  if (place == all.end()) return;
  if (left)
    *place = Of(seen.title, left);
  else
    all.erase(place);
  System<IStorageSystem>()->SetDataById(kKey, all);
}

// Shows the reward, and then its stamps on a page of their own. If the game ends before these have been seen, they are
// shown at the next login, without the rest of the reward.
Task<> ShowPage(Award award) {
  const Ref<INotifySystem> notices = System<INotifySystem>();
  const Reward reward = award.Given();
  auto items = notices->GetAwardByRewardData(reward);
  if (items.empty()) co_return Remove(award);  // stamps of an album that is no longer shown
  const auto showStamps = [notices, award, left = StampsOf(reward)] {
    Remove(award, left);
    if (left) notices->ShowStampCollectAwardEx(left->stamp, [seen = Of(award.title, left)] { Remove(seen); });
  };
  co_await Closed(LayerManager::OpenPanel(
      Define::C_Layer::LayerID::UIAward,
      UIAwardData{.allAwardMsg = std::move(items), .closeBack = showStamps, .title = award.title}));
}

Task<> Tell(Object& owner, Award award) {
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, owner);
  // The player may have seen the reward while this pop-up waited.
  if (IsSaved(award)) co_await ShowPage(award);
}

}  // namespace

Reward UnseenRewards::StampsOf(const Reward& reward) {
  return reward->stamp ? Reward(PlatEvent::RewardInfo{.stamp = reward->stamp}) : nullptr;
}

bool UnseenRewards::Keep(const std::string& title, const Reward& reward) {
  if (System<INotifySystem>()->GetAwardByRewardData(reward).empty()) return false;
  std::vector<Award> all = All();
  all.push_back(Of(title, reward));
  System<IStorageSystem>()->SetDataById(kKey, all);
  return true;
}

std::function<void()> UnseenRewards::KeepBehindOpenReward(const Reward& reward) {
  const Award award = Of("", reward);
  for (const Award& each : All())
    if (!each.title.empty() && each.bytes == award.bytes)
      return [each, left = StampsOf(reward)] {
        if (left) Remove(each, left);  // the feature marks the stamps as seen
      };
  if (IsPageClosed("UIAward") || !Keep("", reward)) return [] {};
  return [award] { Remove(award); };
}

bool UnseenRewards::IsKept(const std::string& title, const Reward& reward) { return IsSaved(Of(title, reward)); }

void UnseenRewards::MarkSeen(const std::string& title) {
  const std::vector<Award> all = All();
  const auto first = std::ranges::find(all, title, &Award::title);
  if (first != all.end()) Remove(*first);
}
void UnseenRewards::MarkSeen(const std::string& title, const Reward& seen, const Reward& left) {
  if (!seen) return;
  if (IsKept(title, seen)) return Remove(Of(title, seen), left);
  // The common page for rewards may have removed everything but the stamps already.
  if (const Reward stamps = StampsOf(seen)) Remove(Of(title, stamps), left);
}

Task<> UnseenRewards::Show(std::string title, Reward reward, Object& place) {
  if (!Keep(title, reward)) co_return;
  const Award award = Of(title, reward);
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::Award, place);
  // Shows nothing if another player has logged in, or if the reward was already shown.
  if (!mine.IsHis() || !IsSaved(award)) co_return;
  System<INotifySystem>()->UpdateUserCache(reward);
  co_await ShowPage(award);
}

bool UnseenRewards::IsPageClosed(std::string_view page) {
  return std::ranges::none_of(UIKit::Table(),
                              [page](const UIPanel* each) { return each->Info()->GameObjName == page; });
}
bool UnseenRewards::ShowIfPageClosed(std::string_view page, const Reward& reward) {
  if (!IsPageClosed(page)) return false;
  Show("", reward, *UIKit::Root().node).Detach();
  return true;
}

void UnseenRewards::Hold(const Reward& reward) {
  if (reward) Model<IUserModel>()->HideCoins(reward->coin);
}

void UnseenRewards::TellLeft(const std::string& title, Object& owner) {
  for (const Award& award : All())
    if (award.title == title) Tell(owner, award).Detach();
}

void UnseenRewards::TellAll(Object& owner) {
  Model<IUserModel>()->RevealAllCoins();  // coins may still be hidden since the last login
  for (const Award& award : All()) {
    Hold(award.Given());
    // Each reward has its own place in the queue, so that all are shown before the pop-ups of the new day.
    Tell(owner, award).Detach();
  }
}
