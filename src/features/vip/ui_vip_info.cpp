// The pages of the old VIP scheme, for players who still have it.

#include "api/level.h"
#include "api/plat_config.h"
#include "api/remote_config.h"
#include "api/util.h"
#include "api/vip_model.h"
#include "base/texts.h"
#include "engine/draw/palette.h"
#include "features/vip/panel_ids.h"
#include "player/plat/level_bonus.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"

using namespace PlatEvent;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

enum class VipInfoShow { MULT, STORE, BONUS, CLUB, LVL_UP };  // pages of UIVipIntroduce, which explains the benefits
constexpr int kPages = 5;

struct UIVipIntroduceData : UIPanelData {
  VipInfoShow InfoShow = VipInfoShow::MULT;
};

struct Benefit {
  msg::Field<float> VipCfg::* mult;
  VipInfoShow explained;
  // If true, this benefit has an info button only when the configuration allows it (GetExpandShow).
  bool isExpanded = false;
};
constexpr Benefit kBenefits[] = {{&VipCfg::coinMult, VipInfoShow::MULT, true},
                                 {&VipCfg::storeCoinMult, VipInfoShow::MULT},
                                 {&VipCfg::vipPtMult, VipInfoShow::MULT, true},
                                 {&VipCfg::bonusGameMult, VipInfoShow::BONUS},
                                 {&VipCfg::clubPtMult, VipInfoShow::CLUB}};

void Explain(VipInfoShow what) {
  UIVipIntroduceData data;
  data.InfoShow = what;
  LayerManager::OpenPanel(LayerID::UIVipIntroduce, std::move(data));
}

}  // namespace

class UIVipInfo : public SystemView {
  static constexpr int kTiers = 9;
  Element<Button> CloseBtn{*this, "CloseBtn"}, LvBtn{*this, "LvBtn"}, InfoBg{*this, "InfoBg"};
  Element<Image> CurVip{*this, "CurVip"}, Mask{*this, "Mask"};
  Element<Text> Exp{*this, "Exp"};
  Elements<Button> tiers_{*this, "Tier{}", kTiers, 1};
  Elements<Node> benefits_{*this, "Benefit{}", int(std::size(kBenefits))};
  int chooseLv = 1;

 public:
  UIVipInfo() { BNeedShowSound = true; }

 private:
  msg::Sub<UserVipInfo> Own() const { return GetModel<IVipModel>()->VipInfo(); }
  int OwnTier() const { return Own() ? *Own()->vipLv : 0; }

  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
    LvBtn->Click([] { Explain(VipInfoShow::LVL_UP); });
    InfoBg->Click([] { Explain(VipInfoShow::MULT); });
    for (int i = 0; i < kTiers; ++i) tiers_[i]->Click([this, i] { Choose(i + 1); });
  }
  void OnListenEvent() override {
    Listen<RspVipLevelUpEvent>([this](const RspVipLevelUpEvent&) { Choose(OwnTier()); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnInit() override {
    const bool showsMore = GetModel<IQHModel>()->GetExpandShow();
    for (int i = 0; i < benefits_.Count(); ++i) {
      Node* const info = benefits_[i]->Find("Info");
      info->SetActive(showsMore || !kBenefits[i].isExpanded);
      info->Get<Button>()->Click([i] { Explain(kBenefits[i].explained); });
    }
    Choose(OwnTier());
  }

  // Shows a VIP tier. Players without a tier see the first one.
  void Choose(int tier) {
    chooseLv = std::clamp(tier, 1, kTiers);
    ShowProgress();
    for (int i = 0; i < kTiers; ++i) tiers_[i]->node->Find("Chosen")->SetActive(i + 1 == chooseLv);
    const auto cfg = GetModel<IVipModel>()->GetVipInfo(chooseLv);
    for (int i = 0; cfg && i < benefits_.Count(); ++i) {
      auto* const text = benefits_[i]->Find("Mult")->Get<Text>();
      text->SetText(FormatText("{0}x", *((*cfg).*kBenefits[i].mult)));
      text->SetColor(OwnTier() < chooseLv ? Rgb(0xff93a5) : Rgb(0xfdfdac));
    }
  }

  void ShowProgress() {
    constexpr float kMinFill = 0.05F;
    const auto& rows = GetModel<IPlatConfig>()->PlatCfg()->vipCfg;
    const std::size_t next = std::size_t(OwnTier()) + 1;
    const int points = Own() ? *Own()->vipExp : 0, needed = next < rows.size() ? *rows[next]->needExp : 0;
    Exp->SetText(needed > 0 ? FormatText("{0}/{1}", points, needed) : std::to_string(points));
    Mask->SetFill(needed <= 0 ? 1 : points == 0 ? 0 : std::max(kMinFill, float(points) / float(needed)));
    GetSystem<IUtilSystem>()->ShowUserVipImg(OwnTier(), CurVip.Get());
  }
};
template const PanelClass& PanelOf<UIVipInfo>();

// Explains the benefits of the VIP tiers, each benefit on a page of its own.
class UIVipIntroduce : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, Left{*this, "Left"}, Right{*this, "Right"};
  Element<Text> TotalMult{*this, "TotalMult"}, NormalMult{*this, "NormalMult"}, VipMult{*this, "VipMult"};
  Elements<Node> pages_{*this, "Page{}", kPages}, points_{*this, "Point{}", kPages};
  std::vector<int> shown_;
  std::size_t curIndex = 0;

 public:
  UIVipIntroduce() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
    Left->Click([this] { Choose(curIndex - 1); });
    Right->Click([this] { Choose(curIndex + 1); });
  }
  void OnInit() override {
    const bool showsMore = GetModel<IQHModel>()->GetExpandShow();
    for (int page = showsMore ? 0 : 1; page < kPages; ++page) shown_.push_back(page);
    points_[0]->SetActive(showsMore);
    ShowMultiplier();
    const auto wanted = std::ranges::find(shown_, int(Data<UIVipIntroduceData>()->InfoShow));
    Choose(wanted == shown_.end() ? 0 : std::size_t(wanted - shown_.begin()));
  }

  void ShowMultiplier() {
    const LevelBonus bonus = LevelBonus::Own();
    NormalMult->SetText(TextOf(bonus.ofLevel));
    VipMult->SetText(TextOf(bonus.ofTier));
    TotalMult->SetText(bonus.Total());
  }

  void Choose(std::size_t index) {
    curIndex = index;
    for (int page = 0; page < kPages; ++page) {
      pages_[page]->SetActive(page == shown_[index]);
      points_[page]->Find("Light")->SetActive(page == shown_[index]);
    }
    Left->Show(index > 0);
    Right->Show(index + 1 < shown_.size());
  }
};
template const PanelClass& PanelOf<UIVipIntroduce>();
