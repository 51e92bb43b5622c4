#pragma once
// Images and texts that look different while the lounge is shown. Whoever changes that calls UpdateSkin on all of them.

#include "api/bases.h"
#include "engine/ui/graphic.h"

enum class EnumSkinType { Lobby = 1, Theme, Set };  // in the lobby; in a machine; in its settings

class AutoSkin : public AbstractMonoController {
 public:
  EnumSkinType DftSkinType = EnumSkinType::Lobby;

  void UpdateSkin(bool bForce = false);  // `bForce`: though it is the same skin

  void OnWake() override { UpdateSkin(); }

 protected:
  virtual void Change(int skin) = 0;

 private:
  int Skin() const;  // 0: the usual one
  int _curSkin = 0;
};

// Takes the picture of the same name out of the skin's atlas.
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

// One colour for each skin. A skin without one leaves it as it is.
class AutoSkinTextChange : public AutoSkin {
 public:
  std::vector<Color> ArrNormalColor, ArrOutlineColor;
  void ChangeColor(int skin);
  void CopyFrom(const Component& other) override;

 protected:
  void Change(int skin) override { ChangeColor(skin); }
};
