// A bar for five jackpots. The machine doesn't show the bar yet.

#include "engine/templates.h"
#include "slot/machine/jackpot_bar.h"
#include "themes/theme10013/ui_theme.h"
#include "ui/panels/abstract_view.h"

namespace Theme10013 {

namespace {

class UIJPProgress_10013 : public AbstractView {
  void OnInit() override { node->GetOrAdd<JackpotBar>()->FillFromLayout(); }
};

}  // namespace

void AddJackpots() { Templates::Add<UIJPProgress_10013>("UIJPProgress_10013"); }

}  // namespace Theme10013
