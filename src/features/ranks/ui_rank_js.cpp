// A season's end, in steps: the rank with its prize, the new division, and lost and new picture frames.

#include "api/constants.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/plat_net.h"
#include "api/profile.h"
#include "api/profile_model.h"
#include "api/sound.h"
#include "api/util.h"
#include "base/texts.h"
#include "features/ranks/rank_events.h"
#include "features/ranks/rank_panels.h"
#include "features/ranks/rank_system.h"
#include "player/net/enter_table_command.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/ranks.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using namespace Define::C_Common;

class UIRankJS : public SystemView {
  Element<Node> paiming{*this, "paiming"}, item{*this, "item"}, rankDan{*this, "rankDan"},
      FrameNode{*this, "FrameNode"}, Scale_rankDanImg{*this, "Scale_rankDanImg"}, rankDanImg{*this, "rankDanImg"},
      Arrow{*this, "Arrow"};
  Elements<Node> medals_{*this, "place{}", 3};
  Element<Text> Title{*this, "Title"}, RankText{*this, "RankText"}, frameText{*this, "frameText"}, lDan{*this, "lDan"},
      coinBenefit{*this, "coinBenefit"}, shopBenefit{*this, "shopBenefit"}, coinBenefit_up{*this, "coinBenefit_up"},
      shopBenefit_up{*this, "shopBenefit_up"};
  Element<Image> line{*this, "line"};
  Element<GoodsCell> itemNode{*this, "itemNode"};
  Element<Button> BtnCollect{*this, "BtnCollect"}, btn_next{*this, "btn_next"}, btn_use{*this, "btn_use"},
      btn_X{*this, "btn_X"}, btn_close{*this, "btn_close"};
  msg::Sub<RankMachineEnd> end_;
  bool isDone_ = false;  // true: this panel is closing, and ignores further presses

 public:
  UIRankJS() { NeedOpenAnim = true; }

 private:
  JSType Type() { return Data<UIRankJSData>()->type; }
  void Sound(const char* name) { GetSystem<ISoundSystem>()->PlaySound(name); }

  void OnInit() override {
    end_ = RankModel::Instance().EndInfo();
    if (!end_) return After(0, [this] { CloseSelf(); }), void();
    const JSType type = Type();
    paiming->SetActive(type == JSType::RankJS);
    rankDan->SetActive(type == JSType::DanWeiJS);
    FrameNode->SetActive(type == JSType::FrameLstJS || type == JSType::FrameJS);
    BtnCollect->Show(type == JSType::RankJS);
    btn_next->Show(type == JSType::DanWeiJS);
    btn_close->Show(type == JSType::FrameLstJS);
    btn_use->Show(type == JSType::FrameJS);
    btn_X->Show(type == JSType::FrameJS);
    if (type == JSType::RankJS) ShowPlace();
    if (type == JSType::DanWeiJS) ShowDivision();
    if (type == JSType::FrameLstJS) ShowFrame("FRAME LOST", "rank_lock", LostFrame());
    if (type == JSType::FrameJS) ShowFrame("NEW FRAME!", "rank_icon", NewFrame());
  }
  void OnListenButton() override {
    BtnCollect->Click([this] { CollectPrize(); });
    btn_next->Click([this] { AfterDivision(); });
    btn_close->Click([this] { CloseAndSend<RankJSShowFrame>(kFrameFadeTime); });
    btn_use->Click([this] { WearFrame(); });
    btn_X->Click([this] { Finish(); });
  }

  static constexpr float kFrameFadeTime = 1, kEndFadeTime = 0.85F;
  // Closes this panel. The event tells UIRank what to show next.
  template <class Event>
  void CloseAndSend(float seconds) {
    FadeAndClose(seconds, [&game = GetArchitecture()] { game.SendEvent(Event{}); });
  }
  void Finish() {
    FadeAndClose(kEndFadeTime,
                 [&game = GetArchitecture(), dan = *end_->curDan] { game.SendCommand<NotiffyRankJSEndCommond>(dan); });
  }
  void FadeAndClose(float seconds, std::function<void()> then) {
    if (std::exchange(isDone_, true)) return;
    if (Type() != JSType::RankJS)
      for (const char* const sound : {"rank_promotion", "rank_decline", "rank_lock", "rank_icon"})
        GetSystem<ISoundSystem>()->StopSound(sound);
    FadeTo(*canvasGroup, 0, seconds)->OnComplete([this, then = std::move(then)] { CloseSelf(then); });
  }

  // --- Rank ---

  void ShowPlace() {
    const int place = end_->rank;
    Title->SetText("SEASON OVER");
    Sound(place <= medals_.Count() ? "rank_results_in" : "rank_number");
    for (int i = 0; i < medals_.Count(); ++i) medals_[i]->SetActive(place == i + 1);
    RankText->Show(place > medals_.Count());
    RankText->SetText(TextOf(place));
    const auto index = std::size_t(place - 1);
    item->SetActive(index < end_->lastRankInfo.size());
    if (item->ActiveSelf()) ShowRankRow(*item, place - 1, *end_->lastRankInfo[index], end_->lastDan);
    item->Find("btn_box")->SetActive(
        false);  // hides the button that lists the prize, because the player gets the prize now
    const bool hasPrize = !Divisions::Prize(end_->lastDan, place - 1).empty();
    BtnCollect->SetCaption(hasPrize ? "COLLECT" : "CLOSE");
  }
  void CollectPrize() {
    constexpr double kPause = 1;
    if (!BtnCollect->Interactable()) return;
    BtnCollect->SetInteractable(false);
    const msg::Sub<RewardInfo> reward = end_->rankReward ? end_->rankReward : msg::Sub<RewardInfo>(RewardInfo());
    GetSystem<INotifySystem>()->GetAwardByReward(reward, [self = Ref(this)] {
      if (!self) return;
      self->After(0, [self] { self->KeepNextSteps(); });  // not if a logout has closed the award
      self->After(kPause, [self] { self->CloseAndSend<RankJSEnd>(kEndFadeTime); });
    });
  }
  // If the player leaves now, the next login shows only the steps after the prize.
  void KeepNextSteps() {
    end_->rank = 0;
    if (end_->rankReward) end_->rankReward->coin = 0;
    RankSystem::kSeasonEnd.Keep(*end_);
  }

  // --- Division ---

  static constexpr float kScale = 1.4F;  // of the badge in the middle

  void ShowDivision() {
    constexpr float kPause = 5, kShowTime = 2, kShrinkTime = 0.55F;
    const int before = end_->lastDan, now = end_->curDan;
    Title->SetText(now > before ? "PROMOTION!" : now < before ? "DEMOTED" : "SAME DIVISION");
    if (now != before) Sound(now > before ? "rank_promotion" : "rank_decline");
    const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
    util->CreateUserRank(*Scale_rankDanImg, before);
    util->CreateUserRank(*rankDanImg, now < before ? before : now);
    Scale_rankDanImg->SetActive(now > before);
    for (Element<Text>* const benefit : {&coinBenefit, &shopBenefit}) {
      (*benefit)->Show(now != before);
      (*benefit)->node->Parent()->Find("To")->SetActive(now != before);
    }
    lDan->SetText(RankModel::Instance().GetLocalRanksCfg(before).name);
    Arrow->SetActive(false);
    // After a demotion, the old division's badge is in the middle for a while, and then shrinks.
    rankDanImg->scale = now < before ? Vec3{kScale, kScale, 1} : Vec3{};
    if (now < before) ScaleTo(*rankDanImg, 0, kShrinkTime)->SetDelay(kShowTime);
    After(now < before ? kShowTime + kShrinkTime : 0, [this] { ShowNewDivision(); });
    const auto last = Divisions::Rewards(before), next = Divisions::Rewards(now);
    coinBenefit->SetText(Divisions::Percent(last->bonusAdd));
    shopBenefit->SetText(Divisions::Percent(last->storeAdd));
    coinBenefit_up->SetText(Divisions::Percent(next->bonusAdd));
    shopBenefit_up->SetText(Divisions::Percent(next->storeAdd));
    line->SetFill(1);
    FillTo(*line, 0, kPause)->SetEase(Ease::Linear)->OnComplete([this] { AfterDivision(); });
  }
  void ShowNewDivision() {
    constexpr float kGrowTime = 0.5F;
    if (end_->curDan < end_->lastDan) {
      for (Node* const old : rankDanImg->Children()) old->DestroyLater();
      GetSystem<IUtilSystem>()->CreateUserRank(*rankDanImg, end_->curDan);
      Scale_rankDanImg->SetActive(true);
    }
    Arrow->SetActive(end_->curDan != end_->lastDan);
    ScaleTo(*rankDanImg, kScale, kGrowTime)->SetEase(Ease::OutBack);
    lDan->SetText(RankModel::Instance().GetLocalRanksCfg(end_->curDan).name);
  }
  void AfterDivision() {
    if (LostFrame() > 0) return CloseAndSend<RankJSShowLstFrame>(kFrameFadeTime);
    if (NewFrame() > 0) return CloseAndSend<RankJSShowFrame>(kFrameFadeTime);
    Finish();
  }

  // --- Frames ---

  static int FrameOf(int dan) {
    const auto rewards = Divisions::Rewards(dan);
    for (const auto& goods : rewards->goods)
      if (const auto prop = msg::Parse<PropExpireCfg>(*goods->param);
          prop && std::ranges::count(FrameLst, *prop->propID) > 0)
        return prop->propID;
    return 0;
  }
  // Returns the ID of the picture frame that the player had in the old division and loses now, or 0 if there is none.
  int LostFrame() const {
    const int before = FrameOf(end_->lastDan);
    return before != FrameOf(end_->curDan) ? before : 0;
  }
  int NewFrame() const {
    if (end_->rankReward)
      for (const auto& prop : end_->rankReward->propInfo)
        if (prop->type == 1 && std::ranges::count(FrameLst, *prop->propID) > 0) return prop->propID;
    return 0;
  }
  void ShowFrame(const char* title, const char* sound, int frame) {
    constexpr int kProp = 4;
    Title->SetText(title);
    Sound(sound);
    const GoodsCfg goods{.type = kProp, .num = 1, .param = msg::Serialize(PropExpireCfg{.propID = frame})};
    itemNode->Show(goods);
    itemNode->node->Find("Info")->SetActive(false);
    frameText->SetText(Type() == JSType::FrameJS      ? "It shows your division around your picture."
                       : end_->curDan < end_->lastDan ? "Move up again to win it back."
                                                      : "Your new division has its own.");
  }
  void WearFrame() {
    const int frame = NewFrame();
    SendCommand<ChooseFrameRealCommand>(ChooseFrameRealEvent{frame});
    GetNet<IPlatNet>()->ReqChoosePropUses(PropUsesType::Frame, std::to_string(frame));
    GetModel<IProfileModel>()->HeadFrame(frame);
    Finish();
  }
};
template const PanelClass& PanelOf<UIRankJS>();
