#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/tablemates/player_model.h"

// A seat at the table: its player, and for some seconds what the player says or wins.
class TableSeat : public AbstractMonoController {
 public:
  static constexpr double kTells = 4;  // seconds

  void Show(const PlayerDataRef& player);  // null: the seat is free
  void Tell(const std::string& picture, const std::string& words = {});
  void SetPale(bool isPale);
  Vec2 HeadPlace() const { return Head->WorldRect().Center(); }
  Element<Button> BtnHead{*this, "BtnHead"};

 private:
  void OnInit() override;

  Element<Node> nInvite{*this, "nInvite"}, nNormal{*this, "nNormal"}, Head{*this, "nNormal/Head"}, News{*this, "News"};
  Element<Image> Flag{*this, "nNormal/Flag"}, Picture{*this, "News/Picture"};
  Element<Text> Name{*this, "nNormal/Name"}, Words{*this, "News/Words"};
  TimerId clearing_;
};
