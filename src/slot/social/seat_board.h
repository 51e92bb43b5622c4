#pragma once
// The places of a table's common game, which its players fill one by one. A row of them is seen, and all when he wants
// to. Its layout has the part "seat_board".

#include "api/bases.h"
#include "engine/element.h"

class UISocialSaveAvatar : public AbstractMonoController {
 public:
  void InitData();                // as the server says
  void ResetData();               // the next round
  void PlaySelfAvatar();          // his own has arrived
  const Node& NextPlace() const;  // where the next one goes

 private:
  static constexpr int kInRow = 5;
  Element<Node> window{*this, "Window"}, places{*this, "Places"}, back{*this, "Back"};
  Prototype<Node> pbAtatar{*this, "pbAtatar"};
  Element<Text> lLeft{*this, "lLeft"};
  Element<Button> BtnExpand{*this, "BtnExpand"};

  void OnInit() override;
  void OnListenEvent() override;
  void Come(std::int64_t userID);  // from his seat at the table
  void Add();
  void Show(int place);
  bool Fill(int place);  // with who has it; false: nobody
  void Greet();
  void Breathe();
  void Fold(bool isFolded);
  float ContentAt() const;
  float Size() const { return pbAtatar.Original()->Size().x; }
  Node& PlaceAt(int place) const;

  int total_ = 0, taken_ = 0;
  bool isFolded_ = true;
  float low_ = 0;
  AssetRef<Sprite> ticket_;  // the badge's own picture
};
