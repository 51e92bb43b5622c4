#pragma once

#include "api/goods.h"
#include "framework/architecture.h"

class GoodsModel : public AbstractModel, public IGoodsModel {
 public:
  static GoodsModel& Instance();

  // the player's items; only the goods system changes them
  Props<PlatEvent::NormalProp>& NormalPropList() override { return normal_; }
  Props<PlatEvent::StampProp>& StampPropList() override { return stamps_; }
  Props<PlatEvent::ExpireProp>& ExpirePropList() override { return expiring_; }
  Props<PlatEvent::IslandStampProp>& IsLandStampPropList() override { return islandStamps_; }

  std::shared_ptr<LocalItemsCfg> GetLocalItemsCfg(int goodsType, int goodsID, int subPropID) override;
  const Rows& GetAllFrameList() override { return Heads(_headFrameList, 1); }
  const Rows& GetAllHeadList() override { return Heads(_headList, 2); }
  const Rows& GetAllThemeList() override { return Heads(_headThemeList, 4); }
  std::span<const int> IslandStampCountList() const override;

  Props<PlatEvent::StampProp> GetSeasonStampList(int season) override;
  int GetSeasonStampCount(int season) override;
  int GetUserStampCount(int season) override;
  Props<PlatEvent::StampProp> GetUserStampList(int season) override;
  int GetUserStampNum(int season, int pos) override;
  msg::Sub<PlatEvent::StampProp> GetUserStampInfo(int season, int stampID) override;
  int GetUserStampBookCount(int season, int bookID, const Props<PlatEvent::StampProp>* propList) override;
  int GetUserShinyStampCount(int season) override;
  void ResetSeasonStampCount(int season) override;

  int GetUserExpirePropNum(int propId) override { return int(GetUserExpirePropList(propId).size()); }
  Props<PlatEvent::ExpireProp> GetUserExpirePropList(int propId) override;
  int GetNormalPropNum(int propId) override;
  bool CheckeExpireProp(int propID, int subPropID) override;
  msg::Sub<PlatEvent::ExpireProp> GetExpireProp(int propID, int subPropID) override;
  void RemoveExpireProp(int propID, int subPropID) override;

  Props<PlatEvent::IslandStampProp> GetIslandStampPropList(int type) override;
  Props<PlatEvent::IslandStampProp> GetIslandStampFullList(int type) override;
  int GetQuestCardNum(int stampID) override;
  int GetQuestCardNum() override;
  int GetTotalQuestCardNum(int round) const override;

  void HandleItemsCfg(std::vector<LocalItemsCfg> cfg);

 private:
  void OnInit() override;
  enum class Repeated { KeepsFirst, Replaces };
  void AddRow(LocalItemsCfg row, Repeated repeated);
  void AddHeads(int first, int last, int subPropID, std::string_view desc);
  const Rows& Heads(std::optional<Rows>& list, int showType);

  std::map<int, Rows> mLocalItemsCfg;  // configured goods by their type, in the order of the configuration
  std::optional<Rows> _headFrameList, _headList, _headThemeList;
  Props<PlatEvent::NormalProp> normal_;
  Props<PlatEvent::StampProp> stamps_;
  Props<PlatEvent::ExpireProp> expiring_;
  Props<PlatEvent::IslandStampProp> islandStamps_;
};
