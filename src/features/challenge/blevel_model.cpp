#include "features/challenge/blevel_model.h"

#include "api/game_app.h"
#include "base/json/json_text.h"
#include "features/challenge/challenge_data.h"
#include "features/challenge/challenge_events.h"
#include "protocol/PlatData/challenge.msg.h"

using Define::Challenge::MergeItemData;

BLevelModel& BLevelModel::Instance() { return *GameApp::Interface().GetModel<BLevelModel>(); }

void BLevelModel::GameID(int id) {
  if (std::exchange(gameID_, id) != id) SendEvent(BLevelGameChangeEvent{});
}
void BLevelModel::PlayAnim(bool plays) {
  playAnim_ = plays;
  SendEvent(ChallengeAnimEvent{.open = plays});
}

void BLevelModel::TakeConfig(const std::string& json) {
  constexpr int kWild = 3;
  config_ = FromJson<Define::Challenge::ChallengeConfig>(json);
  std::vector<MergeBoard::Item> items;
  for (const MergeItemData& row : config_.MergeGame)
    items.push_back({.id = row.serverID, .family = row.contentTypeID, .level = row.level, .isWild = row.type == kWild});
  items_ = MergeBoard::Items(std::move(items));
}

const MergeItemData* BLevelModel::GetMergeItemData(int id) const {
  const auto row = std::ranges::find(config_.MergeGame, id, &MergeItemData::serverID);
  return row == config_.MergeGame.end() ? nullptr : &*row;
}
const MergeItemData* BLevelModel::ItemOf(int family, int level) const {
  for (const MergeItemData& row : config_.MergeGame)
    if (row.contentTypeID == family && row.level == level) return &row;
  return nullptr;
}

std::int64_t BLevelModel::GetItemSellPrice(int id) const {
  const auto price = std::ranges::find(ItemPrice, id, [](const auto& each) { return *each->itemID; });
  return price == ItemPrice.end() ? 0 : *(*price)->cash;
}
