#include "slot/social/player_symbols.h"

#include "api/account.h"
#include "api/social.h"
#include "engine/resources.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/social/social_system.h"
#include "ui/coins/coins.h"

namespace {

void BuildPlayer(Node& root) {
  constexpr float kHeadScale = 0.81F, kFrameWidth = 8;
  constexpr int kFont = 26;
  const float size = root.Size().y;
  Image* const own =
      AddImage(&root, "Own", {size + kFrameWidth, size + kFrameWidth}, Resources::Load<Sprite>("frame_pink"));
  own->color = {1, 0.4F, 0.7F, 1};
  own->rayTarget = false;
  AddImage(&root, "Head", {size * kHeadScale, size * kHeadScale}, Resources::Load<Sprite>("person_blue"))->rayTarget =
      false;
  AddSymbolText(root, "Credit", (float(kFont) + 2 - size) / 2, kFont);
}

void ShowPlayer(const Node& symbol, int place) {
  constexpr int kDigits = 3;
  const IArchitecture& game = GameApp::Interface();
  const auto result = game.GetModel<ISocialModel>()->CBResult;
  if (!result || place < 0 || std::size_t(place) >= result->users.size()) return;
  const Slot2::TCbUser& user = *result->users[std::size_t(place)];
  symbol.FindDeep("Own")->SetActive(user.userID == game.GetModel<IAccountModel>()->UserID());
  symbol.FindDeep("Credit")->Get<Text>()->SetText(Coins::TransGoldValue(user.credit, kDigits));
  ShowTableUser(user, symbol.FindDeep("Head")->Get<Image>());
}

class PlayerSymbol : public AbstractSlotSymbol {
 public:
  int first = 0;

 private:
  void OnShow(int value, SymbolType) override { ShowPlayer(*node, (SymbolId = value) - first); }
};
class PlayerSymbolAnim : public AbstractSlotSymbolAnim {
 public:
  int first = 0;

 private:
  using AbstractSlotSymbolAnim::OnInit;
  void OnInit(int column, int row, int value, SymbolType type) override {
    AbstractSlotSymbolAnim::OnInit(column, row, value, type);
    ShowPlayer(*node, value - first);
  }
};

}  // namespace

SymbolLook PlayerLook(SymbolLook look, int first) {
  look.standing = [first](Node& root) { BuildPlayer(root), root.GetOrAdd<PlayerSymbol>()->first = first; };
  look.moving = [first](Node& root) { BuildPlayer(root), root.GetOrAdd<PlayerSymbolAnim>()->first = first; };
  return look;
}
