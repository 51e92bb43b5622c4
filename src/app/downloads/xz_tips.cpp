#include "app/downloads/xz_tips.h"

#include "api/asset_names.h"
#include "base/numbers.h"
#include "engine/frame.h"
#include "engine/material.h"
#include "engine/tween.h"
#include "framework/res_loader.h"

namespace {

// The round hole in a tile's dark layer, in which the download's progress is shown.
struct Hole {
  float radius;
  Material::Vector offset;
};

struct Look {
  std::optional<Hole> hole;
  Vec2 place;  // where the picture with the progress is
  float scale = 1;
};
const Look kLooks[] = {
    {.hole = Hole{0.134F, {}}},
    {.hole = Hole{0.25F, {0, 0.05F, 0, 0}}, .place = {2, 15}, .scale = 0.9F},
    {.scale = 0.63F},
    {.hole = Hole{0.132F, {}}},
};
constexpr int kMachine = 0, kButton = 2, kNotice = 3;

void Cut(Image& mask, const Hole& hole, bool isBig) {
  const MaterialRef material = mask.material ? mask.material->Copy() : std::make_shared<Material>();
  const Vec2 size = mask.node->Size();
  material->Set("_BigNode", int(isBig));
  material->Set("_HoleRadius", hole.radius);
  material->Set("_HoleOffset", hole.offset);
  material->Set("_AspectRatio", Material::Vector{size.x, size.y, 0, 0});
  mask.material = material;
}

std::string Percent(float part) { return std::to_string(int(part * 100)) + "%"; }

}  // namespace

float XZTip::PartOf(const std::string& processSize) { return std::min(0.99F, NumberOr<float>(processSize)); }

void XZTip::Close(bool success) {
  if (!std::exchange(_isXZ, false)) return;
  AnimateExit([call = std::move(calback), success] {
    if (call) call(success);
  });
}

// --- Over a tile ---

void UILobbyXZTip::InitData(const UILobbyXZTipData& data) {
  // The dark layer covers the tile. It gets shorter from below, as the picture with the progress fills.
  BtnMask->SetSprite(data.sprite);
  BtnMask->node->SetSize(node->Size());
  BtnMask->fillMethod = Image::FillMethod::Vertical;
  BtnMask->fillOrigin = 1;
  BtnMask2->Show(false);
  spHot->fillMethod = Image::FillMethod::Vertical;
  if (data.holeType >= 0 && data.holeType < int(std::size(kLooks))) {
    const Look& look = kLooks[data.holeType];
    if (data.holeType == kMachine) ShowPicture(data.isBigUI ? "jd2" : "jd1");
    if (data.holeType == kNotice) ShowPicture("jd4");
    isNarrow_ = data.holeType == kButton;
    if (isNarrow_) spDi->SetAlpha(0.7F);
    if (look.hole) Cut(*BtnMask, *look.hole, data.isBigUI);
    nHot->anchoredPosition = look.place;
    nHot->scale = {look.scale, look.scale, 1};
  }
  lProgress->style.size = 28;
  ShowProgress(0);
}

void UILobbyXZTip::ShowPicture(std::string_view name) {
  constexpr float kMargin = 8;  // space around the picture on each side
  spHot->SetSprite(ResLoader::Allocate(*this)->LoadSync<Sprite>(Define::C_Common::ABDefine::ABXZTip, name));
  spHot->node->anchorMin = {0.5F, 0.5F};  // the picture's size is set around this point
  spHot->SetNativeSize();
  nHot->SetSize(spHot->node->Size() + Vec2{2 * kMargin, 2 * kMargin});
}

void UILobbyXZTip::OnCallbackXz(xzStaue type, const std::string& curSize, const std::string& allSize,
                                const std::string& processSize) {
  const bool hasEnded = type == xzStaue::finish || type == xzStaue::xzFail;
  if (type != xzStaue::start && type != xzStaue::process && !hasEnded) return;
  ShowProgress(hasEnded ? 1 : PartOf(processSize));
  if (NumberOr<float>(allSize) > 0) lProgress->SetText(curSize + (isNarrow_ ? "/\n" : "/") + allSize + "MB");
  if (hasEnded) Close(type == xzStaue::finish);
}

void UILobbyXZTip::ShowProgress(float part) {
  BtnMask->SetFill(1 - part);
  spHot->SetFill(part);
  lProgress->SetText(Percent(part));
}

void UILobbyXZTip::AnimateExit(std::function<void()> left) {
  Sequence(*node)
      ->AppendInterval(0.1F)
      ->Append(ScaleTo(*node, 0, 0.2F))
      ->AppendInterval(0.2F)
      ->AppendCallback([tip = Ref(node), left] {
        left();
        if (tip) tip->Destroy();
      });
}

// --- On a loading screen ---

void UILobbyFeatureThemeXZTip::OnStart() {
  ShowProgress(0);
  WaitForMore();
}
void UILobbyFeatureThemeXZTip::WaitForMore() {
  constexpr double kTimeOut = 10;
  Cancel(timeOut_);
  timeOut_ = After(*this, kTimeOut, [this] { Close(false); }, Clocked::Real);
}

void UILobbyFeatureThemeXZTip::OnCallbackXz(xzStaue type, const std::string& curSize, const std::string&,
                                            const std::string& processSize) {
  if (type == xzStaue::process) {
    _curProgress = PartOf(processSize);
    if (std::exchange(receivedSize_, curSize) != curSize) WaitForMore();
  }
  if (type == xzStaue::unzipprocess) WaitForMore();
  if (type != xzStaue::finish && type != xzStaue::xzFail) return;
  Cancel(timeOut_);
  _curProgress = 1;
  success_ = type == xzStaue::finish;
}

void UILobbyFeatureThemeXZTip::OnFrame() {
  constexpr float kStep = 0.005F, kCreep = 0.0001F, kNearlyAll = 0.99F;
  const float part = Fill->fillAmount;
  if (part >= 1)
    Close(success_);
  else if (part < _curProgress)
    ShowProgress(part + kStep);
  else if (part < kNearlyAll)
    ShowProgress(part + kCreep);
}

void UILobbyFeatureThemeXZTip::ShowProgress(float part) {
  Fill->SetFill(std::min(part, 1.0F));
  Text_->SetText(Percent(Fill->fillAmount));
}

void UILobbyFeatureThemeXZTip::AnimateExit(std::function<void()> left) {
  After(*node, 0.1, [this] { node->SetActive(false); });
  After(*node, 0.3, std::move(left));
}
