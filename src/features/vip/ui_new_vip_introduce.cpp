#include "api/plat_config.h"
#include "api/vip_model.h"
#include "engine/draw/palette.h"
#include "features/vip/vip_benefits.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "ui/widgets/ui_common_rule.h"

using namespace PlatEvent;

// A table of all VIP tiers, on two pages.
class UINewVipIntroduce : public UICommonRule {
  static constexpr int kRows = 9, kPages = 2;

  Element<Button> Up{*this, "Up"}, Down{*this, "Down"};
  Prototype<Node> pbVip{*this, "pbVip"};
  Element<Node> table_{*this, "Table"};
  std::vector<Node*> rows_;

  void OnListenButton() override {
    UICommonRule::OnListenButton();
    Up->Click([this] { SetUpPage(0); });
    Down->Click([this] { SetUpPage(1); });
  }
  void OnInit() override {
    UICommonRule::OnInit();
    for (int i = 0; i < kRows; ++i) rows_.push_back(pbVip.Make(table_.Get()));
    SetUpPage(OwnTier() < kRows ? 0 : 1);
  }
  int OwnTier() const {
    const auto vip = GetModel<IVipModel>()->VipInfo();
    return vip ? *vip->vipLv : 0;
  }

  void SetUpPage(int page) {
    const auto& tiers = GetModel<IPlatConfig>()->PlatCfg()->vipCfg;
    for (int i = 0; i < kRows; ++i) {
      const std::size_t tier = std::size_t(page * kRows + i);
      rows_[std::size_t(i)]->SetActive(tier < tiers.size());
      if (tier < tiers.size()) ShowRow(*rows_[std::size_t(i)], int(tier), *tiers[tier]);
    }
    Up->Show(page > 0);
    Down->Show(page < kPages - 1 && tiers.size() > kRows);
  }

  void ShowRow(Node& row, int tier, const VipCfg& cfg) {
    constexpr Color kOwnColor = Rgb(0xfff621), kColor = Rgb(0xdedede);
    const auto club = GetModel<IPlatConfig>()->ClubCfg();
    const bool isOwn = tier == OwnTier(), hasStamp = !club || cfg.level >= *club->vipUnlock;
    row.Find("Select")->SetActive(isOwn);
    row.Find("lVip")->Get<Text>()->SetText(std::to_string(tier));
    const auto cells = row.Find("nTip")->Children();
    for (std::size_t i = 0; i < std::min(cells.size(), kVipBenefits.size()); ++i) {
      const auto mult = kVipBenefits[i].mult;
      auto* const text = cells[i]->Get<Text>();
      text->SetText(mult ? FormatText("{0}x", *(cfg.*mult)) : hasStamp ? "+1" : "-");
      text->SetColor(isOwn ? kOwnColor : kColor);
    }
  }
};
template const PanelClass& PanelOf<UINewVipIntroduce>();
