#include "api/connection.h"
#include "api/goods.h"
#include "api/player_flags.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/stamps/panel_ids.h"
#include "features/stamps/stamp_guides.h"
#include "features/stamps/stamp_item.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamps.msg.h"
#include "rules/stamps.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/words.h"

using namespace PlatEvent;
using Define::C_Common::PluginBootState;
namespace LayerID = Define::C_Layer::LayerID;

// One book of the album: nine stamps, and the coins that the full book pays.
class UIStampBook : public SystemView {
  Element<Button> Back{*this, "Back"}, Left{*this, "Left"}, Right{*this, "Right"};
  Element<Image> Bg{*this, "Bg"}, Entry{*this, "Entry"};
  Element<Text> Number{*this, "Number"}, AwardCoin{*this, "AwardCoin"}, Missing{*this, "Missing"};
  Element<Node> nFinish{*this, "nFinish"}, nUnFinish{*this, "nUnFinish"}, Stamps{*this, "Stamps"};
  std::vector<Ref<StampItem>> items_;
  int label_ = 1;

  std::shared_ptr<UIStampBookData> Shown() { return Data<UIStampBookData>(); }
  int Season() { return Data<UIStampBookData>()->season > 0 ? Shown()->season : StampModel::Instance().CurSeason(); }
  int Section() {
    return Shown()->section > 0 ? Shown()->section : int(*StampModel::Instance().UserStampInfo().section);
  }

  void OnInit() override {
    Shown()->season = Season();
    StampSystem::Instance().ChangeSeasonSprite(Season(), *Bg, EnumSeasonSpriteType::BG);
    for (int i = 0; i < StampRules::kInBook; ++i) {
      const Ref<Node> made = mResLoader->Instantiate("StampItem", Stamps.Get());
      made->name = "Stamp" + std::to_string(i + 1);
      items_.emplace_back(made->GetOrAdd<StampItem>());
    }
    UpdateUI(Shown()->labelIndex);
  }
  void OnOpen() override {
    if (Season() == StampModel::Instance().CurSeason() && StampSystem::Instance().IsGuided())
      After(0, [this] { Guide(); });
  }

  void UpdateUI(int label) {
    label_ = std::clamp(label, 1, StampRules::kBooks);
    StampSystem& stamps = StampSystem::Instance();
    const auto& history = Shown()->history;
    const StampCapsuleItem book = stamps.GetStampCapsuleItem(Section(), Season(), label_ - 1, history);
    Number->SetText(FormatText("{0}/{1}", label_, StampRules::kBooks));
    AwardCoin->SetText(StampCoins(book.awardCoin));
    if (const auto picture = stamps.GetStampEntry(book.season, label_)) Entry->SetSprite(picture);
    const int missing = StampRules::kInBook - book.hasNum;
    Missing->SetText(Words::Count(missing, "STAMP") + " TO GO");
    nFinish->SetActive(missing <= 0);
    nUnFinish->SetActive(missing > 0);
    Left->SetInteractable(label_ > 1);
    Right->SetInteractable(label_ < StampRules::kBooks);
    for (int i = 0; i < StampRules::kInBook; ++i) ShowStamp(i, history);
    stamps.ClearNew(book);
  }
  void ShowStamp(int inBook, const msg::Sub<StampSeasonHistory>& history) {
    const int index = (label_ - 1) * StampRules::kInBook + inBook, season = Season();
    msg::Sub<StampProp> prop;
    if (history) {
      const auto at = std::ranges::find(history->stampProp, index, [](const auto& each) { return *each->arrPos; });
      prop = at == history->stampProp.end() ? msg::Sub<StampProp>(StampProp{.arrPos = index, .totalNum = 0}) : *at;
    }
    StampItem& item = *items_[std::size_t(inBook)];
    item.SetData(index, inBook, season, 1, false, !history, prop);
    const UIStampItemData data{
        .index = index, .relativeIndex = inBook, .stampID = item.GetStampInfo()->stampID, .season = season};
    item.AddListener([data, prop] {
      UIStampItemData shown = data;
      shown.prop = prop;
      LayerManager::OpenPanel(LayerID::UIStampItem, std::move(shown));
    });
  }

  void OnListenButton() override {
    Back->Click([this] { ClickCloseButton(); });
    Left->Click([this] { UpdateUI(label_ - 1); });
    Right->Click([this] { UpdateUI(label_ + 1); });
  }
  void CloseButton() override {
    const auto left = Shown()->callback;
    CloseSelf();
    if (left) left();
  }
  void OnListenEvent() override {
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (!Shown()->history && Season() != StampModel::Instance().CurSeason()) CloseSelf();
    });
    Listen<UpdateStampEvent>([this](const UpdateStampEvent&) { UpdateUI(label_); });
  }

  // --- Guides ---

  void Guide() {
    StampModel& model = StampModel::Instance();
    if (model.StampGuide == 1) {
      model.StampGuide = 2;
      LayerManager::OpenPanel(LayerID::UIStampBookGuide);
    } else if (StampSystem::Instance().GetMissedStampCountByLabel(Season(), label_ - 1) == 0 &&
               !StampSystem::Instance().HasBoot(PluginBootState::StampBookFullGuide) &&
               !std::exchange(model.BShowStampFullGuide, true)) {
      OpenStampBookFullGuide();
    }
  }
};
template const PanelClass& PanelOf<UIStampBook>();
