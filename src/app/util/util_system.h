#pragma once

#include "api/base_classes.h"
#include "api/util.h"

class UtilSystem : public AbstractSystem, public IUtilSystem {
 public:
  void ShowUserCountryImg(const std::string& country, Image* image, Shown callback) override;
  void ShowUserCountryLocation(const std::string& country, Text* text) override;
  void ShowUserVipImg(int vipLv, Image* image, float scale, Shown callback) override;
  void ShowUserHeadImg(const std::string& picUrl, const std::string& picUrl2, Image* image, Shown callback) override;
  void ShowUserHeadFrameImg(int id, Image* image, Shown callback, bool bNeedEffect) override;
  void ShowUserHeadThemeImg(int id, Image* image, Shown callback) override;
  void ShowUserRankImg(int id, Image* image, Shown callback, bool bNeedEffect, bool bNotExistScroll) override;

  void ShowLoadingImg(int sceneID, Image* image, Shown callback) override;
  void ShowFeatureThemeLoadingImg(const std::string& imgUrl, int sceneID, Image* image, Shown callback) override;
  void ShowIslandImg(int sceneID, Image* image, bool isLock, Shown callback) override;
  void ShowIslandImgMachine(int sceneID, Image* image, Shown callback) override;
  void ShowGoodImg(int type, Image* image, Shown callback) override;
  void ShowBetPosImg(int index, Image* image, Shown callback) override;
  void ShowRankPointImg(int index, Image* image, Shown callback) override;
  void ShowShopVipImg(int vipLv, Image* image, Shown callback) override;
  void ShowRookieRoadImg(int pluginID, Image* image, Shown callback) override;
  void LoadButtonSprite(const std::string& assetName, Image* image, Shown callback) override;
  void LoadRankLvSprite(const std::string& assetName, Image* image, Shown callback) override;
  void LoadLobbyRankLvSprite(const std::string& assetName, Image* image, Shown callback) override;
  void ShowThemeIcon(int playID, bool bBig, Shown callBack, bool bShowDft) override;

  void ShowRemoteImg(const std::string& picUrl, Image* image, Shown callback) override;
  Task<AssetRef<Sprite>> DownloadAndSaveSpriteAsync(std::string url, std::string localPath) override;
  std::string GetLocalFilePath(const std::string& picUrl, bool isPermanent) override;
  void CleanupOldAvatars() override;

  IUserHead* CreateUserHead(Node& parent, bool bSelf, Children before) override;
  IUserHead* CreateUserHead(Node& parent, const std::string& picUrl, const std::string& picUrl2, int frameIdx,
                            bool bSelf, Children before) override;
  IUserRank* CreateUserRank(Node& parent, bool bSelf, Children before) override;
  IUserRank* CreateUserRank(Node& parent, int frameIdx, Children before, bool bNotExistScroll,
                            bool bNeedEffect) override;
  IUserVip* CreateUserVip(Node& parent, float scale, bool bSelf, Children before) override;
  IUserVip* CreateUserVip(Node& parent, int vipLv, float scale, Children before) override;
  IVideoHelper* CreateVideo(Node& parent, const std::string& assetName, std::function<void()> prepared,
                            Children before) override;

  void ToggleVisibility(Node& content, const Node& viewport, int index) override;
  Vec2 ConvertToTargetSpace(const Node& source, const Node& target) override;
  bool IsViewVisible(const Node& view, const Node& viewport) override;
  void UpdateChildrenOpacity(Node& top, float opacity) override;
  void UpdateChildrenState(Node& top, bool bNormal, Color normalColor, bool bChangeText) override;
  void ChangeTextState(Node& top, bool active, float delay) override;
  void ChangeButtonState(Node& button, bool bNormal, EnumBtnColor color, Color textColor) override;
  void SetTextAlpha(Node* item, float fade) override;
  void SetOutLineEnable(Node& item, bool bEnable) override;
  void SetName(Text& text, const std::string& name) override;
  void ChangeToUnscaled(Node& object) override;

 private:
  void OnInit() override {}
  template <class T>
  T* CreateWidget(Node& parent, std::string_view assetName, Children before);
  void ShowLocalThemeIcon(int playID, bool bBig, const Shown& callBack, bool bShowDft);
  // Saves which picture the image should show. Pictures that were requested earlier are then ignored.
  static void Expect(Image* image, const std::string& picUrl);
  Task<> LoadOrDownloadNetworkAvatarAsync(std::string picUrl, Ref<Image> image, Shown callback, bool permanent);

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
