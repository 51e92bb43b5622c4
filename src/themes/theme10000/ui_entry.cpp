#include "app/delay_manager.h"
#include "app/panels/prefab_loader.h"
#include "app/relay_commands.h"
#include "engine/log.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "engine/templates.h"
#include "framework/ui_kit.h"
#include "slot/bars/bars.h"
#include "slot/machine/slot_entry.h"
#include "themes/theme10000/theme_parts.h"
#include "themes/theme10000/ui_theme.h"
#include "themes/themes.h"

namespace Theme10000 {

namespace {

// Loads the machine's screen, and opens the bars around it.
class UIContent_10000 : public AbstractView {
  void OnInit() override {
    mResLoader->Add2Load<Template>("UITheme_10000", [this](bool loaded, Res*) {
      LogInfo("主题加载完毕");
      if (loaded) StartRoutine(PutScreen());
    });
    OpenBottomBar({});
    OpenTopBar();
  }
  void OnShow() override { GetModel<IThemeModel>()->LocalThemeCfg->LoadResAsync(*mResLoader); }

  Task<> PutScreen() {
    co_await NextFrame();
    UIKit::OpenPanel<UITheme_10000>(UILevel::Common);
    LogInfo("实例化完成");
    SendCommand<TableAssetLoadingEndCommand>();
  }
};

class UIEntry_10000 : public AbstractSlotEntry {
  void OnInit() override {
    AbstractSlotEntry::OnInit();
    IArchitecture& game = GetArchitecture();
    game.RegisterModel<IThemeModel>(new ThemeModel);
    game.RegisterSystem<IThemeSystem>(new ThemeSystem);
    RegisterNet<IThemeNet, ThemeNet>();
    GetModel<IThemeModel>()->SetLocalThemeCfg(proCfg);
  }
  void OnListenButton() override {
    Listen<BonusLevelListChangeEvent>([this](const BonusLevelListChangeEvent&) { UnlockJackpots(); });
  }
  void OnStart() override { UIKit::OpenPanel<UIContent_10000>(UILevel::Common); }

  // The lowest bets that reach the jackpots. Those that the server doesn't name are always reached.
  void UnlockJackpots() {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    std::vector<std::int64_t> levels = slot->BonusLevel();
    levels.resize(slot->JpMultiple.size() + 1);
    std::ranges::sort(levels);
    slot->UnLockJPList = std::move(levels);
    slot->UnLockBgCoin = 0;
  }

  void OnDestroy() override {
    DelayManager::CancelWaitAsync();
    if (SlotGameNet::Instance) SlotGameNet::Instance->UnRegister();
    IArchitecture& game = GetArchitecture();
    game.UnRegisterSystem<IThemeSystem>();
    game.UnRegisterModel<IThemeModel>();
    game.UnRegisterNet<IThemeNet>();
  }
};

// --- Symbols: standing, and moving above the reels ---

class UISymbol_10000 : public AbstractSlotSymbol {
  void OnShow(int value, SymbolType) override { SymbolId = value; }
};

class UISymbolAnim_10000 : public AbstractSlotSymbolAnim {
  void OnWake() override {
    AbstractSlotSymbolAnim::OnWake();
    skeleton = node->GetBelow<Skeleton>(Inactive::Include);
  }
};

constexpr std::pair<int, const char*> kLooks[] = {{0, "gift_free"},
                                                  {1, "crown_1"},
                                                  {2, "gem_1"},
                                                  {3, "gem_2"},
                                                  {4, "heart_4"},
                                                  {5, "star_5"},
                                                  {6, "lock_6"},
                                                  {7, "tile_red_A"},
                                                  {8, "tile_purple_K"},
                                                  {9, "tile_blue_Q"},
                                                  {10, "tile_green_J"},
                                                  {11, "tile_teal_10"},
                                                  {SpecialSymbolId::WILD, "coin_wild"}};

template <class Picture>
Picture* AddLook(Node& root, const char* sprite) {
  constexpr float kSize = 118;
  root.SetSize({kSize, kSize});
  auto* const picture = root.GetOrAdd<Picture>();
  picture->sprite = Resources::Load<Sprite>(sprite);
  picture->rayTarget = false;
  return picture;
}

void AddCaption(Node& root, int symbol) {
  if (symbol != 0 && symbol != SpecialSymbolId::WILD) return;
  Text* const caption = AddText(&root, "Caption", {130, 40}, symbol == 0 ? "FREE" : "WILD", 32);
  caption->node->Place({0, -40}, {130, 44});
  caption->style.bold = true;
  caption->color = {1, 0.89F, 0.48F, 1};
  caption->outline = {0.14F, 0.06F, 0.29F, 1};
  caption->outlineWidth = 4;
  caption->rayTarget = false;
}

}  // namespace

void Add() {
  for (const auto& [symbol, sprite] : kLooks) {
    const std::string number = std::to_string(symbol);
    Templates::Add("Symbol_" + number + "_10000", [symbol, sprite](Node& root) {
      AddLook<Image>(root, sprite);
      AddCaption(root, symbol);
      root.GetOrAdd<UISymbol_10000>();
    });
    Templates::Add("SymbolAnim_" + number + "_10000", [symbol, sprite](Node& root) {
      AddLook<Skeleton>(root, sprite);
      AddCaption(root, symbol);
      root.GetOrAdd<UISymbolAnim_10000>();
    });
  }
  Templates::Add("SymbolKuang_10000", [](Node& root) {
    AddLook<Image>(root, "winframe");
    root.SetSize({134, 146});
  });
  Scenes::Add("Theme10000", [] {
    Node* const root = Node::Create("UIEntry_10000");
    root->SetActive(false);
    if (const auto text = Resources::Load<TextAsset>("themes/theme10000/FirstGame"))
      root->Add<UIEntry_10000>()->proCfg = text->text;
    root->SetActive(true);
  });
}

}  // namespace Theme10000
