#include "base/reflection/type_search.h"

#include <gmock/gmock.h>

#include "base/log_manager.h"
#include "base/reflection/factory.h"

namespace {

using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

struct IPart {
  virtual ~IPart() = default;
  template <class T>
  using Members = MemberTable<>;
};
struct IBigPart : IPart {
  template <class T>
  using Members = MemberTable<Implements<IPart>>;
};
struct Wheel : IPart {
  template <class T>
  using Members = MemberTable<Implements<IPart>, TypeMarks<TSIgnore>>;
};
struct BigWheel : Wheel {
  template <class T>
  using Members = MemberTable<Inherits<Wheel>>;
};
struct Frame : IBigPart {
  virtual void Bend() = 0;
  template <class T>
  using Members = MemberTable<Implements<IBigPart>, TypeMarks<TSIgnoreInherited>>;
};
struct SteelFrame : Frame {
  void Bend() override {}
  template <class T>
  using Members = MemberTable<Inherits<Frame>>;
};
struct Stone {
  explicit Stone(int) {}
  template <class T>
  using Members = MemberTable<>;
};

struct Parts : TypeSearchDefault<IPart> {
  template <class T>
  using Members = MemberTable<Inherits<TypeSearchDefault<IPart>>>;
};

void ListTypes() {
  AddTypeLibrary({"first", {&TypeOf<IPart>, &TypeOf<BigWheel>, &TypeOf<Wheel>, &TypeOf<Stone>}});
  AddTypeLibrary({"GameSDK", {&TypeOf<IBigPart>, &TypeOf<SteelFrame>, &TypeOf<Frame>, &TypeOf<Parts>}});
}

TEST(TypeSearch, ListsAllClassesOfAKindInTheirOrder) {
  ListTypes();
  EXPECT_THAT(Parts::TypeNames(), ElementsAre("IPart", "BigWheel", "IBigPart"));
  EXPECT_EQ(&TypeSearchBase::GetTypes(TypeOf<Parts>()), &Parts::Types());
  EXPECT_THAT(TypeSearchBase::GetTypeFullNames(TypeOf<Parts>()).back(), EndsWith(".IBigPart"));
  EXPECT_THROW(TypeSearchBase::GetTypes(TypeOf<Wheel>()), WrongType);
  EXPECT_TRUE(TypeSearchCore::Instance().GetSubClasses(TypeOf<Wheel>()).empty());
}

TEST(TypeSearch, FindsTheClassesThatImplementAnInterface) {
  EXPECT_THAT(ExternalFunc::GetAllClass<IPart>(), ElementsAre());
  ListTypes();
  EXPECT_THAT(
      ExternalFunc::GetAllClass<IPart>(),
      ElementsAre(&TypeOf<BigWheel>(), &TypeOf<Wheel>(), &TypeOf<IBigPart>(), &TypeOf<SteelFrame>(), &TypeOf<Frame>()));
  EXPECT_THAT(ExternalFunc::GetAllClass<Wheel>(), ElementsAre());

  EXPECT_THAT(ExternalFunc::GetAllAttribute<TSIgnoreAttribute>(), ElementsAre(&TypeOf<SteelFrame>(), &TypeOf<Frame>()));
}

TEST(TypeSearch, ObjectsAreMadeByTheNameOfTheirClass) {
  ListTypes();
  std::vector<std::string> lines;
  LogManager::Instance().AddLogMessageListener([&](const std::string& line) { lines.push_back(line); });

  EXPECT_TRUE(Factory::Create<IPart>(TypeOf<BigWheel>().FullName()));
  EXPECT_TRUE(lines.empty());

  EXPECT_FALSE(Factory::Create<IPart>("NoSuchPart"));
  // These classes can't be made: Frame is abstract, and Stone has no constructor without parameters.
  for (const TypeInfo* type : {&TypeOf<Frame>(), &TypeOf<Stone>()})
    EXPECT_FALSE(Factory::Create<IPart>(type->FullName()));
  ASSERT_EQ(lines.size(), 3);
  EXPECT_THAT(lines[0], HasSubstr("[SDK]:[Factory] -> load type error NoSuchPart ==> "));
  EXPECT_THAT(lines[1], HasSubstr("[SDK]:[Factory] -> type error "));

  EXPECT_TRUE(Factory::_Create<Wheel>("BigWheel"));
  EXPECT_FALSE(Factory::_Create<Wheel>("bigwheel"));
  EXPECT_FALSE(Factory::_Create<IPart>("BigWheel"));  // not found, because BigWheel isn't derived directly from IPart
}

}  // namespace
