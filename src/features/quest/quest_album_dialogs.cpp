// The dialogs of the album in which the player collects the journey's stamps.

#include "api/sound.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_stamps.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using namespace TravelStamps;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// Shows a single stamp.
class UIQuestCollectInfo : public SystemView {
  Element<UIQuestCollectCardItem> nStamp{*this, "nStamp"};
  Element<Text> Words{*this, "Words"};
  Element<Button> BtnClose{*this, "BtnClose"};

 public:
  UIQuestCollectInfo() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const int stampID = Data<UIQuestCollectInfoData>()->cardID;
    nStamp->Show(stampID, QuestStamps::Has(stampID));
    Words->SetText(QuestStamps::Has(stampID) ? "It is in your album."
                                             : "Look for it in travel cases, or use a wild stamp.");
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIQuestCollectInfo>();

// Opens travel cases, which are packs of stamps: one case, or all of its kind.
class UIQuestCollectOpenAward : public SystemView {
  static constexpr int kMaxShown = 200;  // at most this many stamps are shown: thousands would freeze the game
  Element<Button> BtnAll{*this, "BtnAll"}, BtnOne{*this, "BtnOne"}, BtnSure{*this, "BtnSure"};
  Element<Text> lTip{*this, "lTip"};
  Element<Node> Box{*this, "Box"}, View{*this, "View"}, Cards{*this, "Cards"}, Shade{*this, "Shade"},
      Rays{*this, "Rays"};
  Elements<Node> boxes_{*this, "Case{}", QuestStamps::kCases};
  Prototype<UIQuestCollectCardItem> pbItem{*this, "pbItem"};
  struct Found {
    Ref<UIQuestCollectCardItem> card;
    int splinters = 0;  // number of pieces ("splinters") paid for a duplicate stamp; 0: a new stamp
  };
  std::vector<Found> found_;
  ButtonRequest case_{*this, OPEN_ISLAND_STAMP_BAG, {&BtnAll, &BtnOne}};

  int Slot() { return Data<UIQuestCollectOpenAwardData>()->slot; }
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }
  void OnInit() override {
    const int held = QuestStamps::Held(Slot());
    for (int kind = 0; kind < QuestStamps::kCases; ++kind) boxes_[kind]->SetActive(kind == Slot());
    BtnSure->Show(false);
    BtnAll->Show(held > 1);
    BtnOne->Show(held > 1);
    lTip->Show(false);
  }
  // If the player has only one case, opens it at once, without a press.
  void OnOpen() override {
    if (QuestStamps::Held(Slot()) == 1) Open(1);
  }
  void OnListenButton() override {
    constexpr int kAll = -1;
    BtnSure->Click([this] {
      constexpr double kStartDelay = 0.1;
      BtnSure->Show(false);
      StartRoutine(GoToAlbum(kStartDelay));
    });
    case_.lost = [this] { CloseSelf(); };
    BtnAll->Click([this] { Open(kAll); });
    BtnOne->Click([this] { Open(1); });
  }
  void Open(int count) {
    constexpr float kShakeTime = 0.8F;
    if (!case_.Begin()) return;
    Play("quest_case_shake");
    ShakePosition(*Box, kShakeTime, {14, 6, 0})->OnComplete([this, count] {
      ReqOpenIslandStampBag(QuestStamps::GoodsOf(Slot()), count);
    });
  }

  void OnListenEvent() override {
    Listen<RspOpenIslandStampBagEvent>([this](const RspOpenIslandStampBagEvent& event) { Show(*event.msg); });
  }
  void Show(const Rsp_OpenIslandStampBag& answer) {
    constexpr float kGrowTime = 0.4F;
    // Both status codes mean that the album is full.
    constexpr int kFull = 2, kFullToo = 3;
    const auto& found = answer.bagInfo;
    case_.End();
    Play(found.size() > 1 ? "quest_case_full" : "quest_case_open");
    BtnAll->Show(false);
    BtnOne->Show(false);
    Box->SetActive(false);
    const auto isNew = [](const auto& stamp) { return stamp->exchangeWild != 1; };
    const bool isFull = answer.statusCode == kFull || answer.statusCode == kFullToo;
    const bool isLast = QuestStamps::Held(Slot()) == 0;
    lTip->Show(true);
    lTip->SetText(isFull                       ? "THE SET IS FULL, RETURN EXCESS TRAVEL CASES!"
                  : found.empty()              ? "It was empty."
                  : found.size() > 1 && isLast ? "YOU'VE JUST OPENED ALL TRAVEL CASES!"
                                               : "YOU'VE JUST OPENED A TRAVEL CASE!");
    // Moves new stamps to the front, as only the first kMaxShown stamps are shown.
    auto shown = found;
    std::ranges::stable_partition(shown, isNew);
    for (std::size_t i = 0; i < std::min<std::size_t>(kMaxShown, shown.size()); ++i) {
      UIQuestCollectCardItem& card = *pbItem.Make(Cards.Get());
      card.Show(shown[i]->stampID, true);
      card.ShowNew(isNew(shown[i]));
      found_.push_back({&card, isNew(shown[i]) ? 0 : std::max(1, *shown[i]->exchangeWildNum)});
      PunchScale(*card.node, {0.15F, 0.15F, 0}, kGrowTime);
    }
    RebuildLayout(*Cards);
    View->SetHeight(std::min(View->Size().y, Cards->Size().y));
    StartRoutine(ShowSplinters());
  }
  bool HasDoubles() const {
    return std::ranges::any_of(found_, [](const Found& found) { return found.splinters > 0; });
  }
  Task<> ShowSplinters() {
    constexpr double kShowTime = 1.5, kPause = 0.5, kStartDelay = 0.5;
    co_await Seconds(kShowTime);
    if (HasDoubles()) Play("quest_stamp_puzzle");
    for (const Found& found : found_)
      if (found.splinters > 0) found.card->ShowSplinters(found.splinters);
    if (found_.size() != 1) co_return BtnSure->Show(true);
    co_await Seconds(kPause);
    co_await GoToAlbum(kStartDelay);
  }

  // Lets new stamps fly to the album. If there are too many, only closes the panel.
  Task<> GoToAlbum(double after) {
    constexpr std::size_t kMaxFlying = 9;
    constexpr double kPause = 0.4, kPauseBeforeFlight = 0.2, kCloseDelay = 0.1;
    constexpr float kFadeTime = 0.3F;
    co_await Seconds(after);
    const Ref<UIPanel> album = LayerManager::FindPanel("UIQuestCollectMain");
    if (!album || found_.size() > kMaxFlying) {
      if (HasDoubles()) Play("quest_case_hit");
      co_return CloseSelf();
    }
    for (Node* const part : {Shade.Get(), Rays.Get(), lTip->node}) FadeTo(*part, 0, kFadeTime);
    co_await Seconds(kPause);
    if (HasDoubles()) {
      co_await Seconds(kPauseBeforeFlight);
      Play("quest_puzzle_fly");
      co_await Fly(album, true);
      Play("quest_case_hit");
      co_await Seconds(kPause);
    }
    if (std::ranges::any_of(found_, [](const Found& found) { return found.splinters == 0; })) {
      co_await Seconds(kPauseBeforeFlight);
      Play("quest_case_collect");
      co_await Fly(album, false);
      co_await Seconds(kCloseDelay);
    }
    canvasGroup->alpha = 0;  // hides the cards at once, as the album shows them now
    CloseSelf();
  }
  Task<> Fly(Ref<UIPanel> album, bool isDouble) {
    constexpr float kFlightTime = 0.3F, kEndScale = 0.3F;
    if (!album) co_return;  // the album is closed if the journey has ended meanwhile
    const int page = PageOf(FindElement(*album->node, "Stamp0")->Get<UIQuestCollectCardItem>()->StampID());
    for (const Found& found : found_) {
      if ((found.splinters > 0) != isDouble) continue;
      const int stampID = found.card->StampID(), away = PageOf(stampID) - page;
      const std::string place = isDouble   ? "Slot" + std::to_string(QuestStamps::kWild)
                                : away < 0 ? "BtnLeft"
                                : away > 0 ? "BtnRight"
                                           : "Stamp" + std::to_string(PlaceOf(stampID));
      const Node* const goal = FindElement(*album->node, place);
      if (!goal) continue;  // the server has sent a stamp that isn't in the album
      Node& card = *found.card->node;
      card.SetParent(node);  // draws this card in front of all others
      MoveTo(card, goal->WorldRect().Center(), kFlightTime)->OnComplete([&card] { card.SetActive(false); });
      if (isDouble || away != 0) ScaleTo(card, kEndScale, kFlightTime);
    }
    co_await Seconds(kFlightTime);
  }
};
template const PanelClass& PanelOf<UIQuestCollectOpenAward>();

// Opens travel cases (packs of stamps) while the album is closed. The album shows their stamps later.
class UIQuestCollectOpen : public SystemView {
  Element<Button> BtnAll{*this, "BtnAll"}, BtnOne{*this, "BtnOne"};
  Element<Node> Box{*this, "Box"};
  Elements<Node> boxes_{*this, "Case{}", QuestStamps::kCases};

  int Slot() { return Data<UIQuestCollectOpenData>()->slot; }
  void OnInit() override {
    for (int kind = 0; kind < QuestStamps::kCases; ++kind) boxes_[kind]->SetActive(kind == Slot());
  }
  void OnOpen() override {
    const int held = QuestStamps::Held(Slot());
    BtnAll->Show(held > 1);
    BtnOne->Show(held > 1);
    if (held == 0) CloseSelf();
    if (held == 1) Open(1);
  }
  void OnListenButton() override {
    constexpr int kAll = -1;
    BtnAll->Click([this] { Open(kAll); });
    BtnOne->Click([this] { Open(1); });
  }
  void Open(int count) {
    constexpr float kShakeTime = 0.8F;
    for (Element<Button>* const button : {&BtnAll, &BtnOne}) (*button)->SetInteractable(false);
    GetSystem<ISoundSystem>()->PlaySound("quest_case_shake");
    ShakePosition(*Box, kShakeTime, {14, 6, 0})->OnComplete([this, count] {
      ReqOpenIslandStampBag(QuestStamps::GoodsOf(Slot()), count);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIQuestCollectOpen>();

// Lets the player choose a missing stamp in exchange for a wild stamp.
class UIQuestWildSelect : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"};
  Element<Node> Pages{*this, "Pages"};
  Element<Text> lLeftTime{*this, "lLeftTime"};
  Prototype<Node> pbPage{*this, "pbPage"};
  Prototype<UIQuestCollectCardItem> pbItem{*this, "pbItem"};
  std::vector<Ref<UIQuestCollectCardItem>> cards_;
  int chosen_ = 0;

  void OnInit() override {
    pbPage.Original()->SetActive(false);
    for (int page = 0; page < PagesIn(QuestStamps::Round()); ++page) {
      std::vector<int> missing;
      for (int place = 0; place < kStamps[std::size_t(page)]; ++place)
        if (const int stampID = StampAt(page, place); !QuestStamps::Has(stampID)) missing.push_back(stampID);
      if (!missing.empty()) AddPage(page, missing);
    }
    BtnSure->SetInteractable(false);
    lLeftTime->Show(QuestStamps::SeasonEnd() > 0);
    if (QuestStamps::SeasonEnd() > 0)
      lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
          QuestStamps::SeasonEnd(),
          [this](const std::string& left, std::chrono::seconds) { lLeftTime->SetText("EXPIRES IN: " + left); }, {});
  }
  void AddPage(int page, const std::vector<int>& missing) {
    constexpr int kInRow = 4;
    constexpr float kHead = 70, kRow = 196;
    Node& made = *pbPage.Make(Pages.Get());
    const int all = kStamps[std::size_t(page)];
    made.Find("Head/lName")->Get<Text>()->SetText(FormatText("PAINTING {0:00}", page + 1));
    made.Find("Head/lLevel")->Get<Text>()->SetText(FormatText("{0}/{1}", all - int(missing.size()), all));
    made.Find("Head/lCoinNum")->Get<Text>()->SetText(Coins::TransGoldValue(QuestStamps::PageCoins(page), 9));
    made.SetHeight(kHead + kRow * float((int(missing.size()) + kInRow - 1) / kInRow));
    for (const int stampID : missing) Add(stampID, *made.Find("Cards"));
  }
  void Add(int stampID, Node& cards) {
    UIQuestCollectCardItem& card = *pbItem.Make(&cards);
    card.node->name = "Choice" + std::to_string(stampID);
    card.Show(stampID, true);
    card.onPress = [this, stampID] {
      chosen_ = stampID;
      BtnSure->SetInteractable(true);
      for (const auto& each : cards_) each->Select(each->StampID() == stampID);
    };
    cards_.push_back(&card);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    BtnSure->Click([this] {
      if (chosen_ == 0) return;
      LayerManager::OpenPanel(LayerID::UIQuestWildExchangeDialog,
                              UIQuestWildExchangeDialogData{.cardID = chosen_, .callback = [self = Ref(this)] {
                                                              if (!self) return;
                                                              ReqUseIslandWildStamp(self->chosen_, 1);
                                                              self->CloseSelf();
                                                            }});
    });
  }
};
template const PanelClass& PanelOf<UIQuestWildSelect>();

class UIQuestWildExchangeDialog : public SystemView {
  Element<UIQuestCollectCardItem> nStamp{*this, "nStamp"};
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"};

 public:
  UIQuestWildExchangeDialog() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override { nStamp->Show(Data<UIQuestWildExchangeDialogData>()->cardID, true); }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
    BtnSure->Click([this] {
      const auto agreed = std::exchange(Data<UIQuestWildExchangeDialogData>()->callback, nullptr);
      CloseSelf();
      if (agreed) agreed();
    });
  }
};
template const PanelClass& PanelOf<UIQuestWildExchangeDialog>();

class UIQuestWildAwardDialog : public SystemView {
  Element<UIQuestCollectCardItem> nStamp{*this, "nStamp"};
  Element<Button> BtnSure{*this, "BtnSure"};

 public:
  UIQuestWildAwardDialog() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnInit() override { nStamp->Show(Data<UIQuestWildAwardDialogData>()->cardID, true); }
  void OnListenButton() override {
    BtnSure->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIQuestWildAwardDialog>();

// Shown when all pages of the album are full. Starts the next round, with an empty album that pays more.
class UIQuestNextRound : public SystemView {
  Element<Text> lMore{*this, "lMore"}, lTime{*this, "lTime"};
  Element<Node> Frame{*this, "Frame"};
  Element<Button> BtnSure{*this, "BtnSure"};
  Prototype<Text> pbItemMore{*this, "pbItemMore"};

 public:
  UIQuestNextRound() { NeedOpenAnim = BShowMask = true; }

 private:
  void OnInit() override {
    const int next = QuestStamps::Round() + 1;
    lMore->SetText(FormatText("+{0}% coins", QuestStamps::GainPercent(next)));
    lTime->SetText(FormatText("Round {0} begins: new pages, and each row pays more.", next));
  }
  void OnListenButton() override {
    BtnSure->Click([this] {
      BtnSure->SetInteractable(false);
      StartRoutine(FlyGain(QuestStamps::GainPercent(QuestStamps::Round() + 1)));
      if (const auto& begin = Data<UIQuestNextRoundData>()->begin) begin();
    });
  }
  // Closes the window. Meanwhile, the additional coins of the next round fly to their place in the album.
  Task<> FlyGain(int percent) {
    constexpr double kPauseBeforeFlight = 0.3, kCloseDelay = 0.9;
    constexpr float kFadeTime = 0.3F, kFlightTime = 0.7F, kEndScale = 0.48F;
    CloseUIMask();
    FadeTo(*Frame, 0, kFadeTime);
    co_await Seconds(kPauseBeforeFlight);
    if (const Ref<UIPanel> album = LayerManager::FindPanel("UIQuestCollectMain")) {
      Text& gain = *pbItemMore.Make(node);
      gain.SetText(std::to_string(percent) + "%");
      gain.node->SetPosition(lMore->node->Position());
      ScaleTo(*gain.node, kEndScale, kFlightTime);
      MoveTo(*gain.node, FindElement(*album->node, "lGain")->WorldRect().Center(), kFlightTime)->OnComplete([&gain] {
        gain.node->SetActive(false);
      });
    }
    co_await Seconds(kCloseDelay);
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIQuestNextRound>();
