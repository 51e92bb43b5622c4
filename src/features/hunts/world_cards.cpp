#include "features/hunts/world_cards.h"

#include <algorithm>

#include "features/hunts/hunt_offers.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/hunts.msg.h"

int WorldCards::StarsOf(int cardID) {
  const auto cfg = HuntOffers::WorldCfg();
  const auto book = std::size_t(BookOf(cardID));
  if (!cfg || book >= cfg->codex.size()) return 1;
  const auto& cards = cfg->codex[book]->cards;
  const auto card = std::ranges::find(cards, cardID, [](const auto& each) { return *each->cardID; });
  return card == cards.end() ? 1 : *(*card)->star;
}

std::vector<WorldCards::Won> WorldCards::Ordered(const PlatEvent::Rsp_OpenHuntTreasure& answer,
                                                 const std::function<int(int cardID)>& starsOf) {
  std::vector<Won> cards;
  // Extra cards are also in the server's lists of new and repeated cards. `add` skips them there.
  std::vector<int> extra(answer.extraCards.begin(), answer.extraCards.end());
  const auto add = [&](const auto& ids, Won::State state) {
    for (const int id : ids)
      if (const auto found = std::ranges::find(extra, id); found != extra.end())
        extra.erase(found);
      else
        cards.push_back({id, starsOf(id), state});
  };
  add(answer.repeatCards, Won::Double);
  add(answer.cards, Won::New);
  std::ranges::stable_sort(cards, std::greater(), [](const Won& card) { return std::pair(card.stars, card.state); });
  for (const int id : answer.extraCards) cards.push_back({id, starsOf(id), Won::Extra});
  return cards;
}

void WorldCards::Show(const Node& card, int cardID, int stars, bool isHeld) {
  constexpr const char* kPictures[kBooks] = {"ch_", "aiji_", "xila_", "maya_"};
  constexpr Color kMissingCardColor{0.12F, 0.08F, 0.2F, 0.55F}, kMissingStarColor{0.3F, 0.25F, 0.4F, 1};
  const int book = std::clamp(BookOf(cardID), 0, kBooks - 1);
  auto* const icon = card.Find("spIcon")->Get<Image>();
  icon->SetSprite(SpriteAtlasManager::Instance().GetSprite("UIWorldHuntCollect",
                                                           kPictures[book] + std::to_string(cardID % 10 + 1)));
  icon->SetColor(isHeld ? Color{} : kMissingCardColor);
  for (int i = 0; i < kMaxStars; ++i) {
    Node* const star = card.Find("nStar/spStar" + std::to_string(i));
    star->SetActive(i < stars);
    star->Get<Image>()->SetColor(isHeld ? Color{} : kMissingStarColor);
  }
}
