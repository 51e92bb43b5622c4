// The small panels of the treasure week.

#include "api/goods.h"
#include "api/payments.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "protocol/PlatData/products.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"

namespace LayerID = Define::C_Layer::LayerID;
using namespace TreasureKeys;

// Announces the day on which the chests can be opened.
class UITreasureOpenDay : public PopBackView {
  void OnOpen() override {
    constexpr double kReadTime = 3.8;
    GetSystem<ISoundSystem>()->PlaySound("treasure_day");
    // Other pop-ups wait until the player has finished with the chests.
    After(kReadTime, [this] {
      NavigateTo([this] {
        if (!LayerManager::OpenPanel(LayerID::UITreasureMain, UITreasureMainData{.isFirst = true})) CloseSelf();
      });
    });
  }
};
template const PanelClass& PanelOf<UITreasureOpenDay>();

// Asks for confirmation before untried keys are left behind.
class UITreasureTip : public SystemView {
  Element<Button> BtnCancel{*this, "BtnCancel"}, BtnSure{*this, "BtnSure"};
  void OnListenButton() override {
    BtnCancel->Click([this] { CloseSelf(); });
    BtnSure->Click([this] {
      const auto sure = Data<UITreasureTipData>()->sureClose;
      CloseSelf();
      if (sure) sure();
    });
  }
};
template const PanelClass& PanelOf<UITreasureTip>();

// Explains what a key is for, with the first key of each kind.
class UITreasureFirstGet : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"};
  Element<Image> key{*this, "key"}, chest{*this, "chest"};
  Element<Text> title{*this, "Title"}, words{*this, "Words"};

  void OnInit() override {
    constexpr const char* kTitles[] = {"YOUR FIRST SILVER KEY", "YOUR FIRST GOLD KEY", "YOUR FIRST PLATINUM KEY"};
    constexpr const char* kHow[] = {"You get a silver key each day you log in.",
                                    "You get a gold key each day you finish the mission of the day.",
                                    "You get a platinum key each day you buy something."};
    const int kind = Data<TreasureKindData>()->kind;
    key->SetSprite(TreasureViews::Key(kind));
    chest->SetSprite(TreasureViews::Chest(kind));
    title->SetText(kTitles[kind]);
    const char* const day = Treasures().isoping() ? "Today" : "On Saturday";
    words->SetText(std::string(kHow[kind]) + ' ' + day + " one of them opens the chest.");
  }
  void OnOpen() override { GetSystem<ISoundSystem>()->PlaySound("treasure_key_get"); }
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UITreasureFirstGet>();

// Sells all missed keys of a kind.
class UITreasureGift : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnBuy{*this, "BtnBuy"};
  Element<Text> lPrice{*this, "lPrice"}, lCount{*this, "lCount"};
  Element<Image> key{*this, "key"};

  int Kind() { return Data<TreasureKindData>()->kind; }
  void OnInit() override {
    const auto pack = Treasures().KeyPack(Kind());
    key->SetSprite(TreasureViews::Key(Kind()));
    lCount->SetText("+" + std::to_string(std::ranges::count(Treasures().Keys(Kind()), int(kNone))));
    lPrice->SetText("$" + TextOf(pack ? *pack->price : 0));
  }
  // Closes if the week ends meanwhile.
  void OnListenEvent() override {
    Listen<RspGetTreasureUserInfoEvent>([this](const RspGetTreasureUserInfoEvent&) {
      if (!Treasures().KeyPack(Kind())) CloseSelf();
    });
  }
  void OnListenButton() override {
    constexpr int kScene = 200170;
    BtnClose->Click([this] { CloseSelf(); });
    BtnBuy->Click([this] {
      if (const auto pack = Treasures().KeyPack(Kind()))
        GetSystem<IPayments>()->BuyShopItem(pack, "TreasureGift", kScene + Kind());
    });
  }
};
template const PanelClass& PanelOf<UITreasureGift>();

// Shows a key that was won. Then the week appears, and the key flies to its day.
class UITreasureState : public SystemView {
  Element<Image> SpKey{*this, "SpKey"};
  Element<Node> Root{*this, "Root"};
  Elements<Node> days_{*this, "day{}", TreasureKeys::kDays};

  void OnInit() override {
    const int kind = Data<TreasureKindData>()->kind, today = Treasures().Today();
    const std::vector<int> keys = Treasures().Keys(kind);
    SpKey->SetSprite(TreasureViews::Key(kind));
    for (int day = 0; day < days_.Count(); ++day) {
      days_[day]->Find("Day")->Get<Text>()->SetText(TreasureViews::kDays[day]);
      const bool isWon = std::size_t(day) < keys.size() && keys[std::size_t(day)] != kNone;
      Node* const mark = days_[day]->Find("key");
      mark->Get<Image>()->SetSprite(TreasureViews::Key(kind));
      mark->SetActive(isWon && day != today);
      days_[day]->Find("today")->SetActive(day == today);
    }
  }
  void OnOpen() override { StartRoutine(Fly()); }
  Task<> Fly() {
    constexpr float kStartDelay = 0.2F, kGrowTime = 0.3F, kShineTime = 1.5F, kWeek = 0.5F, kFlightTime = 0.6F,
                    kLandTime = 1.5F, kShowTime = 0.6F;
    Root->SetActive(false);
    SpKey->node->scale = {0, 0, 1};
    co_await Seconds(kStartDelay);
    GetSystem<ISoundSystem>()->PlaySound("treasure_key_get");
    ScaleTo(*SpKey->node, 1, kGrowTime)->SetEase(Ease::OutBack);
    co_await Seconds(kShineTime);
    Root->SetActive(true);
    co_await Seconds(kWeek);
    GetSystem<ISoundSystem>()->PlaySound("treasure_key_collection");
    Node& place = *days_[std::clamp(Treasures().Today(), 0, days_.Count() - 1)]->Find("key");
    ScaleTo(*SpKey->node, place.Size().x / SpKey->node->Size().x, kFlightTime);
    co_await MoveTo(*SpKey->node, place.WorldRect().Center(), kFlightTime)->Finished();
    PunchScale(*SpKey->node, {0.2F, 0.2F, 0}, kGrowTime);
    co_await Seconds(kLandTime);
    SpKey->Show(false);
    place.SetActive(true);
    co_await Seconds(kShowTime);
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UITreasureState>();
