#include "ui/popup/unseen_rewards.h"

#include "api/notify.h"
#include "api/panels/game.h"
#include "api/user.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/rewards.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"

using UnseenRewards::Reward;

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

// Shows the reward, and then its stamps on a page of their own. If the game ends before these have been seen, they are
// shown at the next login, without the rest of the reward.
Task<> ShowPage(std::string title, Reward reward) {
  const Ref<INotifySystem> notices = System<INotifySystem>();
  const auto showStamps = [notices, title, stamps = reward->stamp] {
    UnseenRewards::MarkSeen(title, stamps ? Reward(PlatEvent::RewardInfo{.stamp = stamps}) : nullptr);
    if (stamps) notices->ShowStampCollectAwardEx(stamps, [title] { UnseenRewards::MarkSeen(title); });
  };
  co_await Closed(LayerManager::OpenPanel(
      Define::C_Layer::LayerID::UIAward,
      UIAwardData{.allAwardMsg = notices->GetAwardByRewardData(reward), .closeBack = showStamps, .title = title}));
}

Task<> Tell(Object& owner, std::vector<Award> awards) {
  for (const Award& award : awards) {
    const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, owner);
    // The player may have seen the reward while this pop-up waited.
    if (std::ranges::count(All(), award) > 0) co_await ShowPage(award.title, award.Given());
  }
}

}  // namespace

bool UnseenRewards::Keep(const std::string& title, const Reward& reward) {
  if (System<INotifySystem>()->GetAwardByRewardData(reward).empty()) return false;
  std::vector<Award> all = All();
  all.push_back(Of(title, reward));
  System<IStorageSystem>()->SetDataById(kKey, all);
  return true;
}

bool UnseenRewards::KeepBehindOpenReward(const Reward& reward) {
  const bool isMaybeKept = std::ranges::any_of(All(), [](const Award& award) { return !award.title.empty(); });
  return !IsPageClosed("UIAward") && !isMaybeKept && Keep("", reward);
}

bool UnseenRewards::IsKept(const std::string& title, const Reward& reward) {
  return std::ranges::count(All(), Of(title, reward)) > 0;
}

void UnseenRewards::MarkSeen(const std::string& title, const Reward& left) {
  std::vector<Award> all = All();
  const auto first = std::ranges::find(all, title, &Award::title);
  if (first == all.end()) return;
  if (left)
    *first = Of(title, left);
  else
    all.erase(first);
  System<IStorageSystem>()->SetDataById(kKey, all);
}

Task<> UnseenRewards::Show(std::string title, Reward reward, Object& place) {
  if (!Keep(title, reward)) co_return;
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::Award, place);
  // Shows nothing if another player has logged in, or if the reward was already shown.
  if (!mine.IsHis() || std::ranges::count(All(), title, &Award::title) == 0) co_return;
  System<INotifySystem>()->UpdateUserCache(reward);
  co_await ShowPage(title, reward);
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
  std::vector<Award> awards = All();
  std::erase_if(awards, [&title](const Award& award) { return award.title != title; });
  Tell(owner, std::move(awards)).Detach();
}

void UnseenRewards::TellAll(Object& owner) {
  std::vector<Award> awards = All();
  Model<IUserModel>()->RevealAllCoins();  // coins may still be hidden since the last login
  for (const Award& award : awards) Hold(award.Given());
  Tell(owner, std::move(awards)).Detach();
}
