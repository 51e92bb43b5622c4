#include "api/report.h"
#include "api/sound.h"
#include "engine/frame.h"
#include "features/treasure/messages.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "protocol/PlatData/treasure.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/one_at_a_time.h"
#include "ui/panels/system_view.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace TreasureKeys;

// One chest, and the seven keys of its kind: which one opens it? He chooses one; the others are tried by themselves
// until it opens, and so is the first one when he only looks on.
class UITreasureOpen : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnRule{*this, "BtnRule"}, BtnGift{*this, "BtnGift"};
  Element<Text> title{*this, "title"}, word{*this, "word"}, lRecycleValue{*this, "lRecycleValue"};
  Element<Image> chest{*this, "chest"};
  Element<Node> open{*this, "open"}, nRecycle{*this, "nRecycle"}, offer{*this, "offer"};
  Elements<Node> slots_{*this, "slot{}", TreasureKeys::kDays};
  bool isTrying_ = false, isLeaving_ = false;  // as soon as this key was tried
  OneAtATime answer_{*this, PlatEvent::OPEN_COR_TREASURE_CHEST};
  TimerId next_;  // until the next key is tried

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
    constexpr double kChoose = 4;
    TryNextAfter(kChoose);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { Leave(); });
    BtnRule->Click([this] {
      Cancel(next_);
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickTreasureRule);
      LayerManager::OpenPanel(LayerID::UITreasureRule);
    });
    BtnGift->Click([this] {
      Cancel(next_);
      LayerManager::OpenPanel(LayerID::UITreasureGift, TreasureKindData{.kind = Kind()});
    });
  }
  void OnListenEvent() override {
    answer_.lost = [this] {
      isTrying_ = false;
      if (std::exchange(isLeaving_, false)) Leave();
    };
    Listen<RspOpenCorTreasureChestEvent>([this](const RspOpenCorTreasureChestEvent& event) {
      answer_.End();
      isTrying_ = true;
      StartRoutine(ShowAnswer(event.msg));
    });
    // When the week has ended, a key that he tries is never answered.
    Listen<RspGetTreasureUserInfoEvent>([this](const RspGetTreasureUserInfoEvent&) {
      if (!Treasures().isoping() && (!isTrying_ || answer_)) return BackToMain();
      if (!isTrying_) ShowAll();
    });
  }

  void ShowAll() {
    const std::vector<int> keys = Treasures().Keys(Kind());
    for (int day = 0; day < slots_.Count(); ++day) {
      slots_[day]->SetActive(std::size_t(day) < keys.size());
      if (std::size_t(day) >= keys.size()) continue;
      TreasureViews::ShowKey(*slots_[day]->Child(0), Kind(), keys[std::size_t(day)], day);
      slots_[day]->Find("BtnOpen")->SetActive(keys[std::size_t(day)] == kUntried);
    }
    ShowWord(StateOf(keys));
  }
  void ShowWord(TreasureKeys::Chest state) {
    using enum TreasureKeys::Chest;
    static constexpr const char* kComes[kKinds] = {"Log in today, and try its key!",
                                                   "Finish the mission of the day for today's key.",
                                                   "Buy any shop pack for today's key."};
    offer->SetActive(state != Opened && state != OpenedAndSold && Treasures().KeyPack(Kind()));
    word->SetText(state == HasKeys     ? "Which key opens it? Try one!"
                  : state == KeyToCome ? kComes[Kind()]
                  : state == NoKeyLeft ? "No key is left."
                                       : "It is open!");
  }

  // --- Trying a key ---

  void Try(int day) {
    if (std::exchange(isTrying_, true)) return;
    Cancel(next_);
    Play("treasure_key_select");
    PunchScale(*slots_[day], {0.2F, 0.2F, 0}, 0.4F);
    answer_.Begin();
    ReqOpenCorTreasureChest(Kind(), day);
  }

  // The last one settles it. Before that he has time to get those that he lacks.
  void TryNextAfter(double seconds) {
    constexpr double kDecides = 8;
    const bool isLast = Treasures().Untried(Kind()) == 1 && Treasures().KeyPack(Kind());
    next_ = After(isLast ? kDecides : seconds, [this] {
      const std::vector<int> keys = Treasures().Keys(Kind());
      const auto untried = std::ranges::find(keys, int(kUntried));
      if (untried != keys.end()) Try(int(untried - keys.begin()));
    });
  }

  Task<> ShowAnswer(msg::Sub<PlatEvent::Rsp_OpenCorTreasureChest> answer) {
    enum Return { kOpens = 1, kFails };  // all else: he may go on
    constexpr float kShakes = 1.2F, kShines = 0.3F, kRead = 1.2F;
    Play("treasure_box_transition");
    co_await ShakePosition(*chest->node, kShakes, {14, 4, 0}, 18)->Finished();
    Play("treasure_key_shining");
    co_await Seconds(kShines);
    ShowAll();
    const bool opens = answer->returnType == kOpens;
    if (opens) {
      Play("treasure_box_open");
      open->SetActive(true);
      chest->SetSprite(TreasureViews::OpenChest(Kind()));
      PunchScale(*chest->node, {0.3F, 0.3F, 0}, 0.6F);
      co_await Seconds(kRead);
      co_await SellKeys(answer->keySellCoin);
    } else {
      Play("treasure_try_again");
      word->SetText(answer->returnType == kFails ? "You missed the right key." : "That key doesn't fit.");
      co_await Seconds(kRead);
    }
    isTrying_ = false;
    if (!opens && answer->returnType != kFails) {
      constexpr double kSoon = 0.4;
      if (!Treasures().isoping()) co_return BackToMain();
      ShowAll();
      co_return std::exchange(isLeaving_, false) ? Leave() : TryNextAfter(kSoon);
    }
    const Ref<UITreasureOpen> self(this);
    TreasureRewardData data;
    data.kind = Kind(), data.msg = answer;
    CloseSelf();
    LayerManager::OpenPanel(opens ? LayerID::UITreasureSuc : LayerID::UITreasureFail, std::move(data));
  }

  // Keys that are not needed any more become coins.
  Task<> SellKeys(std::int64_t coins) {
    constexpr int kDigits = 3;
    constexpr float kEach = 0.5F, kRead = 0.8F;
    const std::vector<int> keys = Treasures().Keys(Kind());
    const auto count = std::ranges::count(keys, int(kSold));
    if (count < 1 || coins < 1) co_return;
    lRecycleValue->SetText("0");
    nRecycle->SetActive(true);
    int sold = 0;
    for (std::size_t day = 0; day < keys.size(); ++day) {
      if (keys[day] != kSold) continue;
      Play("treasure_key_reward");
      PunchScale(*slots_[int(day)], {0.2F, 0.2F, 0}, kEach);
      co_await Seconds(kEach);
      Play("treasure_key_hit");
      lRecycleValue->SetText(Coins::TransSymbolValue(coins / count * ++sold, kDigits));
    }
    co_await Seconds(kRead);
  }

  // --- Back ---

  void Leave() {
    if (isTrying_) return void(isLeaving_ = true);
    Cancel(next_);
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
