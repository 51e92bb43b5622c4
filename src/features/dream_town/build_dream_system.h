#pragma once

#include "api/game_app.h"
#include "features/dream_town/build_dream_model.h"
#include "framework/res_loader.h"
#include "protocol/PlatData/dream_town.msg.h"

enum class PopScene;

enum class EnumDreamSeasonType { BG = 1, Award, Exhibition, Map, Card };  // kinds of its pictures

class BuildDreamSystem : public AbstractSystem, public IBuildDreamSystem {
 public:
  static BuildDreamSystem& Instance();

  void ReqGetDreamTownData() override;
  bool HasPass();  // of the lounge; without one the town is closed
  int Waiting();
  void CheckSeanEnd(std::int64_t end);  // tells everybody when the season is over that ends then

  // "Town_1" to "Town_7", below that node. None while the module is not there.
  Ref<Node> GetSeasonPrefab(const std::string& assetName, ResLoader& resLoader, Node* parent);
  // The picture of a book, by its number.
  void ChangeCardSprite(Image& image, int cardID, ResLoader& resLoader, EnumDreamSeasonType type);

  bool ShowPop(PopScene at);  // invites to a new season

 private:
  void OnInit() override;
  void ListenToAnswers();
  void TakeBox(const PlatEvent::Rsp_OutBookBox& won);
  bool Poped();
};
