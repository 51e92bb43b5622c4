#include "framework/ui_panel.h"

#include "base/type_name.h"
#include "engine/frame.h"
#include "framework/ui_kit.h"

std::string PanelClass::Name() const { return ShortTypeName(type); }

void UIPanel::Open(const IUIData& data) {
  mState = PanelState::Opening;
  if (data) mUIData = data;
  OnOpen(data);
  if (!mClosing) Show();  // it may have closed itself
}

void UIPanel::Show() {
  node->SetActive(true);
  OnShow();
}

void UIPanel::Hide() {
  mState = PanelState::Hide;
  OnHide();
  node->SetActive(false);
}

// Whatever fails on the way, a closed panel goes: one that stayed would cover the game for good.
void UIPanel::Close() {
  mClosing = true;
  if (mInfo) mInfo->UIData = mUIData;
  if (auto closed = std::exchange(mOnClosed, nullptr)) Guarded("closed panel", closed);
  Guarded("OnHide of a panel", [this] { Hide(); });
  mState = PanelState::Closed;
  Guarded("OnClose of a panel", [this] { OnClose(); });
  node->DestroyLater();
  mLoader = nullptr;
  mUIData = nullptr;
}

void UIPanel::CloseSelf() { UIKit::ClosePanel(this); }
void UIPanel::Back() { UIKit::Back(this); }
void UIPanel::OnClosed(std::function<void()> closed) { mOnClosed = std::move(closed); }
