#include "api/report.h"
#include "api/sound.h"
#include "engine/frame.h"
#include "features/treasure/messages.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_events.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace TreasureKeys;

// A chest and the seven keys of its kind. Only one key fits, and the player tries them until the chest opens.
class UITreasureOpen : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnRule{*this, "BtnRule"}, BtnGift{*this, "BtnGift"};
  Element<Text> title{*this, "title"}, word{*this, "word"}, lRecycleValue{*this, "lRecycleValue"};
  Element<Image> chest{*this, "chest"};
  Element<Node> open{*this, "open"}, nRecycle{*this, "nRecycle"}, offer{*this, "offer"}, Keys{*this, "Keys"};
  Elements<Node> slots_{*this, "slot{}", TreasureKeys::kDays};
  bool isTrying_ = false;
  int tried_ = 0;  // index of the day whose key is being tried
  ButtonRequest answer_{*this, PlatEvent::OPEN_COR_TREASURE_CHEST};

 public:
  UITreasureOpen() { BNeedShowSound = true; }

 private:
  int Kind() { return Data<TreasureKindData>()->kind; }
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }

  void OnInit() override {
    title->SetText(std::string(TreasureViews::kKinds[Kind()]) + " CHEST");
    chest->SetSprite(TreasureViews::Chest(Kind()));
    open->SetActive(false);
    nRecycle->SetActive(false);
    constexpr float kBelowDay = -16;
    for (int day = 0; day < slots_.Count(); ++day) {
      const Ref<Node> key = mResLoader->Instantiate("UITreasureItemKey", slots_[day].Get());
      key->SetAsFirstSibling();
      key->SetLocalPosition({0, kBelowDay, 0});
      slots_[day]->Find("Day")->Get<Text>()->SetText(TreasureViews::kDays[day]);
      slots_[day]->Find("BtnOpen")->Get<Button>()->Click([this, day] { Try(day); });
    }
    ShowAll();
  }
  // The title comes first, then the keys and the texts.
  void OnOpen() override {
    constexpr float kStartDelay = 0.2F, kPause = 0.5F, kGrowTime = 0.3F, kSwingTime = 0.1F;
    for (Node* const part : {title->node, Keys.Get(), word->node, offer.Get()}) part->scale = {};
    const auto grow = [](Node& part, float scale, float seconds) {
      return ScaleTo(part, scale, seconds)->SetEase(Ease::OutQuad);
    };
    Sequence(*this)
        ->AppendInterval(kStartDelay)
        ->Append(grow(*title->node, 1.3F, kGrowTime))
        ->Append(grow(*title->node, 0.9F, kSwingTime))
        ->Append(grow(*title->node, 1.1F, kSwingTime))
        ->AppendCallback([this] { PunchScale(*chest->node, {0.08F, 0.08F, 0}, kPause); })
        ->AppendInterval(kPause)
        ->AppendCallback([this] { word->node->scale = offer->scale = {1, 1, 1}; })
        ->Append(grow(*Keys, 1.1F, kGrowTime))
        ->Append(grow(*Keys, 0.9F, kSwingTime))
        ->Append(grow(*Keys, 1, kSwingTime));
  }
  void OnListenButton() override {
    BtnClose->Click([this] { Leave(); });
    BtnRule->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickTreasureRule);
      LayerManager::OpenPanel(LayerID::UITreasureRule);
    });
    BtnGift->Click([this] {
      // The key that is being tried may be the last one. Then more keys are of no use.
      if (!isTrying_) LayerManager::OpenPanel(LayerID::UITreasureGift, TreasureKindData{.kind = Kind()});
    });
  }
  void OnListenEvent() override {
    answer_.lost = [this] { isTrying_ = false; };
    Listen<RspOpenCorTreasureChestEvent>([this](const RspOpenCorTreasureChestEvent& event) {
      answer_.End();
      isTrying_ = true;
      StartRoutine(ShowAnswer(event.msg));
    });
    // When the week has ended, goes back to the main page, but not while the result of a key is being shown.
    Listen<RspGetTreasureUserInfoEvent>([this](const RspGetTreasureUserInfoEvent&) {
      if (!Treasures().isoping() && (!isTrying_ || answer_)) return BackToMain();
      if (!isTrying_) ShowAll();
    });
  }

  void ShowAll() {
    for (int day = 0; day < slots_.Count(); ++day) ShowSlot(day);
    ShowWord(StateOf(Treasures().Keys(Kind())));
  }
  void ShowSlot(int day) {
    const std::vector<int> keys = Treasures().Keys(Kind());
    slots_[day]->SetActive(std::size_t(day) < keys.size());
    if (std::size_t(day) >= keys.size()) return;
    TreasureViews::ShowKey(*slots_[day]->Child(0), Kind(), keys[std::size_t(day)], day);
    slots_[day]->Find("BtnOpen")->SetActive(keys[std::size_t(day)] == kUntried);
  }
  void ShowOffer(TreasureKeys::Chest state) {
    using enum TreasureKeys::Chest;
    offer->SetActive(state != Opened && state != OpenedAndSold && Treasures().KeyPack(Kind()));
  }
  void ShowWord(TreasureKeys::Chest state) {
    using enum TreasureKeys::Chest;
    static constexpr const char* kHowToGetKey[kKinds] = {"Log in today, and try its key!",
                                                         "Finish the mission of the day for today's key.",
                                                         "Buy any shop pack for today's key."};
    ShowOffer(state);
    word->SetText(state == HasKeys     ? "Which key opens it? Try one!"
                  : state == KeyToCome ? kHowToGetKey[Kind()]
                  : state == NoKeyLeft ? "No key is left."
                                       : "It is open!");
  }

  // --- Trying a key ---

  void Try(int day) {
    if (std::exchange(isTrying_, true)) return;
    tried_ = day;
    PunchScale(*slots_[day], {0.2F, 0.2F, 0}, 0.4F);
    answer_.Begin();
    ReqOpenCorTreasureChest(Kind(), day);
  }

  Task<> ShowAnswer(msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> answer) {
    constexpr float kStartDelay = 0.7F, kTurnTime = 1, kShakeTime = 1.5F, kShineTime = 0.3F, kPause = 0.2F,
                    kReadTime = 1.3F;
    const ChestReply reply{*answer->returnType};
    const bool opens = reply == ChestReply::Opens, fails = reply == ChestReply::Fails;
    co_await Seconds(kStartDelay);
    word->Show(false);
    Play("treasure_key_select");
    PunchScale(*chest->node, {0.08F, 0.08F, 0}, kTurnTime, 4);
    co_await Seconds(kTurnTime);
    Play("treasure_box_transition");
    co_await ShakePosition(*chest->node, kShakeTime, {14, 4, 0}, 18)->Finished();
    Play("treasure_key_shining");
    co_await Seconds(kShineTime);
    word->Show(true);
    if (opens) {
      Play("treasure_box_open");
      ShowWord(TreasureKeys::Chest::Opened);
      open->SetActive(true);
      chest->SetSprite(TreasureViews::OpenChest(Kind()));
      PunchScale(*chest->node, {0.3F, 0.3F, 0}, 0.6F);
    } else {
      const TreasureKeys::Chest state = StateOf(Treasures().Keys(Kind()));
      if (state == TreasureKeys::Chest::HasKeys) Play("treasure_try_again");
      ShowOffer(state);
      word->SetText(fails ? "You missed the right key." : "That key doesn't fit.");
    }
    co_await Seconds(kPause);
    ShowSlot(tried_);
    co_await Seconds(kReadTime);
    if (!opens && !fails) {
      isTrying_ = false;
      if (!Treasures().isoping()) co_return BackToMain();
      co_return ShowAll();
    }
    if (opens)
      co_await SellKeys(answer->keySellCoin);
    else
      co_await RevealRightKey();
    TreasureRewardData data;
    data.kind = Kind(), data.msg = answer;
    CloseSelf();
    LayerManager::OpenPanel(opens ? LayerID::UITreasureSuc : LayerID::UITreasureFail, std::move(data));
  }

  Task<> RevealRightKey() {
    constexpr float kPause = 1, kShowTime = 2.5F;
    const std::vector<int> keys = Treasures().Keys(Kind());
    const auto right = std::ranges::find(keys, int(kRightLost));
    co_await Seconds(kPause);
    if (right != keys.end()) {
      const auto day = int(right - keys.begin());
      ShowSlot(day);
      PunchScale(*slots_[day], {0.2F, 0.2F, 0}, 0.6F);
    }
    co_await Seconds(kShowTime);
  }

  // The chest is open, so the remaining keys become coins.
  Task<> SellKeys(std::int64_t coins) {
    constexpr int kDigits = 3;
    constexpr float kPause = 1, kFlightTime = 0.8F, kCountTime = 0.2F, kReadTime = 1;
    const std::vector<int> keys = Treasures().Keys(Kind());
    const auto count = std::ranges::count(keys, int(kSold));
    if (count < 1 || coins < 1) co_return;
    co_await Seconds(kPause);
    lRecycleValue->SetText("0");
    word->Show(false);
    nRecycle->SetActive(true);
    int sold = 0;
    for (std::size_t day = 0; day < keys.size(); ++day) {
      if (keys[day] != kSold) continue;
      Play("treasure_key_reward");
      ShowSlot(int(day));
      PunchScale(*slots_[int(day)], {0.2F, 0.2F, 0}, kFlightTime);
      co_await Seconds(kFlightTime);
      Play("treasure_key_hit");
      co_await Seconds(kCountTime);
      lRecycleValue->SetText(Coins::TransSymbolValue(coins / count * ++sold, kDigits));
    }
    co_await Seconds(kReadTime);
  }

  // --- Closing ---

  void Leave() {
    if (isTrying_) return;
    if (Treasures().Untried(Kind()) < 1) return BackToMain();
    LayerManager::OpenPanel(LayerID::UITreasureTip, UITreasureTipData{.sureClose = [self = Ref(this)] {
                              if (self) self->BackToMain();
                            }});
  }
  void BackToMain() {
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UITreasureMain, UITreasureMainData{.isBack = true});
  }
};
template const PanelClass& PanelOf<UITreasureOpen>();
