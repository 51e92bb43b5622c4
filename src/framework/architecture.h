#pragma once
// The container through which all parts of the game find each other. It also passes on their events.
//
//   struct IUserModel { virtual std::int64_t Gold() const = 0; };
//   class UserModel : public AbstractModel, public IUserModel { ... };
//
//   container.RegisterModel<IUserModel>(new UserModel);
//   GetModel<IUserModel>()->Gold();                       // in parts, commands and views that have May::GetModel
//   SendEvent(EnterThemeEvent{.playID = 5});
//   Listen<EnterThemeEvent>([this](const EnterThemeEvent& event) { ... });
//   SendCommand<EnterThemeCommand>(5);

#include <concepts>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "framework/callbacks.h"

inline namespace Ostrel {

class IArchitecture;
class ICommand;

class IBelongToArchitecture {
 public:
  virtual IArchitecture& GetArchitecture() const = 0;

 protected:
  ~IBelongToArchitecture() = default;
  Object& Listener();  // this object; event listeners are removed when it is destroyed
};

class ICanSetArchitecture : public IBelongToArchitecture {
 public:
  virtual void SetArchitecture(IArchitecture& architecture) = 0;

 protected:
  ~ICanSetArchitecture() = default;
};

class ICanInit : public ICanSetArchitecture {
 public:
  virtual void Init() = 0;  // called by the container, once

 protected:
  ~ICanInit() = default;
};

// What a class may do with the game's other parts.
namespace May {
enum : unsigned {
  GetModel = 1,
  GetSystem = 2,
  GetNet = 4,
  GetUtility = 8,
  RegisterEvent = 16,
  SendEvent = 32,
  SendCommand = 64,
  SendQuery = 128
};
}

template <class T>
class IQuery;

template <unsigned kMay, class Base = IBelongToArchitecture>
class Reaches : public Base {
 public:
  template <class Key>
  Ref<Key> GetModel() const requires(bool(kMay& May::GetModel)) {
    return this->GetArchitecture().template GetModel<Key>();
  }
  template <class Key>
  Ref<Key> GetSystem() const requires(bool(kMay& May::GetSystem)) {
    return this->GetArchitecture().template GetSystem<Key>();
  }
  template <class Key>
  Ref<Key> GetNet() const requires(bool(kMay& May::GetNet)) {
    return this->GetArchitecture().template GetNet<Key>();
  }
  template <class Key>
  Ref<Key> GetUtility() const requires(bool(kMay& May::GetUtility)) {
    return this->GetArchitecture().template GetUtility<Key>();
  }

  // Calls `onEvent` for each event of this type, until this object is destroyed.
  template <class Event, class F>
  Subscription Listen(F onEvent) requires(bool(kMay& May::RegisterEvent)) {
    return this->GetArchitecture().template RegisterEvent<Event>(this->Listener(), std::move(onEvent));
  }
  template <class Event>
  void SendEvent(const Event& event) const requires(bool(kMay& May::SendEvent)) {
    this->GetArchitecture().SendEvent(event);
  }
  template <class Event>
  void SendEvent() const requires(bool(kMay& May::SendEvent)) {
    this->GetArchitecture().template SendEvent<Event>();
  }

  template <class Command, class... Args>
  void SendCommand(Args&&... args) const requires(bool(kMay& May::SendCommand)) {
    this->GetArchitecture().template SendCommand<Command>(std::forward<Args>(args)...);
  }
  void SendCommand(ICommand&& command) const requires(bool(kMay& May::SendCommand)) {
    this->GetArchitecture().SendCommand(command);
  }
  void SendCommand(ICommand& command) const requires(bool(kMay& May::SendCommand)) {
    this->GetArchitecture().SendCommand(command);
  }
  template <class T>
  T SendQuery(IQuery<T>&& query) const requires(bool(kMay& May::SendQuery)) {
    return this->GetArchitecture().SendQuery(std::move(query));
  }

 protected:
  ~Reaches() = default;
};

// A system: game logic that has a state.
class ISystem : public Reaches<May::GetModel | May::GetSystem | May::GetNet | May::GetUtility | May::RegisterEvent |
                                   May::SendEvent,
                               ICanInit> {};
// A model: data of the game.
class IModel : public Reaches<May::GetUtility | May::SendEvent, ICanInit> {};
// A net: sends the requests for one area of the game, and receives the replies.
class INet : public Reaches<May::GetModel | May::GetSystem | May::GetNet | May::GetUtility | May::RegisterEvent |
                                May::SendEvent,
                            ICanInit> {};
// A utility: a service without a state.
class IUtility : public Object {};

// A command: an action that runs once, immediately.
class ICommand : public Reaches<May::GetModel | May::GetSystem | May::GetUtility | May::SendEvent | May::SendCommand |
                                    May::SendQuery,
                                ICanSetArchitecture> {
 public:
  virtual void Execute() = 0;

 protected:
  ~ICommand() = default;
};

// A query that returns its result immediately.
template <class T>
class IQuery : public Reaches<May::GetModel | May::GetSystem | May::SendQuery, ICanSetArchitecture> {
 public:
  virtual T Do() = 0;

 protected:
  ~IQuery() = default;
};

// The parts of the game that views and components may use.
constexpr unsigned kControllerMay = May::GetModel | May::GetSystem | May::GetNet | May::GetUtility |
                                    May::RegisterEvent | May::SendCommand | May::SendQuery;
class IController : public Reaches<kControllerMay> {};

class IArchitecture {
 public:
  IArchitecture() = default;
  IArchitecture(const IArchitecture&) = delete;

  // Takes ownership of the part, registers it as `Key`, and calls its Init. While the container starts, Init comes
  // later.
  template <class Key, std::derived_from<ISystem> T>
  void RegisterSystem(T* system) {
    Add<Key>(system, &mSystems);
  }
  template <class Key, std::derived_from<IModel> T>
  void RegisterModel(T* model) {
    Add<Key>(model, &mModels);
  }
  template <class Key, std::derived_from<INet> T>
  void RegisterNet(T* net) {
    Add<Key>(net, nullptr);
  }
  template <class Key, std::derived_from<IUtility> T>
  void RegisterUtility(T* utility) {
    Enter(typeid(Key), {static_cast<Key*>(utility), utility});
  }

  // These functions return the part that is registered with exactly this key. If there is none, they log this and
  // return an empty reference.
  template <class Key>
  Ref<Key> GetSystem() const {
    return Get<Key>();
  }
  template <class Key>
  Ref<Key> GetModel() const {
    return Get<Key>();
  }
  template <class Key>
  Ref<Key> GetNet() const {
    return Get<Key>();
  }
  template <class Key>
  Ref<Key> GetUtility() const {
    return Get<Key>();
  }

  // Removes the part from the container. The part itself is destroyed in the next frame.
  template <class Key>
  void UnRegisterSystem() {
    Leave(typeid(Key));
  }
  template <class Key>
  void UnRegisterModel() {
    Leave(typeid(Key));
  }
  template <class Key>
  void UnRegisterNet() {
    Leave(typeid(Key));
  }

  // Calls all listeners to exactly this type of event, in the order of their registration. Returns when all have been
  // called.
  template <class Event>
  void SendEvent(const Event& event) const {
    if (const CallbackList* listeners = ListenersTo(typeid(Event))) listeners->Call(&event);
  }
  template <class Event>
  void SendEvent() const {
    if (const CallbackList* listeners = ListenersTo(typeid(Event))) {
      const Event event{};
      listeners->Call(&event);
    }
  }
  template <class Event, class F>
  Subscription RegisterEvent(Object& owner, F onEvent) {
    return mEvents[typeid(Event)].Add<Event>(owner, std::move(onEvent));
  }

  template <std::derived_from<ICommand> Command, class... Args>
  void SendCommand(Args&&... args) {
    Command command(std::forward<Args>(args)...);
    ExecuteCommand(command);
  }
  void SendCommand(ICommand&& command) { ExecuteCommand(command); }
  void SendCommand(ICommand& command) { ExecuteCommand(command); }
  template <class T>
  T SendQuery(IQuery<T>&& query) {
    query.SetArchitecture(*this);
    return query.Do();
  }

 protected:
  ~IArchitecture() = default;
  virtual void Init() = 0;  // has to register all parts of the container
  virtual void ExecuteCommand(ICommand& command);
  void InitParts();

 private:
  struct Part {
    void* face = nullptr;  // pointer to the part's class or interface `Key`, by which callers look it up
    Object* whole = nullptr;
  };
  using Waiting = std::vector<ICanInit*>;

  template <class Key, class T>
  void Add(T* part, Waiting* waiting) {
    part->SetArchitecture(*this);
    Enter(typeid(Key), {static_cast<Key*>(part), part});
    InitNowOrLater(*part, waiting);
  }
  template <class Key>
  Ref<Key> Get() const {
    const Part part = Find(typeid(Key));
    return part.whole ? Ref<Key>(static_cast<Key*>(part.face), *part.whole) : nullptr;
  }
  void Enter(std::type_index key, Part part);
  void InitNowOrLater(ICanInit& part, Waiting* waiting);
  Part Find(const std::type_info& key) const;
  void Leave(const std::type_info& key);
  void End(Object& part);
  const CallbackList* ListenersTo(std::type_index event) const;

  bool mInited = false;
  Waiting mSystems, mModels;
  std::unordered_map<std::type_index, Part> mContainer;
  std::unordered_map<std::type_index, CallbackList> mEvents;
};

// The base of a container with only one object: class GameApp : public Architecture<GameApp>.
template <class T>
class Architecture : public IArchitecture {
 public:
  // The only instance. Made by the first call, and never destroyed. Parts may call this function while the container
  // starts.
  static T& Interface() {
    if (!mArchitecture) {
      mArchitecture = new T;
      IArchitecture& made = *mArchitecture;
      static_cast<Architecture&>(made).Start();
    }
    return *mArchitecture;
  }
  static inline void (*OnRegisterPatch)(T& made) = [](T&) {};

 private:
  void Start() {
    Init();
    OnRegisterPatch(static_cast<T&>(*this));
    InitParts();
  }
  static inline T* mArchitecture = nullptr;
};

// Gives GetArchitecture to a system, model or net whose base class doesn't have it:
//
//   class PlatNet : public SomeOtherBase, public InArchitecture<INet>
template <class Kind>
class InArchitecture : public Kind {
 public:
  IArchitecture& GetArchitecture() const override {
    if (!mArchitecture) throw EmptyRef("a part that is in no container asked for it");
    return *mArchitecture;
  }
  void SetArchitecture(IArchitecture& architecture) override { mArchitecture = &architecture; }

 private:
  IArchitecture* mArchitecture = nullptr;
};

template <class Kind>
class AbstractPart : public Object, public InArchitecture<Kind> {
 public:
  void Init() override { OnInit(); }

 protected:
  virtual void OnInit() = 0;
};
class AbstractSystem : public AbstractPart<ISystem> {};
class AbstractModel : public AbstractPart<IModel> {};
class AbstractNetEx : public AbstractPart<INet> {};

}  // namespace Ostrel
