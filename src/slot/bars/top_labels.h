#pragma once
// The small panel below the coins in a machine. It shows one label at a time: players at the table, league, group match
// or pyramid. Each label's feature registers a component for the label's content:
//
//   Templates::Add<UIThemeRank>("UIThemeRank");

#include "api/base_classes.h"
#include "api/top_labels.h"
#include "engine/tween.h"
#include "ui/widgets/label_helper.h"

// The label that shows the player's rank in the league.
struct IRankLabel {
  virtual void OnBetChange() = 0;  // called for each new bet, and after creation
  virtual void PlayAnim() = 0;     // called when the player has won league points

 protected:
  ~IRankLabel() = default;
};

class UITop_User : public AbstractMonoController {
 public:
  void OnStart() override;

 protected:
  void OnInit() override {}  // does nothing: OnStart sets up the labels, once all parts exist
  void OnListenEvent() override;

 private:
  static constexpr int kLabels = int(EnumUserLabel::Max);
  Element<Node> places_[kLabels] = {Element<Node>(*this, "nMask/nUsers"), Element<Node>(*this, "nMask/nRanks"),
                                    Element<Node>(*this, "nMask/nGroups"), Element<Node>(*this, "nMask/nPyramids")};
  Element<Node> LabelHelper{*this, "LabelHelper"}, nRankAnim{*this, "nRankAnim"}, transRank{*this, "transRank"};
  Element<Node> nEffectBao{*this, "nEffectBao"}, nEffectBet{*this, "nEffectBet"};
  Element<Image> imgRankPoint{*this, "imgRankPoint"};
  Element<Text> lRankPoint{*this, "lRankPoint"};
  Prototype<Node> pbRankFlyMask{*this, "pbRankFlyMask"}, pbRankFly{*this, "pbRankFly"};

  bool IsOpen(EnumUserLabel label) const;
  EnumUserLabel FirstOpen() const;
  Node& PlaceOf(EnumUserLabel label) { return *places_[int(label)]; }
  IRankLabel* RankContent() { return PlaceOf(EnumUserLabel::Rank).GetBelow<IRankLabel>(Inactive::Include); }

  void Fill(EnumUserLabel label);
  void Choose(EnumUserLabel label);
  void Pick(EnumUserLabel label);
  void Offer(EnumUserLabel label, bool isOffered);
  void ShowNewLabels();

  bool CanTurn() const;
  void TurnTo(EnumUserLabel label, float seconds);
  void OnLabelTurn(const NotifyTopTurnEvent& event);
  void FollowBet();
  void ShowMultiplier();
  void OpenRank();
  void ShowPoints();
  void FlyPoint(Tween& show, const Node& area);

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  Ref<LabelHelperPoint> switcher_;
  EnumUserLabel shown_ = EnumUserLabel::Max, home_ = EnumUserLabel::Max;  // home_: shown again after a temporary label
  Ref<Tween> wayBack_, pulse_;
  double freeAt_ = 0;  // time until which events don't change the label
  bool wasOpen_[kLabels] = {};
  bool pointsCame_ = false;  // true: the player has won league points, which are shown after the spin
  int lastMul_ = -1;
};
