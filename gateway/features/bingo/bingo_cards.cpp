#include "gateway/features/bingo/bingo_cards.h"
#include "protocol/PlatData/levels.msg.h"

using namespace PlatEvent;

std::int32_t BingoCards::Deal(const Player& player, std::int64_t stake, int spins) {
  Card card{.lrData = PlatEvent::LRBingoData{.spinNum = spins, .bingoPool = stake * kPool}};
  for (int x = 0; x < Bingo::kSize; ++x) {
    std::vector<std::int32_t> numbers;
    for (int i = x == 0 ? 1 : 0; i < Bingo::kNumbers; ++i) numbers.push_back(x * Bingo::kNumbers + i);
    std::ranges::shuffle(numbers, chance_);
    numbers.resize(Bingo::kSize);
    card.lrData->bingoDial.push_back(PlatEvent::LRBingoDial{.row = std::move(numbers)});
  }
  const auto list = List(player);
  const std::int32_t number = list->curBingoIndex + 1;
  list->curBingoIndex = number;
  list->bingoMailList.push_back(PlatEvent::LRBingoMailInfo{
      .bingoIndex = number, .creatTime = Now(), .expireTime = Now() + kKeptNew, .featureBet = stake});
  KeepList(player, *list);
  Keep(player, number, card);
  return number;
}
msg::Sub<BingoCards::Card> BingoCards::Load(const Player& player, std::int32_t number) const {
  const std::string kept = host_.players.Note(player.userID, NoteOf(number));
  return kept.empty() ? nullptr : msg::Parse<Card>(kept);
}
void BingoCards::Keep(const Player& player, std::int32_t number, const Card& card) {
  host_.players.SetNote(player.userID, NoteOf(number), msg::Serialize(card));
}
void BingoCards::End(const Player& player, std::int32_t number) {
  host_.players.SetNote(player.userID, NoteOf(number), "");
  const auto list = List(player);
  std::erase_if(list->bingoMailList, [number](const auto& each) { return each->bingoIndex == number; });
  KeepList(player, *list);
  Tell(player);
}
void BingoCards::DropOld(const Player& player) {
  const auto list = List(player);
  std::erase_if(list->bingoMailList, [&](const auto& each) {
    const auto card = Load(player, each->bingoIndex);
    if (card && !card->lrData->bingoStag.empty()) each->expireTime = Now() + kKeptBegun;
    if (card && each->expireTime > Now()) return false;
    host_.players.SetNote(player.userID, NoteOf(each->bingoIndex), "");
    return true;
  });
  KeepList(player, *list);
}
void BingoCards::AddTo(const Player& player, PlatEvent::UserNewLevelRushInfo& rush) const {
  rush.bingoMailList = List(player)->bingoMailList;
  if (rush.tasks.empty()) rush.tasks.push_back(PlatEvent::LevelRushTask{.reachLevel = 1});
}
void BingoCards::Tell(const Player& player) {
  auto rush = activities_.Standing<PlatEvent::UserNewLevelRushInfo>(player, kRush);
  if (!rush) return;
  AddTo(player, *rush);
  activities_.Change(player, kRush, *rush);
}
msg::Sub<PlatEvent::UserNewLevelRushInfo> BingoCards::List(const Player& player) const {
  auto list = msg::Parse<PlatEvent::UserNewLevelRushInfo>(host_.players.Note(player.userID, kNote));
  if (!list) list = PlatEvent::UserNewLevelRushInfo();
  return list;
}
void BingoCards::KeepList(const Player& player, const PlatEvent::UserNewLevelRushInfo& list) {
  host_.players.SetNote(player.userID, kNote, msg::Serialize(list));
}
