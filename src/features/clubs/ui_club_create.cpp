// The form to found or change a club, and the panels to choose its badge, country and required levels.

#include "api/game_config.h"
#include "api/profile_model.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "api/util.h"
#include "base/utf.h"
#include "engine/draw/art.h"
#include "features/clubs/club_badge.h"
#include "features/clubs/club_events.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/words.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

// The value's index; 0 if it isn't in the list.
int IndexOf(const std::vector<int>& values, int value) {
  const auto found = std::ranges::find(values, value);
  return found == values.end() ? 0 : int(found - values.begin());
}
int ValueAt(const std::vector<int>& values, int place) {
  return place >= 0 && std::size_t(place) < values.size() ? values[std::size_t(place)] : 0;
}

// A group of buttons, one of which is selected.
class Options : public Component {
 public:
  void Build() {
    for (Node* const child : node->Children())
      if (auto* const button = child->Get<Button>())
        button->Click([this, place = child->SiblingIndex()] { Choose(place); });
    Choose(0);
  }
  void Choose(int place) {
    constexpr Color kSelectedColor{1, 246 / 255.F, 0, 1}, kColor{0.75F, 0.72F, 0.9F, 1};
    chosen = place;
    for (Node* const child : node->Children()) {
      const bool isOn = child->SiblingIndex() == place;
      if (auto* const image = child->Get<Image>())
        image->SetSprite(StandInSprite(isOn ? "btn_purple" : "meter_purple"));
      if (auto* const label = child->GetBelow<Text>(Inactive::Include)) label->SetColor(isOn ? kSelectedColor : kColor);
    }
  }
  int chosen = 0;
};

}  // namespace

class UIClubCreate : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnCreate{*this, "BtnCreate"}, BtnChange{*this, "BtnChange"},
      BtnBadge{*this, "BtnBadge"}, BtnLocation{*this, "BtnLocation"}, BtnLimitLv{*this, "BtnLimitLv"},
      BtnUpLv{*this, "BtnUpLv"}, BtnDownLv{*this, "BtnDownLv"}, BtnUpVipLv{*this, "BtnUpVipLv"},
      BtnDownVipLv{*this, "BtnDownVipLv"};
  Element<InputField> InputName{*this, "InputName"}, InputDetails{*this, "InputDetails"};
  Element<Text> lLocation{*this, "lLocation"}, lNeedLv{*this, "lNeedLv"}, lNeedVip{*this, "lNeedVip"},
      lNeedDiamond{*this, "lNeedDiamond"};
  Element<Node> spBadge{*this, "spBadge"}, nAuth{*this, "nAuth"};
  Element<Options> ToggleState{*this, "ToggleState"}, ToggleKickDay{*this, "ToggleKickDay"},
      ToggleAuth{*this, "ToggleAuth"};
  Elements<Text> ListKickDay{*this, "ToggleKickDay/{}/Label", 3};
  ButtonRequest send_{*this, PlatEvent::OPER_CLUB_INFO, {&BtnCreate, &BtnChange}};
  int needLvIndex_ = 0, needVipIndex_ = 0;

  bool IsNew() { return Data<UIClubCreateData>()->showType == ClubOperType::Create; }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    for (const auto& send : {&BtnCreate, &BtnChange}) (*send)->Click([this] { Send(); });
    BtnBadge->Click([this] {
      LayerManager::OpenPanel(LayerID::UIClubChoiceBadge,
                              UIClubChoiceBadgeData{.showType = Data<UIClubCreateData>()->showType});
    });
    BtnLocation->Click([] { LayerManager::OpenPanel(LayerID::UIClubChoiceLocation); });
    BtnLimitLv->Click([this] {
      LayerManager::OpenPanel(LayerID::UIClubChoiceLv,
                              UIClubChoiceLvData{.closeBack = [self = Ref(this)](int level, int vip) {
                                if (!self) return;
                                self->needLvIndex_ = level, self->needVipIndex_ = vip;
                                self->ShowNeeds();
                              }});
    });
    const auto step = [this](Button& button, int& place, const std::vector<int>& values, int by) {
      button.Click([this, &place, &values, by] {
        const int count = int(values.size());
        if (count > 0) place = (place + by + count) % count;
        ShowNeeds();
      });
    };
    const ClubModel& model = Clubs::Model();
    step(*BtnUpLv, needLvIndex_, model.ClubLevelList, -1);
    step(*BtnDownLv, needLvIndex_, model.ClubLevelList, 1);
    step(*BtnUpVipLv, needVipIndex_, model.ClubVipLevelList, -1);
    step(*BtnDownVipLv, needVipIndex_, model.ClubVipLevelList, 1);
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<RspOperClubInfoEvent>([this](const RspOperClubInfoEvent& event) {
      if (event.oper != ClubOperType::Change) return;  // UIClubInit goes to a new club
      CloseSelf();
      GetSystem<ISDKSystem>()->ShowToast("Change Success.");
    });
    Listen<SelectClubCountryEvent>([this](const SelectClubCountryEvent&) { ShowCountry(); });
  }

  void OnInit() override {
    ReadConfig();
    for (const auto& options : {&ToggleState, &ToggleKickDay, &ToggleAuth}) (*options)->Build();
    const ClubModel& model = Clubs::Model();
    for (int i = 0; i < ListKickDay.Count() && std::size_t(i) < model.ClubKickDayList.size(); ++i) {
      const int days = model.ClubKickDayList[std::size_t(i)];
      ListKickDay[i]->SetText(days < 1 ? "Never" : Words::Count(days, "day"));
    }
    lNeedDiamond->SetText(std::to_string(model.ClubNeedDiamond));
    if (!IsNew() && model.SelfClubInfo()) ReadClub(*model.SelfClubInfo());
    spBadge->GetOrAdd<UserClubBadge>();
    BtnCreate->Show(IsNew());
    BtnChange->Show(!IsNew());
    nAuth->SetActive(IsNew() || model.SelfRoleID() == ClubRoleIDType::Leader);
    ShowNeeds();
    ShowCountry();
    LimitLength(*InputName);
    LimitLength(*InputDetails);
  }

  void ReadConfig() {
    ClubModel& model = Clubs::Model();
    if (const auto cfg = Clubs::Cfg()) {
      if (!cfg->limitLevel.empty()) model.ClubLevelList = cfg->limitLevel;
      if (!cfg->limitVip.empty()) model.ClubVipLevelList = cfg->limitVip;
      if (!cfg->kickDay.empty()) model.ClubKickDayList = cfg->kickDay;
      model.ClubNeedDiamond = cfg->createCost;
    }
    model.ClubCountry = GetModel<IProfileModel>()->Country();
  }
  void ReadClub(const PlatEvent::ClubInfo& club) {
    ClubModel& model = Clubs::Model();
    model.ClubCountry = *club.country;
    model.ClubBadgeIndex = club.icon;
    needLvIndex_ = IndexOf(model.ClubLevelList, club.limitLevel);
    needVipIndex_ = IndexOf(model.ClubVipLevelList, club.limitVip);
    InputName->SetText(*club.name);
    InputDetails->SetText(*club.sign);
    ToggleState->Choose(IndexOf(model.ClubStateList, club.st));
    ToggleKickDay->Choose(IndexOf(model.ClubKickDayList, club.kickDay));
    ToggleAuth->Choose(IndexOf(model.ClubAuthList, club.auth));
  }

  void ShowNeeds() {
    const ClubModel& model = Clubs::Model();
    lNeedLv->SetText(std::to_string(ValueAt(model.ClubLevelList, needLvIndex_)));
    const int vip = ValueAt(model.ClubVipLevelList, needVipIndex_);
    lNeedVip->SetText(vip == 0 ? "None" : Words::Vip(vip));
  }
  void ShowCountry() { GetSystem<IUtilSystem>()->ShowUserCountryLocation(Clubs::Model().ClubCountry, lLocation.Get()); }

  // Limits the text's length, and shows a toast when the player types too much.
  void LimitLength(InputField& field) {
    const int limit = field.limit;
    if (limit < 1) return;
    field.limit = limit + 1;
    field.onChange.Add(*this, [this, &field, limit, last = field.GetText()](const std::string& text) mutable {
      if (Utf16Length(text) > limit) {
        field.SetTextQuietly(Utf16Length(last) < limit ? Utf16Cut(text, limit) : last);
        GetSystem<ISDKSystem>()->ShowToast("The content exceeds the length");
      }
      last = field.GetText();
    });
  }

  void Send() {
    if (InputName->GetText().empty()) return GetSystem<ISDKSystem>()->ShowToast("Finish your club file.");
    if (!send_.Begin()) return;
    const ClubModel& model = Clubs::Model();
    const std::string& sign = InputDetails->GetText();
    Clubs::Net().ReqOperClubInfo({.oper = Data<UIClubCreateData>()->showType,
                                  .name = InputName->GetText(),
                                  .sign = sign.empty() ? "Let us fight for rewards" : sign,
                                  .country = model.ClubCountry,
                                  .limitLevel = ValueAt(model.ClubLevelList, needLvIndex_),
                                  .limitVip = ValueAt(model.ClubVipLevelList, needVipIndex_),
                                  .kickDay = ValueAt(model.ClubKickDayList, ToggleKickDay->chosen),
                                  .st = ValueAt(model.ClubStateList, ToggleState->chosen),
                                  .icon = model.ClubBadgeIndex,
                                  .auth = ValueAt(model.ClubAuthList, ToggleAuth->chosen)});
    GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickClubCreateSure);
  }
};
template const PanelClass& PanelOf<UIClubCreate>();

// --- Choices ---

class UIClubChoiceBadge : public SystemView {
  Element<Node> Rows{*this, "Rows"};
  Element<Image> head{*this, "head"};
  Element<Button> Change{*this, "Change"}, closeBtn{*this, "closeBtn"};
  std::vector<Node*> frames_;
  int index_ = 0;

  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    Change->Click([this] {
      Clubs::Model().ClubBadgeIndex = index_;
      GetArchitecture().SendCommand<SelectClubBadgeReelCommand>(SelectClubBadgeReelEvent{index_});
      CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }

  // Lists ClubIconCount badges, and one more for each club level after the first.
  void OnInit() override {
    constexpr int kMaxBadges = 100;
    const ClubModel& model = Clubs::Model();
    int count = model.ClubIconCount;
    if (Data<UIClubChoiceBadgeData>()->showType == ClubOperType::Change && model.SelfClubInfo())
      count += std::clamp(model.SelfClubInfo()->level - 1, 0, kMaxBadges);
    for (int i = 0; i < count; ++i) {
      const Ref<Node> cell = mResLoader->Instantiate("UIClubItemBadge", Rows.Get());
      if (!cell) return;
      ClubSystem::ShowClubIconImg(i, *cell->FindDeep("Badge")->Get<Image>());
      cell->FindDeep("BtnItem")->Get<Button>()->Click([this, i] { Pick(i); });
      frames_.push_back(cell->FindDeep("nSelect"));
    }
    Pick(model.ClubBadgeIndex);
  }
  void Pick(int index) {
    index_ = index;
    ClubSystem::ShowClubIconImg(index, *head);
    for (int i = 0; i < int(frames_.size()); ++i) frames_[std::size_t(i)]->SetActive(i == index);
  }
};
template const PanelClass& PanelOf<UIClubChoiceBadge>();

class UIClubChoiceLocation : public SystemView {
  Element<Node> Rows{*this, "Rows"};
  Element<Button> closeBtn{*this, "closeBtn"};
  Element<Node> Shade{*this, "Shade"};
  std::vector<Node*> marks_;

  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    Shade->GetOrAdd<Button>()->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    const auto countries = GetModel<ICountryModel>()->GetAllCountry();
    for (int i = 0; i < int(countries.size()); ++i) {
      const CountryInfo& country = countries[std::size_t(i)];
      const Ref<Node> row = mResLoader->Instantiate("UIClubItemCountry", Rows.Get());
      if (!row) return;
      row->FindDeep("lName")->Get<Text>()->SetText(country.name);
      marks_.push_back(row->FindDeep("nSpSelcet"));
      marks_.back()->SetActive(country.key == Clubs::Model().ClubCountry);
      row->FindDeep("BtnItem")->Get<Button>()->Click([this, i, key = country.key] {
        Clubs::Model().ClubCountry = key;
        for (int each = 0; each < int(marks_.size()); ++each) marks_[std::size_t(each)]->SetActive(each == i);
        GetArchitecture().SendCommand<SelectClubCountryCommand>(SelectClubCountryEvent{i});
      });
    }
  }
  // Scrolls to the chosen country.
  void OnOpen() override {
    const auto chosen = std::ranges::find_if(marks_, [](const Node* mark) { return mark->ActiveSelf(); });
    auto* const view = Rows->GetAbove<ScrollView>();
    if (chosen == marks_.end() || !view) return;
    const float part = float(chosen - marks_.begin()) / float(std::max<std::ptrdiff_t>(1, std::ssize(marks_) - 1));
    After(0.05, [view = Ref(view), part] {
      if (view) view->SetVerticalPosition(1 - part);
    });
  }
};
template const PanelClass& PanelOf<UIClubChoiceLocation>();

// Chooses the required player level and VIP tier from lists.
class UIClubChoiceLv : public SystemView {
  Element<Options> ContentLv{*this, "ContentLv"}, ContentVip{*this, "ContentVip"};
  Element<Button> Change{*this, "Change"}, closeBtn{*this, "closeBtn"};

  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    Change->Click([this] {
      const auto call = Data<UIClubChoiceLvData>()->closeBack;
      if (call) call(ContentLv->chosen, ContentVip->chosen);
      CloseSelf();
    });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    const auto fill = [](Options& list, std::string (*caption)(std::int64_t), const std::vector<int>& values) {
      for (const int value : values) AddButton(list.node, std::to_string(value), {250, 64}, caption(value));
      list.Build();
    };
    fill(*ContentLv, [](std::int64_t level) { return "LV " + std::to_string(level); }, Clubs::Model().ClubLevelList);
    fill(*ContentVip, Words::Vip, Clubs::Model().ClubVipLevelList);
  }
};
template const PanelClass& PanelOf<UIClubChoiceLv>();
