#pragma once
// The bingo cards that a player has. Each waits in his inbox until it has been played to its end, and is paid then.
// The game reads of them in the activity that a level rush is, so that one always stands there.

#include <random>

#include "gateway/features/activities.h"
#include "rules/bingo.h"

class BingoCards {
 public:
  using Card = PlatEvent::LevelRushRecv;
  static constexpr int kRush = 9, kSpins = 20;
  static constexpr std::int64_t kPool = 100;  // so many times its stake a full card pays

  explicit BingoCards(const FeatureHost& host) : host_(host), activities_(host), chance_(host.seed) {}

  // A new one in his inbox; its number.
  std::int32_t Deal(const Player& player, std::int64_t stake, int spins = kSpins) {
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

  // None when it has been paid, or never was his.
  msg::Sub<Card> Load(const Player& player, std::int32_t number) const {
    const std::string kept = host_.players.Note(player.userID, NoteOf(number));
    return kept.empty() ? nullptr : msg::Parse<Card>(kept);
  }
  void Keep(const Player& player, std::int32_t number, const Card& card) {
    host_.players.SetNote(player.userID, NoteOf(number), msg::Serialize(card));
  }
  void End(const Player& player, std::int32_t number) {
    host_.players.SetNote(player.userID, NoteOf(number), "");
    const auto list = List(player);
    std::erase_if(list->bingoMailList, [number](const auto& each) { return each->bingoIndex == number; });
    KeepList(player, *list);
    Tell(player);
  }

  // New ones can run out of time. One that he has begun stays until it is paid.
  void DropOld(const Player& player) {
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

  // Puts them into what he is told of his rush. Without any level to reach the game doesn't read it.
  void AddTo(const Player& player, PlatEvent::UserNewLevelRushInfo& rush) const {
    rush.bingoMailList = List(player)->bingoMailList;
    if (rush.tasks.empty()) rush.tasks.push_back(PlatEvent::LevelRushTask{.reachLevel = 1});
  }
  void Tell(const Player& player) {
    auto rush = activities_.Standing<PlatEvent::UserNewLevelRushInfo>(player, kRush);
    if (!rush) return;
    AddTo(player, *rush);
    activities_.Change(player, kRush, *rush);
  }

 private:
  static constexpr std::int32_t kDay = 86'400, kKeptNew = 7 * kDay, kKeptBegun = 30 * kDay;
  static constexpr const char* kNote = "bingo cards";  // the cards of a UserNewLevelRushInfo, and the latest number
  static std::string NoteOf(std::int32_t number) { return "bingo card " + std::to_string(number); }
  std::int32_t Now() const { return std::int32_t(host_.gateway.nowMillis() / 1000); }

  msg::Sub<PlatEvent::UserNewLevelRushInfo> List(const Player& player) const {
    auto list = msg::Parse<PlatEvent::UserNewLevelRushInfo>(host_.players.Note(player.userID, kNote));
    if (!list) list = PlatEvent::UserNewLevelRushInfo();
    return list;
  }
  void KeepList(const Player& player, const PlatEvent::UserNewLevelRushInfo& list) {
    host_.players.SetNote(player.userID, kNote, msg::Serialize(list));
  }

  const FeatureHost host_;
  Activities activities_;
  std::mt19937_64 chance_;
};
