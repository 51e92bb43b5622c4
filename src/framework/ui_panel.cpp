#include "framework/ui_panel.h"

#include "base/type_name.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "framework/ui_kit.h"

std::string PanelClass::Name() const { return ShortTypeName(type); }

void UIPanel::ReportWrongData(const std::type_info& wanted) const {
  LogError(ShortTypeName(typeid(*this)) + " needs " + ShortTypeName(wanted) + ", but was opened with other data");
}

void UIPanel::Init(const IUIData& data) {
  mUIData = data;
  BeforeInit();
  OnInit();
}

// Opens the panel step by step. If a step closes the panel, the remaining steps are skipped.
void UIPanel::Open(const IUIData& data) {
  if (mClosing) return;
  mState = PanelState::Opening;
  mUIData = data;
  BeforeOpen();
  if (!mClosing) OnOpen();
  Show();
}

void UIPanel::Show() {
  if (mClosing) return;
  mState = PanelState::Opening;
  node->SetActive(true);
  BeforeShow();
  OnShow();
}

void UIPanel::Hide() {
  mState = PanelState::Hide;
  OnHide();
  node->SetActive(false);
}

// Closes the panel. Exceptions of the panel's own steps are only logged: otherwise, the panel would stay open and cover
// the game.
void UIPanel::Close() {
  mClosing = true;
  if (mInfo) mInfo->UIData = mUIData;
  if (auto closed = std::exchange(mOnClosed, nullptr)) Guarded("closed panel", closed);
  Guarded("OnHide of a panel", [this] { Hide(); });
  mState = PanelState::Closed;
  Guarded("BeforeClose of a panel", [this] { BeforeClose(); });
  Guarded("OnClose of a panel", [this] { OnClose(); });
  node->DestroyLater();
  mLoader = nullptr;
  mUIData = nullptr;
}

void UIPanel::CloseSelf() { UIKit::ClosePanel(this); }
void UIPanel::Back() { UIKit::Back(this); }
void UIPanel::OnClosed(std::function<void()> closed) { mOnClosed = std::move(closed); }
