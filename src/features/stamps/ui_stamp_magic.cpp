// The panels in which the player exchanges a magic stamp for a missing stamp.

#include "api/goods.h"
#include "features/stamps/messages.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using Define::C_Common::PropId;
namespace LayerID = Define::C_Layer::LayerID;

class UIStampMagicSelectDialog : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, Alive{*this, "Alive"}, SelectBtn{*this, "SelectBtn"},
      LeftBtn{*this, "LeftBtn"}, RightBtn{*this, "RightBtn"};
  Element<Text> Title{*this, "Title"}, countdownText{*this, "countdownText"}, Number{*this, "Number"};
  Element<Image> Entry{*this, "Entry"}, Kind{*this, "Kind"};
  Element<Node> Gou{*this, "Gou"}, Stamps{*this, "Stamps"}, AllThere{*this, "AllThere"};
  Element<UIStampLabel> nStampLabel{*this, "nStampLabel"};
  std::vector<Ref<StampItem>> items_;
  int season_ = 1, curLabelIndex = 1;
  int curChooseStampID = -1;
  bool showAll = false;

 public:
  UIStampMagicSelectDialog() { BNeedShowSound = true; }

 private:
  bool IsMystic() { return Data<MagicStampData>()->propId == PropId::MYSTIC_STAMPS; }
  int Missing(int book) {
    constexpr int kCommon[] = {StampRules::kCommon};
    return StampSystem::Instance().GetUserNotStampBookCount(
        StampModel::Instance().UserStampInfo().section, season_, book - 1,
        IsMystic() ? std::span<const int>(kCommon) : std::span<const int>());
  }

  void OnInit() override {
    Title->SetText(IsMystic() ? "MYSTIC STAMP" : "MAGIC STAMP");
    Kind->SetSprite(mResLoader->LoadSync<Sprite>(IsMystic() ? "📮/teal" : "📮"));
    for (int i = 0; i < StampRules::kInBook; ++i) {
      const Ref<Node> made = mResLoader->Instantiate("StampItem", Stamps.Get());
      made->name = "Stamp" + std::to_string(i + 1);
      items_.emplace_back(made->GetOrAdd<StampItem>());
    }
    countdownText->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        StampSystem::Instance().MagicEnd(Data<MagicStampData>()->propId),
        [this](const std::string& text, std::chrono::seconds) { countdownText->SetText("EXPIRES IN: " + text); },
        [this] { CloseSelf(); });
    nStampLabel->CreateUI([this](int season) { ShowSeason(season); });
  }

  // Shows the season's first book that lacks a stamp.
  void ShowSeason(int season) {
    season_ = season;
    curChooseStampID = -1;
    int book = 1;
    while (book < StampRules::kBooks && Missing(book) == 0) ++book;
    ShowBook(Missing(book) > 0 ? book : 1);
  }

  void ShowBook(int book) {
    curLabelIndex = book;
    Number->SetText(std::to_string(book) + "/" + std::to_string(StampRules::kBooks));
    if (const auto picture = StampSystem::Instance().GetStampEntry(season_, book)) Entry->SetSprite(picture);
    bool isAnySeen = false;
    for (int i = 0; i < StampRules::kInBook; ++i) {
      const int index = (book - 1) * StampRules::kInBook + i;
      StampItem& item = *items_[std::size_t(i)];
      item.SetData(index, i, season_, 1, false, false);
      const int id = item.GetStampInfo()->stampID;
      const auto cfg = StampSystem::Instance().CfgAt(index, season_);
      const bool isOwned = StampSystem::Instance().CountOf(id, season_) > 0;
      const bool fits = cfg && (!IsMystic() || cfg->type == StampRules::kCommon);
      item.node->SetActive(fits && (showAll || !isOwned));
      isAnySeen |= item.node->ActiveSelf();
      item.AddListener([this, id, isOwned] {
        if (!isOwned) Choose(id);
      });
    }
    AllThere->SetActive(!isAnySeen);
    ShowChoice();
  }
  void Choose(int stampID) {
    curChooseStampID = curChooseStampID == stampID ? -1 : stampID;
    ShowChoice();
  }
  void ShowChoice() {
    for (const Ref<StampItem>& item : items_) {
      const int id = item->GetStampInfo()->stampID;
      item->SetState(id == curChooseStampID || StampSystem::Instance().CountOf(id, season_) > 0);
    }
    Alive->SetInteractable(curChooseStampID >= 0);
    Gou->SetActive(!showAll);
  }
  // Turns to the next book, or to the one before. Skips books in which the player can't choose any stamp.
  void Turn(int by) {
    int book = curLabelIndex;
    for (int i = 0; i < StampRules::kBooks; ++i) {
      book = (book - 1 + by + StampRules::kBooks) % StampRules::kBooks + 1;
      if (showAll || Missing(book) > 0) break;
    }
    ShowBook(book);
  }

  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    LeftBtn->Click([this] { Turn(-1); });
    RightBtn->Click([this] { Turn(1); });
    SelectBtn->Click([this] {
      showAll = !showAll;
      ShowBook(curLabelIndex);
    });
    Alive->Click([this] {
      MagicStampData chosen{.propId = Data<MagicStampData>()->propId};
      chosen.stampInfo = StampInfo{.season = season_, .stampID = curChooseStampID, .num = 1};
      CloseSelf();
      LayerManager::OpenPanel(LayerID::UIStampMagicExchangeDialog, std::move(chosen));
    });
  }
};
template const PanelClass& PanelOf<UIStampMagicSelectDialog>();

class UIStampMagicExchangeDialog : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, TradeBtn{*this, "TradeBtn"};
  Element<Text> Tips1{*this, "Tips1"};
  Element<Node> nStampItem{*this, "nStampItem"};

  bool IsMystic() { return Data<MagicStampData>()->propId == PropId::MYSTIC_STAMPS; }
  void OnInit() override {
    Tips1->SetText(std::string("STAMP WITH THE ") + (IsMystic() ? "MYSTIC" : "MAGIC") + " STAMP?");
    const Ref<Node> made = mResLoader->Instantiate("StampItem", nStampItem.Get());
    if (const auto stamp = Data<MagicStampData>()->stampInfo) made->GetOrAdd<StampItem>()->SetData(stamp, false, false);
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    TradeBtn->Click([this] {
      if (const auto stamp = Data<MagicStampData>()->stampInfo) ReqStampMagicExchange(stamp, IsMystic() ? 1 : 0);
      CloseSelf();
    });
  }
};
template const PanelClass& PanelOf<UIStampMagicExchangeDialog>();
