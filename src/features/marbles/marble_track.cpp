#include "features/marbles/marble_track.h"

#include "api/connection.h"
#include "api/notify.h"
#include "features/marbles/marble_events.h"
#include "features/marbles/marble_goods.h"
#include "features/marbles/marbles.h"
#include "features/marbles/messages.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "rules/bits.h"

using namespace PlatEvent;

float MarbleTrack::FillOf(int marbles, const std::vector<int>& levels) {
  constexpr float kShare = 1.F / kLevels;
  float fill = 0;
  int before = 0;
  for (const int level : levels) {
    if (marbles < level) return fill + kShare * float(marbles - before) / float(level - before);
    fill += kShare;
    before = level;
  }
  return fill;
}

void MarbleTrack::OnListenButton() {
  // Requests `i + 1`, because the server counts rewards from 1.
  for (int i = 0; i < kLevels; ++i)
    getAward_[i]->Click([this, i] {
      if (!reward_.Begin()) return;
      getAward_[i]->SetInteractable(false);  // can't be pressed until InitMarbelReward runs again
      ReqCollectGoldMarbleReward(i + 1);
    });
  reward_.lost = [this] { InitMarbelReward(); };
}

void MarbleTrack::OnListenEvent() {
  Listen<RspCollectGoldMarbleRewardEvent>([this](const RspCollectGoldMarbleRewardEvent& event) {
    reward_.End();
    GetSystem<INotifySystem>()->GetAwardByReward(event.msg->rewardInfo, [self = Ref(this)] {
      if (self) self->InitMarbelReward();
    });
  });
  // After a reconnect, updates the rewards: the server may have paid a reward although its reply was lost.
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { InitMarbelReward(); });
}

void MarbleTrack::InitMarbelReward() {
  const auto holidayCfg = Marbles::Holiday();
  const auto holidayData = Marbles::PlayerData();
  if (!holidayCfg || !holidayData) return;
  const int marbles = holidayData->cumGoldMarble;
  const auto& rewards = holidayCfg->goldMarbleReward;
  std::vector<int> levels;
  for (int i = 0; i < kLevels; ++i) {
    item_[i]->SetActive(std::size_t(i) < rewards.size());
    if (std::size_t(i) >= rewards.size()) continue;
    const GoldMarbleRewardCfg& reward = *rewards[std::size_t(i)];
    levels.push_back(reward.goldNum);
    if (!reward.reward.empty()) ShowMarbleGoods(*reward.reward.front(), *img_[i], amounts_[i].Get());
    const bool isTaken = HasBit(holidayData->goldStatus, i + 1);
    const bool isReady = !isTaken && marbles >= reward.goldNum;
    goals_[i]->SetText(std::to_string(*reward.goldNum));
    done_[i]->SetActive(isTaken);
    canGet_[i]->SetActive(isReady);
    getAward_[i]->Show(isReady);
    getAward_[i]->SetInteractable(true);
  }
  filamount->SetFill(std::min(1.F, FillOf(marbles, levels)));
  cur->SetText(std::to_string(marbles));
}
