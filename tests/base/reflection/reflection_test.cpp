#include <gmock/gmock.h>

#include "base/dict.h"
#include "base/reflection/attributes.h"
#include "base/reflection/reflection_assist.h"
#include "base/reflection/type_expand.h"

namespace {

using Assist = ReflectionAssist;
using testing::ElementsAre;

struct NoteAttribute : Attribute {
  constexpr explicit NoteAttribute(const char* text) : text(text) {}
  const char* text;
};
struct LocalNoteAttribute : NoteAttribute {
  using NoteAttribute::NoteAttribute;
  bool ReachesDerived() const override { return false; }
};
constexpr NoteAttribute kAnimal("animal");
constexpr LocalNoteAttribute kOnlyAnimals("only animals");

struct ILabelled {
  virtual ~ILabelled() = default;
  template <class T>
  using Members = MemberTable<>;
};

class Animal {
 public:
  int legs = 4;
  static inline int count = 0;
  template <class T>
  using Members = MemberTable<&T::legs, &T::count, TypeMarks<kAnimal, kOnlyAnimals>>;
};

class Dog : public ILabelled, public Animal {
 public:
  Dog() = default;
  Dog(int age, std::string name) : age_(age), name_(std::move(name)) {}

  template <class T>
  using Members = MemberTable<Inherits<Animal>, Implements<ILabelled>, Constructor<int, std::string>,
                              Marked<NonPublic<&T::age_>, kAnimal>, Property<"Name", &T::Name, &T::SetName>,
                              Property<"Sound", &T::Sound>, Method<&T::Say>, Method<&T::Kind>>;

 private:
  const std::string& Name() const { return name_; }
  void SetName(std::string name) { name_ = std::move(name); }
  static std::string Sound() { return "wuff"; }
  std::string Say(const std::string& what, int times) const {
    return name_ + ": " + what + " x" + std::to_string(times);
  }
  static int Kind() { return 7; }

  int age_ = 0;
  std::string name_ = "Rex";
};

class Puppy : public Dog {
  Puppy() = default;
  static Puppy* Make() { return new Puppy; }

 public:
  template <class T>
  using Members = MemberTable<Inherits<Dog>, MadeBy<&T::Make>>;
};

TEST(Reflection, MembersAreReadAndWrittenByName) {
  const Boxed dog = Boxed(Dog(3, "Bello"));
  const auto get = [&](std::string_view name, int flags) { return Assist::GetAttrMember(dog, name, flags); };

  EXPECT_EQ(get("Name", Assist::flags_public).As<std::string>(), "Bello");
  EXPECT_EQ(get("age_", Assist::flags_nonpublic).As<int>(), 3);
  EXPECT_THROW(get("age_", Assist::flags_public), MissingMember);
  // Not found, because "count" is static, and only non-static members are searched.
  EXPECT_THROW(get("count", Assist::flags_all), MissingMember);
  EXPECT_THROW(get("Name", Assist::flags_public & ~Assist::kGetProperty), MissingMember);

  // Animal isn't the first base class of Dog. So the address of a dog as an Animal differs from the dog's own address.
  Assist::SetAttrMember(dog, "legs", Assist::flags_all, Boxed(3));
  EXPECT_EQ(dog.As<Animal>().legs, 3);
  Assist::SetAttrMember(dog, "Name", Assist::flags_all, Boxed(std::string("Fifi")));
  EXPECT_EQ(get("Name", Assist::flags_all).As<std::string>(), "Fifi");
  EXPECT_THROW(Assist::SetAttrMember(dog, "legs", Assist::flags_all, Boxed(std::string("3"))), WrongType);
  EXPECT_THROW(Assist::SetAttrMember(dog, "Sound", Assist::flags_all, Boxed(std::string())), MissingMember);

  EXPECT_FALSE(Assist::GetAttrMember({}, "no such member", Assist::flags_all));
}

TEST(Reflection, APartKeepsItsObjectAlive) {
  Boxed legs = Assist::GetAttrMember(Boxed(Dog()), "legs", Assist::flags_all);
  EXPECT_EQ(legs.As<int>(), 4);
}

TEST(Reflection, MethodsAreCalledByNameAndArguments) {
  const Boxed dog = Boxed(Dog());
  const Boxed arguments[] = {Boxed(std::string("wuff")), Boxed(2)};
  EXPECT_EQ(Assist::MethodMember(dog, "Say", Assist::flags_method_inst, arguments).As<std::string>(), "Rex: wuff x2");
  EXPECT_THROW(Assist::MethodMember(dog, "Say", Assist::flags_method_inst, {}), MissingMember);
  EXPECT_EQ(Assist::MethodMember(TypeOf<Puppy>(), "Kind", Assist::flags_method_static, {}).As<int>(), 7);
}

TEST(Reflection, ObjectsAreMadeByTheConstructorThatFits) {
  EXPECT_EQ(ReflectExpand::Construct<Dog>(5, std::string("Ina"))->legs, 4);
  EXPECT_THROW(ReflectExpand::Construct<Dog>(std::string("Ina"), 5), MissingMember);
  EXPECT_THROW(ReflectExpand::TConstruct<Puppy>(TypeOf<Dog>()), WrongType);

  EXPECT_TRUE(Assist::Construct(TypeOf<Puppy>()).Try<Animal>());
  // throws, because the constructor isn't public.
  EXPECT_THROW(ReflectExpand::Construct(TypeOf<Puppy>()), MissingMember);
  EXPECT_FALSE(Assist::GetConstructorInfo(Assist::flags_public, TypeOf<Puppy>(), Assist::empty_types));
}

TEST(Reflection, TextsBecomeValuesOfAType) {
  EXPECT_EQ(Assist::TypeConvert(TypeOf<std::int64_t>(), "-12").As<std::int64_t>(), -12);
  EXPECT_EQ(Assist::TypeConvert(TypeOf<std::string>(), "-12").As<std::string>(), "-12");
  EXPECT_ANY_THROW(Assist::TypeConvert(TypeOf<int>(), "x"));
}

TEST(Reflection, FindsTheAncestorNextToABase) {
  EXPECT_EQ(TypeExpand::SearchBaseTo<Animal>(TypeOf<Puppy>()), &TypeOf<Dog>());
  EXPECT_EQ(TypeExpand::SearchBaseTo<Dog>(TypeOf<Puppy>()), &TypeOf<Puppy>());
  EXPECT_EQ(TypeExpand::SearchBaseTo<Puppy>(TypeOf<Puppy>()), nullptr);
}

TEST(Reflection, OnlyInheritableAttributesReachDerivedClasses) {
  using Ask = ICustomAttributeProviderExpand;
  const auto texts = [](const AttributeProvider& provider, bool inherit) {
    std::vector<std::string> texts;
    for (const auto* note : Ask::GetCustomAttributes<NoteAttribute>(provider, inherit)) texts.push_back(note->text);
    return texts;
  };
  EXPECT_THAT(texts(TypeOf<Animal>(), false), ElementsAre("animal", "only animals"));
  EXPECT_THAT(texts(TypeOf<Puppy>(), true), ElementsAre("animal"));
  EXPECT_THAT(texts(TypeOf<Puppy>(), false), ElementsAre());
  EXPECT_FALSE(Ask::IsApplyAttr<LocalNoteAttribute>(TypeOf<Dog>(), true));

  const MemberInfo& age = TypeOf<Dog>().members.back();
  EXPECT_TRUE(Ask::IsApplyAttr<NoteAttribute>(age, false));
  // The first search finds nothing; this result must not be stored for the next search.
  EXPECT_EQ(AttributeFactory::GetAttribute(age, typeid(LocalNoteAttribute)), nullptr);
  const auto made = AttributeFactory::GetAttribute(age, typeid(NoteAttribute));
  ASSERT_TRUE(made);
  EXPECT_NE(made.get(), &kAnimal);
  EXPECT_EQ(AttributeFactory::GetAttribute(age, typeid(NoteAttribute)), made);
  EXPECT_EQ(AttributeFactory::GetAttributesFactory(TypeOf<Animal>(), typeid(NoteAttribute)).size(), 1);
}

}  // namespace
