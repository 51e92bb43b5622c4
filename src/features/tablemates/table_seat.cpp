#include "features/tablemates/table_seat.h"

#include "api/account.h"
#include "api/game_app.h"
#include "api/profile_model.h"
#include "api/util.h"
#include "engine/draw/art.h"
#include "ui/widgets/fit_picture.h"

void TableSeat::OnInit() {
  for (Plate* const plate : {&win_, &chat_}) plate->plate->SetActive(false);
  AbstractMonoController::OnInit();
}

void TableSeat::SetWidth(float width) {
  const float nameWidth = Name->node->Size().x + width - node->Size().x;
  node->SetWidth(width);
  Name->node->SetWidth(nameWidth);
}

std::string TableSeat::CountryOf(const PlayerData& player) {
  const IArchitecture& game = GameApp::Interface();
  const bool isSelf = player.userID == game.GetModel<IAccountModel>()->UserID();
  return isSelf ? game.GetModel<IProfileModel>()->Country() : player.ipLocation;
}

void TableSeat::Show(const PlayerDataRef& player) {
  constexpr int kMaxLength = 15;
  nInvite->SetActive(!player);
  nNormal->SetActive(player != nullptr);
  if (!player) return;
  const bool isSelf = player->userID == GetModel<IAccountModel>()->UserID();
  const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
  util->CreateUserHead(*Head, player->headUrl, player->picUrl, player->Frame(), isSelf);
  Name->SetText(IUtil::GetFitSubStringByLen(player->nickName, kMaxLength));
  const std::string country = CountryOf(*player);
  Flag->Show(!country.empty());
  util->ShowUserCountryImg(country, Flag.Get(), KeepSize(*Flag));
}

void TableSeat::ShowWin(const std::string& picture, const std::string& words) {
  ClearChat();
  ShowPlate(win_, picture, words);
}
void TableSeat::ShowChat(const std::string& picture, const std::string& words) { ShowPlate(chat_, picture, words); }

void TableSeat::ShowPlate(Plate& plate, const std::string& picture, const std::string& words) {
  constexpr float kWidth = 190, kPictureWidth = 56, kMargin = 8;
  plate.plate->SetActive(true);
  plate.plate->SetWidth(words.empty() ? kPictureWidth : kWidth);
  plate.picture->node->SetActive(!picture.empty());
  if (!picture.empty()) plate.picture->SetSprite(StandInSprite(picture));
  plate.words->node->SetActive(!words.empty());
  plate.words->node->SetWidth(kWidth - (picture.empty() ? 2 * kMargin : kPictureWidth));
  plate.words->SetText(words);
  PunchScale(*plate.plate, {0.2F, 0.2F, 0}, 0.4F);
  Cancel(plate.hiding);
  // In real time, because a table-wide game stops the game's clock.
  plate.hiding = After(*this, kShowTime, [&plate] { plate.plate->SetActive(false); }, Clocked::Real);
}

void TableSeat::SetFaded(bool isFaded) {
  constexpr float kAlpha = 0.4F;
  Head->GetOrAdd<CanvasGroup>()->alpha = isFaded ? kAlpha : 1;
}
