#include "api/goods.h"
#include "api/level_model.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "features/stamps/stamp_panels.h"
#include "features/stamps/stamp_parts.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "rules/stamps.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"
#include "ui/words.h"

// Shows the prizes of the stamp album, on two pages.
class UIStampPrizes : public SystemView {
  static constexpr int kPages = 2;
  Element<Button> CloseBtn{*this, "CloseBtn"}, Left{*this, "Left"}, Right{*this, "Right"};
  Element<Text> Coin{*this, "Coin"}, LvTxt{*this, "LvTxt"}, VipTxt{*this, "VipTxt"};
  Element<Image> VipIcon{*this, "VipIcon"};
  Elements<Node> labels{*this, "Page{}", kPages}, contents{*this, "Contents{}", kPages};
  int curIndex = 0;

  void OnInit() override {
    const StampSystem& stamps = StampSystem::Instance();
    const int season = Data<UIStampPrizesData>()->curSeason, section = StampModel::Instance().UserStampInfo().section;
    const auto cfg = StampModel::Instance().CurStampSectionCfg;
    Coin->SetText(StampCoins(cfg ? stamps.AlbumCoins(*cfg) : 0));
    const int books = GetModel<IGoodsModel>()->GetSeasonStampCount(season) / StampRules::kInBook;
    for (int i = 0; i < books; ++i) {
      const StampCapsuleItem book = stamps.GetStampCapsuleItem(section, season, i);
      AddBook(book);
      AddPrize(book);
    }
    ShowPlayer();
    Pick(0);
  }
  // Shows the player's level and VIP tier, because the prizes depend on them.
  void ShowPlayer() {
    const auto info = GetModel<IVipModel>()->VipInfo();
    const int vip = info ? int(*info->vipLv) : 0;
    LvTxt->SetText(GetModel<ILevelModel>()->Level_S0());
    VipTxt->SetText(Words::Vip(vip));
    GetSystem<IUtilSystem>()->ShowUserVipImg(vip, VipIcon.Get(), 1, KeepSize(*VipIcon));
  }
  void AddBook(const StampCapsuleItem& book) {
    constexpr float kScale = 0.72F;
    const Ref<Node> made = mResLoader->Instantiate("OutItem", contents[0].Get());
    made->scale = {kScale, kScale, 1};
    auto* const cover = made->GetOrAdd<StampCover>();
    cover->Show(book);
    cover->ShowNew(false);
    cover->BtnItem->SetEnabled(false);  // the covers on this page are only pictures, and open no book
  }
  void AddPrize(const StampCapsuleItem& book) {
    const Ref<Node> made = mResLoader->Instantiate("PrizeItem", contents[1].Get());
    const bool isFull = book.hasNum >= StampRules::kInBook;
    if (const auto picture = StampSystem::Instance().GetStampEntry(book.season, book.label))
      made->Find("Bg")->Get<Image>()->SetSprite(picture);
    made->Find("Coin")->Get<Text>()->SetText(StampCoins(book.awardCoin));
    made->Find("Coin")->SetActive(!isFull);
    made->Find("Finish")->SetActive(isFull);
  }

  void Pick(int page) {
    curIndex = (page + kPages) % kPages;
    for (int i = 0; i < kPages; ++i) labels[i]->SetActive(i == curIndex);
  }
  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    Left->Click([this] { Pick(curIndex - 1); });
    Right->Click([this] { Pick(curIndex + 1); });
  }
};
template const PanelClass& PanelOf<UIStampPrizes>();
