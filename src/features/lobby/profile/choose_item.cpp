#include "features/lobby/profile/choose_item.h"

#include "api/util.h"
#include "ui/widgets/fit_picture.h"

void ChooseHead::OnInit() {
  HeadLockMask->SetActive(false);
  ChooseItem::OnInit();
}
void ChooseHead::Draw(int index) {
  GetSystem<IUtilSystem>()->ShowUserHeadImg(std::to_string(index), "", Head.Get(), KeepSize(*Head));
}
void ChooseHead::SetType(Type type) {
  ChooseItem::SetType(type);
  if (type == Type::Lock) HeadLockMask->SetActive(true);
}

void ChooseFrame::Draw(int index) {
  GetSystem<IUtilSystem>()->ShowUserHeadFrameImg(index, Frame.Get(), KeepSize(*Frame));
}
void ChooseTheme::Draw(int index) {
  GetSystem<IUtilSystem>()->ShowUserHeadThemeImg(index, Frame.Get(), KeepSize(*Frame));
}
