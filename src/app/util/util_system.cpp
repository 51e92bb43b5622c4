#include "app/util/util_system.h"

#include "api/constants.h"
#include "api/downloads.h"
#include "api/game_config.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby_modules.h"
#include "api/sdk_system.h"
#include "api/user.h"
#include "api/vip_model.h"
#include "base/numbers.h"
#include "base/utf.h"
#include "engine/frame.h"
#include "player/config/sprite_atlas_manager.h"
#include "ui/current_clock.h"
#include "ui/release_manager.h"
#include "ui/widgets/video_helper.h"

using namespace Define;

namespace {

void Show(const std::string& name, const std::string& bundle, Image* image, const IUtilSystem::Shown& callback) {
  ReleaseManager::Instance().LoadSprite(name, image, bundle, callback);
}

// Shows the sprite in `image`, in the sprite's own size. Calls `callback` even if there is no sprite.
void ShowSprite(const AssetRef<Sprite>& sprite, Image* image, const IUtilSystem::Shown& callback) {
  if (sprite && image) {
    image->SetSprite(sprite);
    image->SetNativeSize();
  }
  if (callback) callback(sprite);
}

void DestroyChildren(Node& parent) {
  const std::vector<Node*> children(parent.Children().begin(), parent.Children().end());
  for (Node* child : children) child->Destroy();
}

std::string LoadingBundle(int sceneID) {
  return sceneID ? "theme" + std::to_string(sceneID) + "_sprites_asyncloading" : "common_sprites_async_abloading";
}

bool IsWebAddress(std::string_view text) { return text.starts_with("http"); }

}  // namespace

// --- Pictures of players ---

void UtilSystem::ShowUserCountryImg(const std::string& country, Image* image, Shown callback) {
  Show(GetModel<ICountryModel>()->GetCountryIcon(country), "common_sprites_async_abcountry", image, callback);
}
void UtilSystem::ShowUserCountryLocation(const std::string& country, Text* text) {
  text->SetText(GetModel<ICountryModel>()->GetCountryLocation(country));
}

void UtilSystem::ShowUserVipImg(int vipLv, Image* image, float scale, Shown callback) {
  const bool isNew = GetModel<IVipModel>()->IsNewVip();
  const auto sprite = ReleaseManager::Instance().LoadSync<Sprite>(
      std::to_string(vipLv), isNew ? "common_sprites_async_abvip" : "common_sprites_async_abshopvip");
  if (image) image->node->scale = {scale, scale, 1};
  ShowSprite(sprite, image, callback);
}

void UtilSystem::ShowUserHeadImg(const std::string& picUrl, const std::string& picUrl2, Image* image, Shown callback) {
  constexpr auto kBundle = "common_sprites_async_abhead";
  constexpr int kNone = -1, kFirstHead = C_Common::CommonHeadID_MIN;
  if (IsWebAddress(picUrl2) || IsWebAddress(picUrl)) {
    // Shows an empty picture until the download has ended, because the image may still show another player.
    if (image) image->SetSprite(ReleaseManager::Instance().LoadSync<Sprite>("head_-1", kBundle));
    return ShowRemoteImg(IsWebAddress(picUrl2) ? picUrl2 : picUrl, image,
                         [image = Ref<Image>(image), callback = std::move(callback)](const AssetRef<Sprite>& sprite) {
                           if (!sprite && image) Show("head_-1", kBundle, image.Get(), {});
                           if (callback) callback(sprite);
                         });
  }
  Expect(image, picUrl);
  const auto parsed = ParseNumber<int>(picUrl);
  int id = parsed.value_or(kNone);
  const auto& heads = GetModel<IGoodsModel>()->GetAllHeadList();
  const bool listed = std::ranges::any_of(heads, [id](const auto& head) { return head->goodsID == id; });
  if (!listed && id != kNone &&
      (id < kFirstHead || id > GetModel<IPersonalInformationModel>()->ChooseHeadCount() + kFirstHead))
    id = kFirstHead;
  Show("head_" + std::to_string(id), kBundle, image, callback);
}

void UtilSystem::ShowUserHeadFrameImg(int id, Image* image, Shown callback, bool bNeedEffect) {
  constexpr auto kBundle = "common_sprites_async_abheadframe";
  constexpr int kLastPlain = 1000;
  constexpr float kEffectSize = 500;
  if (id < 0) id = C_Common::DftHeadFrameIdx;
  const std::string number = std::to_string(id);
  Show("frame_" + number, kBundle, image, callback);
  if (!image) return;
  DestroyChildren(*image->node);
  Mask* mask = image->node->Get<Mask>();
  if (mask) mask->SetEnabled(false);
  if (id <= kLastPlain || !bNeedEffect) return;
  const auto row = GetModel<IGoodsModel>()->GetLocalItemsCfg(C_Common::GoodsCfgType::Prop, id, 0);
  if (!row || row->effect != 1) return;
  const auto effect = ReleaseManager::Instance().LoadSync<Template>("HeadFrameEffect_" + number + "_MASK",
                                                                    "common_sprites_async_abheadframeeffect_" + number);
  if (!effect) return;
  if (mask) mask->SetEnabled(true);
  effect->Instantiate(image->node);
  Show("framemask", kBundle, image, callback);
  image->node->SetSize({kEffectSize, kEffectSize});
}

void UtilSystem::ShowUserHeadThemeImg(int id, Image* image, Shown callback) {
  Show("theme_" + std::to_string(id < 0 ? C_Common::DftHeadThemeIdx : id), "common_sprites_async_abheadtheme", image,
       callback);
}

void UtilSystem::ShowUserRankImg(int id, Image* image, Shown callback, bool bNeedEffect, bool bNotExistScroll) {
  constexpr int kFirstWithEffect = 2, kLastWithEffect = 15;
  id = std::max(id, 1);
  LoadRankLvSprite(std::to_string(id), image, std::move(callback));
  if (!image) return;
  DestroyChildren(*image->node);
  if (Mask* mask = image->node->Get<Mask>()) mask->SetEnabled(bNotExistScroll);
  if (!bNeedEffect || id < kFirstWithEffect || id > kLastWithEffect) return;
  const auto effect = ReleaseManager::Instance().LoadSync<Template>("BadgeEffect_" + std::to_string(id / 2),
                                                                    "common_sprites_async_abbadgeeffect");
  if (effect) effect->Instantiate(image->node)->SetActive(true);
}

// --- Pictures by number ---

void UtilSystem::ShowLoadingImg(int sceneID, Image* image, Shown callback) {
  Show("Loading_" + std::to_string(sceneID), LoadingBundle(sceneID), image, callback);
}
void UtilSystem::ShowFeatureThemeLoadingImg(const std::string& imgUrl, int sceneID, Image* image, Shown callback) {
  Show(imgUrl, LoadingBundle(sceneID), image, callback);
}
void UtilSystem::ShowIslandImg(int sceneID, Image* image, bool isLock, Shown callback) {
  Show((isLock ? "iconLock_" : "icon_") + std::to_string(sceneID), "common_sprites_async_abthemeiconisland", image,
       callback);
}
void UtilSystem::ShowIslandImgMachine(int sceneID, Image* image, Shown callback) {
  Show("iconM_" + std::to_string(sceneID), "common_sprites_async_abthemeislandmachine", image, callback);
}
void UtilSystem::ShowGoodImg(int type, Image* image, Shown callback) {
  Show("goods_" + std::to_string(type), "common_sprites_async_abgoods", image, callback);
}
void UtilSystem::ShowBetPosImg(int index, Image* image, Shown callback) {
  Show(index <= 11 ? "1" : index <= 25 ? "2" : "3", "common_sprites_async_abbetpos", image, callback);
}
void UtilSystem::ShowRankPointImg(int index, Image* image, Shown callback) {
  Show(index <= 1 ? "1" : "2", "common_sprites_async_abrankpointicon", image, callback);
}
void UtilSystem::ShowShopVipImg(int vipLv, Image* image, Shown callback) {
  Show(std::to_string(vipLv), "common_sprites_async_abvip", image, callback);
}

void UtilSystem::ShowRookieRoadImg(int pluginID, Image* image, Shown callback) {
  const char* name = pluginID == 12 ? "youpiao" : pluginID == 15 ? "17" : nullptr;
  LoadButtonSprite(name ? name : std::to_string(pluginID), image, std::move(callback));
}
void UtilSystem::LoadButtonSprite(const std::string& assetName, Image* image, Shown callback) {
  ShowSprite(SpriteAtlasManager::Instance().GetSprite("ABButtonModuleRight", assetName), image, callback);
}
void UtilSystem::LoadRankLvSprite(const std::string& assetName, Image* image, Shown callback) {
  ShowSprite(SpriteAtlasManager::Instance().GetSprite("ABBadge", assetName), image, callback);
}
void UtilSystem::LoadLobbyRankLvSprite(const std::string& assetName, Image* image, Shown callback) {
  ShowSprite(SpriteAtlasManager::Instance().GetSprite("ABLobbyBadge", assetName), image, callback);
}

void UtilSystem::ShowThemeIcon(int playID, bool bBig, Shown callBack, bool bShowDft) {
  constexpr int kFirstMachine = 1001;
  const auto& local = C_UILobby::GetLocalThemeList();
  const Ref<IXZSystem> downloads = GetSystem<IXZSystem>();
  const std::string type = std::to_string(-playID);
  if (playID < kFirstMachine || std::ranges::count(local, playID) || !downloads->CheckXZByType(type))
    return ShowLocalThemeIcon(playID, bBig, callBack, bShowDft);
  downloads->StartXZModuleInBack(type, [=, this, self = Ref<UtilSystem>(this)](bool success) {
    if (!self) return;
    if (success) return ShowLocalThemeIcon(playID, bBig, callBack, bShowDft);
    LogError("LoadThemeIcon playID Failed:" + std::to_string(playID) + ",type:" + type);
    if (bShowDft) ShowLocalThemeIcon(0, bBig, callBack, true);
  });
  if (bShowDft) ShowLocalThemeIcon(0, bBig, callBack, true);
}

void UtilSystem::ShowLocalThemeIcon(int playID, bool bBig, const Shown& callBack, bool bShowDft) {
  const std::string which = std::to_string(playID) + ",bBig" + (bBig ? "True" : "False");
  LogInfo("ShowLocalThemeIcon playID:" + which);
  const auto sprite = ReleaseManager::Instance().LoadSync<Sprite>(
      bBig ? "big" : "normal", "common_sprites_async_abthemeicon_" + std::to_string(playID));
  if (!sprite) {
    LogError("ShowLocalThemeIcon Not Exist playID:" + which);
    if (bShowDft && playID != 0) return ShowLocalThemeIcon(0, bBig, callBack, bShowDft);
  }
  if (callBack) callBack(sprite);
}

// --- Widgets of players ---

template <class T>
T* UtilSystem::CreateWidget(Node& parent, std::string_view assetName, Children before) {
  if (before == Children::Go) DestroyChildren(parent);
  const Ref<Node> made = mResLoader->Instantiate(assetName, &parent);
  return made ? made->Get<T>() : nullptr;
}

IUserHead* UtilSystem::CreateUserHead(Node& parent, bool bSelf, Children before) {
  auto* head = CreateWidget<IUserHead>(parent, "UserHead", before);
  if (head && bSelf) head->InitSelf();
  return head;
}
IUserHead* UtilSystem::CreateUserHead(Node& parent, const std::string& picUrl, const std::string& picUrl2, int frameIdx,
                                      bool bSelf, Children before) {
  auto* head = CreateUserHead(parent, false, before);
  if (head) head->ChangeUserHead(picUrl, picUrl2, frameIdx, bSelf);
  return head;
}
IUserRank* UtilSystem::CreateUserRank(Node& parent, bool bSelf, Children before) {
  auto* rank = CreateWidget<IUserRank>(parent, "UserRank", before);
  if (rank && bSelf) rank->InitSelf();
  return rank;
}
IUserRank* UtilSystem::CreateUserRank(Node& parent, int frameIdx, Children before, bool bNotExistScroll,
                                      bool bNeedEffect) {
  auto* rank = CreateUserRank(parent, false, before);
  if (rank) rank->ChangeUserRank(frameIdx, bNeedEffect, bNotExistScroll);
  return rank;
}
IUserVip* UtilSystem::CreateUserVip(Node& parent, float scale, bool bSelf, Children before) {
  auto* vip = CreateWidget<IUserVip>(parent, "UserVip", before);
  if (!vip) return nullptr;
  parent.Children().back()->scale = {scale, scale, 1};
  if (bSelf) vip->InitSelf(1);
  return vip;
}
IUserVip* UtilSystem::CreateUserVip(Node& parent, int vipLv, float scale, Children before) {
  auto* vip = CreateUserVip(parent, scale, false, before);
  if (vip) vip->ChangeUserVip(vipLv, 1, true);
  return vip;
}

IVideoHelper* UtilSystem::CreateVideo(Node& parent, const std::string& assetName, std::function<void()> prepared,
                                      Children before) {
  if (NumberOr<int>(GetSystem<ISDKSystem>()->GetPlatVersion()) < VideoPlayPlatVer::Version) return nullptr;
  if (before == Children::Go) DestroyChildren(parent);
  const Ref<VideoHelper> video = mResLoader->Instantiate<VideoHelper>(assetName, &parent);
  if (video) video->Prepare(std::move(prepared));
  return video.Get();
}

// --- Visibility and colours ---

void UtilSystem::ToggleVisibility(Node& content, const Node& viewport, int index) {
  for (int i = std::max(index, 0); i < content.ChildCount(); ++i)
    content.Child(i)->SetActive(IsViewVisible(*content.Child(i), viewport));
}

Vec2 UtilSystem::ConvertToTargetSpace(const Node& source, const Node& target) {
  return target.FromWorld(source.ToWorld(source.anchoredPosition));
}

bool UtilSystem::IsViewVisible(const Node& view, const Node& viewport) {
  return view.WorldRect().Overlaps(viewport.WorldRect());
}

void UtilSystem::UpdateChildrenOpacity(Node& top, float opacity) {
  for (Image* image : top.GetAllBelow<Image>()) image->SetAlpha(opacity);
  for (Text* text : top.GetAllBelow<Text>()) text->SetAlpha(opacity);
}

void UtilSystem::UpdateChildrenState(Node& top, bool bNormal, Color normalColor, bool bChangeText) {
  constexpr Color kGrey{0.5f, 0.5f, 0.5f, 1};
  IUtil::SetState(top, bNormal);
  if (!bChangeText) return;
  for (Text* text : top.GetAllBelow<Text>()) text->SetColor(bNormal ? normalColor : kGrey);
}

void UtilSystem::ChangeTextState(Node& top, bool active, float delay) {
  const auto change = [top = Ref<Node>(&top), active] {
    if (!top) return;
    for (Text* text : top->GetAllBelow<Text>(Inactive::Include)) text->node->SetActive(active);
  };
  if (delay == 0) return change();
  After(top, delay, change);
}

void UtilSystem::ChangeButtonState(Node& button, bool bNormal, EnumBtnColor color, Color textColor) {
  const Color outline = IUtil::HexToColor(!bNormal                        ? 0x1f1f1f
                                          : color == EnumBtnColor::Red    ? 0x5b0b2d
                                          : color == EnumBtnColor::Yellow ? 0x930400
                                                                          : 0x043304);
  if (auto* control = button.Get<Button>()) control->SetInteractable(bNormal);
  for (Text* text : button.GetAllBelow<Text>(Inactive::Include)) {
    if (text->outline.a > 0) text->outline = outline;
    text->SetColor(bNormal ? textColor : Color{});
  }
}

void UtilSystem::SetTextAlpha(Node* item, float fade) {
  if (!item) return;
  for (Text* text : item->GetAllBelow<Text>(Inactive::Include)) text->node->GetOrAdd<CanvasGroup>()->alpha = fade;
}

void UtilSystem::SetOutLineEnable(Node& item, bool bEnable) {
  for (Text* text : item.GetAllBelow<Text>(Inactive::Include)) text->outline.a = bEnable ? 1 : 0;
}

void UtilSystem::SetName(Text& text, const std::string& name) {
  constexpr int kMaxLength = 10, kShortLength = 8;
  text.SetText(Utf16Length(name) >= kMaxLength ? Utf16Cut(name, kShortLength) + "..." : name);
}

void UtilSystem::ChangeToUnscaled(Node& object) {
  if (CurrentClock() == Clocked::Real) object.SetRealTime();
}
