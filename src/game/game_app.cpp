#include "api/game_app.h"
#include "slot/systems/turn.h"

#include "api/active.h"
#include "api/challenge.h"
#include "api/club.h"
#include "api/guide.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/mail.h"
#include "api/mission.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "api/signed.h"
#include "api/social.h"
#include "api/stamp.h"
#include "api/test.h"
#include "api/theme_features.h"
#include "app/broadcast/broad_cast_system.h"
#include "app/downloads/xz_system.h"
#include "app/login/login_system.h"
#include "app/notify/notify_system.h"
#include "app/popup/pop_ui_system.h"
#include "app/report/report_system.h"
#include "app/scene/scene_system.h"
#include "app/scene/screen_system.h"
#include "app/sdk/sdk_system.h"
#include "app/sound/sound_system.h"
#include "app/util/util.h"
#include "app/util/util_system.h"
#include "app/watch/memory_monitor_system.h"
#include "app/watch/net_cut_system.h"
#include "game/null_parts.h"
#include "player/config/country_model.h"
#include "player/config/qh_model.h"
#include "player/goods/goods_model.h"
#include "player/goods/goods_system.h"
#include "player/models/game_model.h"
#include "player/models/user_local_model.h"
#include "player/models/user_model.h"
#include "player/plat/plat_model.h"
#include "player/plat/plat_net.h"
#include "player/plat/plat_system.h"
#include "player/red_point/red_point_model.h"
#include "player/red_point/red_point_system.h"
#include "player/storage/storage.h"
#include "slot/models/jackpot_model.h"
#include "slot/models/slot_game_model.h"
#include "slot/models/small_models.h"
#include "slot/social/social_system.h"
#include "slot/systems/bet_system.h"
#include "slot/systems/jackpot_score.h"
#include "slot/systems/machine_system.h"
#include "slot/systems/slot_game_system.h"
#include "slot/systems/spin_counters.h"
#include "slot/systems/spin_finish_system.h"
#include "ui/feature.h"
#include "ui/widgets/effect3d/effect3d_system.h"

namespace {

struct Parts {
  IArchitecture& game;
  Feature features{};

  template <class Interface>
  bool OfFeature() {
    return features.Register(typeid(Interface), game);
  }
  template <class Interface, class Null>
  void System() {
    if (!OfFeature<Interface>()) game.RegisterSystem<Interface>(new Null);
  }
  template <class Interface, class Null>
  void Model() {
    if (!OfFeature<Interface>()) game.RegisterModel<Interface>(new Null);
  }
  template <class Interface, class Null>
  void Net() {
    if (!OfFeature<Interface>()) game.RegisterNet<Interface>(new Null);
  }
};

}  // namespace

// All parts of the game, one row each, in the order in which they start: first the models, then the systems. A Null
// class stands in where no feature has the part (ui/feature.h).
void GameApp::Init() {
  SetPanelClasses(GamePanels());
  Parts parts{*this};
  AddFeatures(parts.features);

  RegisterSystem<IStorageSystem>(new StorageSystem);
  RegisterSystem<ILoginSystem>(new LoginSystem);
  RegisterSystem<ISoundSystem>(new SoundSystem);
  RegisterSystem<ISceneSystem>(new SceneSystem);
  RegisterSystem<ISDKSystem>(new SDKSystem);
  RegisterSystem<IBetSystem>(new BetSystem);
  RegisterSystem<IJackPotSystem>(new JackPotSystem);
  RegisterSystem<ISlotGameSystem>(new SlotGameSystem);
  RegisterSystem<IMachineSystem>(new MachineSystem);
  RegisterSystem<IFreeGameSystem>(new FreeGameSystem);
  RegisterSystem<IReSpinGameSystem>(new ReSpinGameSystem);
  RegisterSystem<IPlatSystem>(new PlatSystem);
  RegisterSystem<IScreenSystem>(new ScreenSystem);
  parts.System<ILevelSystem, NullLevelSystem>();
  RegisterSystem<INotifySystem>(new NotifySystem);
  parts.OfFeature<ITestSystem>();
  parts.OfFeature<ISignedSystem>();
  parts.System<IChatSystem, NullChatSystem>();
  parts.System<IMailSystem, NullMailSystem>();
  RegisterSystem<IUtilSystem>(new UtilSystem);
  parts.OfFeature<ILobbySystem>();
  RegisterSystem<INetCutSystem>(new NetCutSystem);
  parts.System<IMissionSystem, NullMissionSystem>();
  RegisterSystem<IRedPointSystem>(new RedPointSystem);
  parts.System<IQuestSystem, NullQuestSystem>();
  parts.System<IStampSystem, NullStampSystem>();
  parts.OfFeature<IShopSystem>();
  parts.OfFeature<IGuideSystem>();
  RegisterSystem<IReportSystem>(new ReportSystem);
  parts.System<IBLevelSystem, NullBLevelSystem>();
  RegisterSystem<IXZSystem>(new XZSystem);
  RegisterSystem<IPopUISystem>(new PopUISystem);
  parts.System<ICLevelSystem, NullCLevelSystem>();
  parts.OfFeature<IRookieRoadSystem>();
  parts.OfFeature<IActiveSystem>();
  parts.System<IClubSystem, NullClubSystem>();
  RegisterSystem<IGoodsSystem>(new GoodsSystem);
  RegisterSystem<ISocialSystem>(new SocialSystem);
  parts.System<IGiftSystem, NullGiftSystem>();
  RegisterSystem<IAutoSpinSystem>(new AutoSpinSystem);
  parts.System<ISpeedGiftSystem, NullSpeedGiftSystem>();
  parts.System<IFirstPayGiftSystem, NullFirstPayGiftSystem>();
  parts.System<IRankSystem, NullRankSystem>();
  parts.System<ITreasureSystem, NullTreasureSystem>();
  parts.System<IWorldHuntSystem, NullWorldHuntSystem>();
  parts.System<IThreeDExtraBetSystem, NullThreeDExtraBetSystem>();
  parts.System<IThemeToolSystem, NullThemeToolSystem>();
  RegisterSystem<ISpinFinishSystem>(new SpinFinishSystem);
  RegisterSystem<IBroadCastSystem>(new BroadCastSystem);
  parts.System<INewSlotsPassSystem, NullNewSlotsPassSystem>();
  RegisterSystem<IEffect3DSystem>(new Effect3DSystem);
  parts.System<ILoungeSystem, NullLoungeSystem>();
  parts.System<IFBInviteSystem, NullFBInviteSystem>();
  parts.System<IRazovoSystem, NullRazovoSystem>();
  parts.System<IWaterPipeSystem, NullWaterPipeSystem>();
  parts.System<INewTaskSystem, NullNewTaskSystem>();
  parts.System<IWishGemSystem, NullWishGemSystem>();
  parts.System<IBuildDreamSystem, NullBuildDreamSystem>();
  RegisterSystem<IMemoryMonitorSystem>(new MemoryMonitorSystem);
  parts.System<IHalloweenSystem, NullHalloweenSystem>();

  RegisterModel<IQHModel>(new QHModel);
  RegisterModel<IUserModel>(new UserModel);
  RegisterModel<IUserLocalModel>(new UserLocalModel);
  RegisterModel<IGameModel>(new GameModel);
  RegisterModel<IPlatModel>(new PlatModel);
  RegisterModel<IReSpinGmaeModel>(new ReSpinGmaeModel);
  RegisterModel<IJackPotModel>(new JackPotModel);
  RegisterModel<ISlotGameModel>(new SlotGameModel);
  RegisterModel<IFreeGameModel>(new FreeGameModel);
  RegisterModel<ITableModel>(new TableModel);
  parts.Model<IPlayerModel, NullPlayerModel>();
  parts.Model<IChatModel, NullChatModel>();
  RegisterModel<IPersonalInformationModel>(new PersonalInformationModel);
  parts.Model<IMailModel, NullMailModel>();
  RegisterModel<ICountryModel>(new CountryModel);
  parts.OfFeature<ILobbyModel>();
  parts.Model<IMissionModel, NullMissionModel>();
  RegisterModel<IRedPointModel>(new RedPointModel);
  parts.Model<IQuestModel, NullQuestModel>();
  parts.Model<IStampModel, NullStampModel>();
  parts.Model<IPiggyBankModel, NullPiggyBankModel>();
  parts.Model<IBLevelModel, NullBLevelModel>();
  parts.OfFeature<IShopModel>();
  parts.OfFeature<ICLevelModel>();
  parts.Model<IClubModel, NullClubModel>();
  RegisterModel<IGoodsModel>(new GoodsModel);
  parts.OfFeature<ITestModel>();
  RegisterModel<ISocialModel>(new SocialModel);
  parts.Model<IGiftModel, NullGiftModel>();
  RegisterModel<IAutoSpinModel>(new AutoSpinModel);
  parts.Model<IRankModel, NullRankModel>();
  parts.Model<ITreasureModel, NullTreasureModel>();
  parts.Model<IWorldHuntModel, NullWorldHuntModel>();
  parts.Model<INewSlotsPassModel, NullNewSlotsPassModel>();
  parts.Model<IThreeDExtraBetModel, NullThreeDExtraBetModel>();
  parts.OfFeature<IRookieModel>();
  parts.Model<ILoungeModel, NullLoungeModel>();
  parts.Model<IRazovoModel, NullRazovoModel>();
  parts.Model<IWaterPipeModel, NullWaterPipeModel>();
  parts.Model<INewTaskModel, NullNewTaskModel>();
  parts.Model<IWishGemModel, NullWishGemModel>();
  parts.Model<IBuildDreamModel, NullBuildDreamModel>();
  parts.Model<IHalloweenModel, NullHalloweenModel>();

  RegisterUtility<IJson>(new Json);
  RegisterUtility<IUtil>(new Util);
  RegisterUtility<IStorage>(new Storage);

  RegisterNet<IPlatNet>(new PlatNet);
  parts.Net<IMailNet, NullMailNet>();
  parts.Net<IClubNet, NullClubNet>();
  parts.Net<ISocialNet, NullSocialNet>();
}
