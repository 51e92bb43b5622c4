#include "framework/architecture.h"

#include <gtest/gtest.h>

#include "engine/frame.h"
#include "engine/log.h"
#include "framework/command.h"

namespace shop {
struct IPrices {};
}  // namespace shop

namespace {

std::string story;
std::string TakeLog() { return std::exchange(story, {}); }

struct IWallet {
  virtual int Coins() const = 0;
};
class Wallet : public AbstractModel, public IWallet {
  void OnInit() override { story += "wallet "; }
  int Coins() const override { return 7; }
};

struct ILate {};
class Late : public AbstractModel, public ILate {
  void OnInit() override { story += "late "; }
};

struct IFaulty {};
class Faulty : public AbstractSystem, public IFaulty {
  void OnInit() override {
    GetArchitecture().RegisterModel<ILate>(new Late);
    throw std::runtime_error("no configuration");
  }
};

struct SpunEvent {
  int coins = 0;
};
struct IRules {};
class Rules : public AbstractSystem, public IRules {
 public:
  explicit Rules(std::string name = "rules") : name_(std::move(name)) {}

 private:
  void OnInit() override {
    story += name_ + std::to_string(GetModel<IWallet>()->Coins()) + " ";
    Listen<SpunEvent>([this](const SpunEvent& spun) { story += name_ + " heard " + std::to_string(spun.coins) + " "; });
  }
  std::string name_;
};

struct IChannel {};
class Channel : public AbstractNetEx, public IChannel {
  void OnInit() override { story += "channel "; }
};

class Game : public Architecture<Game> {
  void Init() override {
    story += "{";
    RegisterSystem<IFaulty>(new Faulty);
    RegisterSystem<IRules>(new Rules);
    RegisterNet<IChannel>(new Channel);
    RegisterModel<IWallet>(new Wallet);
    EXPECT_EQ(&Interface(), this);
    story += "} ";
  }
};

class Player : public Object, public IController {
 public:
  IArchitecture& GetArchitecture() const override { return Game::Interface(); }
};

struct Logged {
  std::vector<std::string> lines;
  Logged() {
    SetLogHook([this](LogLevel, const std::string& text, const std::string&) { lines.push_back(text); });
  }
  ~Logged() { SetLogHook(nullptr); }
};

TEST(Container, StartsModelsBeforeSystemsAndOneFaultyPartAlone) {
  Logged log;
  Game::Interface();
  EXPECT_EQ(TakeLog(), "{} wallet rules7 late ");
  EXPECT_EQ(log.lines.size(), 1u);
  Game::Interface().RegisterNet<IChannel>(new Channel);
  EXPECT_EQ(TakeLog(), "channel ");
}

TEST(Container, ARemovedPartIsUsableUntilTheNextFrameAndGetsNoMoreEvents) {
  Engine engine;
  Game& game = Game::Interface();
  const Ref<IRules> first = game.GetSystem<IRules>();
  TakeLog();
  game.UnRegisterSystem<IRules>();
  EXPECT_TRUE(first);
  EXPECT_FALSE(game.GetSystem<IRules>());
  game.RegisterSystem<IRules>(new Rules("next"));
  engine.RunFrame(0.01);
  EXPECT_FALSE(first);
  game.SendEvent(SpunEvent{3});
  EXPECT_EQ(TakeLog(), "next7 next heard 3 ");
}

TEST(Container, AMissingPartIsNamedInTheLogAndFailsWhereItIsUsed) {
  Player player;
  Game::Interface();
  Logged log;
  EXPECT_FALSE(player.GetModel<shop::IPrices>());
  Game::Interface().UnRegisterSystem<shop::IPrices>();
  EXPECT_EQ(log.lines, (std::vector<std::string>(2, "Get Not Exist shop.IPrices")));
  EXPECT_FALSE(player.GetModel<Wallet>()) << "found under its interface only";
  Game::Interface().UnRegisterModel<IWallet>();
  EXPECT_THROW(player.GetModel<IWallet>()->Coins(), EmptyRef);
  Game::Interface().RegisterModel<IWallet>(new Wallet);
  EXPECT_EQ(player.GetModel<IWallet>()->Coins(), 7);
}

using SpinCommand = Publish<SpunEvent>;
struct SpinTwiceCommand : AbstractCommand {
  int coins;
  explicit SpinTwiceCommand(int coins) : coins(coins) {}
  void OnExecute() override {
    SendCommand<SpinCommand>(coins);
    SendCommand(SpinCommand(coins + GetModel<IWallet>()->Coins()));
  }
};
struct BalanceQuery : AbstractQuery<int> {
  int OnDo() override { return GetModel<IWallet>()->Coins(); }
};

TEST(Container, CommandsRunAtOnceAndReachOtherParts) {
  Player player;
  std::vector<int> heard;
  player.Listen<SpunEvent>([&](const SpunEvent& spun) { heard.push_back(spun.coins); });
  player.SendCommand<SpinTwiceCommand>(5);
  EXPECT_EQ(heard, (std::vector{5, 12}));
  EXPECT_EQ(player.SendQuery(BalanceQuery()), 7);
}

template <class T>
concept SendsCommands = requires(T& part) { part.template SendCommand<SpinCommand>(1); };
template <class T>
concept SendsEvents = requires(T& part) { part.SendEvent(SpunEvent()); };
template <class T>
concept Listens = requires(T& part) { part.template Listen<SpunEvent>([] {}); };
static_assert(SendsCommands<AbstractCommand> && SendsCommands<Player> && !SendsCommands<Wallet> &&
              !SendsCommands<Rules>);
static_assert(SendsEvents<Wallet> && SendsEvents<AbstractCommand> && !SendsEvents<Player>);
static_assert(Listens<Rules> && Listens<Player> && !Listens<Wallet> && !Listens<AbstractCommand>);

}  // namespace
