#pragma once
// Goods and their configuration: how they look, and which of them the player has.

#include <span>
#include <string>
#include <vector>

#include "base/reflection/members.h"
#include "engine/ui.h"
#include "protocol/message.h"

namespace PlatEvent {
struct ExpireProp;
struct GoodsCfg;
struct IslandStampProp;
struct NormalProp;
struct PropExpireCfg;
struct PropExpireInfo;
struct PropInfo;
struct StampProp;
}  // namespace PlatEvent

struct LocalItemsCfg {
  int goodsType = 0, goodsID = 0;
  std::string icon, desc, goodsName;
  std::int64_t num = 0;
  int subPropID = 0;
  // what is shown: 1 head frame, 2 head picture, 3 icon with a number of days, 4 head theme; else a plain icon
  int showType = 0;
  int weight = 0;
  int effect = 0;  // 1: the head frame is animated
  // the server's message about the item, such as a StampPackage; contains the item's name and number
  msg::Any extraMsg;
  template <class T>
  using Members = MemberTable<&T::goodsType, &T::goodsID, &T::icon, &T::desc, &T::goodsName, &T::num, &T::subPropID,
                              &T::showType, &T::weight, &T::effect>;
};

struct IGoodsModel {
  template <class T>
  using Props = std::vector<msg::Sub<T>>;
  using Rows = std::vector<std::shared_ptr<LocalItemsCfg>>;

  virtual const Props<PlatEvent::NormalProp>& NormalPropList() = 0;
  virtual const Props<PlatEvent::StampProp>& StampPropList() = 0;
  virtual const Props<PlatEvent::ExpireProp>& ExpirePropList() = 0;  // items that the player owns for a limited time
  virtual const Props<PlatEvent::IslandStampProp>& IsLandStampPropList() = 0;

  // Returns the configuration entry itself, not a copy. For an unknown ID, returns the type's first entry. For an
  // unknown type, returns none.
  virtual std::shared_ptr<LocalItemsCfg> GetLocalItemsCfg(int goodsType, int goodsID, int subPropID) = 0;
  virtual const Rows& GetAllFrameList() = 0;
  virtual const Rows& GetAllHeadList() = 0;
  virtual const Rows& GetAllThemeList() = 0;
  // number of stamps in each of the islands' albums; the first one is for island type 1
  virtual std::span<const int> IslandStampCountList() const = 0;

  // --- Stamps of a season; functions with "User" count only stamps that the player has ---
  virtual Props<PlatEvent::StampProp> GetSeasonStampList(int season) = 0;  // all stamps, in the album's order
  virtual int GetSeasonStampCount(int season) = 0;
  virtual int GetUserStampCount(int season) = 0;
  virtual Props<PlatEvent::StampProp> GetUserStampList(int season) = 0;
  virtual int GetUserStampNum(int season, int pos) = 0;
  virtual msg::Sub<PlatEvent::StampProp> GetUserStampInfo(int season, int stampID) = 0;
  virtual int GetUserStampBookCount(int season, int bookID, const Props<PlatEvent::StampProp>* propList = nullptr) = 0;
  virtual int GetUserShinyStampCount(int season) = 0;
  virtual void ResetSeasonStampCount(int season) = 0;

  // --- Other props ---
  virtual int GetUserExpirePropNum(int propId) = 0;
  virtual Props<PlatEvent::ExpireProp> GetUserExpirePropList(int propId) = 0;
  int GetUserMagicNum() { return GetUserExpirePropNum(1); }
  Props<PlatEvent::ExpireProp> GetUserMagicList() { return GetUserExpirePropList(1); }
  virtual int GetNormalPropNum(int propId) = 0;
  virtual bool CheckeExpireProp(int propID, int subPropID) = 0;
  virtual msg::Sub<PlatEvent::ExpireProp> GetExpireProp(int propID, int subPropID) = 0;
  virtual void RemoveExpireProp(int propID, int subPropID) = 0;

  // --- Island stamps: their IDs are the island type x 100 + number ---
  virtual Props<PlatEvent::IslandStampProp> GetIslandStampPropList(int type) = 0;
  // all stamps of that island type, including missing ones
  virtual Props<PlatEvent::IslandStampProp> GetIslandStampFullList(int type) = 0;
  virtual int GetQuestCardNum(int stampID) = 0;
  // number of different quest cards that the player owns; a quest card is a stamp from the islands
  virtual int GetQuestCardNum() = 0;
  virtual int GetTotalQuestCardNum(int round) const = 0;

 protected:
  ~IGoodsModel() = default;
};

// The sign before the number of items, such as "+" or "x".
enum class UIGoodsDataType { Normal, Add, Mul, Sign };

// The UI elements that show an item. Null elements are skipped.
struct UIGoodsData {
  Ref<Image> image;
  Ref<Text> lDesc, lCount, lName;
  bool bShowDesc = false;  // true: the text with the number also contains the description
  float imageScale = 1;
  bool showCoin2M = false;  // true: coins are shown in their short form, such as "2M"
  bool bRemoveStar = true;
  UIGoodsDataType type = UIGoodsDataType::Normal;
};

struct IGoodsSystem {
  // Returns the name, icon and number of these goods; null: unknown goods. The next call for the same goods changes the
  // returned object.
  virtual std::shared_ptr<LocalItemsCfg> GetLocalItemsCfg(const PlatEvent::GoodsCfg& data) = 0;
  virtual void ShowGoodsInfo(const PlatEvent::GoodsCfg& data, const UIGoodsData& uiData,
                             const std::function<void(LocalItemsCfg& row)>& callback = {}) = 0;
  // `type` 0: draws all stars in one picture; else one picture for each star
  virtual Node* AddStampStar(Node& parent, int star, int type) = 0;

  // Saves the player's items that the server has sent. `type` 0: all items; 1: only those that have changed.
  virtual void UpdateAllPropInfo(int type, const std::vector<msg::Sub<PlatEvent::PropInfo>>& prop) = 0;
  virtual msg::Sub<PlatEvent::PropExpireCfg> PropExpireInfoToPropExpireCfg(const PlatEvent::PropExpireInfo& info) = 0;
  virtual msg::Sub<PlatEvent::PropExpireInfo> PropExpireCfgToPropExpireInfo(const PlatEvent::PropExpireCfg& cfg) = 0;
  // `bCheckTime`: leaves out expired props.
  virtual std::vector<msg::Sub<PlatEvent::ExpireProp>> GetExpirePropList(int propID, bool bCheckTime) = 0;
  int GetExpirePropCount(int propID, bool bCheckTime) { return int(GetExpirePropList(propID, bCheckTime).size()); }

 protected:
  ~IGoodsSystem() = default;
};
