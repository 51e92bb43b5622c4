#include <nlohmann/json.hpp>

#include "api/account.h"
#include "api/asset_names.h"
#include "api/constants.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/profile.h"
#include "api/profile_model.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/util.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "features/lobby/profile/choice_tips.h"
#include "features/lobby/profile/choose_item.h"
#include "features/lobby/profile/new_looks.h"
#include "features/lobby/profile/profile_events.h"
#include "features/lobby/user_head.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/props.msg.h"
#include "sdk/modules/gfw_user.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using Define::C_Common::PropUsesType;

// Choice of the player's picture, its frame, and the lobby's theme.
class UIUserInfoChoose : public SystemView {
  Element<Node> nPhoto{*this, "nPhoto"}, nPhotoActive{*this, "nPhotoActive"}, nFrame{*this, "nFrame"},
      nFrameActive{*this, "nFrameActive"}, nTheme{*this, "nTheme"}, nThemeActive{*this, "nThemeActive"};
  Element<Button> selectPhoto{*this, "nPhoto/Btn"}, selectFrame{*this, "nFrame/Btn"}, selectTheme{*this, "nTheme/Btn"};
  Element<Node> ContentPhoto{*this, "ContentPhoto"}, ContentFrame{*this, "ContentFrame"},
      ContentTheme{*this, "ContentTheme"};
  Element<Text> lTipPhoto{*this, "lTipPhoto"}, lTipFrame{*this, "lTipFrame"}, lTipTheme{*this, "lTipTheme"};
  Element<Button> BtnChangePhoto{*this, "BtnChangePhoto"}, BtnChangeFrame{*this, "BtnChangeFrame"},
      BtnChangeTheme{*this, "BtnChangeTheme"};
  Element<Button> BtnLater{*this, "BtnLater"}, BtnClose{*this, "BtnClose"};
  Element<Node> nHead{*this, "nHead"};

  struct Tab {
    Element<Node>&unselected, &selected;
    Element<Button>& select;
    Element<Node>& content;
    Element<Text>& tip;
    Element<Button>& apply;
    const char* newKey;  // name under which NewLooks saves that there are new items
    const IGoodsModel::Rows& (IGoodsModel::*items)();
    void (UIUserInfoChoose::*addItem)(Tab& tab, const LocalItemsCfg& data, bool locked);
    ChoiceTipRule tipOf;
    int index = 0;  // not an index, but the ID of the chosen item
    bool isBuilt = false;
  };
  Tab tabs_[3] = {
      {nPhoto, nPhotoActive, selectPhoto, ContentPhoto, lTipPhoto, BtnChangePhoto, NewLooks::kPicture,
       &IGoodsModel::GetAllHeadList, &UIUserInfoChoose::AddItem<ChooseHead>, PictureTip},
      {nFrame, nFrameActive, selectFrame, ContentFrame, lTipFrame, BtnChangeFrame, NewLooks::kFrame,
       &IGoodsModel::GetAllFrameList, &UIUserInfoChoose::AddItem<ChooseFrame>, FrameTip},
      {nTheme, nThemeActive, selectTheme, ContentTheme, lTipTheme, BtnChangeTheme, NewLooks::kTheme,
       &IGoodsModel::GetAllThemeList, &UIUserInfoChoose::AddItem<ChooseTheme>, ThemeTip},
  };
  Tab &photo_ = tabs_[0], &frame_ = tabs_[1], &theme_ = tabs_[2];
  Ref<UserHead> preview_;

 public:
  UIUserInfoChoose() { BNeedShowSound = true; }

 private:
  // ID of the player's picture; 0: a picture from the web.
  static int OwnPicture() { return NumberOr<int>(GameApp::Interface().GetModel<IAccountModel>()->PicUrl()); }

  void OnOpen() override {
    for (const Tab& tab : tabs_) SetTip(*tab.tip, "");
    preview_ = dynamic_cast<UserHead*>(GetSystem<IUtilSystem>()->CreateUserHead(*nHead, false));
    SendCommand<ChooseHeadCommand>(ChooseHeadEvent{
        .ChooseIndex = OwnPicture(), .IsEffective = true, .PicUrl2 = GetModel<IAccountModel>()->PicUrl2()});
    SendCommand<ChooseFrameCommand>(
        ChooseFrameEvent{.ChooseIndex = GetModel<IProfileModel>()->HeadFrame(), .IsEffective = true});
    OnSelect(photo_);
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenButton() override {
    for (Tab& tab : tabs_) {
      tab.select->Click([this, &tab] { OnSelect(tab); });
      AddRedPoint(
          *tab.select->node, [&tab] { return NewLooks::Waiting(tab.newKey); }, {80, 28},
          RedPointTips::PointType::NoNum);
    }
    for (const auto& button : {&BtnLater, &BtnClose}) (*button)->Click([this] { ClickCloseButton(); });
    BtnChangePhoto->Click([this] { ApplyPhoto(), CloseSelf(); });
    BtnChangeFrame->Click([this] { ApplyFrame(), CloseSelf(); });
    BtnChangeTheme->Click([this] { ApplyTheme(), CloseSelf(); });
  }

  void OnListenEvent() override {
    Listen<ChooseHeadEvent>([this](const ChooseHeadEvent& event) {
      OnChosen(photo_, event.ChooseIndex, event.IsLock);
      if (preview_) preview_->ChangeHead(std::to_string(event.ChooseIndex), event.PicUrl2);
    });
    Listen<ChooseFrameEvent>([this](const ChooseFrameEvent& event) {
      OnChosen(frame_, event.ChooseIndex, event.IsLock);
      if (preview_) preview_->ChangeHeadFrame(event.ChooseIndex, true);
    });
    Listen<ChooseThemeEvent>(
        [this](const ChooseThemeEvent& event) { OnChosen(theme_, event.ChooseIndex, event.IsLock); });
  }

  void OnChosen(Tab& tab, int index, bool locked) {
    tab.index = index;
    SetCanApply(tab, !locked);
  }
  void SetCanApply(Tab& tab, bool allowed) {
    GetSystem<IUtilSystem>()->ChangeButtonState(*tab.apply->node, allowed, EnumBtnColor::Green);
  }

  // --- Lists ---

  void OnSelect(Tab& selected) {
    for (Tab& tab : tabs_) {
      tab.unselected->SetActive(&tab != &selected);
      tab.selected->SetActive(&tab == &selected);
    }
    nHead->SetActive(&selected != &theme_);
    if (!std::exchange(selected.isBuilt, true)) Build(selected);
    GetSystem<IStorageSystem>()->SetDataById(selected.newKey, 0);
  }

  void Build(Tab& tab) {
    constexpr int kFirstToEarn = 100;
    const Ref<IGoodsModel> goods = GetModel<IGoodsModel>();
    const auto isLocked = [&](const auto& item) {
      return item->goodsID >= kFirstToEarn && !goods->CheckeExpireProp(item->goodsID, item->subPropID);
    };
    IGoodsModel::Rows items = (*goods.*tab.items)();
    std::ranges::stable_sort(items, std::less(), isLocked);
    for (const auto& item : items) (this->*tab.addItem)(tab, *item, isLocked(item));
  }

  template <class Item>
  void AddItem(Tab& tab, const LocalItemsCfg& data, bool locked) {
    const Ref<Item> item = mResLoader->Instantiate<Item>(NameOfType(typeid(Item)), tab.content.Get());
    if (!item) return;
    item->Show(data, locked, [this, &tab, item](const LocalItemsCfg& chosen) {
      ShowTip(tab, chosen, [item] {
        if (item) item->ShowLock();
      });
    });
  }

  static void SetTip(Text& tip, const std::string& words) {
    tip.Show(!words.empty());
    tip.SetText(words);
  }
  void ShowTip(Tab& tab, const LocalItemsCfg& data, std::function<void()> lock) {
    const auto prop = GetModel<IGoodsModel>()->GetExpireProp(data.goodsID, data.subPropID);
    const ChoiceTip tip = tab.tipOf(data, prop ? &*prop : nullptr, GetSystem<IServerClock>()->GetServerTime());
    auto* const countdown = tab.tip->node->GetOrAdd<TimeLeftUpdate>();
    countdown->Cancel();
    if (tip.until == 0) return SetTip(*tab.tip, tip.text);
    tab.tip->Show(true);
    countdown->InitData(
        tip.until, [&tab, tip](const std::string& left, std::chrono::seconds) { tab.tip->SetText(tip.before + left); },
        [this, &tab, tip, lock = std::move(lock)] {
          lock();
          SetTip(*tab.tip, tip.text);
          SetCanApply(tab, false);
        });
  }

  // --- Applying the choice ---

  void ApplyPhoto() {
    if (photo_.index == OwnPicture()) return;
    SendCommand<ChooseHeadRealCommand>(ChooseHeadRealEvent{photo_.index});
    const std::string picture = std::to_string(photo_.index);
    BaseModule::Module<GFW_User>().ReqModifyHeadIndex(picture, [picture](bool success, const GFW_User::Json& answer) {
      LogInfo(std::string("ReqModifyHeadIndex return ") + (success ? "True " : "False ") + answer.dump());
      if (!success) return;
      GameApp::Interface().GetModel<IAccountModel>()->PicUrl(picture);
      GameApp::Interface().GetNet<IPlatNet>()->ReqChangeUserPicUrl(picture);
    });
  }

  void ApplyFrame() {
    const Ref<IProfileModel> profile = GetModel<IProfileModel>();
    if (frame_.index == profile->HeadFrame()) return;
    profile->HeadFrame(frame_.index);
    SendCommand<ChooseFrameRealCommand>(ChooseFrameRealEvent{frame_.index});
    GetNet<IPlatNet>()->ReqChoosePropUses(PropUsesType::Frame, std::to_string(frame_.index));
  }

  // Applies the chosen lobby theme. In some seasons, the lobby has a special look. The chosen theme then replaces this
  // look.
  void ApplyTheme() {
    using Choice = SpecialActiveLocalData;
    constexpr std::string_view kKey = Define::S_UIThemeUser::SpecialActive;
    GetModel<IProfileModel>()->HeadTheme(theme_.index);
    const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
    if (Choice choice = storage->GetDataByIdOr<Choice>(kKey); choice.state != Choice::kNone) {
      choice.state = Choice::kOwnTheme;
      storage->SetDataById(kKey, choice);
    }
    SendCommand<ChooseThemeRealCommand>(ChooseThemeRealEvent{theme_.index});
    GetNet<IPlatNet>()->ReqChoosePropUses(PropUsesType::Theme, std::to_string(theme_.index));
  }
};
template const PanelClass& PanelOf<UIUserInfoChoose>();
