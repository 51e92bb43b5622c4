#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "features/tablemates/player_model.h"

// A seat at the table: its player, and for some seconds what the player says or wins.
class TableSeat : public AbstractMonoController {
 public:
  static constexpr double kShowTime = 4;  // seconds for which a win or a chat message is shown

  void Show(const PlayerDataRef& player);  // `player` is null if the seat is free
  static std::string CountryOf(const PlayerData& player);
  void ShowWin(const std::string& picture, const std::string& words);  // replaces a chat message that is still shown
  void ShowChat(const std::string& picture, const std::string& words = {});
  void ClearChat() { chat_.plate->SetActive(false); }
  void SetWidth(float width);
  void SetFaded(bool isFaded);
  Vec2 HeadPlace() const { return Head->WorldRect().Center(); }
  Element<Button> BtnHead{*this, "BtnHead"};

 private:
  void OnInit() override;

  struct Plate {
    Element<Node> plate;
    Element<Image> picture;
    Element<Text> words;
    TimerId hiding;
  };
  void ShowPlate(Plate& plate, const std::string& picture, const std::string& words);

  Element<Node> nInvite{*this, "nInvite"}, nNormal{*this, "nNormal"}, Head{*this, "nNormal/Head"};
  Element<Image> Flag{*this, "nNormal/Flag"};
  Element<Text> Name{*this, "nNormal/Name"};
  Plate win_{
      Element<Node>(*this, "News"), Element<Image>(*this, "News/Picture"), Element<Text>(*this, "News/Words"), {}};
  Plate chat_{
      Element<Node>(*this, "Chat"), Element<Image>(*this, "Chat/Picture"), Element<Text>(*this, "Chat/Words"), {}};
};
