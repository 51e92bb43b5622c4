#pragma once
// Images and texts that look different in the VIP lounge.

#include "api/base_classes.h"
#include "engine/ui/graphic.h"

// where the element is: in the lobby, in a machine, or in a machine's settings
enum class EnumSkinType { Lobby = 1, Theme, Set };

class AutoSkin : public AbstractMonoController {
 public:
  EnumSkinType DftSkinType = EnumSkinType::Lobby;

  void UpdateSkin(bool bForce = false);  // `bForce`: updates the element even if the skin hasn't changed

  void OnWake() override { UpdateSkin(); }

 protected:
  virtual void Change(int skin) = 0;

 private:
  int Skin() const;  // number of the current skin; 0: the default one
  int _curSkin = 0;
};

// An image that is different in each skin. Each skin has an atlas, in which the picture has the same name.
class AutoSkinChange : public AutoSkin {
 public:
  static void AddTo(Image& image, EnumSkinType type);
  void ChangeSkinSprite(int skin, Image& image, EnumSkinType type);
  void CopyFrom(const Component& other) override;

 protected:
  void Change(int skin) override;

 private:
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// A text that has another colour in each skin. If there is no colour for a skin, the text keeps its colour.
class AutoSkinTextChange : public AutoSkin {
 public:
  std::vector<Color> ArrNormalColor, ArrOutlineColor;
  void ChangeColor(int skin);
  void CopyFrom(const Component& other) override;

 protected:
  void Change(int skin) override { ChangeColor(skin); }
};
