// The small panels of the treasure week.

#include "api/goods.h"
#include "api/payments.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/treasure/panel_ids.h"
#include "features/treasure/treasure_data.h"
#include "features/treasure/treasure_events.h"
#include "features/treasure/treasure_system.h"
#include "features/treasure/treasure_views.h"
#include "protocol/PlatData/goods.msg.h"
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
    // The page of the chests opens from this pop-up, so other pop-ups wait until the player closes that page.
    After(kReadTime, [this] {
      NavigateTo([this] {
        if (!LayerManager::OpenPanel(LayerID::UITreasureMain, UITreasureMainData{.isFirst = true})) CloseSelf();
      });
    });
  }
};
template const PanelClass& PanelOf<UITreasureOpenDay>();

// Asks for confirmation if the player closes a chest without trying all of its keys.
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

// Explains which chest a key is for. Shown with the player's first key of each kind.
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
  void OnListenButton() override {
    BtnClose->Click([this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UITreasureFirstGet>();

// Sells all keys of one kind that the player has missed this week.
class UITreasureGift : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnBuy{*this, "BtnBuy"};
  Element<Text> lPrice{*this, "lPrice"}, lCount{*this, "lCount"};
  Element<Image> key{*this, "key"};
  Element<Node> nAward{*this, "nAward"};
  Prototype<Node> nItemAward{*this, "nItemAward"};

  int Kind() { return Data<TreasureKindData>()->kind; }
  void OnInit() override {
    const auto pack = Treasures().KeyPack(Kind());
    key->SetSprite(TreasureViews::Key(Kind()));
    lCount->SetText("+" + std::to_string(std::ranges::count(Treasures().Keys(Kind()), int(kNone))));
    lPrice->SetText("$" + TextOf(pack ? *pack->price : 0));
    if (!pack) return;
    for (const auto& goods : pack->props) {
      const Node& item = *nItemAward.Make(nAward.Get());
      GetSystem<IGoodsSystem>()->ShowGoodsInfo(*goods, {.image = item.Find("icon")->Get<Image>(),
                                                        .lCount = item.Find("count")->Get<Text>(),
                                                        .imageScale = item.Find("icon")->scale.x,
                                                        .type = UIGoodsDataType::Add});
    }
  }
  // Closes if the keys are no longer for sale, because the week or the last try has ended.
  void OnListenEvent() override {
    const auto closeIfSoldOut = [this](const auto&) {
      if (!Treasures().KeyPack(Kind())) CloseSelf();
    };
    Listen<RspGetTreasureUserInfoEvent>(closeIfSoldOut);
    Listen<RspOpenCorTreasureChestEvent>(closeIfSoldOut);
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

// Shows a key that the player has won. Then the days of the week appear, and the key flies to its day.
class UITreasureState : public SystemView {
  Element<Image> SpKey{*this, "SpKey"};
  Element<Node> Root{*this, "Root"}, Content{*this, "Content"}, nBox{*this, "nBox"}, lTip{*this, "lTip"};
  Prototype<Node> pbItem{*this, "pbItem"};

  static Node& Mark(const Node& day, int kind) { return *day.Find("nItem" + std::to_string(kind + 1)); }

  void OnInit() override {
    SpKey->SetSprite(TreasureViews::Key(Data<TreasureKindData>()->kind));
    lTip->SetActive(Treasures().isoping());
    for (int day = 0; day < TreasureKeys::kDays; ++day) ShowDay(*pbItem.Make(Content.Get()), day);
    for (int kind = 0; kind < kKinds; ++kind) {
      constexpr float kScale = 0.6F;
      const Ref<Node> chest = mResLoader->Instantiate("UITreasureItemBox", nBox.Get());
      chest->scale = {kScale, kScale, 1};
      TreasureViews::ShowChest(*chest, kind);
      for (const char* const part : {"BtnUnLock", "BtnTip", "spTip"}) chest->Find(part)->SetActive(false);
    }
  }
  // Shows which keys the player has won or missed on a day. The key just won appears later, after its animation.
  void ShowDay(const Node& day, int index) {
    const int today = Treasures().Today();
    day.Find("Day")->Get<Text>()->SetText(TreasureViews::kDays[index]);
    day.Find("Day")->SetActive(!Treasures().isoping());
    day.Find("today")->SetActive(index == today);
    for (int kind = 0; kind < kKinds; ++kind) {
      const std::vector<int> keys = Treasures().Keys(kind);
      const bool isMissed = std::size_t(index) >= keys.size() || keys[std::size_t(index)] == kNone;
      const bool isNew = index == today && kind == Data<TreasureKindData>()->kind;
      Node& mark = Mark(day, kind);
      mark.Get<Image>()->SetSprite(TreasureViews::Key(kind));
      mark.Find("missed")->SetActive(isMissed);
      mark.SetActive(index < today || (index == today && !isMissed && !isNew));
    }
  }
  void OnOpen() override { StartRoutine(Fly()); }
  Task<> Fly() {
    constexpr float kStartDelay = 0.2F, kGrowTime = 0.3F, kShineTime = 1.5F, kPageTime = 0.5F, kFlightTime = 0.6F,
                    kLandTime = 1.5F, kShowTime = 0.6F;
    Root->SetActive(false);
    SpKey->node->scale = {0, 0, 1};
    co_await Seconds(kStartDelay);
    GetSystem<ISoundSystem>()->PlaySound("treasure_key_get");
    ScaleTo(*SpKey->node, 1, kGrowTime)->SetEase(Ease::OutBack);
    co_await Seconds(kShineTime);
    Root->SetActive(true);
    co_await Seconds(kPageTime);
    GetSystem<ISoundSystem>()->PlaySound("treasure_key_collection");
    Node& place = Mark(*Content->Child(Treasures().Today()), Data<TreasureKindData>()->kind);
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
