#include "api/constants.h"
#include "api/panels/game.h"
#include "api/tips.h"
#include "exhibits.h"
#include "samples.h"
#include "shelf.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

void ShowToasts(Node& stage) {
  Shelf shelf{stage};
  for (const Sample& sample : kTexts)
    shelf.Add(sample.name,
              [&sample] { LayerManager::OpenPanel(LayerID::UIToast, UIToastData{.msg = std::string(sample.text)}); });
}

void ShowTips(Node& stage) {
  Text* const answer = AddText(&stage, "Answer", {600, 60}, "", 40);
  answer->node->anchoredPosition = {0, 600};
  const auto say = [answer](const char* text) { return [answer, text] { answer->SetText(text); }; };
  Shelf shelf{stage};
  for (const Sample& sample : kTexts)
    shelf.Add(sample.name, [&sample, say] {
      UITipData tip{.context = std::string(sample.text), .sureClose = say("sure"), .cancleClose = say("cancel")};
      LayerManager::OpenPanel(LayerID::UITip, std::move(tip));
    });
  shelf.Add("MaxBet", [say] {
    UITipData tip{.title = "FRIENDLY REMINDER",
                  .context = "You are about to place \nthe max bet. Are you \nsure you want to continue?",
                  .sureTip = "MAX BET",
                  .sureClose = say("max bet")};
    LayerManager::OpenPanel(LayerID::UITip, std::move(tip));
  });
  shelf.Add("NetTip", [say] {
    LayerManager::OpenPanel(LayerID::UINetTip,
                            UINetTipData{.tipType = Define::C_Common::LoginTip, .closeBack = say("login")});
  });
  shelf.Add("SocialTip", [answer] {
    OpenSocialTip({.closeBack = [answer](bool on) { answer->SetText(on ? "not today" : "again"); }});
  });
}
