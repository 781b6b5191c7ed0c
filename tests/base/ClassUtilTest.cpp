/*
 * Checks that class names are taken apart whichever separator they use, and that registered
 * classes can be found and made by name. Classes must be registered first; a failed search or a
 * failed construction is told by a message of its own.
 */
#include "base/ClassUtil.h"

#include <gtest/gtest.h>

namespace zoo {
struct Cage : util::Object {};
struct Trap : util::Object {
  // Construction fails on purpose: the caller must get the message with the class name, not this
  // "snap".
  void Construct() override { throw std::logic_error("snap"); }
};
}  // namespace zoo

using namespace base;

TEST(ClassUtil, TakesNamesApart) {
  for (const char* name : {"wild::zoo::Cage", "wild.zoo.Cage", "wild.zoo::Cage"}) {
    EXPECT_EQ("wild::zoo::Cage", ClassUtil::longName(name));
    EXPECT_EQ("wild.zoo.Cage", ClassUtil::pathName(name));
    EXPECT_EQ("wild::zoo", ClassUtil::packageName(name));
    EXPECT_EQ("Cage", ClassUtil::shortName(name));
  }
  EXPECT_EQ("Cage", ClassUtil::shortName("Cage"));
  EXPECT_EQ("", ClassUtil::packageName("Cage"));
}

// Gives the message of a std::logic_error and an empty text when nothing is thrown, so comparing
// the message also proves that there was an exception.
static std::string Failure(const std::function<void()>& step) {
  try {
    step();
  } catch (const std::logic_error& e) {
    return e.what();
  }
  return "";
}

TEST(ClassUtil, FindsRegisteredClassesByEitherName) {
  Register<zoo::Cage>();
  Register<zoo::Trap>();
  EXPECT_EQ(Class<zoo::Cage>(), ClassUtil::getClass("zoo.Cage"));
  EXPECT_TRUE(As<zoo::Cage>(ClassUtil::getInstance("zoo::Cage")));
  EXPECT_FALSE(ClassUtil::hasClass("zoo.Pool"));
  // The name is asked for with a dot, but the message has it with "::".
  EXPECT_EQ("Cannot find class with qualified class name: \"zoo::Pool\"",
            Failure([] { ClassUtil::getClass("zoo.Pool"); }));
  EXPECT_EQ("Cannot create class with qualified class name: \"zoo::Trap\"",
            Failure([] { ClassUtil::getInstance("zoo.Trap"); }));
}
