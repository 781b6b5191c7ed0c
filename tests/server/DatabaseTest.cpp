#include "server/Database.h"

#include <gtest/gtest.h>

#include "tests/support/TemporaryFolder.h"

using namespace server;

TEST(Database, AStoredWorldFollowsTheTables) {
  const TemporaryFolder folder;
  const std::string file = folder.path + "/world";
  const std::vector<const char*> first = {"CREATE TABLE pet(name TEXT)"},
                                 later = {first[0], "ALTER TABLE pet ADD COLUMN age INTEGER DEFAULT 3"},
                                 broken = {first[0], later[1], "CREATE TABLE food(name TEXT); nonsense"};
  Database(file, first).Run("INSERT INTO pet VALUES('Mossbun')");
  for (int start = 0; start < 2; ++start) {
    Database db(file, later);
    Query pet(db, "SELECT name, age FROM pet");
    ASSERT_TRUE(pet.Next());
    EXPECT_EQ("Mossbun", pet.Text(0));
    EXPECT_EQ(3, pet.Whole(1));
  }
  EXPECT_THROW(Database(file, first), std::runtime_error) << "an older build would lose what it doesn't know";
  for (int start = 0; start < 2; ++start) EXPECT_THROW(Database(file, broken), std::runtime_error);
  EXPECT_NO_THROW(Database(file, later)) << "a step counts whole or not at all";
}

// As it was before its steps were counted.
TEST(Database, AWorldWithoutAVersionIsTheFirst) {
  const TemporaryFolder folder;
  const std::string file = folder.path + "/world";
  {
    Database db(file);
    db.Run("INSERT INTO setting VALUES('played', 5)");
    db.Run("PRAGMA user_version = 0");
  }
  Database db(file);
  Query played(db, "SELECT value FROM setting WHERE name = 'played'");
  ASSERT_TRUE(played.Next());
  EXPECT_EQ(5, played.Whole(0));
}
