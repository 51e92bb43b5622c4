#include "games_as_told.h"

#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/plat.h"
#include "base/texts.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "player/config/sprite_atlas_manager.h"
#include "protocol/PlatData/challenge.msg.h"
#include "rules/merge_board.h"
#include "rules/pipe_board.h"
#include "shown.h"
#include "ui/coins/coins.h"

using namespace PlatEvent;
namespace GoodsID = Define::C_Common::GoodsID;

namespace {

template <class T>
Ref<T> Model() {
  return GameApp::Interface().GetModel<T>();
}
int Count(int goods) { return Model<IGoodsModel>()->GetNormalPropNum(goods); }
const ChallengeGameInfo& Hall() { return *Model<IPlatModel>()->Section<ChallengeGameInfo>(); }

bool ShowsItem(const Node& image, int id) {
  const auto picture = SpriteAtlasManager::Instance().GetSprite("ChallengeIcon", std::to_string(id));
  return image.Get<Image>()->sprite && image.Get<Image>()->sprite->art == picture->art;
}
bool IsFree(const Merge_Wheel& wheel, int cell) {
  return std::ranges::count(wheel.lockPos, cell) == 0 &&
         std::ranges::none_of(wheel.allBubble, [cell](const auto& bubble) { return bubble->pos == cell; });
}

// Returns the names of the marks that an item should show:
//   - "HLevel": a crown, for items of the highest level
//   - "CanCollect": a tick, for items that an order needs
std::string MarksOf(const Merge_Wheel& wheel, int cell, const std::set<int>& wanted) {
  const int id = wheel.pos[std::size_t(cell)];
  if (std::ranges::count(wheel.lockPos, cell) > 0) return "tlock ";
  if (!IsFree(wheel, cell)) return "freeze ";
  const BLevelModel& items = BLevelModel::Instance();
  const auto& item = *items.GetMergeItemData(id);
  constexpr int kWild = 3;
  const bool canGrow = item.type == kWild || item.contentTypeID == MergeBoard::kGifts ||
                       items.ItemOf(item.contentTypeID, item.level + 1);
  return std::string(canGrow ? "" : "HLevel ") + (wanted.contains(id) ? "CanCollect " : "");
}

void ExpectItems(const Node& page, const Merge_Wheel& wheel, const std::set<int>& wanted) {
  std::string told, seen;
  for (int cell = 0; cell < MergeBoard::kCells; ++cell) {
    const std::string number = std::to_string(cell) + ": ";
    const int id = wheel.pos[std::size_t(cell)];
    if (id != 0) told += number + std::to_string(id) + " " + MarksOf(wheel, cell, wanted) + "\n";
    const Node* const item = page.FindDeep("Item" + std::to_string(cell));
    if (!item) continue;
    const Vec2 away = item->WorldRect().Center() - page.FindDeep("Grid")->Child(cell + 1)->WorldRect().Center();
    seen += number + (ShowsItem(*item->Find("Content"), id) ? std::to_string(id) : "another") + " " +
            Shown::Marks(*item, {"tlock", "freeze", "HLevel", "CanCollect"}) + (away.Length() > 1 ? "elsewhere" : "") +
            "\n";
  }
  EXPECT_EQ(seen, told);
}

// Checks the reward and the items of each order. Orders that the player can fill must come first.
void ExpectOrders(const Node& page, const MergeGame& game, const Merge_Wheel& wheel) {
  std::multiset<std::string> told, seen;
  for (const auto& order : game.target) {
    if (order->complete == 1) continue;
    std::map<int, int> left;
    for (int cell = 0; cell < MergeBoard::kCells; ++cell)
      if (IsFree(wheel, cell)) ++left[wheel.pos[std::size_t(cell)]];
    std::string wants;
    bool isReady = true;
    for (const auto& each : order->toolANum) {
      const bool isThere = left[each->goodsId]-- > 0;
      wants += std::to_string(*each->goodsId) + (isThere ? "+ " : " ");
      isReady &= isThere;
    }
    told.insert(wants + (isReady ? "Ready collectBtn +" : "+") + Coins::TransSymbolValue(order->reward, 3));
  }
  bool isLast = false;
  for (const Node* const row : Shown::Rows(*page.FindDeep("Orders"))) {
    std::string wants;
    for (const Node* const each : Shown::Rows(*row->Find("Content"))) {
      std::string what = "? ";
      for (const auto& order : game.target)
        for (const auto& wanted : order->toolANum)
          if (ShowsItem(*each->Find("Content"), wanted->goodsId)) what = std::to_string(*wanted->goodsId);
      wants += what + (each->Find("Collect")->ActiveSelf() ? "+ " : " ");
    }
    const std::string marks = Shown::Marks(*row, {"Ready", "collectBtn"});
    seen.insert(wants + marks + Shown::Words(*row, "Txt"));
    EXPECT_FALSE(isLast && !marks.empty()) << "orders that can be filled must come first";
    isLast |= marks.empty();
  }
  EXPECT_EQ(seen, told);
}

// Checks the name and the price of the selected item, and its buttons, such as SELL.
void ExpectTips(const Node& page, const MergeGame& game, const Merge_Wheel& wheel) {
  int chosen = -1;
  for (int cell = 0; cell < MergeBoard::kCells; ++cell)
    if (const Node* const item = page.FindDeep("Item" + std::to_string(cell)); item && Shown::Is(*item, "Click"))
      chosen = cell;
  const Node& tips = *page.FindDeep("Tips");
  ASSERT_EQ(tips.ActiveSelf(), chosen >= 0) << chosen;
  if (chosen < 0) return;
  const int id = wheel.pos[std::size_t(chosen)];
  enum { kPlain, kPays, kWild = 3 };
  const auto& item = *BLevelModel::Instance().GetMergeItemData(id);
  const bool isLocked = std::ranges::count(wheel.lockPos, chosen) > 0;
  const char* const steps = !isLocked && !IsFree(wheel, chosen)        ? "Break InfoBtn "
                            : item.type == kWild                       ? ""
                            : item.contentTypeID == MergeBoard::kGifts ? "Collect "
                            : item.type == kPays                       ? "Collect InfoBtn "
                            : item.level > 1                           ? "Split Sell InfoBtn "
                                                                       : "Sell InfoBtn ";
  EXPECT_EQ(Shown::Marks(tips, {"Split", "Sell", "Collect", "Break", "InfoBtn"}), steps) << id;
  EXPECT_EQ(Shown::Words(tips, "Title"),
            item.type == kWild ? item.name : FormatText("{0} (Lv.{1})", item.name, item.level));
  EXPECT_TRUE(ShowsItem(*tips.Find("Icon"), id));
  const auto price = std::ranges::find(game.itemPrice, id, [](const auto& each) { return *each->itemID; });
  if (Shown::Is(tips, "Sell")) EXPECT_EQ(Shown::Words(tips, "Sell"), Coins::TransSymbolValue((*price)->cash, 3));
}

using Texts = std::vector<std::pair<std::string, std::string>>;
void ExpectTexts(const Node& page, const Texts& told) {
  Texts seen;
  for (const auto& [place, text] : told) seen.emplace_back(place, Shown::Words(page, place));
  EXPECT_EQ(seen, told);
}
// Checks the player's chests and their prices in diamonds. `held`: kind and multiplier of each chest.
void ExpectChests(Driver& game, const Node& page, const std::vector<std::pair<int, int>>& held) {
  constexpr std::size_t kPlaces = 4;
  if (!held.empty() && !game.Sees("Chest0")) game.Tap("Handle");
  if (!held.empty()) game.Wait(0.5);
  EXPECT_EQ(Shown::Words(page, "Count"), FormatText("{0}/{1}", int(held.size()), int(kPlaces)));
  for (std::size_t place = 0; place < kPlaces; ++place) {
    const Node& chest = *page.FindDeep("Chest" + std::to_string(place));
    ASSERT_EQ(chest.Find("Held")->ActiveSelf(), place < held.size()) << place;
    EXPECT_EQ(chest.Get<Button>()->Interactable(), place < held.size()) << place;
    if (place >= held.size()) continue;
    const auto [kind, multi] = held[place];
    EXPECT_EQ(Shown::Words(chest, "cost"), std::to_string(Hall().boxConfig[std::size_t(kind) - 1]->needGems * multi));
    EXPECT_EQ(Shown::Words(chest, "Multi"), multi > 1 ? FormatText("{0}X", multi) : "");
    if (Hall().gameID == 0)  // not in the pipe game, whose chests have other pictures
      EXPECT_EQ(chest.Find("Held/Content")->Get<Image>()->sprite->name, FormatText("chest_{0}", kind));
  }
}
void ExpectBoosts(const Node& page) {
  ExpectTexts(page, {{"P1", FormatText("{0} SPINS", Count(GoodsID::MergeProp1))},
                     {"P2", FormatText("{0} TIMES", Count(GoodsID::MergeProp2))},
                     {"P3", FormatText("{0} TIMES", Count(GoodsID::MergeProp3))}});
}

}  // namespace

void ExpectBoardAsTold(Driver& game) {
  const Node& page = game.Find("UIMergeMain");
  const MergeGame& told = *Hall().mergeGame;
  std::set<int> wanted;
  for (const auto& order : told.target)
    if (order->complete != 1)
      for (const auto& each : order->toolANum) wanted.insert(each->goodsId);
  const Merge_Wheel& wheel = *Model<BLevelModel>()->WheelData();
  ExpectItems(page, wheel, wanted);
  ExpectOrders(page, told, wheel);
  ExpectTips(page, told, wheel);
  const int level = told.lv == 0 ? MergeBoard::kLevels : *told.lv, multi = Hall().multi;
  std::set<std::string> closed, others;
  const auto placeOf = [&page](int cell) { return page.FindDeep("Grid")->Child(cell + 1)->WorldRect().Center(); };
  for (const Node* const lock : Shown::Rows(*page.FindDeep("LockArea"))) {
    closed.insert(Shown::Words(*lock, "lv"));
    const std::vector<int> cells = MergeBoard::CellsOf(Shown::Words(*lock, "lv").back() - '1');
    const Vec2 middle = (placeOf(cells.front()) + placeOf(cells.back())) / 2;
    EXPECT_LT((lock->WorldRect().Center() - middle).Length(), 1) << "the lock covers its own cells";
  }
  for (int other = level + 1; other <= MergeBoard::kLevels; ++other) others.insert(FormatText("LEVEL {0}", other));
  EXPECT_EQ(closed, others);
  for (int cell = 0; cell < MergeBoard::kCells; ++cell)
    EXPECT_EQ(page.FindDeep("Grid")->Child(cell + 1)->Find("cover")->ActiveSelf(), !MergeBoard::IsOpen(cell, level));
  ExpectTexts(page, {{"LvTxt", FormatText("LEVEL {0}/6", level)},
                     {"MultTxt", FormatText("x{0}", multi)},
                     {"CostTxt", std::to_string(told.useItem * multi)},
                     {"CbTxt", std::to_string(Count(GoodsID::MergeProp))},
                     {"WildTxt", FormatText("LEFT: {0}", Count(GoodsID::MergeProp3))}});
  ExpectBoosts(page);
  EXPECT_THAT(Shown::Words(page, "timed"), testing::HasSubstr(" Days Left"));
  std::vector<std::pair<int, int>> chests;
  for (const int kind : Hall().box) chests.emplace_back(kind, 1);
  ExpectChests(game, page, chests);
}

void ExpectPipesAsTold(Driver& game) {
  const Node& page = game.Find("UIWaterPipeMain");
  const PipeGame& told = *Model<WaterPipeModel>()->GameInfo();
  const int level = told.curLv, multi = Hall().multi;
  for (int pipe = 1; pipe <= PipeBoard::kPipes; ++pipe) {
    const Node& lane = *page.FindDeep("Lane" + std::to_string(pipe));
    const int laid = told.levelInfo[std::size_t(level) - 1]->onePipeInfo[std::size_t(pipe) - 1]->moveStep;
    const Color water = lane.Find("Tap")->Get<Image>()->color;
    std::string joints;
    for (const Node* const joint : lane.Find("Way")->Children()) {
      if (!joint->ActiveSelf() || !joint->Find("elbow")) continue;
      const Color color = joint->Find("elbow")->Get<Image>()->color;
      constexpr float kTolerance = 0.05F;
      joints += std::abs(color.r - water.r) + std::abs(color.g - water.g) + std::abs(color.b - water.b) < kTolerance
                    ? "="
                    : "-";
    }
    const int all = PipeBoard::JointsOf(level, pipe);
    EXPECT_EQ(joints, std::string(std::size_t(laid), '=') + std::string(std::size_t(all - laid), '-')) << pipe;
    EXPECT_EQ(Shown::Words(lane, "Laid"), FormatText("{0}/{1}", laid, all));
    if (const int key = PipeBoard::KeyJoint(level, pipe); key >= 0)
      EXPECT_EQ(page.FindDeep("Field")->Find("Key")->ActiveSelf(), key >= laid);
  }
  const int times = std::max(1, *told.gameMulti);
  ExpectTexts(page, {{"LvTxt", FormatText("LEVEL {0}/8", level)},
                     {"MultTxt", FormatText("x{0}", multi)},
                     {"mult", FormatText("x{0}", times)},
                     {"CostTxt", std::to_string(told.baseUseItem * multi * times)},
                     {"coinTxt", std::to_string(Count(GoodsID::MergeProp))}});
  ExpectBoosts(page);
  std::vector<std::pair<int, int>> chests;
  for (const auto& chest : told.pipeBoxData) chests.emplace_back(*chest->boxType, *chest->boxMul);
  ExpectChests(game, page, chests);
  // All flying pictures must have been removed.
  std::string parts;
  for (const Node* const part : Shown::Rows(*page.FindDeep("Field")))
    if (part->name != "Key") parts += part->name + " ";
  const bool hasWilds = Count(GoodsID::MergeProp2) >= multi;
  EXPECT_EQ(parts, std::string("Lane1 Lane2 Lane3 ReelBed Slot ") + (hasWilds ? "wildEffect " : "") + "lNews ");
  EXPECT_THAT(Shown::Words(page, "lLeftTime"), testing::MatchesRegex("[0-9]+ Days"));
}
