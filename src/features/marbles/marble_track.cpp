#include "features/marbles/marble_track.h"

#include "api/mission.h"
#include "api/notify.h"
#include "api/plat.h"
#include "api/seasonal.h"
#include "features/marbles/marble_goods.h"
#include "protocol/PlatData.msg.h"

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

void MarbleTrack::OnInit() {
  AbstractMonoController::OnInit();
  // Rewards are numbered from 1 on.
  for (int i = 0; i < kLevels; ++i)
    item_[i]->Find("getAward")->Get<Button>()->Click([this, i] {
      GetNet<IPlatNet>()->ReqCollectGoldMarbleReward(i + 1);
    });
}

void MarbleTrack::OnListenEvent() {
  Listen<RspCollectGoldMarbleRewardEvent>([this](const RspCollectGoldMarbleRewardEvent& event) {
    GetSystem<INotifySystem>()->GetAwardByReward(event.msg->rewardInfo, [self = Ref(this)] {
      if (self) self->InitMarbelReward();
    });
  });
}

void MarbleTrack::InitMarbelReward() {
  const auto cfg = GetModel<IPlatModel>()->PlatCfg();
  const auto player = GetModel<IPlatModel>()->UserInfo();
  if (!cfg || !cfg->holidayCfg || !player || !player->userHolidayData) return;
  const int marbles = player->userHolidayData->cumGoldMarble;
  const auto& rewards = cfg->holidayCfg->goldMarbleReward;
  std::vector<int> levels;
  for (int i = 0; i < kLevels; ++i) {
    item_[i]->SetActive(std::size_t(i) < rewards.size());
    if (std::size_t(i) >= rewards.size()) continue;
    const GoldMarbleRewardCfg& reward = *rewards[std::size_t(i)];
    levels.push_back(reward.goldNum);
    const auto part = [&](const char* name) { return item_[i]->Find(name); };
    if (!reward.reward.empty())
      ShowMarbleGoods(*reward.reward.front(), *part("goods/img")->Get<Image>(), part("goods/Text")->Get<Text>());
    const bool isTaken = (player->userHolidayData->goldStatus >> (i + 1) & 1) != 0;
    part("done")->SetActive(isTaken);
    part("Text")->Get<Text>()->SetText(std::to_string(*reward.goldNum));
    for (const char* const name : {"canGet", "getAward"}) part(name)->SetActive(!isTaken && marbles >= reward.goldNum);
  }
  filamount->SetFill(std::min(1.F, FillOf(marbles, levels)));
  ShowCount();
}

void MarbleTrack::ShowCount() {
  const auto player = GetModel<IPlatModel>()->UserInfo();
  if (player && player->userHolidayData) cur->SetText(std::to_string(*player->userHolidayData->cumGoldMarble));
}
