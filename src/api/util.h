#pragma once
// Helper functions for panels.

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets.h"
#include "engine/math.h"
#include "engine/task.h"

class Component;
class Graphic;
class Image;
class Node;
class Skeleton;
class Text;

// Elements that show a player's picture, rank or VIP level. Each is made from its own template.
struct IUserHead {
  virtual void InitSelf() = 0;
  virtual void ChangeUserHead(const std::string& picUrl, const std::string& picUrl2, int frameIdx, bool bSelf) = 0;

 protected:
  ~IUserHead() = default;
};

struct IUserRank {
  virtual void InitSelf() = 0;
  virtual void ChangeUserRank(int frameIdx, bool bNeedEffect, bool bNotExistScroll) = 0;

 protected:
  ~IUserRank() = default;
};

struct IUserVip {
  virtual void InitSelf(float scale) = 0;
  virtual void ChangeUserVip(int vipLv, float scale, bool show) = 0;

 protected:
  ~IUserVip() = default;
};

struct IVideoHelper {
  virtual void Prepare(std::function<void()> prepared) = 0;

 protected:
  ~IVideoHelper() = default;
};

enum class EnumBtnColor { Green = 1, Yellow, Red };
enum class Children { Stay, Go };  // whether the children of a node stay or are removed when a new child is added

struct IUtilSystem {
  // called with the picture, or with none if there is no such picture
  using Shown = std::function<void(const AssetRef<Sprite>& sprite)>;

  // --- Pictures of players. If `image` is null, only the callback gets the picture ---
  virtual void ShowUserCountryImg(const std::string& country, Image* image, Shown callback = {}) = 0;
  virtual void ShowUserCountryLocation(const std::string& country, Text* text) = 0;
  virtual void ShowUserVipImg(int vipLv, Image* image, float scale = 1, Shown callback = {}) = 0;
  virtual void ShowUserHeadImg(const std::string& picUrl, const std::string& picUrl2, Image* image,
                               Shown callback = {}) = 0;
  virtual void ShowUserHeadFrameImg(int id, Image* image, Shown callback = {}, bool bNeedEffect = true) = 0;
  virtual void ShowUserHeadThemeImg(int id, Image* image, Shown callback = {}) = 0;

  // --- Pictures by number ---
  virtual void ShowLoadingImg(int sceneID, Image* image, Shown callback = {}) = 0;
  virtual void ShowFeatureThemeLoadingImg(const std::string& imgUrl, int sceneID, Image* image,
                                          Shown callback = {}) = 0;
  virtual void ShowRankPointImg(int index, Image* image, Shown callback = {}) = 0;
  virtual void ShowRookieRoadImg(int pluginID, Image* image, Shown callback = {}) = 0;
  virtual void LoadButtonSprite(const std::string& assetName, Image* image, Shown callback = {}) = 0;
  virtual void LoadRankLvSprite(const std::string& assetName, Image* image, Shown callback = {}) = 0;
  // Shows a machine's icon. It comes with the app, or is downloaded with the machine's module.
  virtual void ShowThemeIcon(int playID, bool bBig, Shown callBack, bool bShowDft = true) = 0;

  // --- Pictures from the web, saved on the device ---
  virtual void ShowRemoteImg(const std::string& picUrl, Image* image, Shown callback = {}) = 0;
  virtual Task<AssetRef<Sprite>> DownloadAndSaveSpriteAsync(std::string url, std::string localPath) = 0;
  virtual std::string GetLocalFilePath(const std::string& picUrl, bool isPermanent) = 0;
  virtual void CleanupOldAvatars() = 0;  // deletes players' pictures that were saved in earlier months

  // --- Elements that show a player, as children of `parent` ---
  virtual IUserHead* CreateUserHead(Node& parent, bool bSelf = true, Children before = Children::Go) = 0;
  virtual IUserHead* CreateUserHead(Node& parent, const std::string& picUrl, const std::string& picUrl2, int frameIdx,
                                    bool bSelf = false, Children before = Children::Go) = 0;
  virtual IUserRank* CreateUserRank(Node& parent, bool bSelf = true, Children before = Children::Go) = 0;
  virtual IUserRank* CreateUserRank(Node& parent, int frameIdx, Children before = Children::Go,
                                    bool bNotExistScroll = true, bool bNeedEffect = true) = 0;
  virtual IUserVip* CreateUserVip(Node& parent, float scale, bool bSelf = true, Children before = Children::Go) = 0;
  virtual IUserVip* CreateUserVip(Node& parent, int vipLv, float scale, Children before = Children::Go) = 0;

  // --- Appearance of nodes ---
  // Shows only those children of `content` that are inside `viewport`. `index`: the first child to check.
  virtual void ToggleVisibility(Node& content, const Node& viewport, int index) = 0;
  virtual bool IsViewVisible(const Node& view, const Node& viewport) = 0;
  virtual void UpdateChildrenState(Node& top, bool bNormal, Color normalColor, bool bChangeText) = 0;
  virtual void ChangeTextState(Node& top, bool active, float delay = 0) = 0;
  virtual void ChangeButtonState(Node& button, bool bNormal, EnumBtnColor color, Color textColor = {}) = 0;
  virtual void SetName(Text& text, const std::string& name) = 0;  // shortens long names

  // Keeps a node and its children running while a table-wide game has paused the machine.
  virtual void ChangeToUnscaled(Node& object) = 0;

  // --- Not used by the game yet ---
  virtual void ShowUserRankImg(int id, Image* image, Shown callback = {}, bool bNeedEffect = true,
                               bool bNotExistScroll = true) = 0;
  virtual void ShowIslandImg(int sceneID, Image* image, bool isLock, Shown callback = {}) = 0;
  virtual void ShowIslandImgMachine(int sceneID, Image* image, Shown callback = {}) = 0;
  virtual void ShowGoodImg(int type, Image* image, Shown callback = {}) = 0;
  virtual void ShowBetPosImg(int index, Image* image, Shown callback = {}) = 0;
  virtual void ShowShopVipImg(int vipLv, Image* image, Shown callback = {}) = 0;
  virtual void LoadLobbyRankLvSprite(const std::string& assetName, Image* image, Shown callback = {}) = 0;
  // returns null if the device can't play videos
  virtual IVideoHelper* CreateVideo(Node& parent, const std::string& assetName, std::function<void()> prepared,
                                    Children before = Children::Go) = 0;
  virtual Vec2 ConvertToTargetSpace(const Node& source, const Node& target) = 0;
  virtual void UpdateChildrenOpacity(Node& top, float opacity) = 0;
  virtual void SetTextAlpha(Node* item, float fade) = 0;
  virtual void SetOutLineEnable(Node& item, bool bEnable) = 0;

 protected:
  ~IUtilSystem() = default;
};

struct IUtil {
  static void SetState(Node& object, bool bNormal);  // bNormal: shows the node in colour; else in grey

  // Shortens a text to about `nLen` characters, and adds "...". Characters above U+00FF count as 2.
  static std::string GetFitSubStringByLen(std::string_view text, int nLen);
  static void SetTextRealWidth(Text& text);  // makes the text's rectangle as wide as the text

  enum class Align { Left = -1, Center, Right };
  // Places rectangles side by side, `len` apart. A list of rectangles is centred on `offset`.
  static void SetSpacingRelativePositionX(Node& left, Node& right, float len, Align align, float offset = 0);
  static void SetSpacingRelativePositionX(const std::vector<Node*>& rectangles, float len, float offset = 0);

  static float RealHeight();  // the canvas's height, when its width is 720
  static Color HexToColor(unsigned rgb);
  static void SetAlpha(Graphic& graphic, float alpha);

  // --- Not used by the game yet ---
  static Image* CreateInvisibleButtonImage(Node& parent, Vec2 position, Vec2 size, std::function<void()> onClick);
  // length in seconds; 0: there is no such animation
  static float GetSpineAnimTime(Skeleton* view, std::string_view animName);
  static void SetSpineStop(Skeleton* view, std::string_view animName);
  // Returns how far the rectangle would move in the world if its pivot changed.
  static Vec3 CalculateDeltaPosition(const Node& rectangle, Vec2 oldPivot, Vec2 newPivot);
  static int ListTrueNum(const std::vector<bool>& list);

 protected:
  ~IUtil() = default;
};
