#pragma once
// The small panel below the coins of a machine. It shows one label at a time: the players at the table, the player's
// league, his group's match or his pyramid. Some events turn it to another one for a while.
//
// What a label shows comes from its feature, which adds the component of that template:
//
//   Templates::Add<UIThemeRank>("UIThemeRank");
//
// A label without one never shows.

#include "api/bases.h"
#include "api/top_labels.h"
#include "engine/tween.h"
#include "ui/widgets/label_helper.h"

// The league's content is one of these.
struct IRankLabel {
  virtual void OnBetChange() = 0;  // also when it was made
  virtual void PlayAnim() = 0;     // points have arrived

 protected:
  ~IRankLabel() = default;
};

class UITop_User : public AbstractMonoController {
 public:
  void OnStart() override;

 protected:
  void OnInit() override {}  // it begins when its parts are awake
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
  EnumUserLabel shown_ = EnumUserLabel::Max, home_ = EnumUserLabel::Max;  // and where a turn leads back to
  Ref<Tween> wayBack_, pulse_;
  double freeAt_ = 0;  // when events may turn it again
  bool wasOpen_[kLabels] = {};
  bool pointsCame_ = false;  // they are shown at the end of the spin
  int lastMul_ = -1;
};
