#include "api/game_app.h"
#include "api/json.h"

#include "app/broadcast/broad_cast_system.h"
#include "app/downloads/xz_system.h"
#include "app/login/login_system.h"
#include "app/monitoring/memory_monitor_system.h"
#include "app/monitoring/net_cut_system.h"
#include "app/notify/notify_system.h"
#include "app/popup/pop_ui_system.h"
#include "app/report/report_system.h"
#include "app/scene/scene_system.h"
#include "app/scene/screen_system.h"
#include "app/sdk/sdk_system.h"
#include "app/sdk/server_clock.h"
#include "app/sound/sound_system.h"
#include "app/util/util.h"
#include "app/util/util_system.h"
#include "player/config/country_model.h"
#include "player/config/qh_model.h"
#include "player/goods/goods_model.h"
#include "player/goods/goods_system.h"
#include "player/models/account_model.h"
#include "player/models/game_model.h"
#include "player/models/user_local_model.h"
#include "player/models/user_model.h"
#include "player/plat/plat_model.h"
#include "player/plat/plat_net.h"
#include "player/plat/plat_system.h"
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
#include "ui/feature_registry.h"
#include "ui/widgets/effect3d/effect3d_system.h"

// Registers the parts that don't belong to a feature. Parts are initialised and receive events in this order, but
// models are initialised first.
void GameApp::Init() {
  SetPanelClasses(GamePanels());
  RegisterSystem<IStorageSystem>(new StorageSystem);
  RegisterSystem<ILoginSystem>(new LoginSystem);
  RegisterSystem<ISoundSystem>(new SoundSystem);
  RegisterSystem<ISceneSystem>(new SceneSystem);
  RegisterSystem<ISDKSystem>(new SDKSystem);
  RegisterSystem<IServerClock>(new ServerClock);
  RegisterSystem<IBetSystem>(new BetSystem);
  RegisterSystem<IJackPotSystem>(new JackPotSystem);
  RegisterSystem<ISlotGameSystem>(new SlotGameSystem);
  RegisterSystem<IMachineSystem>(new MachineSystem);
  RegisterSystem<IFreeGameSystem>(new FreeGameSystem);
  RegisterSystem<IReSpinGameSystem>(new ReSpinGameSystem);
  RegisterSystem<IPlatSystem>(new PlatSystem);
  RegisterSystem<IScreenSystem>(new ScreenSystem);
  RegisterSystem<INotifySystem>(new NotifySystem);
  RegisterSystem<IUtilSystem>(new UtilSystem);
  RegisterSystem<INetCutSystem>(new NetCutSystem);
  RegisterSystem<IReportSystem>(new ReportSystem);
  RegisterSystem<IXZSystem>(new XZSystem);
  RegisterSystem<IPopUISystem>(new PopUISystem);
  RegisterSystem<IGoodsSystem>(new GoodsSystem);
  RegisterSystem<ISocialSystem>(new SocialSystem);
  RegisterSystem<IAutoSpinSystem>(new AutoSpinSystem);
  RegisterSystem<ISpinFinishSystem>(new SpinFinishSystem);
  RegisterSystem<IBroadCastSystem>(new BroadCastSystem);
  RegisterSystem<IEffect3DSystem>(new Effect3DSystem);
  RegisterSystem<IMemoryMonitorSystem>(new MemoryMonitorSystem);

  RegisterModel<IQHModel>(new QHModel);
  RegisterModel<IUserModel>(new UserModel);
  RegisterModel<IAccountModel>(new AccountModel);
  RegisterModel<IUserLocalModel>(new UserLocalModel);
  RegisterModel<IGameModel>(new GameModel);
  PlatModel::Register(*this, new PlatModel);
  RegisterModel<IReSpinGmaeModel>(new ReSpinGmaeModel);
  RegisterModel<IJackPotModel>(new JackPotModel);
  RegisterModel<ISlotGameModel>(new SlotGameModel);
  RegisterModel<IFreeGameModel>(new FreeGameModel);
  RegisterModel<ITableModel>(new TableModel);
  RegisterModel<IPersonalInformationModel>(new PersonalInformationModel);
  RegisterModel<ICountryModel>(new CountryModel);
  RegisterModel<IGoodsModel>(new GoodsModel);
  RegisterModel<ISocialModel>(new SocialModel);
  RegisterModel<IAutoSpinModel>(new AutoSpinModel);

  RegisterUtility<IJson>(new Json);
  RegisterUtility<IUtil>(new Util);
  RegisterUtility<IStorage>(new Storage);

  RegisterNet<IPlatNet>(new PlatNet);

  FeatureRegistry registry(*this);
  AddFeatures(registry);
}
