#include "features/tablemates/table_seat.h"

#include "api/account.h"
#include "api/profile_model.h"
#include "api/util.h"
#include "engine/draw/art.h"
#include "ui/widgets/fit_picture.h"

void TableSeat::OnInit() {
  News->SetActive(false);
  AbstractMonoController::OnInit();
}

void TableSeat::Show(const PlayerDataRef& player) {
  constexpr int kLongest = 15;
  nInvite->SetActive(!player);
  nNormal->SetActive(player != nullptr);
  if (!player) return;
  const bool isSelf = player->userID == GetModel<IAccountModel>()->UserID();
  const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
  util->CreateUserHead(*Head, player->headUrl, player->picUrl, player->Frame(), isSelf);
  Name->SetText(IUtil::GetFitSubStringByLen(player->nickName, kLongest));
  const std::string country = isSelf ? GetModel<IProfileModel>()->Country() : player->ipLocation;
  Flag->Show(!country.empty());
  util->ShowUserCountryImg(country, Flag.Get(), KeepSize(*Flag));
}

void TableSeat::Tell(const std::string& picture, const std::string& words) {
  constexpr float kWhole = 190, kPicture = 56, kEdge = 8;
  News->SetActive(true);
  News->SetWidth(words.empty() ? kPicture : kWhole);
  Picture->node->SetActive(!picture.empty());
  if (!picture.empty()) Picture->SetSprite(StandInSprite(picture));
  Words->node->SetActive(!words.empty());
  Words->node->SetWidth(kWhole - (picture.empty() ? 2 * kEdge : kPicture));
  Words->SetText(words);
  PunchScale(*News, {0.2F, 0.2F, 0}, 0.4F);
  Cancel(clearing_);
  clearing_ = After(*this, kTells, [this] { News->SetActive(false); });
}

void TableSeat::SetPale(bool isPale) {
  constexpr float kPale = 0.4F;
  Head->GetOrAdd<CanvasGroup>()->alpha = isPale ? kPale : 1;
}
